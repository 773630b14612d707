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

interface More extends Partial<Person> {
  isInOtherShop?: boolean;
}
type Row = [
  firstName: string,
  lastName: string,
  job: string,
  rate: string,
  type?: Person['pay']['type'],
  more?: More,
];
const inOtherShop: More = { isInOtherShop: true };

/** All ids are calculated from the position in this list. So always add new people at the end. */
const everyone: readonly Row[] = [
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

const departments: readonly [RegExp, string][] = [
  [/baker|pastry/i, 'Bakery'],
  [/driver/i, 'Deliveries'],
  [/counter|shop|shift|server|cashier|clerk/i, 'Shop'],
];

/** Returns the ids of a person, calculated from their position in the list of all people. */
export const personIdsAt = (
  place: number,
): Pick<Person, 'weid' | 'workerId' | 'employeeNumber'> => ({
  weid: `W${1000 + place}`,
  workerId: `${place + 1}`,
  employeeNumber: `${101 + place}`,
});

/** `at` is the position within the company, `place` the one in the list of all people. */
function person(
  [firstName, lastName, job, rate, type = 'hourly', more = {}]: Row,
  at: number,
  place: number,
  unitFor: UnitFinder,
): Person {
  const { isInOtherShop, ...own } = more;
  const email = `${firstName}.${lastName}`.toLowerCase().replaceAll('ł', 'l').normalize('NFD');
  const department = departments.find(([pattern]) => pattern.test(job))?.[1] ?? 'Office';
  return {
    ...personIdsAt(place),
    firstName,
    lastName,
    email: `${email.replace(/[^a-z.]/g, '')}@example.com`,
    job,
    unit: unitFor(department, at, isInOtherShop),
    pay: { type, rate },
    status: 'active',
    taxId: own.companyName ? `**-***${4100 + place}` : `***-**-${2300 + (place % 100) * 17}`,
    photoId: at % 3 === 1 ? undefined : `photo-W${1000 + place}`,
    ...own,
  };
}

/** Returns the people with fixed names. Tests and other files refer to these names. */
export const namedPeople = (
  [from, to]: readonly [number, number] = [0, 0],
  unitFor: UnitFinder,
): Person[] =>
  everyone.slice(from, to).map((row, index) => person(row, index, from + index, unitFor));

/** People with difficult names, to test that every list can show them. */
const awkward: readonly Row[] = [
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
const beginnings =
  'Ash Black Brook Clay East Fair Green Hart Hazel Holl Lang Mar North Oak Rock Sand Stan Wal West Whit'.split(
    ' ',
  );
const endings = 'bourne by combe don field ford ham ley man more ton well wood'.split(' ');
const work: readonly [job: string, rate: string, type?: Person['pay']['type']][] = [
  ['Cashier', '17.50'],
  ['Stock clerk', '18.25'],
  ['Baker', '23.40'],
  ['Driver', '22.10'],
  ['Department manager', '2450.00', 'salary'],
];

/** Returns a name that no other person in the company has. */
export function nameAt(at: number): [firstName: string, lastName: string] {
  const last =
    (Math.floor(at / firstNames.length) + (at % firstNames.length) * endings.length) %
    (beginnings.length * endings.length);
  return [
    firstNames[at % firstNames.length]!,
    beginnings[Math.floor(last / endings.length)]! + endings[last % endings.length],
  ];
}

/** Returns any number of people, who are the same each time. The first ten have difficult data. */
export const generatedPeople = (
  from: number,
  to: number,
  firstPlace: number,
  unitFor: UnitFinder,
): Person[] =>
  range(from, Math.max(from, to)).map((at) =>
    person(
      awkward[at] ?? [...nameAt(at), ...work[at % work.length]!],
      at,
      firstPlace + at,
      unitFor,
    ),
  );
