import type { noteTags } from './note-codes';

/**
 * Notes on talks. Each address begins with /hrlog-rem/companies/:caid, and answers `{ content }`, which is told here.
 *
 * It goes by the call who asks, since a supervisor is an employee, too: with a `weid` an administrator, about somebody else; without one,
 * about themselves. Whoever asks about themselves with their `weid` gets a 400, whose `errors[0].code` is `selfAccess`.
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

/**
 * GET /logs?weid=…&offset=0&limit=10000&startDate=…&endDate=…&tags=… answers a list of them, the latest first; without `weid`, one’s own, with
 * no `tags`. The dates are instants, the last one exclusive; tags are joined by "|", and one of them is enough. Whatever is empty counts
 * as left out. One’s own are a 401 for somebody who doesn’t work there.
 *
 * GET /logs/:logId?admin=…&includeUserProfile=…&includeReplies=… answers one.
 *
 * GET /hrlog-rem/documents/:docId?caid=…&logId=…&isAdmin=… answers its file.
 */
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

/** POST /logs/:logId/replies with `{ text }` answers the note with its replies. `requestId` does for it what it does for a note. */
export interface NoteReply {
  id: string;
  text: string;
  createdBy: NoteAuthor;
  createdDate?: Instant;
  requestId?: string;
}
export type NoteReplyInput = Pick<NoteReply, 'text' | 'requestId'>;

/**
 * POST /logs stores a new one, sent as the part "newLog" with the file as "attachment"; PUT /logs/:logId?weid=…&lastChangedDate=… changes it,
 * sent as "updateLog". Both answer the note.
 * DELETE /logs/:logId answers nothing.
 */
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

/** GET /admins: with whom the user can share a note, by the one name or the other. */
export interface NoteAdministrator {
  userId: string;
  displayName?: string;
  searchDisplayName?: string;
}

/** GET /worker: the user as somebody who works there. Without content, they don’t. */
export interface NoteWorker {
  workerType?: string;
  companyContractor?: boolean;
  /** Without `user`, they don’t sign in, and nobody would read the note. Services may leave out the name. */
  supervisor?: { user?: NoteAuthor & { userId: string } };
}

/** GET /employees?searchCriteria=…&limit=… answers those whose notes the user may ask for. */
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
