import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { ServerMessage } from '@vandrel/framework/messages';
import { onlyIf, type Routes, refuse, sandboxOnly } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { Person } from '@vandrel/sandbox/world';
import { pick, uniq } from 'es-toolkit';
import type { AddingChoices, EnteredPay, NewWorker } from '../src/adding/adding';
import { addressUses } from '../src/codes/codes';
import type { WorkerPhone } from '../src/records/records';
import { rowsIn, workerFault } from './adding-file';
import { digitsIn, faultsIn, postalAddressIn, refuseWith, taxIdIn, unitFor } from './adding-input';
import type { AddedPerson, PeopleBook } from './book';
import { type AddressesByKey, usageTypesOf } from './facts';
import { invite } from './invitation';
import { answer } from './personal';
import { type AreaRequest, permissionsOf, readableText } from './rights';

/** Allows a request only for users who may add employees. */
const adding = onlyIf(
  ({ user, company }: AreaRequest) => permissionsOf(user, company).people.enableFull,
);

function choices({ company, world }: AreaRequest) {
  const { places, unitPeople } = world.book('company', company);
  const { organizations, locations } = places;
  return answer<AddingChoices>({
    units: organizations.map(({ primaryId: { entityKey: id }, name = '', fullName = name }) => ({
      id,
      name: fullName,
      ...sandboxOnly({ locationIds: unitPeople.placesOf(places.unitByKey(id)!) }),
    })),
    locations: locations.map(({ primaryId, locationName = '' }) => ({
      id: primaryId.entityKey,
      name: locationName,
    })),
    jobTitles: uniq(company.people.map(({ job }) => job)).sort(),
  });
}

/**
 * Converts entered pay to the stored format. A yearly salary is stored as the amount per payday.
 */
export function payOf(
  { pay, workerType }: Pick<NewWorker, 'pay' | 'workerType'>,
  { company, world }: PeopleBook,
): Person['pay'] {
  if (workerType === 'CONTRACTOR') return { type: 'contractor', rate: pay?.amount ?? '' };
  if (pay?.per !== 'YEAR') return { type: 'hourly', rate: pay?.amount ?? '' };
  const { paydaysPerYear } = world.book('payroll', company);
  return {
    type: 'salary',
    rate: new BigDecimal(pay.amount).dividedBy(new BigDecimal(paydaysPerYear)).toString(2),
  };
}

/** Returns the pay as it was entered. The amount is empty if none was entered. */
export function enteredPayOf({ world, company, factsOf }: PeopleBook, person: Person): EnteredPay {
  const { type, rate } = person.pay;
  if (type !== 'salary') return { amount: rate, per: 'HOUR' };
  const { paydaysPerYear } = world.book('payroll', company);
  const calculatedSalary =
    rate && new BigDecimal(rate).times(new BigDecimal(paydaysPerYear)).toString(2);
  return { amount: factsOf(person).salary ?? calculatedSalary, per: 'YEAR' };
}

/** Adds a person to the company. The data must be valid. */
function addTo(book: PeopleBook, worker: NewWorker & { requestId?: string }): AddedPerson {
  const { workerType, hireDate, birthDate, pay, requestId, applicationId } = worker;
  const companyName = worker.companyName?.trim();
  const isCompany = workerType === 'CONTRACTOR' && Boolean(companyName);
  const taxId = taxIdIn(worker.taxId, isCompany);
  const email = worker.email?.trim() ?? '';
  const person = book.company.add({
    firstName: isCompany ? '' : (worker.firstName?.trim() ?? ''),
    lastName: isCompany ? '' : (worker.lastName?.trim() ?? ''),
    email,
    job: worker.jobTitle?.trim() ?? '',
    unit: unitFor(book, worker)!,
    ...(worker.locationId && { placeId: worker.locationId }),
    pay: payOf(worker, book),
    ...(isCompany && { companyName }),
    ...(taxId && { taxId: readableText({ visible: true, partialMask: true }, taxId) }),
    firstDay: hireDate,
  });
  const addedPerson: AddedPerson = {
    person,
    facts: {
      hireDate,
      birthDate,
      middleName: worker.middleName?.trim() || undefined,
      taxId: taxId || undefined,
      salary: pay?.per === 'YEAR' ? pay.amount : undefined,
      communication: {
        telecom: mobilePhonesIn(worker),
        email: email ? [{ usageType: 'HOME', emailAddress: email }] : [],
      },
    },
    addresses: addressesIn(worker),
    requestId,
    applicationId,
  };
  book.addedPeople.push(addedPerson);
  if (workerType === 'EMPLOYEE') invite(book.world, book.company, person);
  return addedPerson;
}

