import { compact, isEqual } from 'es-toolkit';
import type { Note, NoteAccess, NoteInput, NoteTag } from '../data/notes';
import { type AttachedFile, isNewFile } from './files';
import type { NoteSubject } from './notes-service';

export interface NoteForm {
  title: string;
  text: string;
  meetingUrl: string;
  tags: readonly NoteTag[];
  /** True if the employee whom the note is about can read it. */
  isShared: boolean;
  /**
   * The `guid` of each other administrator who can read the note, also if their name is unknown.
   */
  readers: readonly string[];
  file: AttachedFile | undefined;
}

export function formOf(note: Partial<Note>, userGuid: string): NoteForm {
  const { hasAccess = [], subjectWEId } = note;
  const readers = compact(hasAccess.map(({ ueid }) => ueid));
  return {
    title: note.title ?? '',
    text: note.text ?? '',
    meetingUrl: note.meetingUrl ?? '',
    tags: note.tags ?? [],
    isShared: hasAccess.some(({ weid }) => weid !== undefined && weid === subjectWEId),
    readers: readers.filter((guid) => guid !== userGuid),
    file: note.attachments?.[0],
  };
}

function accessOf(
  { isShared, readers }: NoteForm,
  weid: string,
  userGuid: string,
  storedNote: Note | undefined,
): NoteAccess[] {
  const wasShared = storedNote?.hasAccess.some((one) => one.weid === weid) ?? false;
  return [
    { ueid: userGuid, canModify: true, hasChanged: false },
    ...(isShared ? [{ weid, hasChanged: !wasShared }] : []),
    ...readers.map((ueid) => ({ ueid, canModify: false })),
  ];
}

/**
 * Returns the note as the service needs it. Employees' notes always go to their supervisor, so they
 * have no list of readers.
 */
export function inputOf(
  form: NoteForm,
  { ssoCaid, weid }: NoteSubject,
  userGuid: string,
  storedNote?: Note,
): NoteInput {
  const { title, text, meetingUrl, tags, file } = form;
  return {
    title: title.trim(),
    text: text.trim(),
    meetingUrl: meetingUrl.trim(),
    tags: [...tags],
    attachments: file && !isNewFile(file) ? [file] : [],
    ...(weid !== undefined && { hasAccess: accessOf(form, weid, userGuid, storedNote) }),
    ...(storedNote
      ? { logId: storedNote.logId, lastChangedDate: storedNote.lastChangedDate }
      : { subjectCAId: ssoCaid, subjectWEId: weid }),
  };
}

/** True if the saved note has the same values as the form. */
export const isSaved = (form: NoteForm, note: Note, userGuid: string): boolean =>
  isEqual(comparable(form), comparable(formOf(note, userGuid)));

const comparable = (form: NoteForm) => ({
  title: form.title.trim(),
  text: form.text.trim(),
  meetingUrl: form.meetingUrl.trim(),
  tags: form.tags.toSorted(),
  isShared: form.isShared,
  readers: form.readers.toSorted(),
  fileName: form.file?.name,
});

/**
 * True if this change shares the note with the employee for the first time. They can then also read
 * the earlier replies.
 */
export const isNewlyShared = (
  { isShared }: NoteForm,
  subject: NoteSubject,
  { hasAccess }: Note,
): boolean => isShared && !hasAccess.some(({ weid }) => weid === subject.weid);

export function meetingChange(before = '', now: string): 'Add' | 'Remove' | 'Change' | undefined {
  if (before === now) return undefined;
  if (!before) return 'Add';
  return now ? 'Change' : 'Remove';
}
