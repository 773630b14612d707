import { addDays, type Day } from '@vandrel/core/day';
import { answers, contentOf, orGone, rowsOf, withoutAnswer } from '@vandrel/framework/answers';
import type { RemoteOperationError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { PartyNotificationFactory } from '@vandrel/framework/notices';
import { serviceBase } from '@vandrel/framework/page';
import { del, file, get, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { UserInfoHelper } from '@vandrel/framework/user';
import { startOf } from '../data/moments';
import { selfAccess } from '../data/note-codes';
import type {
  Note,
  NoteAdministrator,
  NoteEmployee,
  NoteFile,
  NoteInput,
  NoteReply,
  NoteReplyInput,
  NoteTag,
  NoteWorker,
} from '../data/notes';
import type { Answer } from '../data/records';
import { type AttachedFile, formOf, sayingFaults } from './files';

const entry = 'quon.humanresources.remote.url';
const base = '/hrlog-rem/companies/:caid';
const document = '/hrlog-rem/documents/:docId?caid=:caid&logId=:logId&isAdmin=:isAdmin';

const remote = restService(
  entry,
  {
    list: get<Answer<Note[]>>()(`${base}/logs?weid=:weid&offset=:offset&limit=:limit&startDate=:startDate&endDate=:endDate&tags=:tags?`),
    read: get<Answer<Note>>()(`${base}/logs/:logId?admin=:admin&includeUserProfile=:includeUserProfile&includeReplies=:includeReplies`),
    create: post<Answer<Note>, FormData>()(`${base}/logs`),
    update: put<Answer<Note>, FormData>()(`${base}/logs/:logId?weid=:weid&lastChangedDate=:lastChangedDate`),
    reply: post<Answer<Note>, NoteReplyInput>()(`${base}/logs/:logId/replies`),
    admins: get<Answer<NoteAdministrator[]>>()(`${base}/admins`),
    worker: get<Answer<NoteWorker>>()(`${base}/worker`),
    employees: get<Answer<NoteEmployee[]>>()(`${base}/employees?searchCriteria=:searchCriteria&limit=:limit`),
    weid: get<Answer<string>>()(`${base}/workers/:workerId/weid`),
  },
  answers,
);
const removal = restService(entry, { remove: del()(`${base}/logs/:logId`) }, withoutAnswer);
const files = restService(entry, {
  contents: get<Blob>()(document, { responseType: 'blob' }),
  print: file(`${base}/workers/:weid/logs/:logId/reports?timeZone=:timeZone?`),
  printAll: file(`${base}/workers-report?weids=:weids&startDate=:startDate&endDate=:endDate&timeZone=:timeZone?&tags=:tags`),
});

/** Whose notes. Without a `weid` they are the user’s own, who is no administrator then. */
export interface Subject {
  ssoCaid: string;
  weid?: string;
  ssoGuid?: string;
  /** By which texts call them. */
  workerFirstName?: string;
}
export const isOwn = ({ weid }: Subject): boolean => weid === undefined;
export const userGuid = (): string => UserInfoHelper.helper.getUserInfo().guid;

/** Both days are in it. Where one is missing, both are empty. */
export interface NoteFilter {
  from: Day;
  to: Day;
  tags: readonly NoteTag[];
}
export const noFilter: NoteFilter = { from: '', to: '', tags: [] };
export const isFiltered = ({ from, tags }: NoteFilter): boolean => from !== '' || tags.length > 0;

/** All that somebody has: the service doesn’t send more. */
const all = 10_000;

/** Why somebody gets no notes: nobody reads their own as an administrator, and somebody else doesn’t work there. */
export type NoNotes = 'own' | 'elsewhere';

export const NOTES_CHANGED = 'vandrel.app.humanresources.notes.changed';
export interface NotesChange {
  caid: string;
  weid: string;
  /** As it stands now, where it has been there before. */
  changed?: Note;
}

/** Once it is known to be so, whatever has become of the answer. Those who show a person learn of it, too. */
export function tellOf(action: 'NEW' | 'EDIT' | 'DELETE', note: Note): void {
  const { subjectCAId: caid, subjectWEId: weid } = note;
  broadcast(NOTES_CHANGED, { caid, weid, changed: action === 'EDIT' ? note : undefined } satisfies NotesChange);
  inject(PartyNotificationFactory).emitPartyItem('HR_LOG', weid, action);
}

/** Services leave out what a note doesn’t have. */
const nothing = { title: '', text: '', meetingUrl: '', tags: [], hasAccess: [], attachments: [], replyCount: 0, createdBy: {} };
const wholeReply = (reply: NoteReply): NoteReply => ({ ...reply, text: reply.text ?? '', createdBy: reply.createdBy ?? {} });
const wholeOf =
  ({ ssoCaid: subjectCAId, weid: subjectWEId = '' }: Subject) =>
  (note: Partial<Note> & Pick<Note, 'id'>): Note => ({
    ...nothing,
    subjectCAId,
    subjectWEId,
    logId: note.id,
    ...note,
    replies: note.replies?.map(wholeReply),
  });

const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone || undefined;

/** Notes on talks. */
export const notes = {
  async list(subject: Subject, { from, to, tags }: NoteFilter = noFilter): Promise<Note[] | NoNotes> {
    const { ssoCaid: caid, weid } = subject;
    const days = { startDate: from && startOf(from), endDate: to && startOf(addDays(to, 1)) };
    const chosen = weid === undefined ? undefined : tags.join('|');
    try {
      return rowsOf(await remote.list({ caid, weid: weid ?? '', offset: 0, limit: all, ...days, tags: chosen })).map(wholeOf(subject));
    } catch (error) {
      const { status, data } = (error as RemoteOperationError).causedBy ?? {};
      if (status === 401) return 'elsewhere';
      if (status === 400 && data?.errors?.[0]?.code === selfAccess) return 'own';
      throw error;
    }
  },
  async read(subject: Subject, logId: string, includeReplies = false): Promise<Note> {
    const asked = { caid: subject.ssoCaid, logId, admin: !isOwn(subject), includeUserProfile: includeReplies, includeReplies };
    return wholeOf(subject)(contentOf(await remote.read(asked)));
  },

  async create(subject: Subject, note: NoteInput, attached: AttachedFile | undefined): Promise<Note> {
    const sending = remote.create({ caid: subject.ssoCaid }, formOf('newLog', note, attached));
    return wholeOf(subject)(contentOf(await sayingFaults(sending)));
  },
  async update(subject: Subject, note: NoteInput & Pick<Note, 'logId' | 'lastChangedDate'>, attached?: AttachedFile) {
    const { ssoCaid: caid, weid = '' } = subject;
    const { logId, lastChangedDate = '' } = note;
    const sending = remote.update({ caid, logId, weid, lastChangedDate }, formOf('updateLog', note, attached));
    return wholeOf(subject)(contentOf(await sayingFaults(sending)));
  },
  async remove(note: Note): Promise<void> {
    const { subjectCAId: ssoCaid, subjectWEId: weid, id: logId } = note;
    await orGone(removal.remove({ caid: ssoCaid, logId }), () => notes.read({ ssoCaid, weid }, logId));
    tellOf('DELETE', note);
  },

  /** Answers the note with all its replies. */
  async reply({ subjectCAId: caid, subjectWEId: weid, id: logId }: Note, reply: NoteReplyInput): Promise<NoteReply[]> {
    const changed = wholeOf({ ssoCaid: caid, weid })(contentOf(await remote.reply({ caid, logId }, reply)));
    broadcast(NOTES_CHANGED, { caid, weid, changed } satisfies NotesChange);
    return changed.replies ?? [];
  },

  administrators: async (caid: string): Promise<NoteAdministrator[]> => rowsOf(await remote.admins({ caid })),
  /** Null for somebody who doesn’t work there. */
  ownWorker: async (caid: string): Promise<NoteWorker | null> => (await remote.worker({ caid })).content ?? null,
  employees: async (caid: string): Promise<NoteEmployee[]> => rowsOf(await remote.employees({ caid, searchCriteria: '', limit: all })),
  weidOf: async (caid: string, workerId: string): Promise<string> => contentOf(await remote.weid({ caid, workerId })),

  download(subject: Subject, logId: string, { docId = '', name }: NoteFile): Promise<void> {
    const asked = { caid: subject.ssoCaid, logId, docId, isAdmin: !isOwn(subject) };
    return saveFrom(name, UrlMapper.buildUrl(`${serviceBase(entry)}${document}`, asked), () => files.contents(asked));
  },
  /** In a window of its own. */
  print: ({ subjectCAId: caid, subjectWEId: weid, id: logId }: Note) => files.print({ caid, weid, logId, timeZone: timeZone() }),
  printAll: (caid: string, weids: readonly string[], { from, to, tags }: NoteFilter) =>
    files.printAll({ caid, weids: weids.join('|'), startDate: from, endDate: to, timeZone: timeZone(), tags: tags.join('|') }),
};
