import { userInfo } from '@vandrel/framework/user';
import './notes.css';
import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { joinNames, useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { memo, type ReactNode, useState } from 'react';
import type { Note, NoteFile } from '../data/notes';
import { isShared, noteFormAnalytics, noteListAnalytics } from './analytics';
import { AuthorAndDate, useAuthorName } from './author-and-date';
import { hasVirus, openOrShowError } from './files';
import { isOwn, type NoteSubject, notes } from './notes-service';
import { Tags } from './tags';
import type { Key } from './texts/en';

interface NoteCardProps {
  subject: NoteSubject;
  note: Note;
  /** True if the card is alone on the page, and shows the whole text. */
  isWhole?: boolean;
  /** Called when the user opens the menu. */
  onMenu?(note: Note): void;
  /** Returns the options of the menu. If missing, there is no menu. */
  optionsOf?(note: Note): readonly RowMenuOption[];
  onReplies?(note: Note, linkText: string, isWhole: boolean): void;
}

/**
 * In characters. Longer texts are shortened, because they would push the next notes off the screen.
 */
const maxLength = 320;
const maxLines = 5;
function shorten(noteText: string): string {
  const firstLines = noteText.split('\n').slice(0, maxLines).join('\n');
  if (firstLines.length <= maxLength) return firstLines;
  const lastSpace = firstLines.lastIndexOf(' ', maxLength);
  return `${firstLines.slice(0, lastSpace < 0 ? maxLength : lastSpace).trimEnd()}…`;
}

/** Shows one note. `memo` keeps long lists fast. */
export const NoteCard = memo(function NoteCard({
  subject,
  note,
  isWhole,
  onMenu,
  optionsOf,
  onReplies,
}: NoteCardProps) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(isWhole ?? false);
  const {
    title,
    text: noteText,
    createdBy,
    createdDate,
    lastChangedDate,
    meetingUrl,
    attachments,
    tags,
  } = note;
  const shortText = shorten(noteText);
  const author = useAuthorName()(createdBy.userId, createdBy.givenName, createdBy.familyName);
  const isEdited = createdDate !== undefined && lastChangedDate !== createdDate;
  const readers = useReaders(subject, note);
  const toggle = () => {
    setIsOpen(!isOpen);
    noteListAnalytics.fold(subject, note, !isOpen);
  };
  const openMeeting = () => {
    noteListAnalytics.openMeeting(subject, note, isWhole === true);
    return openOutside(meetingUrl);
  };
  const [file] = attachments;
  const download = () => {
    noteFormAnalytics.download(subject, isWhole ? 'Reply' : 'Add', extensionOf(file!.name));
    return notes.download(subject, note.id, file!);
  };
  const options = optionsOf?.(note) ?? [];
  return (
    <article className="notes-card">
      <header>
        <QelAvatar size="small" initials={initials(createdBy.givenName, createdBy.familyName)} />
        <div>
          <h3>{title}</h3>
          <AuthorAndDate
            author={author}
            createdDate={createdDate}
            changedDate={isEdited ? lastChangedDate : undefined}
            hasTimes={isWhole}
          />
        </div>
        {options.length > 0 && (
          <QelRowMenu
            label={text('notes.options', title)}
            options={() => options}
            onOpen={() => onMenu?.(note)}
          />
        )}
      </header>
      <p className="notes-words">{isOpen ? noteText : shortText}</p>
      {shortText !== noteText && !isWhole && (
        <LinkButton onClick={toggle} isOpen={isOpen}>
          {text(isOpen ? 'notes.viewLess' : 'notes.viewMore')}
        </LinkButton>
      )}
      <Tags tags={tags} />
      {(meetingUrl || file) && (
        <div className="notes-links">
          {meetingUrl && (
            <LinkButton icon="link-out" onClick={() => openOrShowError(openMeeting)}>
              {text('notes.meeting')}
            </LinkButton>
          )}
          {file && <FileLink file={file} onOpen={download} />}
        </div>
      )}
      {(readers || onReplies) && (
        <footer>
          <small>{readers}</small>
          {onReplies && (
            <Replies
              note={note}
              onOpen={(link) => onReplies(note, link, isOpen || shortText === noteText)}
            />
          )}
        </footer>
      )}
    </article>
  );
});

interface LinkProps {
  icon?: string;
  /**
   * True if the content that the button shows is open. Leave it out for buttons that open something
   * else.
   */
  isOpen?: boolean;
  children: ReactNode;
  onClick(): void;
}

export const LinkButton = ({ icon, isOpen, children, onClick }: LinkProps) => (
  <button type="button" className="zrt-link notes-link" aria-expanded={isOpen} onClick={onClick}>
    {icon && <QelIcon name={icon} />}
    <span>{children}</span>
  </button>
);

/** Opens a saved file. For a file with a virus, only the name is shown. */
export function FileLink({ file, onOpen }: { file: NoteFile; onOpen(): unknown }) {
  const text = useText<Key>();
  const name = file.name || text('notes.file');
  if (hasVirus(file)) return <small>{text('notes.file.withVirus', name)}</small>;
  return (
    <LinkButton icon="attachment-file" onClick={() => openOrShowError(onOpen)}>
      {name}
    </LinkButton>
  );
}

const hrLog = 'vandrel.app.humanresources.hrLog';

function Replies({
  note: { replyCount, title },
  onOpen,
}: {
  note: Note;
  onOpen(linkText: string): void;
}) {
  const text = useText<Key>();
  const linkText = () => {
    if (replyCount === 0) return text(`${hrLog}.reply`);
    if (replyCount === 1) return text(`${hrLog}.viewReply`);
    return replyCount > 100
      ? text(`${hrLog}.viewManyReplies`)
      : text(`${hrLog}.viewXReplies`, replyCount);
  };
  return (
    <LinkButton onClick={() => onOpen(linkText())}>
      {linkText()}
      <span className="sr-only">: {title}</span>
    </LinkButton>
  );
}

/** Returns who else can read the note, or undefined if this doesn't concern the user. */
function useReaders(subject: NoteSubject, note: Note): string | undefined {
  const text = useText<Key>();
  const { hasAccess, createdBy } = note;
  const { guid } = userInfo();
  if (isOwn(subject) && createdBy.userId === guid)
    return text('notes.sharedWith', text('notes.shared.supervisor'));
  const isUserReader =
    isOwn(subject) || (createdBy.userId !== guid && hasAccess.some(({ ueid }) => ueid === guid));
  const isSubjectReader = !isOwn(subject) && isShared(note) && createdBy.userId !== subject.ssoGuid;
  const otherReaders = hasAccess.filter(
    ({ ueid }) => ueid !== undefined && ueid !== createdBy.userId && ueid !== guid,
  );
  const readers: string[] = [];
  if (isUserReader) readers.push(text('notes.shared.you'));
  if (isSubjectReader) readers.push(subject.workerFirstName ?? text('notes.them'));
  if (otherReaders.length === 1) readers.push(text('notes.shared.administrator'));
  if (otherReaders.length > 1)
    readers.push(text('notes.shared.administrators', otherReaders.length));
  if (readers.length === 0) return undefined;
  return text('notes.sharedWith', joinNames(readers));
}
