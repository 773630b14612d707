import type { noteTags } from './note-codes';

/**
 * Notes on talks. It goes by the call who asks, since a supervisor is an employee, too: with a `weid` an administrator, about somebody
 * else; without one, about themselves. Whoever asks about themselves with their `weid` gets a 400, whose `errors[0].code` is
 * `selfAccessErrorCode`.
 */

/** A moment: "2026-03-05T14:00:00Z". */
export type Instant = string;
export type NoteTag = (typeof noteTags)[number];

/** Exactly one of `ueid`, of a user, and `weid`, of the person whom the note is about. */
export interface NoteAccess {
  ueid?: string;
  weid?: string;
  /** Of the author, who is the only one to change and delete it. Nobody changes what an employee has written. */
  canModify?: boolean;
  /** Sent for somebody who could not read it before. */
  hasChanged?: boolean;
}
export interface NoteAuthor {
  /** The `guid` of the user. */
  userId?: string;
  givenName?: string;
  familyName?: string;
}
export interface NoteFile {
  /** Of a stored one. */
  docId?: string;
  name: string;
  /** One was found in it after it had been stored. */
  hasVirus?: boolean;
}

export interface Note {
  id: string;
  /** The same, for whoever changes it. */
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
  /** The same as `createdDate` until somebody changes it. */
  lastChangedDate?: Instant;
  replyCount: number;
  /** With `includeReplies`, the oldest first. */
  replies?: NoteReply[];
  /** At most one. */
  attachments: NoteFile[];
  /** Not every service knows it. */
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
  /** Of a new one. An employee’s is about themselves, whatever stands here. */
  subjectCAId?: string;
  subjectWEId?: string;
  /** Of a change. */
  logId?: string;
  lastChangedDate?: Instant;
  /** An employee’s has none: it goes to their supervisor. */
  hasAccess?: NoteAccess[];
  /** Of a change: the stored file that stays. Without it there, the file goes. */
  attachments?: NoteFile[];
  /** Chosen by the page for a new one: sent again under the same, it is stored once. Not every service knows it. */
  requestId?: string;
}

/** With whom the user can share a note, by the one name or the other. */
export interface NoteAdministrator {
  userId: string;
  displayName?: string;
  searchDisplayName?: string;
}

/** The user as somebody who works there. */
export interface NoteWorker {
  workerType?: string;
  companyContractor?: boolean;
  /** Without `user`, they don’t sign in, and nobody would read the note. Services may leave out the name. */
  supervisor?: { user?: NoteAuthor & { userId: string } };
}

/** Whose notes the user may ask for. */
export interface NoteEmployee {
  /** The `weid`. */
  workerId: string;
  employeeId?: string;
  givenName?: string;
  middleName?: string;
  familyName?: string;
  companyName?: string;
  isCompanyContractor: boolean;
}
