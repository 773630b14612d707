import { addDays, type Day } from '@vandrel/core/day';
import type { UsState } from '@vandrel/sandbox/companies';
import type { Company, Person } from '@vandrel/sandbox/world';
import { lightFormat, parseISO, subYears } from 'date-fns';
import { addressUses, type ethnicOrigins, type genderIdentities } from '../src/codes/codes';
import type { PostalAddress, WorkerCommunication, WorkerPhone } from '../src/records/records';

/** The details of a person that aren't in the shared `Person` record and have no history. */
export interface PersonFacts {
  hireDate?: Day;
  /** Only for former employees. */
  lastDay?: Day;
  birthDate?: Day;
  gender?: 'Female' | 'Male';
  genderIdentity?: (typeof genderIdentities)[number];
  ethnicOrigin?: (typeof ethnicOrigins)[number];
  middleName?: string;
  pronoun?: string;
  preferredFirstName?: string;
  preferredLastName?: string;
  /** All digits. */
  taxId?: string;
  /**
   * The yearly salary as it was entered. It can't be calculated from the amount per payday, which
   * is rounded.
   */
  salary?: string;
  lastRaise?: Day;
  nextRaise?: Day;
  communication: Pick<WorkerCommunication, 'telecom' | 'email'>;
}

/** Returns the person's number. All details that aren't listed below are derived from it. */
export const seedOf = ({ weid }: Person) => Number(weid.slice(1));

const yearsBefore = (day: Day, years: number): Day =>
  lightFormat(subYears(parseISO(day), years), 'yyyy-MM-dd');

/** Special details of some people, by their `weid`. */
const specialFacts: Readonly<Record<string, (today: Day) => Partial<PersonFacts>>> = {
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
  // This day is in a pay period that wasn't paid yet.
  W156000: (today) => ({ lastDay: addDays(today, -2) }),
};

const women = new Set(
  `Marisol Anika Tove Imani Yuki Delia Freya Adaeze Siobhán Hana Leilani Noor Ines Xiu Bea Celia Mina Ida
   Linh Łucja Ada Maximiliana-Alexandrina Bina Cleo Edda Greta Isla Keiko Maya Orla Pia Quinn Rosa Tara`.split(
    /\s+/,
  ),
);

type Origin = (typeof ethnicOrigins)[number];
const origins: readonly Origin[] = [
  'WHITE',
  'HISPANIC',
  'BLACK',
  'ASIAN',
  'NOT_DISCLOSED',
  'SEVERAL',
  'WHITE',
];
/** The last names by ethnic origin. People who aren't listed haven't disclosed it. */
const lastNamesByOrigin: Partial<Record<Origin, string>> = {
  HISPANIC: 'Alvarez Moreno Quispe Valdés Duarte',
  ASIAN: 'Chowdhury Ishii Usmani Zhang Iyer Park',
  BLACK: 'Grant Nwosu Tetteh Abara',
  PACIFIC: 'Santos',
  WHITE: "Dubois Eriksen Jankowski Larsen Novák O'Keeffe Pellegrini Sayer Whitlock",
};
function originOf({ lastName }: Person, number: number): Origin {
  if (number >= 10_000) return origins[number % origins.length]!;
  const origin = (Object.keys(lastNamesByOrigin) as Origin[]).find((key) =>
    lastNamesByOrigin[key]!.split(' ').includes(lastName),
  );
  return origin ?? 'NOT_DISCLOSED';
}

/** In the larger companies, every fourth person was hired within the last months. */
function hireDateOf(number: number, today: Day): Day {
  const isRecent = number >= 10_000 && number % 4 === 1;
  const daysAgo = isRecent ? 20 + ((number * 37) % 95) : 200 + ((number * 613) % 5000);
  return addDays(today, -daysAgo);
}

/** Returns a day within the last year, but after the hire date. */
function lastDayOf({ status }: Person, number: number, hireDate: Day, today: Day): Day | undefined {
  if (status !== 'left' && status !== 'moved') return undefined;
  const day = addDays(today, -10 - ((number * 37) % 340));
  return day > hireDate ? day : addDays(hireDate, 10);
}

/**
 * Returns the middle digits of the tax id. Within a hundred people of a company, the last digits
 * are unique. The first people of a company have the same tax ids as those of others.
 */
