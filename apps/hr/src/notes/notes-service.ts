import { addDays, type Day } from '@vandrel/core/day';
import {
  done,
  ensureDeleted,
  failureDataOf,
  idsAsStrings,
  inLanguage,
  optionalRecord,
  record,
  rows,
  storedRecord,
} from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { PartyNotificationFactory } from '@vandrel/framework/notices';
import { serviceBase } from '@vandrel/framework/page';
import { del, get, openFile, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { startInstantOf } from '../data/moments';
import { selfAccessErrorCode } from '../data/note-codes';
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
import { type AttachedFile, explainFileFaults, recordFormData } from './files';

const entry = 'quon.humanresources.remote.url';
const base = '/hrlog-rem/companies/:caid';
const document = '/hrlog-rem/documents/:docId?caid=:caid&logId=:logId&isAdmin=:isAdmin';

const remote = restService(
  entry,
  {
    /**
     * The latest first. Dates are times in UTC, and the last one is exclusive. Tags are separated
     * by "|", and notes need only one of them. Empty parameters count as missing. For their own
     * notes, users who aren't employees get a 401.
     */
    list: rows(
      get<Note>()(
        `${base}/logs?weid=:weid&offset=:offset&limit=:limit&startDate=:startDate&endDate=:endDate&tags=:tags?`,
      ),
    ),
    read: record(
      get<Note>()(
        `${base}/logs/:logId?admin=:admin&includeUserProfile=:includeUserProfile&includeReplies=:includeReplies`,
      ),
    ),
    create: storedRecord(post<unknown, FormData>()(`${base}/logs`)),
    update: optionalRecord(
      put<Note, FormData>()(`${base}/logs/:logId?weid=:weid&lastChangedDate=:lastChangedDate`),
    ),
    reply: storedRecord(post<unknown, NoteReplyInput>()(`${base}/logs/:logId/replies`)),
    remove: done(del()(`${base}/logs/:logId`)),
    admins: rows(get<NoteAdministrator>()(`${base}/admins`)),
    worker: optionalRecord(get<NoteWorker>()(`${base}/worker`)),
    employees: rows(
      get<NoteEmployee>()(`${base}/employees?searchCriteria=:searchCriteria&limit=:limit`),
    ),
    weid: record(get<string>()(`${base}/workers/:workerId/weid`)),
  },
  { ...inLanguage, ...idsAsStrings },
);
const files = restService(entry, {
  contents: get<Blob>()(document, { responseType: 'blob' }),
  print: openFile(`${base}/workers/:weid/logs/:logId/reports?timeZone=:timeZone?`),
  printAll: openFile(
    `${base}/workers-report?weids=:weids&startDate=:startDate&endDate=:endDate&timeZone=:timeZone?&tags=:tags`,
  ),
});

/**
 * The employee whose notes are shown. Without a `weid`, they are the user's own, and the user
 * doesn't ask as an administrator.
 */
export interface NoteSubject {
  ssoCaid: string;
  weid?: string;
  ssoGuid?: string;
  /** The name that texts use. */
  workerFirstName?: string;
  personName?: string;
}
export const isOwn = ({ weid }: NoteSubject): boolean => weid === undefined;

/** Both days are inclusive. Either both are set, or both are empty. */
export interface NoteFilter {
  from: Day;
  to: Day;
  tags: readonly NoteTag[];
}
export const noFilter: NoteFilter = { from: '', to: '', tags: [] };
export const isFiltered = ({ from, tags }: NoteFilter): boolean => from !== '' || tags.length > 0;

/** The highest number of records that the service returns. It is enough for all of them. */
const all = 10_000;

/**
 * Why there are no notes. `own`: administrators can't read notes about themselves. `elsewhere`: the
 * user doesn't work at the company.
 */
export type NoNotesReason = 'own' | 'elsewhere';

export const NOTES_CHANGED = 'vandrel.app.humanresources.notes.changed';
export interface NotesChange {
  caid: string;
  weid: string;
  /**
   * The new version of a changed note. Missing for a new note, or if the service doesn't return it.
   */
  changed?: Note;
}

/**
 * Reports that a note was saved or deleted, even if the response was lost. Screens that show the
 * employee are told, too.
 */
export function tellNotesChange(
  action: 'NEW' | 'EDIT' | 'DELETE',
  { ssoCaid: caid, weid = '' }: NoteSubject,
  changed?: Note,
): void {
  broadcast(NOTES_CHANGED, { caid, weid, changed } satisfies NotesChange);
  inject(PartyNotificationFactory).emitPartyItem('HR_LOG', weid, action);
}

/** Default values, because services leave out empty fields. */
const nothing = {
  title: '',
  text: '',
  meetingUrl: '',
  tags: [],
  hasAccess: [],
  attachments: [],
  replyCount: 0,
  createdBy: {},
};
const wholeReply = (reply: NoteReply): NoteReply => ({
  ...reply,
  text: reply.text ?? '',
  createdBy: reply.createdBy ?? {},
});
const wholeOf =
  ({ ssoCaid: subjectCAId, weid: subjectWEId = '' }: NoteSubject) =>
  (note: Partial<Note> & Pick<Note, 'id'>): Note => ({
    ...nothing,
    subjectCAId,
    subjectWEId,
    logId: note.id,
    ...note,
    replies: note.replies?.map(wholeReply),
  });

const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone || undefined;

export const notes = {
  async list(
    subject: NoteSubject,
    { from, to, tags }: NoteFilter = noFilter,
  ): Promise<Note[] | NoNotesReason> {
    const { ssoCaid: caid, weid } = subject;
    const days = {
      startDate: from && startInstantOf(from),
      endDate: to && startInstantOf(addDays(to, 1)),
    };
    const chosen = weid === undefined ? undefined : tags.join('|');
    try {
      const storedNotes = await remote.list({
        caid,
        weid: weid ?? '',
        offset: 0,
        limit: all,
        ...days,
        tags: chosen,
      });
      return storedNotes.map(wholeOf(subject));
    } catch (error) {
      const [said] = failureDataOf<{ errors: { code?: string }[] }>(error).errors ?? [];
      if (httpStatusOf(error) === 401) return 'elsewhere';
      if (httpStatusOf(error) === 400 && said?.code === selfAccessErrorCode) return 'own';
      throw error;
    }
  },
  async read(subject: NoteSubject, logId: string, includeReplies = false): Promise<Note> {
    const asked = {
      caid: subject.ssoCaid,
      logId,
      admin: !isOwn(subject),
      includeUserProfile: includeReplies,
      includeReplies,
    };
    return wholeOf(subject)(await remote.read(asked));
  },

  create: ({ ssoCaid: caid }: NoteSubject, note: NoteInput, attached: AttachedFile | undefined) =>
    explainFileFaults(remote.create({ caid }, recordFormData('newLog', note, attached))),
  /** Returns the changed note if the service sends it. */
  async update(
    subject: NoteSubject,
    note: NoteInput & Pick<Note, 'logId' | 'lastChangedDate'>,
    attached?: AttachedFile,
  ): Promise<Note | undefined> {
    const { ssoCaid: caid, weid = '' } = subject;
    const { logId, lastChangedDate = '' } = note;
    const updated = await explainFileFaults(
      remote.update(
        { caid, logId, weid, lastChangedDate },
        recordFormData('updateLog', note, attached),
      ),
    );
    return updated && wholeOf(subject)(updated);
  },
  async remove(note: Note): Promise<void> {
    const { subjectCAId: ssoCaid, subjectWEId: weid, id: logId } = note;
    const look = async () => {
      const left = await notes.list({ ssoCaid, weid });
      return typeof left === 'string' || left.some(({ id }) => id === logId);
    };
    await ensureDeleted(remote.remove({ caid: ssoCaid, logId }), look);
    tellNotesChange('DELETE', { ssoCaid, weid });
  },

  reply: ({ subjectCAId: caid, id: logId }: Note, reply: NoteReplyInput) =>
    remote.reply({ caid, logId }, reply),

  administrators: (caid: string): Promise<NoteAdministrator[]> => remote.admins({ caid }),
  /** Null if the user doesn't work at the company. */
  ownWorker: async (caid: string): Promise<NoteWorker | null> =>
    (await remote.worker({ caid })) ?? null,
  employees: (caid: string): Promise<NoteEmployee[]> =>
    remote.employees({ caid, searchCriteria: '', limit: all }),
  weidOf: (caid: string, workerId: string): Promise<string> => remote.weid({ caid, workerId }),

  download(subject: NoteSubject, logId: string, { docId = '', name }: NoteFile): Promise<void> {
    const asked = { caid: subject.ssoCaid, logId, docId, isAdmin: !isOwn(subject) };
    return saveFrom(name, UrlMapper.buildUrl(`${serviceBase(entry)}${document}`, asked), () =>
      files.contents(asked),
    );
  },
  /** Opens in a new window. */
  print: ({ subjectCAId: caid, subjectWEId: weid, id: logId }: Note) =>
    files.print({ caid, weid, logId, timeZone: timeZone() }),
  printAll: (caid: string, weids: readonly string[], { from, to, tags }: NoteFilter) =>
    files.printAll({
      caid,
      weids: weids.join('|'),
      startDate: from,
      endDate: to,
      timeZone: timeZone(),
      tags: tags.join('|'),
    }),
};
