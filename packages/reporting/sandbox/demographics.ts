/*
 * Computes demographic figures about the people of a sandbox company. `factsOfEverybody` collects
 * pay, gender and age for each person, and both exported calculations start from its result. For
 * the rows, a table gives each field its values, each with a test that decides who is counted.
 * People who match no value end up in a row of their own, so nobody is lost from the total.
 */
import { type Day, yearOf } from '@vandrel/core/day';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company, Person } from '@vandrel/sandbox/world';
import { differenceInYears, parseISO } from 'date-fns';
import { mean } from 'es-toolkit';
import type { AverageAge, DemographicField, DemographicRow } from '../src/records/records';
import { Workforce } from './workforce';

/**
 * `birthYear` and `age` are either both present or both missing, depending on whether the birth
 * date is known.
 */
interface PersonFacts {
  person: Person;
  gender?: 'Female' | 'Male';
  birthYear?: number;
  age?: number;
}
/** The values with their names in both languages, in the order of the list. */
type Values = readonly (readonly [
  en: string,
  es: string,
  hasValue: (facts: PersonFacts) => boolean,
])[];

/**
 * Both ends are included, so neighbouring ranges must not share a year: 1964 belongs to one
 * generation and 1965 to the next. An unknown year is in no range.
 */
const bornBetween =
  (from: number, until: number) =>
  ({ birthYear }: PersonFacts) =>
    birthYear !== undefined && from <= birthYear && birthYear <= until;
const agedBetween =
  (from: number, until: number) =>
  ({ age }: PersonFacts) =>
    age !== undefined && from <= age && age <= until;
const isPaid =
  (type: Person['pay']['type']) =>
  ({ person }: PersonFacts) =>
    person.pay.type === type;

/** In large companies, some hourly employees work part-time. */
function isPartTime({ person: { weid, pay } }: PersonFacts): boolean {
  // Drops the first character and reads the rest as a number. With 10002, an hourly employee is
  // part-time, because 10002 is at least 10,000 and leaves 2 when divided by 5. With 10003 or 9997
  // the employee is full-time.
  const number = Number(weid.slice(1));
  const isInLargeCompany = number >= 10_000;
  return pay.type === 'hourly' && isInLargeCompany && number % 5 === 2;
}
const isContractor = isPaid('contractor');

/**
 * The tests of one field must exclude each other, or a person would be counted in two rows. They
 * needn't cover everybody: contractors, for example, are neither full-time nor part-time.
 */
const valuesByField: Readonly<Record<DemographicField, Values>> = {
  wrkrGenrtn: [
    ['Silent generation', 'Generación silenciosa', bornBetween(0, 1945)],
    ['Baby boomers', 'Baby boomers', bornBetween(1946, 1964)],
    ['Generation X', 'Generación X', bornBetween(1965, 1980)],
    ['Millennials', 'Millennials', bornBetween(1981, 1996)],
    ['Generation Z', 'Generación Z', bornBetween(1997, 9999)],
  ],
  wrkrAge: [
    ['Under 25', 'Menos de 25', agedBetween(0, 24)],
    ['25–34', '25–34', agedBetween(25, 34)],
    ['35–44', '35–44', agedBetween(35, 44)],
    ['45–54', '45–54', agedBetween(45, 54)],
    ['55–64', '55–64', agedBetween(55, 64)],
    ['65 and over', '65 o más', agedBetween(65, 999)],
  ],
  wrkrGender: [
    ['Female', 'Mujer', ({ gender, person }) => gender === 'Female' && !person.companyName],
    ['Male', 'Hombre', ({ gender, person }) => gender === 'Male' && !person.companyName],
  ],
  wrkrTypeNm: [
    ['Employee', 'Empleado', (facts) => !isContractor(facts)],
    [
      'Independent contractor',
      'Contratista independiente',
      (facts) => isContractor(facts) && !facts.person.companyName,
    ],
    ['Company contractor', 'Empresa contratista', ({ person }) => person.companyName !== undefined],
  ],
  waWorkCatgTypeNm: [
    ['Full time', 'Tiempo completo', (facts) => !isContractor(facts) && !isPartTime(facts)],
    ['Part time', 'Tiempo parcial', isPartTime],
  ],
  wrkrBenfClssTypeNm: [
    ['Salaried staff', 'Personal asalariado', isPaid('salary')],
    ['Hourly staff', 'Personal por hora', isPaid('hourly')],
  ],
};
/**
 * Accepts only own keys of the table, so an inherited name such as "toString" is refused.
 */
export const isDemographic = (field: unknown): field is DemographicField =>
  Object.hasOwn(valuesByField, `${field}`);

function factsOfEverybody(asked: SandboxUserRequest, company: Company): PersonFacts[] {
  const { today, people } = new Workforce(asked, company);
  const { factsOf } = asked.world.book('people', company);
  // Counts completed years, so somebody who turns 30 tomorrow is still 29.
  const ageOn = (day: Day, birthDate: Day) => differenceInYears(parseISO(day), parseISO(birthDate));
  return people.map((person) => {
    const { gender, birthDate } = factsOf(person);
    return {
      person,
      gender,
      ...(birthDate && { birthYear: yearOf(birthDate), age: ageOn(today, birthDate) }),
    };
  });
}

/** Returns the number of employees for each value of a field. */
export function demographicRowsOf(
  field: DemographicField,
  asked: SandboxUserRequest,
  company: Company,
): DemographicRow[] {
  const people = factsOfEverybody(asked, company);
  const rows = valuesByField[field].map(([en, es, hasValue]) => ({
    [field]: asked.language === 'es' ? es : en,
    count: people.filter(hasValue).length,
  }));
  // These people get a row with a `count` but without the key of the field.
  const withoutValue = people.filter(
    (facts) => !valuesByField[field].some(([_en, _es, hasValue]) => hasValue(facts)),
  );
  // Values that nobody has are left out, and so is the extra row if everybody has a value.
  return [...rows, { count: withoutValue.length }].filter(({ count }) => count > 0);
}

export function averageAge(asked: SandboxUserRequest, company: Company): AverageAge[] {
  // People of unknown age are skipped instead of counting as 0. Ages 30, 40 and unknown give an
  // average of 35.
  const ages = factsOfEverybody(asked, company).flatMap(({ age }) => age ?? []);
  // Without any known age there is no average, so the list is empty.
  return ages.length > 0 ? [{ avg: mean(ages) }] : [];
}
