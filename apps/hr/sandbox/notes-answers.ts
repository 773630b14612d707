import { markSandboxOnly, type SandboxRequest } from '@vandrel/sandbox/area';
import { pick } from 'es-toolkit';
import type { Note, NoteReply } from '../src/data/notes';
import type { KeptNote, KeptReply } from './notes-book';
import { authorOf, manages } from './notes-people';

export type AreaRequest = SandboxRequest<'notes'>;

/**
 * True if the user may read the note as an administrator: they wrote it or it was shared with them,
 * and it isn't about themselves.
 */
export const readsAsAdministrator = (
  { user, company }: AreaRequest,
  { subject, access }: KeptNote,
): boolean => manages(user, company, subject) && access.some(({ ueid }) => ueid === user.guid);
/** True if the note is about the user and was shared with them. */
export const readsAsSubject = ({ user }: AreaRequest, { subject, access }: KeptNote): boolean =>
  subject.weid === user.weid && access.some(({ weid }) => weid === user.weid);

const replyRecord = ({ id, text, author, createdAt, requestId }: KeptReply): NoteReply =>
  markSandboxOnly(
    { id, text, createdBy: authorOf(author), createdDate: createdAt.toISOString(), requestId },
    'requestId',
  );

export function noteRecord(
  { company }: AreaRequest,
  keptNote: KeptNote,
  { withReplies } = { withReplies: false },
): Note {
  const {
    id,
    subject,
    author,
    title,
    text,
    meetingUrl,
    tags,
    access,
    createdAt,
    changedAt = createdAt,
    file,
    replies,
    requestId,
    isBare,
  } = keptNote;
  const note: Note = {
    id,
    logId: id,
    subjectCAId: company.caid,
    subjectWEId: subject.weid,
    title,
    text,
    meetingUrl,
    tags: [...tags],
    hasAccess: [...access],
    createdBy: authorOf(author),
    createdDate: createdAt.toISOString(),
    lastChangedDate: changedAt.toISOString(),
    replyCount: replies.length,
    ...(withReplies && { replies: replies.map(replyRecord) }),
    attachments: file ? [{ docId: file.docId, name: file.content.name }] : [],
    requestId,
  };
  return isBare
    ? (pick(note, ['id', 'title', 'hasAccess']) as Note)
    : markSandboxOnly(note, 'requestId');
}
