import './notes.css';
import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { takeRight } from 'es-toolkit';
import { useState } from 'react';
import { useAuthorName } from './author-and-date';
import { LinkButton } from './note-card';
import type { Key } from './texts/en';

/** A reply to a note, or a comment on a goal. */
export interface ThreadEntry {
  id: string;
  text: string;
  createdDate?: string;
  writtenBy: { guid?: string; firstName?: string; lastName?: string };
}

interface ThreadProps {
  label: Key;
  entries: readonly ThreadEntry[];
  /** How many of the latest entries are shown at first. */
  visibleCount: number;
  /** The text of the button for earlier entries, which tells how many there are. */
  earlierText: Key;
  onShowEarlier?(buttonText: string): void;
}

/** Shows replies or comments. The latest is at the end, next to the field for a new one. */
export function Thread({ label, entries, visibleCount, earlierText, onShowEarlier }: ThreadProps) {
  const text = useText<Key>();
  const dates = useDates();
  const authorOf = useAuthorName();
  const [showsAll, setShowsAll] = useState(false);
  const shownEntries = showsAll ? entries : takeRight(entries, visibleCount);
  const earlierButtonText = text(earlierText, entries.length - shownEntries.length);
  const showAll = () => {
    setShowsAll(true);
    onShowEarlier?.(earlierButtonText);
  };
  if (entries.length === 0) return null;
  return (
    <section className="notes-thread" aria-label={text(label)}>
      {shownEntries.length < entries.length && (
        <LinkButton onClick={showAll}>{earlierButtonText}</LinkButton>
      )}
      <ol className="notes-cards">
        {shownEntries.map(({ id, text: reply, createdDate, writtenBy }) => {
          const author = authorOf(writtenBy.guid, writtenBy.firstName, writtenBy.lastName);
          const when = dates.moment(createdDate, 'medium');
          return (
            <li key={id}>
              <QelAvatar
                size="small"
                initials={initials(writtenBy.firstName, writtenBy.lastName)}
              />
              <div>
                <small>
                  <strong>{author}</strong>
                  {author && when && ' · '}
                  <time dateTime={createdDate}>{when}</time>
                </small>
                <p className="notes-words">{reply}</p>
              </div>
            </li>
          );
        })}
      </ol>
    </section>
  );
}
