import { APPROVAL_REQUESTS_CHANGED } from '@vandrel/company/approvals';
import {
  done,
  idsAsStringsAnd,
  mapAnswer,
  optionalRecord,
  page,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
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

const registryKey = 'tovlik.people.remote.url';
const companyPath = '/party-rem/companies/:caid';
const personPath = `${companyPath}/people/:weid`;

/** The service for the record of one person. Lists of people come from `@vandrel/people/client`. */
export const peopleService = restService(
  registryKey,
  {
    personal: record(get<PersonalData>()(`${personPath}/personal`)),
    /**
     * Invalid values are answered with 422 and messages. `entityKey` names the field of each
     * message.
     */
    savePersonal: optionalRecord(
      patch<SavedPersonal, PersonalChange>()(`${personPath}/personal`, { tells: PEOPLE }),
    ),
    /** Returns `undefined` if no change is pending. Some services then send an empty record. */
    pendingChange: mapAnswer(
      optionalRecord(get<PersonalChangeRequest>()(`${personPath}/personal/change-request`)),
      (found) => (found?.id ? found : undefined),
    ),
    optionalFields: optionalRecord(get<OptionalFields>()(`${companyPath}/optional-fields`)),
    savePhoto: optionalRecord(put<PhotoReference, FormData>()(`${personPath}/photo`)),
    removePhoto: done(del()(`${personPath}/photo`)),

    pay: optionalRecord(get<PersonPay>()(`${personPath}/pay`)),
    savePay: done(put<unknown, EnteredPay>()(`${personPath}/pay`, { tells: PEOPLE })),
    scheduledEntries: rows(
      get<ScheduledDeduction>()(`${personPath}/pay-components/:workerPcId/scheduled-entries`),
    ),
    /** Returns the newest note first. */
    notes: rows(get<WorkerNote>()(`${personPath}/notes`)),
    addNote: storedRecord(post<unknown, { text: string }>()(`${personPath}/notes`)),
    changeNote: done(put<unknown, { text: string }>()(`${personPath}/notes/:noteId`)),
    deleteNote: done(del()(`${personPath}/notes/:noteId`)),

    pendingWorkers: page(
      get<WorkerWithPendingChange>()(
        `${companyPath}/change-requests/workers?changeRequestType=:changeRequestType&finalApprover=:finalApprover&size=:size&page=:page`,
      ),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStringsAnd(/^subscriberExtension$/) },
);

/** The service that approves or declines changes of official data, such as a name. */
export const changeApprovalService = restService(
  registryKey,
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
  textsInUserLanguage,
);

export const personAddressParams = ({
  ssoCaid: caid,
  weid,
}: Pick<PersonKey, 'ssoCaid' | 'weid'>) => ({ caid, weid });

const personChanged = 'legacy-partyItem-event-bus-messages';
const namesSaved = 'vandrel.app.party.views.personal.savePersonal';

/** Tells lists, headers and other applications that the person has changed. */
export const tellPersonChange = (
  { weid }: Pick<PersonKey, 'weid'>,
  source = 'vandrel.app.party',
  item: object = {},
): void =>
  inject(PartyNotificationFactory).emitPartyItem(source, weid, { workerInfo: { weid }, ...item });

/**
 * Waits for a save that was sent. If it fails, all views of the person load again, because the
 * change may have arrived, or a colleague may have changed the record.
 */
export async function refreshOnFailure<T>(
  person: Pick<PersonKey, 'weid'>,
  save: PromiseLike<T>,
): Promise<T> {
  try {
    return await save;
  } catch (error) {
    tellPersonChange(person);
    throw error;
  }
}

/** Tells other parts of the portal the new preferred name. The user's menu shows it at once. */
export function tellNames(person: PersonKey, { personal }: SavedPersonal): void {
  const latestRecord = Object.values(personal?.workerEffectivity ?? {}).at(-1);
  const { preferredFirstName: preferred, preferredLastName } = latestRecord?.demographic ?? {};
  tellPersonChange(person, namesSaved, {
    userInfo: { ssoGuid: person.ssoGuid },
    workerInfo: {
      weid: person.weid,
      personal: { demographic: { partyName: { preferred, preferredLastName } } },
    },
  });
}

export const onPersonChange = (listener: () => void) => quon.bus.on(personChanged, listener);
