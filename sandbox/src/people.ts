import type { Day } from '@vandrel/core/day';
import { range } from 'es-toolkit';
import type { Unit, UnitFinder } from './units';

/** A person's record. All areas share it, so a change in one area is visible in the others. */
export interface Person {
  weid: string;
  workerId: string;
  /** The employee number in the company. May be empty. */
  employeeNumber: string;
  firstName: string;
  lastName: string;
  email: string;
  job: string;
  unit: Unit;
  /** The id of the place where the person works, if it isn't that of their unit. */
  placeId?: string;
  /** The pay per hour, per pay period, or per job for a contractor. Empty until it is entered. */
  pay: { type: 'hourly' | 'salary' | 'contractor'; rate: string };
  status: 'active' | 'on leave' | 'on family leave' | 'left' | 'moved' | 'to begin';
  isAtNight?: boolean;
  /** Only for a contractor that is a company. */
  companyName?: string;
  /** Only the last digits are visible. Missing if the person hasn't provided it. */
  taxId?: string;
  /** The id of the person's photo, if there is one. */
  photoId?: string;
  /** Only for people who were added after the sandbox started. */
  firstDay?: Day;
}

interface OtherDetails extends Partial<Person> {
  isInOtherShop?: boolean;
}
type PersonRow = [
  firstName: string,
  lastName: string,
  job: string,
  rate: string,
  type?: Person['pay']['type'],
  otherDetails?: OtherDetails,
];
const inOtherShop: OtherDetails = { isInOtherShop: true };

/** All ids are calculated from the position in this list. So always add new people at the end. */
const peopleWithFixedNames: readonly PersonRow[] = [
  ['Marisol', 'Alvarez', 'Baker', '24.50'],
  ['Cole', 'Bennett', 'Shop manager', '2884.62', 'salary'],
  ['Anika', 'Chowdhury', 'Pastry chef', '31.00'],
  ['Mathieu', 'Dubois', 'Baker', '22.75'],
  ['Tove', 'Eriksen', 'Head baker', '3269.23', 'salary'],
  ['Samir', 'Farouk', 'Driver', '64.00', 'contractor'],
  ['Imani', 'Grant', 'Pastry chef', '29.40', 'hourly', { status: 'on family leave' }],
  ['Luca', 'Haas', 'Counter', '18.25', 'hourly', inOtherShop],
  ['Yuki', 'Ishii', 'Counter', '18.25'],
  ['Delia', 'Jankowski', 'Baker', '23.10', 'hourly', { status: 'on leave' }],
  ['Omar', 'Khalil', 'Driver', '25.60'],
  ['Freya', 'Larsen', 'Counter', '17.90', 'hourly', inOtherShop],
  ['Mateo', 'Moreno', 'Baker', '24.00'],
  ['Adaeze', 'Nwosu', 'Bookkeeper', '2403.85', 'salary'],
  ['Siobhán', "O'Keeffe", 'Pastry chef', '28.75'],
  ['Elio', 'Pellegrini', 'Baker', '22.00'],
  ['Hana', 'Quispe', 'Counter', '18.50', 'hourly', { taxId: undefined }],
  [
    'Viktor',
    'Rosenthal',
    'Maintenance',
    '180.00',
    'contractor',
    { companyName: 'Rosenthal Repairs' },
  ],
  ['Leilani', 'Santos', 'Counter', '17.90', 'hourly', inOtherShop],
  ['Kofi', 'Tetteh', 'Baker', '23.45', 'hourly', { isAtNight: true }],
  ['Noor', 'Usmani', 'Shift lead', '30.15'],
  ['Ines', 'Valdés', 'Counter', '18.25'],
  ['Rowan', 'Whitlock', 'Dishwasher', '17.00'],
  ['Xiu', 'Zhang', 'Baker', '24.80'],
  ['Bea', 'Abara', 'Chef', '2692.31', 'salary'],
  ['Tomas', 'Brandt', 'Cook', '23.00'],
  ['Celia', 'Duarte', 'Server', '17.50'],
  ['Ravi', 'Iyer', 'Server', '17.50'],
  ['Mina', 'Park', 'Event lead', '29.00'],
  ['Jude', 'Sayer', 'Driver', '24.20'],
  ['Pavel', 'Novák', 'Baker', '22.40', 'hourly', { status: 'left' }],
  ['Łukasz', 'Grabowski', 'Counter', '17.90', 'hourly', { status: 'to begin' }],
  ['Ida', 'Castellan', 'Hygienist', '41.50', 'hourly', { status: 'to begin' }],
  // It isn't decided yet whether the owners are paid.
  ['Odile', 'Quince', 'Owner', '', 'salary'],
  ['Sam', 'Rye', 'Owner', '', 'salary'],
];

