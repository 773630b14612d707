import { type Day, yearOf } from '@vandrel/core/day';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company, Person } from '@vandrel/sandbox/world';
import { differenceInYears, parseISO } from 'date-fns';
import { mean } from 'es-toolkit';
import type { AverageAge, DemographicField, DemographicRow } from '../src/records/records';
import { Workforce } from './workforce';

interface Known {
  person: Person;
  gender?: 'Female' | 'Male';
  birthYear?: number;
  age?: number;
}
/** The values with their names in both languages, in the order of the list. */
type Values = readonly (readonly [en: string, es: string, isMeant: (known: Known) => boolean])[];

const born =
  (from: number, until: number) =>
  ({ birthYear: year }: Known) =>
    year !== undefined && from <= year && year <= until;
const aged =
  (from: number, until: number) =>
  ({ age }: Known) =>
    age !== undefined && from <= age && age <= until;
const paid =
  (type: Person['pay']['type']) =>
  ({ person }: Known) =>
    person.pay.type === type;

/** In large companies, some hourly employees work part-time. */
const isPartTime = ({ person: { weid, pay } }: Known) =>
  pay.type === 'hourly' && Number(weid.slice(1)) >= 10_000 && Number(weid.slice(1)) % 5 === 2;

const values: Readonly<Record<DemographicField, Values>> = {
  wrkrGenrtn: [
    ['Silent generation', 'Generación silenciosa', born(0, 1945)],
    ['Baby boomers', 'Baby boomers', born(1946, 1964)],
    ['Generation X', 'Generación X', born(1965, 1980)],
    ['Millennials', 'Millennials', born(1981, 1996)],
    ['Generation Z', 'Generación Z', born(1997, 9999)],
  ],
  wrkrAge: [
    ['Under 25', 'Menos de 25', aged(0, 24)],
    ['25–34', '25–34', aged(25, 34)],
    ['35–44', '35–44', aged(35, 44)],
    ['45–54', '45–54', aged(45, 54)],
    ['55–64', '55–64', aged(55, 64)],
    ['65 and over', '65 o más', aged(65, 999)],
  ],
  wrkrGender: [
    ['Female', 'Mujer', ({ gender, person }) => gender === 'Female' && !person.companyName],
    ['Male', 'Hombre', ({ gender, person }) => gender === 'Male' && !person.companyName],
  ],
  wrkrTypeNm: [
    ['Employee', 'Empleado', (known) => !paid('contractor')(known)],
    [
      'Independent contractor',
      'Contratista independiente',
      (known) => paid('contractor')(known) && !known.person.companyName,
    ],
    ['Company contractor', 'Empresa contratista', ({ person }) => person.companyName !== undefined],
  ],
  waWorkCatgTypeNm: [
    ['Full time', 'Tiempo completo', (known) => !paid('contractor')(known) && !isPartTime(known)],
    ['Part time', 'Tiempo parcial', isPartTime],
  ],
  wrkrBenfClssTypeNm: [
    ['Salaried staff', 'Personal asalariado', paid('salary')],
    ['Hourly staff', 'Personal por hora', paid('hourly')],
  ],
};
export const isDemographic = (field: unknown): field is DemographicField =>
  Object.hasOwn(values, `${field}`);

function everybody(asked: SandboxUserRequest, company: Company): Known[] {
  const { today, people } = new Workforce(asked, company);
  const { factsOf } = asked.world.book('people', company);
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
  const people = everybody(asked, company);
  const rows = values[field].map(([en, es, isMeant]) => ({
    [field]: asked.language === 'es' ? es : en,
    count: people.filter(isMeant).length,
  }));
  const unknown = people.filter(
    (known) => !values[field].some(([, , isMeant]) => isMeant(known)),
  ).length;
  return [...rows, { count: unknown }].filter(({ count }) => count > 0);
}

export function averageAge(asked: SandboxUserRequest, company: Company): AverageAge[] {
  const ages = everybody(asked, company).flatMap(({ age }) => age ?? []);
  return ages.length > 0 ? [{ avg: mean(ages) }] : [];
}