function mobilePhonesIn({ phone }: NewWorker): WorkerPhone[] {
  const digits = digitsIn(phone);
  if (!digits) return [];
  const cityCode = digits.slice(0, 3);
  return [{ usageType: 'HOME', type: 'MOBILE', cityCode, subscriber: digits.slice(3) }];
}
function addressesIn({ address }: NewWorker): AddressesByKey {
  const home = postalAddressIn(address);
  const usageTypes = usageTypesOf(addressUses.delivery, addressUses.residential);
  return home ? { home: { ...home, usageTypes } } : {};
}

type SentWorker = NewWorker & { requestId?: string };
const hasValidType = ({ workerType }: SentWorker) =>
  workerType === 'EMPLOYEE' || workerType === 'CONTRACTOR';
const refuseUnknownType = () =>
  refuse(400, { reason: 'See `NewWorker` in `packages/people/src/adding`.' });

/** Returns the person that an earlier request with the same `requestId` has added. */
const addedBefore = ({ requestId }: SentWorker, asked: AreaRequest): Person | undefined =>
  findByRequestId(asked, requestId, asked.book.addedPeople, (one) => one.requestId)?.person;

/** Hires a former employee again. Only the data about their job changes. */
function rehire(
  { book, world, language }: AreaRequest,
  person: Person,
  sentWorker: NewWorker,
): ServerMessage[] {
  const worker = {
    ...sentWorker,
    ...pick(person, ['firstName', 'lastName', 'companyName']),
    pay: sentWorker.pay ?? { amount: '', per: 'HOUR' },
  };
  const faults = faultsIn(worker, book, language);
  if (faults.length > 0) return faults;
  const { jobTitle, hireDate, locationId: placeId, pay } = worker;
  Object.assign(book.factsOf(person), {
    hireDate,
    lastDay: undefined,
    salary: pay.per === 'YEAR' ? pay.amount : undefined,
  });
  const change = {
    job: jobTitle!.trim(),
    unit: unitFor(book, worker)!,
    placeId,
    pay: payOf(worker, book),
    firstDay: hireDate,
  };
  book.company.rehire(person, change);
  book.onboarding.rehire(person);
  const hasAccount = world.users.some(({ weid }) => weid === person.weid);
  if (worker.workerType === 'EMPLOYEE' && !hasAccount) invite(world, book.company, person);
  return [];
}

function hireKnown(asked: AreaRequest): unknown {
  const { book, body, parameters } = asked;
  const worker: SentWorker = body ?? {};
  const person = addedBefore(worker, asked) ?? book.find(parameters['weid']) ?? refuse(404);
  if (!hasValidType(worker)) return refuseUnknownType();
  const hasLeft = person.status === 'left' || person.status === 'moved';
  const faults = hasLeft ? rehire(asked, person, worker) : [];
  if (faults.length > 0) return refuse(422, { messages: faults });
  if (worker.applicationId) book.rehiredByApplicationId.set(worker.applicationId, person);
  return answer({ weid: person.weid });
}

function add(asked: AreaRequest): unknown {
  const { book, body, language } = asked;
  const worker: SentWorker = body ?? {};
  const known = addedBefore(worker, asked);
  if (known) return answer({ weid: known.weid });
  if (!hasValidType(worker)) return refuseUnknownType();
  const faults = faultsIn(worker, book, language);
  if (faults.length > 0) return refuse(422, { messages: faults });
  const { person } = addTo(book, worker);
  return answer({ weid: person.weid });
}

function addAll(asked: AreaRequest): unknown {
  const { book, body, language } = asked;
  if (!Array.isArray(body) || !body.every(hasValidType))
    return refuse(400, { reason: 'Send a list of `NewWorker`.' });
  const outcomes = body.map((worker: SentWorker) => {
    if (addedBefore(worker, asked)) return {};
    const faults = faultsIn(worker, book, language).map(workerFault);
    if (faults.length > 0) return { faults };
    addTo(book, worker);
    return {};
  });
  return answer(outcomes);
}

const largestFile = 5 * 1024 * 1024;
/** Reads the people in a file, but doesn't add them. */
async function readFile(asked: AreaRequest): Promise<unknown> {
  const { request, book, language } = asked;
  const form = await request.formData();
  const file = form.get('file');
  if (!(file instanceof File)) return refuse(400, { reason: 'Send the file as “file”.' });
  refuseInfectedFile(file);
  if (file.size > largestFile) return refuse(413);
  const found = rowsIn(await tableRowsIn(file), book, language);
  if ('id' in found) return refuseWith(found, asked);
  return answer(found.rows, { unreadColumns: found.unreadColumns });
}

export const addingRoutes: Routes<'people'> = {
  'GET /party-rem/companies/:caid/workers/choices': adding(choices),
  'POST /party-rem/companies/:caid/workers': adding(add),
  'POST /party-rem/companies/:caid/workers/:weid/hire': adding(hireKnown),
  'POST /party-rem/companies/:caid/workers/file': adding(readFile),
  'POST /party-rem/companies/:caid/workers/all': adding(addAll),
};
