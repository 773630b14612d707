import { addDays, type Day } from '@vandrel/core/day';
import type { UsState } from '@vandrel/sandbox/companies';
import type { Company, Person } from '@vandrel/sandbox/world';
import { lightFormat, parseISO, subYears } from 'date-fns';
import { addressUses, type ethnicOrigins, type genderIdentities } from '../src/codes/codes';
import type { PostalAddress, WorkerCommunication, WorkerPhone } from '../src/records/records';

/** What is known of a person besides what everybody reads in the ground's record, and holds from whatever day. */
export interface PersonFacts {
  hireDate?: Day;
  /** Of somebody who has left. */
  lastDay?: Day;
  birthDate?: Day;
  gender?: 'Female' | 'Male';
  genderIdentity?: (typeof genderIdentities)[number];
  ethnicOrigin?: (typeof ethnicOrigins)[number];
  middleName?: string;
  pronoun?: string;
  preferredFirstName?: string;
  preferredLastName?: string;
  /** All its digits. */
  taxId?: string;
  /** A salary of a year, as it was typed: a payday's share of it is rounded. */
  salary?: string;
  lastRaise?: Day;
  nextRaise?: Day;
  communication: Pick<WorkerCommunication, 'telecom' | 'email'>;
}

/** A number of somebody's own, from which all follows that nobody has written out. */
export const seedOf = ({ weid }: Person) => Number(weid.slice(1));

const yearsBefore = (day: Day, years: number): Day => lightFormat(subYears(parseISO(day), years), 'yyyy-MM-dd');

/** Those of whom more is known, by their keys. */
const known: Readonly<Record<string, (today: Day) => Partial<PersonFacts>>> = {
  W1000: () => ({ pronoun: 'she/her' }),
  W1008: () => ({ birthDate: undefined }),
  W1011: (today) => ({ birthDate: yearsBefore(addDays(today, 2), 31) }),
  W1012: (today) => ({ birthDate: yearsBefore(addDays(today, 2), 44) }),
  W1017: () => ({ birthDate: undefined }),
  W1018: () => ({ hireDate: undefined }),
  W1020: () => ({ hireDate: '2020-02-29' }),
  W1022: (today) => ({ hireDate: addDays(today, -84) }),
  W1023: (today) => ({ hireDate: addDays(today, -77) }),
  W1030: (today) => ({ lastDay: addDays(today, -24) }),
  // In a pay period that nobody has paid yet.
  W156000: (today) => ({ lastDay: addDays(today, -2) }),
};

const women = new Set(
  `Marisol Anika Tove Imani Yuki Delia Freya Adaeze Siobhán Hana Leilani Noor Ines Xiu Bea Celia Mina Ida
   Linh Łucja Ada Maximiliana-Alexandrina Bina Cleo Edda Greta Isla Keiko Maya Orla Pia Quinn Rosa Tara`.split(/\s+/),
);

type Origin = (typeof ethnicOrigins)[number];
const origins: readonly Origin[] = ['WHITE', 'HISPANIC', 'BLACK', 'ASIAN', 'NOT_DISCLOSED', 'SEVERAL', 'WHITE'];
/** Of those who are known by name, whoever has not said what they are is left out. */
const knownOrigins: Partial<Record<Origin, string>> = {
  HISPANIC: 'Alvarez Moreno Quispe Valdés Duarte',
  ASIAN: 'Chowdhury Ishii Usmani Zhang Iyer Park',
  BLACK: 'Grant Nwosu Tetteh Abara',
  PACIFIC: 'Santos',
  WHITE: "Dubois Eriksen Jankowski Larsen Novák O'Keeffe Pellegrini Sayer Whitlock",
};
function originOf({ lastName }: Person, number: number): Origin {
  if (number >= 10_000) return origins[number % origins.length]!;
  const known = Object.entries(knownOrigins).find(([, names]) => names.split(' ').includes(lastName));
  return (known?.[0] as Origin | undefined) ?? 'NOT_DISCLOSED';
}

/** Every fourth has come in the last months. In the companies whose people are known by name, nobody has. */
function hireDateOf(number: number, today: Day): Day {
  return addDays(today, number >= 10_000 && number % 4 === 1 ? -20 - ((number * 37) % 95) : -200 - ((number * 613) % 5000));
}

/** Some time within the last year, after they had begun. */
function lastDayOf({ status }: Person, number: number, hireDate: Day, today: Day): Day | undefined {
  if (status !== 'left' && status !== 'moved') return undefined;
  const day = addDays(today, -10 - ((number * 37) % 340));
  return day > hireDate ? day : addDays(hireDate, 10);
}

/** Only within a hundred of a company’s people do the last digits tell them apart. Its first share them with the first of others. */
const groupOf = (number: number) => `${(55 + Math.floor((number % 10_000) / 100)) % 100}`.padStart(2, '0');