const middleTaxIdDigitsOf = (number: number) =>
  `${(55 + Math.floor((number % 10_000) / 100)) % 100}`.padStart(2, '0');

export function factsOf(person: Person, today: Day, nextFirstDay: Day): PersonFacts {
  const number = seedOf(person);
  const usualHireDate = person.status === 'to begin' ? nextFirstDay : hireDateOf(number, today);
  const hireDate = person.firstDay ?? usualHireDate;
  const lastRaise = addDays(today, -30 - ((number * 17) % 330));
  return {
    hireDate,
    lastDay: lastDayOf(person, number, hireDate, today),
    birthDate: addDays(hireDate, -18 * 366 - ((number * 7919) % 11_000)),
    gender: women.has(person.firstName) ? 'Female' : 'Male',
    genderIdentity: number % 11 === 3 ? 'NON_BINARY' : undefined,
    ethnicOrigin: originOf(person, number),
    taxId: person.taxId?.replace(
      /\*/g,
      (_, at: number) => `9870${middleTaxIdDigitsOf(number)}`[at]!,
    ),
    ...(person.pay.type !== 'contractor' && { lastRaise, nextRaise: addDays(lastRaise, 365) }),
    communication: { telecom: phonesOf(number), email: emailsOf(person, number) },
    ...specialFacts[person.weid]?.(today),
  };
}

/** Returns no phone at all, only a private one, or also an office phone with an extension. */
function phonesOf(number: number): WorkerPhone[] {
  const phone = (
    usageType: WorkerPhone['usageType'],
    type: WorkerPhone['type'],
    values: Partial<WorkerPhone> = {},
  ): WorkerPhone => ({
    usageType,
    type,
    cityCode: '614',
    subscriber: `55501${`${(number * 7 + type.length + usageType.charCodeAt(0)) % 100}`.padStart(2, '0')}`,
    ...values,
  });
  return [
    [phone('WORK', 'MOBILE'), phone('HOME', 'LANDLINE', { primary: true })],
    [
      phone('WORK', 'LANDLINE', { subscriberExtension: `${number % 1000}` }),
      phone('WORK', 'MOBILE'),
    ],
    [phone('HOME', 'MOBILE'), phone('WORK', 'LANDLINE')],
    [],
    [phone('HOME', 'LANDLINE'), phone('HOME', 'MOBILE')],
  ][number % 5]!;
}

function emailsOf({ email }: Person, number: number): WorkerCommunication['email'] {
  if (number % 7 === 3) return [];
  const workEmail = { usageType: 'WORK', emailAddress: email } as const;
  const homeEmail = { usageType: 'HOME', emailAddress: email.replace('@', '@home.') } as const;
  return number % 3 === 0 ? [homeEmail, workEmail] : [workEmail];
}

/** Adds the hyphen to a nine-digit ZIP code: "43215-1234". */
export const zipText = (postalCode?: string): string | undefined =>
  postalCode?.replace(/^(\d{5})(\d{4})$/, '$1-$2');

const places: Readonly<
  Record<UsState, readonly [state: string, city: string, postalCode: string]>
> = {
  OHIO: ['OH', 'Columbus', '43215'],
  WASHINGTON: ['WA', 'Tacoma', '98402'],
  KENTUCKY: ['KY', 'Lexington', '40507'],
  PENNSYLVANIA: ['PA', 'Lancaster', '17603'],
  COLORADO: ['CO', 'Boulder', '80302'],
};
const streets = [
  'Mill Street',
  'Orchard Avenue',
  'Harbor Road',
  'Elm Court',
  'Granary Lane',
  'Station Square',
];

export const usageTypesOf = (...names: string[]) => names.map((name) => ({ name }));

/**
 * The addresses of a person. The keys are arbitrary. Some people receive their post at a PO box.
 */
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
  if (number % 6 !== 5)
    return {
      home: { ...home, usageTypes: usageTypesOf(addressUses.delivery, addressUses.residential) },
    };
  return {
    home: { ...home, usageTypes: usageTypesOf(addressUses.residential) },
    post: {
      addressLine1: `PO Box ${100 + (number % 900)}`,
      city,
      state,
      postalCode,
      poBoxIndicator: true,
    },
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
