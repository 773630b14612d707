import { type Asked, markOurs } from '@vandrel/sandbox/area';
import { pick } from 'es-toolkit';
import type { Note, NoteReply } from '../src/data/notes';
import type { KeptNote, KeptReply } from './notes-book';
import { authorOf, looksAfter } from './notes-people';

export type AskedHere = Asked<'notes'>;

/** As one of those who look after somebody: only what they have written or was shared with them, and nothing about themselves. */
export const readsAsAdministrator = ({ user, company }: AskedHere, { subject, access }: KeptNote): boolean =>
  looksAfter(user, company, subject) && access.some(({ ueid }) => ueid === user.guid);
/** As the one whom it is about. */
export const readsAsSubject = ({ user }: AskedHere, { subject, access }: KeptNote): boolean =>
  subject.weid === user.weid && access.some(({ weid }) => weid === user.weid);

const replyRecord = ({ id, text, author, at, requestId }: KeptReply): NoteReply =>
  markOurs({ id, text, createdBy: authorOf(author), createdDate: at.toISOString(), requestId }, 'requestId');

export function noteRecord({ company }: AskedHere, kept: KeptNote, withReplies = false): Note {
  const { id, subject, author, title, text, meetingUrl, tags, access, at, changedAt = at, file, replies, requestId, isBare } = kept;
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
    createdDate: at.toISOString(),
    lastChangedDate: changedAt.toISOString(),
    replyCount: replies.length,
    ...(withReplies && { replies: replies.map(replyRecord) }),
    attachments: file ? [{ docId: file.docId, name: file.content.name }] : [],
    requestId,
  };
  return isBare ? (pick(note, ['id', 'title', 'hasAccess']) as Note) : markOurs(note, 'requestId');
}
