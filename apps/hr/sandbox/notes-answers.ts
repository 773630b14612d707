import { type Asked, markOurs } from '@vandrel/sandbox/area';
import type { User } from '@vandrel/sandbox/world';
import { pick } from 'es-toolkit';
import type { Note, NoteReply } from '../src/data/notes';
import type { KeptNote, KeptReply } from './notes-book';
import { administratorsOf, authorOf, looksAfter } from './notes-people';

export type AskedHere = Asked<'notes'>;

/** As one of those who look after somebody: only what they have written or was shared with them, and nothing about themselves. */
export const readsAsAdministrator = ({ user, company }: Pick<AskedHere, 'user' | 'company'>, { subject, access }: KeptNote): boolean =>
  looksAfter(user, company, subject) && access.some(({ ueid }) => ueid === user.guid);
/** As the one whom it is about. */
export const readsAsSubject = ({ user }: AskedHere, { subject, access }: KeptNote): boolean =>
  subject.weid === user.weid && access.some(({ weid }) => weid === user.weid);

/** Whoever has left reads nothing more, nor does a supervisor of others. */
function hasReader({ world, company, user: reader }: AskedHere, kept: KeptNote): boolean {
  const isThere = ({ weid }: User) => weid === undefined || company.people.some((person) => person.weid === weid);
  return administratorsOf(world, company).some((user) => user !== reader && isThere(user) && readsAsAdministrator({ user, company }, kept));
}

const replyRecord = ({ id, text, author, at, requestId }: KeptReply): NoteReply =>
  markOurs({ id, text, createdBy: authorOf(author), createdDate: at.toISOString(), requestId }, 'requestId');

export function noteRecord(asked: AskedHere, kept: KeptNote, withReplies = false): Note {
  const { company, user } = asked;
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
    ...(subject.weid === user.weid && !hasReader(asked, kept) && { hasNoReader: true }),
  };
  return isBare ? (pick(note, ['id', 'title', 'hasAccess']) as Note) : markOurs(note, 'requestId', 'hasNoReader');
}