export function factsOf(person: Person, today: Day, nextFirstDay: Day): PersonFacts {
  const number = seedOf(person);
  const hireDate = person.firstDay ?? (person.status === 'to begin' ? nextFirstDay : hireDateOf(number, today));
  const lastRaise = addDays(today, -30 - ((number * 17) % 330));
  return {
    hireDate,
    lastDay: lastDayOf(person, number, hireDate, today),
    birthDate: addDays(hireDate, -18 * 366 - ((number * 7919) % 11_000)),
    gender: women.has(person.firstName) ? 'Female' : 'Male',
    genderIdentity: number % 11 === 3 ? 'NON_BINARY' : undefined,
    ethnicOrigin: originOf(person, number),
    taxId: person.taxId?.replace(/\*/g, (_, at: number) => `9870${groupOf(number)}`[at]!),
    ...(person.pay.type !== 'contractor' && { lastRaise, nextRaise: addDays(lastRaise, 365) }),
    communication: { telecom: phonesOf(number), email: emailsOf(person, number) },
    ...known[person.weid]?.(today),
  };
}

/** Some have none, some only their own, some an office with an extension. */
function phonesOf(number: number): WorkerPhone[] {
  const phone = (usageType: WorkerPhone['usageType'], type: WorkerPhone['type'], more: Partial<WorkerPhone> = {}): WorkerPhone => ({
    usageType,
    type,
    cityCode: '614',
    subscriber: `55501${`${(number * 7 + type.length + usageType.charCodeAt(0)) % 100}`.padStart(2, '0')}`,
    ...more,
  });
  return [
    [phone('WORK', 'MOBILE'), phone('HOME', 'LANDLINE', { primary: true })],
    [phone('WORK', 'LANDLINE', { subscriberExtension: `${number % 1000}` }), phone('WORK', 'MOBILE')],
    [phone('HOME', 'MOBILE'), phone('WORK', 'LANDLINE')],
    [],
    [phone('HOME', 'LANDLINE'), phone('HOME', 'MOBILE')],
  ][number % 5]!;
}

function emailsOf({ email }: Person, number: number): WorkerCommunication['email'] {
  if (number % 7 === 3) return [];
  const own = { usageType: 'HOME', emailAddress: email.replace('@', '@home.') } as const;
  return number % 3 === 0 ? [own, { usageType: 'WORK', emailAddress: email }] : [{ usageType: 'WORK', emailAddress: email }];
}

/** "43215-1234", as people write what is kept without a hyphen. */
export const zipText = (postalCode?: string): string | undefined => postalCode?.replace(/^(\d{5})(\d{4})$/, '$1-$2');

const places: Readonly<Record<UsState, readonly [state: string, city: string, postalCode: string]>> = {
  OHIO: ['OH', 'Columbus', '43215'],
  WASHINGTON: ['WA', 'Tacoma', '98402'],
  KENTUCKY: ['KY', 'Lexington', '40507'],
  PENNSYLVANIA: ['PA', 'Lancaster', '17603'],
  COLORADO: ['CO', 'Boulder', '80302'],
};
const streets = ['Mill Street', 'Orchard Avenue', 'Harbor Road', 'Elm Court', 'Granary Lane', 'Station Square'];

export const usageTypesOf = (...names: string[]) => names.map((name) => ({ name }));

/** By whatever it is kept under. Some have their post sent to a box. */
export type AddressesByKey = Record<string, PostalAddress>;

export function addressesOf({ states }: Company, person: Person, move = 0): AddressesByKey {
  const number = seedOf(person) + move * 5;
  const [state, city, postalCode] = places[states[number % states.length]!];
  const home: PostalAddress = {
    addressLine1: `${12 + ((number * 13) % 880)} ${streets[number % streets.length]}`,
    ...(number % 4 === 2 && { addressLine2: `Apartment ${1 + (number % 30)}` }),
    city,
    state,
    postalCode: number % 3 === 0 ? `${postalCode}${1000 + (number % 9000)}` : postalCode,
    country: 'US',
  };
  if (number % 6 !== 5) return { home: { ...home, usageTypes: usageTypesOf(addressUses.delivery, addressUses.residential) } };
  return {
    home: { ...home, usageTypes: usageTypesOf(addressUses.residential) },
    post: { addressLine1: `PO Box ${100 + (number % 900)}`, city, state, postalCode, poBoxIndicator: true },
  };
}

export const montrealAddresses: AddressesByKey = {
  home: {
    addressLine1: '4210 rue Saint-Denis',
    city: 'Montréal',
    state: 'QC',
    postalCode: 'h2j2k8',
    country: 'CA',
    usageTypes: usageTypesOf(addressUses.delivery, addressUses.residential),
  },
};
