import './notes.css';
import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { takeRight } from 'es-toolkit';
import { useState } from 'react';
import { Link } from './note-card';
import type { Key } from './texts/en';
import { useAuthor } from './written';

/** What somebody has said to a note or a goal. */
export interface Said {
  id: string;
  text: string;
  createdDate?: string;
  by: { guid?: string; firstName?: string; lastName?: string };
}

interface ThreadProps {
  label: Key;
  said: readonly Said[];
  /** The latest of them show at first. */
  count: number;
  /** Says how many there are before these. */
  earlier: Key;
  onEarlier?(words: string): void;
}

/** The latest stands last, above the field in which it goes on. */
export function Thread({ label, said, count, earlier, onEarlier }: ThreadProps) {
  const text = useText<Key>();
  const dates = useDates();
  const authorOf = useAuthor();
  const [isAll, setIsAll] = useState(false);
  const shown = isAll ? said : takeRight(said, count);
  const words = text(earlier, said.length - shown.length);
  const showAll = () => {
    setIsAll(true);
    onEarlier?.(words);
  };
  if (said.length === 0) return null;
  return (
    <section className="notes-thread" aria-label={text(label)}>
      {shown.length < said.length && <Link onClick={showAll}>{words}</Link>}
      <ol className="notes-cards">
        {shown.map(({ id, text: reply, createdDate, by }) => {
          const author = authorOf(by.guid, by.firstName, by.lastName);
          const when = dates.moment(createdDate, 'medium');
          return (
            <li key={id}>
              <QelAvatar size="small" initials={initials(by.firstName, by.lastName)} />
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
