import type { noteTags } from './note-codes';

/**
 * Notes about talks with employees. Supervisors are also employees, so the request decides in which
 * role they ask. With a `weid`, they ask as an administrator about someone else. Without one, they
 * ask about themselves. A request with the user's own `weid` returns a 400 with
 * `selfAccessErrorCode` in `errors[0].code`.
 */

/** A time in UTC, such as "2026-03-05T14:00:00Z". */
export type Instant = string;
export type NoteTag = (typeof noteTags)[number];

/**
 * A reader of a note. Has either the `ueid` of a user or the `weid` of the employee whom the note
 * is about.
 */
export interface NoteAccess {
  ueid?: string;
  weid?: string;
  /**
   * True for the author. Only they can change and delete the note. Notes that employees wrote can't
   * be changed.
   */
  canModify?: boolean;
  /** Sent as true for a new reader. */
  hasChanged?: boolean;
}
export interface NoteAuthor {
  /** The user's `guid`. */
  userId?: string;
  givenName?: string;
  familyName?: string;
}
export interface NoteFile {
  /** Missing for a file that isn't saved yet. */
  docId?: string;
  name: string;
  /** True if a virus was found after the file was saved. */
  hasVirus?: boolean;
}

export interface Note {
  id: string;
  /** The same as `id`, under the name that a change sends. */
  logId: string;
  subjectCAId: string;
  subjectWEId: string;
  title: string;
  text: string;
  meetingUrl: string;
  tags: NoteTag[];
  hasAccess: NoteAccess[];
  createdBy: NoteAuthor;
  createdDate?: Instant;
  /** The same as `createdDate` until the note is changed. */
  lastChangedDate?: Instant;
  replyCount: number;
  /** Only returned with `includeReplies`. The oldest first. */
  replies?: NoteReply[];
  /** At most one file. */
  attachments: NoteFile[];
  /** Some services don't return it. */
  requestId?: string;
}

export interface NoteReply {
  id: string;
  text: string;
  createdBy: NoteAuthor;
  createdDate?: Instant;
  requestId?: string;
}
export type NoteReplyInput = Pick<NoteReply, 'text' | 'requestId'>;

export interface NoteInput extends Pick<Note, 'title' | 'text' | 'meetingUrl' | 'tags'> {
  /**
   * Only sent for a new note, as is `subjectWEId`. The service ignores both for employees, whose
   * notes are always about themselves.
   */
  subjectCAId?: string;
  subjectWEId?: string;
  /** Only sent for a change. */
  logId?: string;
  lastChangedDate?: Instant;
  /** Missing for notes of employees, which always go to their supervisor. */
  hasAccess?: NoteAccess[];
  /**
   * Only sent for a change. Contains the saved file if it should stay. Otherwise, the file is
   * deleted.
   */
  attachments?: NoteFile[];
  /**
   * The ID of a new note's save request, which the page generates. A retry sends the same ID, so
   * that the note isn't saved twice. Not every service supports it.
   */
  requestId?: string;
}

/** An administrator with whom the user can share a note. Services send either of the two names. */
export interface NoteAdministrator {
  userId: string;
  displayName?: string;
  searchDisplayName?: string;
}

/** The user as an employee of the company. */
export interface NoteWorker {
  workerType?: string;
  companyContractor?: boolean;
  /**
   * Without `user`, the supervisor can't sign in, and nobody could read the note. The name may be
   * missing.
   */
  supervisor?: { user?: NoteAuthor & { userId: string } };
}

/** An employee whose notes the user may read. */
export interface NoteEmployee {
  /** Contains the `weid`. */
  workerId: string;
  employeeId?: string;
  givenName?: string;
  middleName?: string;
  familyName?: string;
  companyName?: string;
  isCompanyContractor: boolean;
}