const departments: readonly { name: string; jobs: RegExp }[] = [
  { name: 'Bakery', jobs: /baker|pastry/i },
  { name: 'Deliveries', jobs: /driver/i },
  { name: 'Shop', jobs: /counter|shop|shift|server|cashier|clerk/i },
];

/** Returns the ids of a person, calculated from their position in the list of all people. */
export const personIdsAt = (
  position: number,
): Pick<Person, 'weid' | 'workerId' | 'employeeNumber'> => ({
  weid: `W${1000 + position}`,
  workerId: `${position + 1}`,
  employeeNumber: `${101 + position}`,
});

/** `index` is the position within the company, `position` the one in the list of all people. */
function createPerson(
  [firstName, lastName, job, rate, type = 'hourly', otherDetails = {}]: PersonRow,
  index: number,
  position: number,
  unitFor: UnitFinder,
): Person {
  const { isInOtherShop, ...details } = otherDetails;
  const emailName = `${firstName}.${lastName}`.toLowerCase().replaceAll('ł', 'l').normalize('NFD');
  const department = departments.find(({ jobs }) => jobs.test(job))?.name ?? 'Office';
  const ids = personIdsAt(position);
  return {
    ...ids,
    firstName,
    lastName,
    email: `${emailName.replace(/[^a-z.]/g, '')}@example.com`,
    job,
    unit: unitFor(department, index, isInOtherShop),
    pay: { type, rate },
    status: 'active',
    taxId: details.companyName
      ? `**-***${4100 + position}`
      : `***-**-${2300 + (position % 100) * 17}`,
    photoId: index % 3 === 1 ? undefined : `photo-${ids.weid}`,
    ...details,
  };
}

/** Returns the people with fixed names. Tests and other files refer to these names. */
export const namedPeople = (from: number, to: number, unitFor: UnitFinder): Person[] =>
  peopleWithFixedNames
    .slice(from, to)
    .map((row, index) => createPerson(row, index, from + index, unitFor));

/** People with difficult names, to test that every list can show them. */
const peopleWithDifficultNames: readonly PersonRow[] = [
  ['Linh', 'Nguyen', 'Cashier', '17.50'],
  ['Minh', 'Nguyen', 'Cashier', '17.50'],
  ['<b>Bo</b>', '<script>alert(1)</script>', 'Clerk', '18.25'],
  ['Łucja', 'Łoś', 'Clerk', '18.25'],
  ['Ada', 'Unnumbered', 'Clerk', '18.25', 'hourly', { employeeNumber: '' }],
  ['Maximiliana-Alexandrina', 'von Hohenstaufen-Wolkenstein-Trostburg', 'Clerk', '18.25'],
  ['Jo', "d'Arc", 'Driver', '22.10'],
  ['X', 'Æ', 'Cashier', '17.50'],
  ['Juan Carlos', 'de la Cruz y Ortega', 'Driver', '22.10'],
  ['Null', 'True', 'Cashier', '17.50'],
];
const firstNames =
  'Abel Bina Cleo Dario Edda Femi Greta Hugo Isla Jonah Keiko Liam Maya Nils Orla Pia Quinn Rosa Seth Tara'.split(
    ' ',
  );
const lastNameBeginnings =
  'Ash Black Brook Clay East Fair Green Hart Hazel Holl Lang Mar North Oak Rock Sand Stan Wal West Whit'.split(
    ' ',
  );
const lastNameEndings = 'bourne by combe don field ford ham ley man more ton well wood'.split(' ');
const jobs: readonly [job: string, rate: string, type?: Person['pay']['type']][] = [
  ['Cashier', '17.50'],
  ['Stock clerk', '18.25'],
  ['Baker', '23.40'],
  ['Driver', '22.10'],
  ['Department manager', '2450.00', 'salary'],
];

/** Returns a name that no other person in the company has. */
export function firstAndLastNameAt(index: number): [firstName: string, lastName: string] {
  const lastNameCount = lastNameBeginnings.length * lastNameEndings.length;
  const firstNameIndex = index % firstNames.length;
  const round = Math.floor(index / firstNames.length);
  const lastNameIndex = (round + firstNameIndex * lastNameEndings.length) % lastNameCount;
  const beginning = lastNameBeginnings[Math.floor(lastNameIndex / lastNameEndings.length)];
  const ending = lastNameEndings[lastNameIndex % lastNameEndings.length];
  return [firstNames[firstNameIndex]!, `${beginning}${ending}`];
}

/** Returns any number of people, who are the same each time. The first ten have difficult data. */
export const generatedPeople = (
  from: number,
  to: number,
  firstPosition: number,
  unitFor: UnitFinder,
): Person[] =>
  range(from, Math.max(from, to)).map((index) => {
    const row: PersonRow = peopleWithDifficultNames[index] ?? [
      ...firstAndLastNameAt(index),
      ...jobs[index % jobs.length]!,
    ];
    return createPerson(row, index, firstPosition + index, unitFor);
  });
