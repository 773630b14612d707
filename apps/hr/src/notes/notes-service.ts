import { addDays, type Day } from '@vandrel/core/day';
import {
  done,
  ensureDeleted,
  failureDataOf,
  idsAsStrings,
  optionalRecord,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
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

const serviceEntry = 'quon.humanresources.remote.url';
const base = '/hrlog-rem/companies/:caid';
const document = '/hrlog-rem/documents/:docId?caid=:caid&logId=:logId&isAdmin=:isAdmin';

const remote = restService(
  serviceEntry,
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
  { ...textsInUserLanguage, ...idsAsStrings },
);
const files = restService(serviceEntry, {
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
const maxRecords = 10_000;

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
  changedNote?: Note,
): void {
  broadcast(NOTES_CHANGED, { caid, weid, changed: changedNote } satisfies NotesChange);
  inject(PartyNotificationFactory).emitPartyItem('HR_LOG', weid, action);
}

// Add default values, because services leave out empty fields.
const replyWithDefaults = (reply: NoteReply): NoteReply => ({
  ...reply,
  text: reply.text ?? '',
  createdBy: reply.createdBy ?? {},
});
const noteWithDefaults = (
  { ssoCaid, weid = '' }: NoteSubject,
  note: Partial<Note> & Pick<Note, 'id'>,
): Note => ({
  title: '',
  text: '',
  meetingUrl: '',
  tags: [],
  hasAccess: [],
  attachments: [],
  replyCount: 0,
  createdBy: {},
  subjectCAId: ssoCaid,
  subjectWEId: weid,
  logId: note.id,
  ...note,
  replies: note.replies?.map(replyWithDefaults),
});

const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone || undefined;

export const notes = {
  async list(
    subject: NoteSubject,
    { from, to, tags }: NoteFilter = noFilter,
  ): Promise<Note[] | NoNotesReason> {
    const { ssoCaid: caid, weid } = subject;
    try {
      const storedNotes = await remote.list({
        caid,
        weid: weid ?? '',
        offset: 0,
        limit: maxRecords,
        startDate: from && startInstantOf(from),
        endDate: to && startInstantOf(addDays(to, 1)),
        tags: weid === undefined ? undefined : tags.join('|'),
      });
      return storedNotes.map((note) => noteWithDefaults(subject, note));
    } catch (error) {
      const [refusal] = failureDataOf<{ errors: { code?: string }[] }>(error).errors ?? [];
      if (httpStatusOf(error) === 401) return 'elsewhere';
      if (httpStatusOf(error) === 400 && refusal?.code === selfAccessErrorCode) return 'own';
      throw error;
    }
  },
  async read(
    subject: NoteSubject,
    logId: string,
    { includeReplies = false }: { includeReplies?: boolean } = {},
  ): Promise<Note> {
    const note = await remote.read({
      caid: subject.ssoCaid,
      logId,
      admin: !isOwn(subject),
      includeUserProfile: includeReplies,
      includeReplies,
    });
    return noteWithDefaults(subject, note);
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
    return updated && noteWithDefaults(subject, updated);
  },
  async remove(note: Note): Promise<void> {
    const { subjectCAId: ssoCaid, subjectWEId: weid, id: logId } = note;
    const isStillThere = async () => {
      const remainingNotes = await notes.list({ ssoCaid, weid });
      return typeof remainingNotes === 'string' || remainingNotes.some(({ id }) => id === logId);
    };
    await ensureDeleted(remote.remove({ caid: ssoCaid, logId }), isStillThere);
    tellNotesChange('DELETE', { ssoCaid, weid });
  },

  reply: ({ subjectCAId: caid, id: logId }: Note, reply: NoteReplyInput) =>
    remote.reply({ caid, logId }, reply),

  administrators: (caid: string): Promise<NoteAdministrator[]> => remote.admins({ caid }),
  /** Null if the user doesn't work at the company. */
  async ownWorker(caid: string): Promise<NoteWorker | null> {
    const worker = await remote.worker({ caid });
    return worker ?? null;
  },
  employees: (caid: string): Promise<NoteEmployee[]> =>
    remote.employees({ caid, searchCriteria: '', limit: maxRecords }),
  weidOf: (caid: string, workerId: string): Promise<string> => remote.weid({ caid, workerId }),

  download(subject: NoteSubject, logId: string, { docId = '', name }: NoteFile): Promise<void> {
    const parameters = { caid: subject.ssoCaid, logId, docId, isAdmin: !isOwn(subject) };
    const address = UrlMapper.buildUrl(`${serviceBase(serviceEntry)}${document}`, parameters);
    return saveFrom(name, address, () => files.contents(parameters));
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
