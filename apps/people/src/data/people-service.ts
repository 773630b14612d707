import { APPROVAL_REQUESTS_CHANGED } from '@vandrel/company/approvals';
import {
  done,
  idsAsStringsAnd,
  inLanguage,
  mapAnswer,
  optionalRecord,
  page,
  record,
  rows,
  storedRecord,
} from '@vandrel/framework/answers';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { inject } from '@vandrel/framework/injector';
import { PartyNotificationFactory } from '@vandrel/framework/notices';
import {
  del,
  get,
  remoteOperation as operation,
  patch,
  post,
  put,
  restService,
} from '@vandrel/framework/rest-service';
import { type EnteredPay, PEOPLE } from '@vandrel/people/adding';
import type { PersonKey } from '@vandrel/people/person';
import type {
  OptionalFields,
  PersonalApproval,
  PersonalChange,
  PersonalChangeRequest,
  PersonalData,
  PersonPay,
  PhotoReference,
  SavedPersonal,
  ScheduledDeduction,
  WorkerNote,
  WorkerWithPendingChange,
} from '@vandrel/people/records';
import { quon } from '@vandrel/quon/quon';

const Approval = contract<PersonalApproval>(
  'com.vandrel.party.dto.PersonalChangeRequestApproval',
  BaseDTO,
  ['workerId', 'clientId', 'ssoCaid', 'changeRequestId', 'weid'],
);
/**
 * Assigned to a new object, because the service may ignore properties that aren't marked as
 * changed.
 */
const approvalOf = (_: object, approval: PersonalApproval) =>
  Object.assign(new Approval(), approval);

const entry = 'tovlik.people.remote.url';
const company = '/party-rem/companies/:caid';
const person = `${company}/people/:weid`;

/** The service for the record of one person. Lists of people come from `@vandrel/people/client`. */
export const peopleService = restService(
  entry,
  {
    personal: record(get<PersonalData>()(`${person}/personal`)),
    /**
     * Invalid values are answered with 422 and messages. `entityKey` names the field of each
     * message.
     */
    savePersonal: optionalRecord(
      patch<SavedPersonal, PersonalChange>()(`${person}/personal`, { tells: PEOPLE }),
    ),
    /** Returns `undefined` if no change is pending. Some services then send an empty record. */
    pendingChange: mapAnswer(
      optionalRecord(get<PersonalChangeRequest>()(`${person}/personal/change-request`)),
      (found) => (found?.id ? found : undefined),
    ),
    optionalFields: optionalRecord(get<OptionalFields>()(`${company}/optional-fields`)),
    savePhoto: optionalRecord(put<PhotoReference, FormData>()(`${person}/photo`)),
    removePhoto: done(del()(`${person}/photo`)),

    pay: optionalRecord(get<PersonPay>()(`${person}/pay`)),
    savePay: done(put<unknown, EnteredPay>()(`${person}/pay`, { tells: PEOPLE })),
    scheduledEntries: rows(
      get<ScheduledDeduction>()(`${person}/pay-components/:workerPcId/scheduled-entries`),
    ),
    /** Returns the newest note first. */
    notes: rows(get<WorkerNote>()(`${person}/notes`)),
    addNote: storedRecord(post<unknown, { text: string }>()(`${person}/notes`)),
    changeNote: done(put<unknown, { text: string }>()(`${person}/notes/:noteId`)),
    deleteNote: done(del()(`${person}/notes/:noteId`)),

    pendingWorkers: page(
      get<WorkerWithPendingChange>()(
        `${company}/change-requests/workers?changeRequestType=:changeRequestType&finalApprover=:finalApprover&size=:size&page=:page`,
      ),
    ),
  },
  { ...inLanguage, ...idsAsStringsAnd(/^subscriberExtension$/) },
);

/** The service that approves or declines changes of official data, such as a name. */
export const changeApprovalService = restService(
  entry,
  {
    approve: operation<unknown, PersonalApproval>()(
      '/people-rem/do/json/PersonalRemote/approvePersonalChangeRequest',
      approvalOf,
      {
        objectMapperOpts: { undefValue: null },
        tells: APPROVAL_REQUESTS_CHANGED,
      },
    ),
    /** Some services don't have this call. */
    decline: operation<unknown, PersonalApproval>()(
      '/people-rem/do/json/PersonalRemote/declinePersonalChangeRequest',
      approvalOf,
      {
        tells: APPROVAL_REQUESTS_CHANGED,
      },
    ),
  },
  inLanguage,
);

export const personAddressParams = ({
  ssoCaid: caid,
  weid,
}: Pick<PersonKey, 'ssoCaid' | 'weid'>) => ({ caid, weid });

const changed = 'legacy-partyItem-event-bus-messages';
const namesSaved = 'vandrel.app.party.views.personal.savePersonal';

/** Tells lists, headers and other applications that the person has changed. */
export const tellPersonChange = (
  { weid }: Pick<PersonKey, 'weid'>,
  source = 'vandrel.app.party',
  item: object = {},
): void =>
  inject(PartyNotificationFactory).emitPartyItem(source, weid, { workerInfo: { weid }, ...item });

/**
 * Waits for a save. If it fails, all views of the person load again, because the change may have
 * arrived, or a colleague may have changed the record.
 */
export async function refreshOnFailure<T>(
  person: Pick<PersonKey, 'weid'>,
  answer: PromiseLike<T>,
): Promise<T> {
  try {
    return await answer;
  } catch (error) {
    tellPersonChange(person);
    throw error;
  }
}

/** Tells other parts of the portal the new preferred name. The user's menu shows it at once. */
export function tellNames(person: PersonKey, { personal }: SavedPersonal): void {
  const { preferredFirstName: preferred, preferredLastName } =
    Object.values(personal?.workerEffectivity ?? {}).at(-1)?.demographic ?? {};
  tellPersonChange(person, namesSaved, {
    userInfo: { ssoGuid: person.ssoGuid },
    workerInfo: {
      weid: person.weid,
      personal: { demographic: { partyName: { preferred, preferredLastName } } },
    },
  });
}

export const onPersonChange = (hear: () => void) => quon.bus.on(changed, hear);
