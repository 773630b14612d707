import { BigDecimal } from '@vandrel/framework/big-decimal';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { sentBefore } from '@vandrel/sandbox/sent-before';
import type { Company, Person } from '@vandrel/sandbox/world';
import { pickBy, uniq } from 'es-toolkit';
import type { AddingChoices, NewWorker } from '../src/adding/adding';
import { addressUses } from '../src/codes/codes';
import { digitsIn, faultsIn, unitFor } from './adding-input';
import type { Added, PeopleBook } from './book';
import { uses } from './facts';
import { answer } from './personal';
import { type AskedHere, mayOf, readableBy } from './rights';

/** For those who may change who works there. */
const adding =
  (work: (asked: AskedHere) => unknown) =>
  (asked: AskedHere): unknown =>
    mayOf(asked.user, asked.company).people.enableFull ? work(asked) : refuse(403);

function choices({ company, world }: AskedHere) {
  const { organizations, locations } = world.book('company', company).places;
  return answer<AddingChoices>({
    units: organizations.map(({ primaryId, name = '', fullName = name }) => ({ id: primaryId.entityKey, name: fullName })),
    locations: locations.map(({ primaryId, locationName = '' }) => ({ id: primaryId.entityKey, name: locationName })),
    jobTitles: uniq(company.people.map(({ job }) => job)).sort(),
  });
}

/** A salary is kept as what one payday brings of it. */
function payOf({ pay, workerType }: NewWorker, { pays }: Company): Person['pay'] {
  if (workerType === 'CONTRACTOR') return { type: 'contractor', rate: pay?.amount ?? '' };
  if (pay?.per !== 'YEAR') return { type: 'hourly', rate: pay?.amount ?? '' };
  const paydays = new BigDecimal(pays === 'WEEKLY' ? 52 : 26);
  return { type: 'salary', rate: new BigDecimal(pay.amount).dividedBy(paydays).toString(2) };
}

function addTo(book: PeopleBook, worker: NewWorker & { requestId?: string }): Added {
  const { companyName, middleName, birthDate, address, requestId, applicationId } = worker;
  const [firstName, lastName, job, email] = [worker.firstName, worker.lastName, worker.jobTitle, worker.email].map((text = '') =>
    text.trim(),
  );
  const [taxId, phone] = [digitsIn(worker.taxId), digitsIn(worker.phone)];
  const isCompany = worker.workerType === 'CONTRACTOR' && Boolean(companyName?.trim());
  const groups = isCompany ? [taxId.slice(0, 2), taxId.slice(2)] : [taxId.slice(0, 3), taxId.slice(3, 5), taxId.slice(5)];
  const number = taxId && groups.join('-');
  const person = book.company.add({
    firstName: isCompany ? '' : firstName!,
    lastName: isCompany ? '' : lastName!,
    email: email!,
    job: job!,
    unit: unitFor(book, worker)!,
    ...(worker.locationId && { placeId: worker.locationId }),
    pay: payOf(worker, book.company),
    ...(isCompany && { companyName: companyName!.trim() }),
    ...(number && { taxId: readableBy({ visible: true, partialMask: true }, number) }),
    firstDay: worker.hireDate,
  });
  const { line1, line2, city, state, postalCode, country = 'US' } = address ?? {};
  const home = pickBy(
    { addressLine1: line1, addressLine2: line2, city, state, postalCode: country === 'US' ? digitsIn(postalCode) : postalCode },
    Boolean,
  );
  const added: Added = {
    person,
    facts: {
      hireDate: worker.hireDate,
      birthDate,
      middleName: middleName?.trim() || undefined,
      taxId: number || undefined,
      communication: {
        telecom: phone ? [{ usageType: 'HOME', type: 'MOBILE', cityCode: phone.slice(0, 3), subscriber: phone.slice(3) }] : [],
        email: email ? [{ usageType: 'HOME', emailAddress: email }] : [],
      },
    },
    addresses:
      Object.keys(home).length > 0 ? { home: { ...home, country, usageTypes: uses(addressUses.delivery, addressUses.residential) } } : {},
    requestId,
    applicationId,
  };
  book.added.push(added);
  return added;
}

function add(asked: AskedHere): unknown {
  const { book, body, language } = asked;
  const worker: NewWorker & { requestId?: string } = body ?? {};
  const hired = worker.applicationId && book.added.find(({ applicationId }) => applicationId === worker.applicationId);
  const known = hired || sentBefore(asked, worker.requestId, book.added, ({ requestId }) => requestId);
  if (known) return answer({ weid: known.person.weid });
  if (!['EMPLOYEE', 'CONTRACTOR'].includes(worker.workerType)) return refuse(400, [], 'See `NewWorker` in `packages/people/src/adding`.');
  const faults = faultsIn(worker, book, language);
  return faults.length > 0 ? refuse(422, faults) : answer({ weid: addTo(book, worker).person.weid });
}

export const addingPeople: Routes<'people'> = {
  'GET /party-rem/companies/:caid/workers/choices': adding(choices),
  'POST /party-rem/companies/:caid/workers': adding(add),
};
