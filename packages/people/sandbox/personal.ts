import type { Day } from '@vandrel/core/day';
import type { ServerMessage } from '@vandrel/framework/messages';
import { markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { refuseRemote, remoteObject } from '@vandrel/sandbox/remote-object';
import type { Person } from '@vandrel/sandbox/world';
import { isEmptyObject, isEqual, mapValues, omit, pick, pickBy } from 'es-toolkit';
import type { NewWorker } from '../src/adding/adding';
import { firstRecordDay } from '../src/codes/codes';
import type {
  OfficialData,
  OptionalFields,
  OwnWorker,
  PersonalApproval,
  PersonalChange,
  PersonalChangeRequest,
  SavedPersonal,
} from '../src/records/records';
import { faultsIn, postalAddressIn, taxIdIn } from './adding-input';
import type { ChangeRequest } from './book';
import { changeContacts } from './contacts';
import { message, refuseWith } from './messages';
import { changeOfficialData, officialDataOn, withMaskedTaxId } from './official';
import {
  nonWorkerUsersOf,
  personalData,
  personalDataOfUser,
  preferredNamesOf,
} from './person-records';
import { type AreaRequest, isOwn, maySee, permissionsOf } from './rights';

export const answer = <Content>(
  content: Content,
  metadata?: object,
): { content: Content; metadata?: object } => ({
  content,
  metadata,
});

/** For requests about one employee. The user has to be that employee, or have access to them. */
export const aboutPerson =
  (handle: (asked: AreaRequest, person: Person) => unknown) =>
  (asked: AreaRequest): unknown => {
    const person = asked.book.find(asked.parameters['weid']);
    if (person && (isOwn(asked, person) || maySee(asked, person))) return handle(asked, person);
    return refuse(person || !maySeeAll(asked) ? 403 : 404);
  };
const maySeeAll = ({ user, company }: AreaRequest) =>
  permissionsOf(user, company).people.visible === true && user.kind !== 'supervisor';

const legalNameFields = ['firstName', 'lastName', 'companyName'] as const;
const chosenNameFields = ['preferredFirstName', 'preferredLastName', 'pronoun'] as const;
const contactFields = ['personalEmail', 'workEmail', 'mobilePhone'] as const;
const guardedFields = ['taxId', 'birthDate'] as const;
const addressFields = ['address', 'deliveryAddress'] as const;
const maxTextLength = 80;
/** The members of `NewWorker` whose checks also apply to these fields. */
const checkedField = {
  taxId: 'taxId',
  birthDate: 'birthDate',
  address: 'address',
  deliveryAddress: 'address',
  personalEmail: 'email',
  workEmail: 'email',
  mobilePhone: 'phone',
} as const satisfies Partial<Record<keyof PersonalChange, keyof NewWorker>>;
const isDay = (text: unknown): text is Day =>
  typeof text === 'string' && new Date(`${text}T00:00Z`).toJSON()?.slice(0, 10) === text;

const approvalsOf = ({ world, company }: AreaRequest) => world.book('approvals', company);
const mayApprove = (asked: AreaRequest, { heldChange }: ChangeRequest) =>
  approvalsOf(asked).mayDecide(heldChange, asked.user);

function requestRecord(
  asked: AreaRequest,
  request: ChangeRequest | undefined,
): PersonalChangeRequest | undefined {
  if (!request) return undefined;
  const { id, person, requestedBy, requestedOn, effectiveDate, wished } = request;
  const record: PersonalChangeRequest = {
    id,
    requestedBy: `${requestedBy.firstName} ${requestedBy.lastName}`,
    requestedOn,
    effectiveDate,
    wished: withMaskedTaxId(wished),
    present: withMaskedTaxId(
      pick(
        officialDataOn(asked.book, person, effectiveDate),
        Object.keys(wished) as (keyof OfficialData)[],
      ),
    ),
    mayApprove: mayApprove(asked, request),
    mayReplace: requestedBy === asked.user,
  };
  return markSandboxOnly(
    record,
    'requestedBy',
    'requestedOn',
    'effectiveDate',
    'wished',
    'present',
    'mayApprove',
    'mayReplace',
  );
}

function faultsOf({ book, language }: AreaRequest, change: PersonalChange): ServerMessage[] {
  return Object.entries(checkedField).flatMap(([field, name]) => {
    const value = change[field as keyof typeof checkedField];
    if (!value) return [];
    const worker: NewWorker = { workerType: 'CONTRACTOR', [name]: value };
    // The other fields of a new worker are missing here, so their faults don't count.
    return faultsIn(worker, book, language).flatMap((fault) => {
      const key = fault.entityIdList?.[0]?.entityKey;
      if (!key?.startsWith(name)) return [];
      return [{ ...fault, entityIdList: [{ entityKey: key.replace(name, field) }] }];
    });
  });
}

/** Removes the use of an address, because users don't enter it. */
const asTyped = (value: OfficialData[keyof OfficialData]) =>
  value && typeof value === 'object' ? omit(value, ['usageTypes']) : value;

/**
 * Saves changes of a person's record. Changes of official data need an approval, unless an
 * administrator makes them for somebody else and no rule applies. Data that was missing before is
 * saved at once.
 */
function save(asked: AreaRequest, person: Person): unknown {
  const { book, user, company, body } = asked;
  const { effectiveDate = book.today, ...change } = body as PersonalChange;
  const permissions = permissionsOf(user, company);
  const { enabled, enableFull } = permissions.people;
  const isOwnRecord = isOwn(asked, person);
  const mayEdit = isOwnRecord ? ownAccess(asked) === 'EDIT' : enabled;
  const changesForbiddenField = guardedFields.some(
    (field) => change[field] !== undefined && !permissions[field].enabled,
  );
  if (!mayEdit || (!isOwnRecord && changesForbiddenField)) return refuse(403);
  const allFields: readonly string[] = [
    ...legalNameFields,
    ...chosenNameFields,
    ...contactFields,
    ...guardedFields,
    ...addressFields,
  ];
  const knownFields = allFields.filter((name) => name !== 'companyName' || person.companyName);
  const unknownFields = Object.keys(change).filter((name) => !knownFields.includes(name));
  if (unknownFields.length > 0)
    return refuse(400, {
      reason: `A personal record has no ${unknownFields.join(', ')} that can be changed.`,
    });
  const pendingChange = book.pendingChangeOf(person);
  // A new change by the same user replaces the waiting one, if it contains all of its fields. Other
  // changes are added next to it.
  const isReplaced =
    pendingChange?.requestedBy === user &&
    Object.keys(pendingChange.wished).every((name) => Object.hasOwn(change, name));
  if (!isDay(effectiveDate) || effectiveDate <= firstRecordDay)
    return refuseWith('PEOPLE103', asked);

  const texts = mapValues(omit(change, addressFields), (text) => `${text ?? ''}`.trim());
  const present = officialDataOn(book, person, effectiveDate);
  const isNew = (value: unknown, name: string) =>
    value !== undefined && !isEqual(value, asTyped(present[name as keyof OfficialData]));
  const taxId =
    texts.taxId === undefined ? undefined : taxIdIn(texts.taxId, Boolean(person.companyName));
  const official: OfficialData = pickBy(
    {
      ...pick(texts, [...legalNameFields, 'birthDate']),
      taxId,
      address: postalAddressIn(change.address),
      deliveryAddress: postalAddressIn(change.deliveryAddress),
    },
    isNew,
  );
  if (Object.values(pick(official, legalNameFields)).includes(''))
    return refuseWith('PEOPLE101', asked);
  if (Object.values(texts).some((text) => text.length > maxTextLength))
    return refuseWith('PEOPLE102', asked);
  if (guardedFields.some((field) => official[field] === ''))
    return refuse(400, { reason: 'Neither a number nor a birth date can be taken away.' });
  const faults = faultsOf(asked, { ...change, taxId: official.taxId ?? undefined });
  if (faults.length > 0) return refuse(422, { messages: faults });

  if (pendingChange && isReplaced) approvalsOf(asked).withdraw(pendingChange.heldChange);
  Object.assign(book.factsOf(person), pick(texts, chosenNameFields));
  changeContacts(book, person, texts);
  const needsNoApproval =
    enableFull && !isOwnRecord && !approvalsOf(asked).holdsBack('PERSONAL_DATA', user, person);
  const isMissing = (_: unknown, name: string) => !present[name as keyof OfficialData];
  const savedAtOnce = needsNoApproval ? official : pickBy(official, isMissing);
  const toApprove = omit(official, Object.keys(savedAtOnce) as (keyof OfficialData)[]);
  changeOfficialData(book, person, effectiveDate, savedAtOnce);
  if (!isEmptyObject(toApprove)) book.requestChange(person, user, effectiveDate, toApprove);
  return answer<SavedPersonal>({
    personal: personalData(asked, person),
    changeRequest: requestRecord(asked, book.pendingChangeOf(person)),
  });
}

const ownAccess = ({
  company,
}: AreaRequest): NonNullable<OwnWorker['employeeAccessData']>['level'] =>
  company.products.includes('PEO') ? 'VIEW' : 'EDIT';

/** The optional fields that some companies don't use. Most companies use all of them. */
const optionalFields: Readonly<Record<string, OptionalFields>> = {
  A10120: { nonBinaryGender: false, preferredName: false, pronoun: false },
};

const decide =
  (decision: 'APPROVED' | 'DECLINED') =>
  (asked: AreaRequest): unknown => {
    const { book, company, body, user } = asked;
    // Other services may send these ids as numbers.
    const { changeRequestId, weid, workerId, clientId } = mapValues(
      body as PersonalApproval,
      String,
    );
    const person = book.find(weid);
    if (person?.workerId !== workerId || company.displayId !== clientId)
      return refuse(400, {
        reason: `"clientId" is an account number such as ${company.displayId}, and "workerId" that of the "weid".`,
      });
    const request =
      book.changeRequests.find((one) => one.id === changeRequestId && one.person === person) ??
      refuse(404);
    const approvals = approvalsOf(asked);
    if (!approvals.mayDecide(request.heldChange, user)) {
      if (!permissionsOf(user, company).people.enableFull) return refuse(403);
      return refuseRemote(
        message({ id: request.requestedBy === user ? 'PEOPLE106' : 'PEOPLE110' }, asked.language),
      );
    }
    approvals.decide(request.heldChange, user, decision);
    return true;
  };

/** Requests for people's records, including past and future data. */
export const personalDataRoutes: Routes<'people'> = {
  'GET /party-rem/companies/:caid/people/:weid/personal': (asked) => {
    const user = nonWorkerUsersOf(asked.book).find(({ guid }) => guid === asked.parameters['weid']);
    if (user)
      return maySeeAll(asked) || user === asked.user
        ? personalDataOfUser(asked.book, user)
        : refuse(403);
    return aboutPerson((_, person) => personalData(asked, person))(asked);
  },
  'PATCH /party-rem/companies/:caid/people/:weid/personal': aboutPerson(save),
  'GET /party-rem/companies/:caid/people/:weid/personal/change-request': aboutPerson(
    (asked, person) => answer(requestRecord(asked, asked.book.pendingChangeOf(person))),
  ),
  'GET /party-rem/companies/:caid/optional-fields': ({ company }) =>
    answer<OptionalFields>(optionalFields[company.caid] ?? { preferredName: true, pronoun: true }),
  'GET /party-rem/companies/:caid/user-info': (asked) => {
    const person = asked.book.find(asked.user.weid);
    return person
      ? answer<OwnWorker>({
          workerId: { entityKey: person.workerId },
          weid: person.weid,
          clientId: asked.company.displayId,
          employeeAccessData: { level: ownAccess(asked) },
        })
      : refuse(404);
  },

  /** The user's name as this company knows it. */
  'GET /landingaux-rem/company/:caid/user-primary-worker': ({ book, user, world, company }) => ({
    demographic: preferredNamesOf(book, user),
    hasLinksToValidate: world.book('links', company).isWaiting(user),
  }),

  'POST /people-rem/do/json/PersonalRemote/approvePersonalChangeRequest': decide('APPROVED'),
  'POST /people-rem/do/json/PersonalRemote/declinePersonalChangeRequest': decide('DECLINED'),
  /** Returns whether the user can open reports about a single person. */
  'POST /people-rem/do/json/PartyReportingSecurityRemote/getPartyReportingSecurityResponse': ({
    user,
    company,
  }) =>
    remoteObject('com.vandrel.party.dto.PartyReportingSecurityResponse', {
      hasEmployeeProfile:
        company.products.includes('HR') && permissionsOf(user, company).people.enableFull === true,
    }),
};
