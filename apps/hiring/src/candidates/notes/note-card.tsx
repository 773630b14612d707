import { QelButton } from '@vandrel/framework/kit/button';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { joinNames, useText } from '@vandrel/framework/locale';
import { AuthoredText } from '../opened/authored-text';
import type { Note } from '../records';
import type { Key } from '../texts/en';

interface NoteCardProps {
  note: Note;
  onEdit?(note: Note): void;
  onRemove?(note: Note): void;
  /** Opens the note with its replies. Missing if they are already shown. */
  onRead?(note: Note): void;
}

export function NoteCard({ note, onEdit, onRemove, onRead }: NoteCardProps) {
  const text = useText<Key>();
  const { title, text: noteText, visibleTo, replies, isOwn } = note;
  const readers = visibleTo.map(({ displayText }) => displayText);
  const replyCount = replies.length;
  const menu = isOwn && onEdit && onRemove && (
    <QelRowMenu
      label={text('candidate.note.options', title || noteText.slice(0, 40))}
      options={() => [
        { text: 'candidate.edit', onClick: () => onEdit(note) },
        { text: 'qel.core.label.delete', onClick: () => onRemove(note) },
      ]}
    />
  );
  return (
    <article className="candidate-note">
      <AuthoredText {...note} tools={menu}>
        {title && <h4>{title}</h4>}
        <p className="candidate-words">{noteText}</p>
        <p className="candidate-hint">
          {readers.length > 0
            ? text('candidate.note.readers', joinNames(readers))
            : isOwn && text('candidate.note.private')}
        </p>
        {onRead && (
          <QelButton kind="tertiary" size="small" onClick={() => onRead(note)}>
            {replyCount === 0 && text('candidate.reply')}
            {replyCount === 1 && text('candidate.replies.one')}
            {replyCount > 1 && text('candidate.replies.count', replyCount)}
          </QelButton>
        )}
      </AuthoredText>
    </article>
  );
}
