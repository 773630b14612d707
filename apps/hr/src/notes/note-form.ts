import { isEqual } from 'es-toolkit';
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

export const formOf = (note: Partial<Note>, me: string): NoteForm => ({
  title: note.title ?? '',
  text: note.text ?? '',
  meetingUrl: note.meetingUrl ?? '',
  tags: note.tags ?? [],
  isShared:
    note.hasAccess?.some(({ weid }) => weid !== undefined && weid === note.subjectWEId) ?? false,
  readers:
    note.hasAccess?.flatMap(({ ueid }) => (ueid === undefined || ueid === me ? [] : ueid)) ?? [],
  file: note.attachments?.[0],
});

function accessOf(
  { isShared, readers }: NoteForm,
  weid: string,
  me: string,
  stored: Note | undefined,
): NoteAccess[] {
  const wasShared = stored?.hasAccess.some((one) => one.weid === weid) ?? false;
  return [
    { ueid: me, canModify: true, hasChanged: false },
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
  me: string,
  stored?: Note,
): NoteInput {
  const { title, text, meetingUrl, tags, file } = form;
  return {
    title: title.trim(),
    text: text.trim(),
    meetingUrl: meetingUrl.trim(),
    tags: [...tags],
    attachments: file && !isNewFile(file) ? [file] : [],
    ...(weid !== undefined && { hasAccess: accessOf(form, weid, me, stored) }),
    ...(stored
      ? { logId: stored.logId, lastChangedDate: stored.lastChangedDate }
      : { subjectCAId: ssoCaid, subjectWEId: weid }),
  };
}

/** True if the saved note has the same values as the form. */
export function isSaved(form: NoteForm, note: Note, me: string): boolean {
  const [written, stored] = [form, formOf(note, me)].map(
    ({ title, text, meetingUrl, tags, isShared, readers, file }) => [
      [title, text, meetingUrl].map((words) => words.trim()),
      [tags, readers].map((names) => names.toSorted()),
      isShared,
      file?.name,
    ],
  );
  return isEqual(written, stored);
}

/**
 * True if this change shares the note with the employee for the first time. They can then also read
 * the earlier replies.
 */
export const sharesAnew = (
  { isShared }: NoteForm,
  subject: NoteSubject,
  { hasAccess }: Note,
): boolean => isShared && !hasAccess.some(({ weid }) => weid === subject.weid);

export function meetingChange(before = '', now: string): 'Add' | 'Remove' | 'Change' | undefined {
  if (before === now) return undefined;
  if (!before) return 'Add';
  return now ? 'Change' : 'Remove';
}
