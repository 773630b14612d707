import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  recordWithEnvelope,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { COMMUNICATIONS_CHANGED } from '@vandrel/framework/application-constants';
import { del, get, patch, post, restService } from '@vandrel/framework/rest-service';
import type {
  AssignedTodo,
  AssignedTodosAnswer,
  CommunicationDto,
  CommunicationType,
  Recipient,
  TodoDraft,
  TodoPerson,
} from './records';

export { COMMUNICATIONS_CHANGED };

const change = { tells: COMMUNICATIONS_CHANGED };

const version1 = 'application/vnd.vandrel.communication+v1+json';
const own = '/inappcommunication-rem/user/communications';

/**
 * One operation of a JSON Patch: `{ op: 'replace', path: '/interactionState/readDate', value }`.
 */
export type InteractionPatch = [{ op: 'replace'; path: string; value: string | true }];

interface Counted {
  /** The total number of communications. */
  contentItemCount?: number;
}
interface FoundCommunications {
  communications?: CommunicationDto[];
  recipient?: Recipient;
  meta?: Counted;
  metadata?: Counted;
}

const reads = (purpose: string) => ({
  headers: { inv: 'TRUE', 'x-vndl-bizpn': `CustomTasks:${purpose}` },
});
const changes = (purpose: string) => ({
  ...change,
  headers: {
    Accept: version1,
    'Content-Type': 'application/json-patch+json',
    'x-vndl-bizpn': `CustomTasks:${purpose}`,
  },
});
const search = (purpose: string) =>
  mapAnswer(
    recordWithEnvelope(
      get<FoundCommunications>()(
        `${own}/search?commTypes=:commTypes?&mode=:mode&sortBy=:sortBy?&withUserData=:withUserData?&caid=:caid?&offset=:offset?&limit=:limit?`,
        reads(purpose),
      ),
    ),
    ({ communications = [], recipient, meta, metadata = meta }) => ({
      communications,
      recipient,
      total: metadata?.contentItemCount,
    }),
  );
const changeOne = (purpose: string) =>
  done(patch<unknown, InteractionPatch>()(`${own}/commId/:commId`, changes(purpose)));
/** Changes all communications of these types that became visible before that moment. */
const changeAll = (purpose: string) =>
  done(
    patch<unknown, InteractionPatch>()(
      `${own}?commTypes=:commTypes?&mode=:mode&priorToVisibleDate=:before&recipientCaid=:caid?`,
      changes(purpose),
    ),
  );

export const ownCommunicationService = restService(
  'inappcommunication',
  {
    search: search('LoadNotificationsStageTodos'),
    searchTodos: search('LoadTodosTile'),
    searchMessages: search('LoadMessagesStage'),
    communication: optionalRecord(
      get<{ communication?: CommunicationDto; recipient?: Recipient }>()(
        `${own}/:commId?recipientCaid=:caid?`,
        reads('ViewUpdate'),
      ),
    ),
    unreadStatus: optionalRecord(
      get<{ hasUnreadNotifications?: boolean; hasUnreadMessages?: boolean }>()(
        `${own}/unread-status?commTypes=:commTypes?&mode=:mode&caid=:caid?`,
        reads('GlobalHeaderUnreadStatus'),
      ),
    ),
    change: changeOne('SingleActionUpdates'),
    finish: changeOne('SingleActionTodos'),
    changeAll: changeAll('BulkActionUpdates'),
    changeMessages: changeAll('BulkDeleteMessages'),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

const people = '/inappcommadminview-rem/admin/users/:ueid' as const;
const todos = '/inappcommadminview-rem/admin/communications/todo';
const admin = (purpose: string, type = 'application/json') => ({
  ...change,
  measure: [
    'Ellipsis Action Admin Todos',
    { category: 'Custom Tasks', tags: ['inappcommadminview', purpose] },
  ] as const,
  headers: { Accept: version1, 'Content-Type': type, 'x-vndl-bizpn': `CustomTasks:${purpose}` },
});

/** The to-dos that administrators assign. The service answers 409 if a to-do is already done. */
export const assignedTodoService = restService(
  'inappcommadminview',
  {
    find: mapAnswer(
      record(
        get<Partial<AssignedTodosAnswer>>()(
          `${people}/todos?recipientCaid=:caid&recipientWeid=:weid?&done=:done&offset=:offset&limit=:limit`,
        ),
      ),
      ({ todos = [], ...found }): AssignedTodosAnswer => ({ ...found, todos }),
    ),
    /**
     * If a request is repeated with the same `requestId`, the service doesn't create a second
     * to-do.
     */
    assign: storedRecord(
      post<
        Pick<AssignedTodo, 'id'>,
        {
          mode: 'PERSONAL';
          forAllUsers: false;
          commType: CommunicationType;
          commContent: Omit<TodoDraft, 'notifyOnCompletion'>;
          notifyOnCompletion: boolean;
          recipient: Pick<TodoPerson, 'ueid' | 'weid'> & { caids: string[] };
        }
      >()(`${todos}?requestId=:requestId`, admin('AssignCustomTask')),
    ),
    edit: done(
      post<unknown, Partial<TodoDraft>>()(
        `${todos}/:id?recipientCaid=:caid&recipientUeid=:ueid&recipientWeid=:weid?`,
        admin('EditCustomTask', version1),
      ),
    ),
    remove: done(
      del<unknown, object>()(`${people}/comms/:id/delete?recipientCaid=:caid`, admin('DeleteTask')),
    ),
    finish: done(
      post<unknown, object>()(
        `${people}/comms/:id/done?recipientCaid=:caid`,
        admin('MarkAsDoneTask', 'application/json-patch+json'),
      ),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
