import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person, User } from '@vandrel/sandbox/world';
import type {
  Demographic,
  PersonalData,
  PersonName,
  PersonResource,
  TaxIdentification,
  UserResource,
  WorkerRecord,
  WorkerResource,
} from '../src/records/records';
import type { OfficialNames, PeopleBook } from './book';
import type { PersonFacts } from './facts';
import { type AreaRequest, type GuardedField, isOwn, permissionsOf, readableText } from './rights';

const statuses: Readonly<
  Record<Person['status'], NonNullable<WorkerResource['currentStatus']>['statusType']>
> = {
  active: 'ACTIVE',
  'on leave': 'LEAVE',
  'on family leave': 'LEAVE',
  left: 'TERMINATED',
  moved: 'TRANSFERRED',
  'to begin': 'PENDING',
};

type LegalNames = Pick<Person, 'firstName' | 'lastName'>;

export const displayNamesOf = (
  { firstName, lastName }: LegalNames,
  { preferredFirstName, preferredLastName }: Partial<PersonFacts>,
) => ({
  displayFirstName: preferredFirstName || firstName,
  displayLastName: preferredLastName || lastName,
});
const nameOf = (person: LegalNames, preferred: Partial<PersonFacts>): PersonName => ({
  givenName: person.firstName,
  familyName: person.lastName,
  ...displayNamesOf(person, preferred),
});

function workerResource(book: PeopleBook, person: Person): WorkerResource {
  const { weid, workerId, employeeNumber, companyName, photoId, job, unit, pay, status } = person;
  const facts = book.factsOf(person);
  return {
    caid: book.company.caid,
    weid,
    workerId,
    employeeId: employeeNumber || undefined,
    workerType: pay.type === 'contractor' ? 'CONTRACTOR' : 'EMPLOYEE',
    companyContractor: companyName !== undefined,
    companyName,
    name: nameOf(person, facts),
    currentStatus: { statusType: statuses[status] },
    photoId,
    ...sandboxOnly({ jobTitle: job, organizationUnit: unit.name, hireDate: facts.hireDate }),
  };
}

/** Returns a person's supervisor: the head of their department, or else the shop manager. */
export function supervisorOf(
  book: PeopleBook,
  { weid, unit }: Person,
): WorkerResource['supervisor'] {
  const others = book.company.people.filter((one) => one.weid !== weid);
  const head = others.find(
    (one) => /^(head|department manager)/i.test(one.job) && one.unit === unit,
  );
  const supervisor = head ?? others.find(({ job }) => job === 'Shop manager');
  return (
    supervisor && { weid: supervisor.weid, name: nameOf(supervisor, book.factsOf(supervisor)) }
  );
}

const phoneOf = ({ guid }: User) => ({
  cityCode: '614',
  subscriber: `55501${`${guid.length * 3}`.padStart(2, '0')}`,
});

/**
 * Names of users who aren't employees, if a company uses a different one than the user account has.
 */
const preferredFirstNamesByCompany: Readonly<Record<string, Record<string, string>>> = {
  admin: { A10088: 'Nonie' },
};

export function preferredNamesOf(
  book: PeopleBook,
  { username, weid }: User,
): Pick<PersonFacts, 'preferredFirstName' | 'preferredLastName'> {
  const person = book.find(weid);
  const { preferredFirstName, preferredLastName } = person
    ? book.factsOf(person)
    : { preferredFirstName: preferredFirstNamesByCompany[username]?.[book.company.caid] };
  return { preferredFirstName, preferredLastName };
}

export const userResource = (book: PeopleBook, user: User): UserResource => ({
  ueid: user.guid,
  firstName: user.firstName,
  lastName: user.lastName,
  name: nameOf(user, preferredNamesOf(book, user)),
  communication: {
    telecom: { primary: phoneOf(user) },
    email: { primary: { emailAddress: user.email } },
  },
});

/** Returns the users of a company who aren't its employees. */
export const nonWorkerUsersOf = ({ company, world, find }: PeopleBook): User[] =>
  world.users.filter(
    ({ caids, weid, kind }) => !find(weid) && kind !== 'staff' && caids.includes(company.caid),
  );
const userOf = ({ world }: PeopleBook, person: Person): User | undefined =>
  world.users.find(({ weid }) => weid === person.weid);

export const personResource = (book: PeopleBook, person: Person): PersonResource => {
  const user = userOf(book, person);
  return {
    caid: book.company.caid,
    worker: workerResource(book, person),
    ...(user && { user: userResource(book, user) }),
  };
};

/**
 * Returns a person's record with all its dates. Data that the user may not see is left out or
 * masked.
 */
export function personalData(asked: AreaRequest, person: Person): PersonalData {
  const { book, company, language } = asked;
  const permissions = permissionsOf(asked.user, company);
  const readable = (field: GuardedField, text: string | undefined) =>
    isOwn(asked, person) ? text : readableText(permissions[field], text);
  const facts = book.factsOf(person);
  const user = userOf(book, person);
  const history = book.historyOf(person);
  const isContractor = person.pay.type === 'contractor';

  const demographicOf = ({ firstName, lastName }: OfficialNames): Demographic => ({
    firstName,
    middleName: facts.middleName,
    lastName,
    ...displayNamesOf({ firstName, lastName }, facts),
    preferredFirstName: facts.preferredFirstName,
    preferredLastName: facts.preferredLastName,
    pronoun: facts.pronoun,
    dateOfBirth: readable('birthDate', facts.birthDate),
    gender:
      facts.gender &&
      { en: facts.gender, es: { Female: 'Mujer', Male: 'Hombre' }[facts.gender] }[language],
    nonBinaryGender: readable('genderIdentity', facts.genderIdentity),
  });
  const taxId = readable('taxId', facts.taxId);
  const taxIdentification: TaxIdentification | undefined = taxId
    ? { type: person.companyName ? 'FEIN' : 'SSN', id: taxId }
    : undefined;

  const recordOn = (day: string): WorkerRecord => {
    const names = book.namesOn(person, day);
    return {
      caid: company.caid,
      weid: person.weid,
      workerType: isContractor ? 'CONTRACTOR' : 'EMPLOYEE',
      employeeId: person.employeeNumber || undefined,
      clockId: isContractor ? undefined : person.employeeNumber || undefined,
      companyName: names.companyName,
      photoId: person.photoId,
      taxIdentification,
      communication: { ...facts.communication, postal: history.valuesOn(day).addresses },
      demographic: demographicOf(names),
      ethnicity: facts.ethnicOrigin,
      isEmployee: !isContractor,
      isEmployeeContractor: isContractor && !person.companyName,
      isCompanyContractor: person.companyName !== undefined,
      isContractor,
    };
  };
  return {
    identity: { weid: person.weid, ueid: user?.guid },
    user: user && {
      communication: userResource(book, user).communication,
      demographic: demographicOf(person),
      taxIdentification,
    },
    workerEffectivity: Object.fromEntries(history.days.map((day) => [day, recordOn(day)])),
  };
}

export function personalDataOfUser(book: PeopleBook, user: User): PersonalData {
  const { firstName, lastName } = user;
  const demographic = {
    firstName,
    lastName,
    ...displayNamesOf(user, preferredNamesOf(book, user)),
  };
  return {
    identity: { ueid: user.guid },
    user: { demographic, communication: userResource(book, user).communication },
  };
}
