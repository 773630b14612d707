/*
 * Keeps one editable form in memory. It starts from a plan's facts and a year, hands out its
 * present state through `all`, and takes partial updates through `change`. An update is checked as
 * a whole before any of it is merged, so one bad value leaves the fields, the people and `isSaved`
 * as they were. Failures come back as codes such as `fields.planNumber.Pattern`.
 */
import { isDay } from '@vandrel/core/day';
import {
  entryCodes,
  type Form8955,
  type Form8955Field,
  type Form8955Person,
  filingExtensions,
  form8955Fields,
} from '../../src/form5500/records';
import { maskTaxId } from '../details';
import type { PlanFacts } from './plan-facts';

/**
 * Accepts 'Y' or an empty text. An 'N' fails, so a "no" has to arrive as an empty text.
 */
const isYes = /^Y?$/;
const isPhone = /^\d{10}$/;
const isEmployerNumber = /^\d{2}-?\d{7}$/;
const longest = 140;
/** The format of each field that isn't free text. All fields can be empty. */
const forms: Partial<Record<Form8955Field, (text: string) => boolean>> = {
  planYearBegin: isDay,
  planYearEnd: isDay,
  isAmended: (text) => isYes.test(text),
  isAdministratorSponsor: (text) => isYes.test(text),
  noticesSent: (text) => /^[YN]$/.test(text),
  extension: (text) => filingExtensions.some((one) => one === text),
  planNumber: (text) => /^\d{3}$/.test(text),
  sponsorEin: (text) => isEmployerNumber.test(text),
  administratorEin: (text) => isEmployerNumber.test(text),
  sponsorPhone: (text) => isPhone.test(text),
  administratorPhone: (text) => isPhone.test(text),
  sponsorState: (text) => /^[A-Z]{2}$/.test(text),
  sponsorZip: (text) => /^\d{5}(-?\d{4})?$/.test(text),
};
/**
 * The name is looked up first because the cast further on relies on it, and an unknown name fails.
 * A field without an entry in `forms` only has to keep to the length.
 */
const isFieldRight = (name: string, text: unknown) =>
  form8955Fields.some((one) => one === name) &&
  typeof text === 'string' &&
  text.length <= longest &&
  (text === '' || (forms[name as Form8955Field]?.(text) ?? true));

/**
 * The mapped type demands a check for each member but `id`, so a member added to `Form8955Person`
 * doesn't compile until it has one here.
 */
const isPersonRight: {
  [Member in Exclude<keyof Form8955Person, 'id'>]-?: (value: unknown) => boolean;
} = {
  name: (value) => typeof value === 'string' && value.length <= longest,
  // Users who only see the last four digits send the masked number back.
  ssn: (value) => /^(\d{3}-?\d{2}-?|\*{3}-\*{2}-)\d{4}$/.test(`${value}`),
  entryCode: (value) => entryCodes.some((code) => code === value),
  // NaN fails too, since comparing it with 0 gives false. Zero passes.
  vestedAmount: (value) => typeof value === 'number' && value >= 0,
};

/** The form about employees who left with a right to a later pension. */
export class SsaForm {
  private fields: Form8955['fields'];
  private people: Form8955Person[];
  isSaved = false;

  constructor({ planName, employer, people }: PlanFacts, year: number) {
    this.fields = {
      planYearBegin: `${year}-01-01`,
      planYearEnd: `${year}-12-31`,
      extension: 'NONE',
      planName,
      planNumber: '001',
      sponsorName: employer.name,
      sponsorEin: employer.taxId,
      sponsorPhone: employer.phone,
      sponsorStreet: employer.street,
      sponsorCity: employer.city,
      sponsorState: employer.state,
      sponsorZip: employer.zip,
      isAdministratorSponsor: 'Y',
    };
    // Vested balances come in cents and are kept in dollars: 12345 becomes 123.45 with code A,
    // while a balance of 0 gets code D.
    this.people = people.left.map(
      ({ employeeNumber, details: { firstName, lastName, taxPayerId }, vested }) => ({
        id: `${employeeNumber}`,
        name: [firstName, lastName].join(' '),
        ssn: maskTaxId(taxPayerId),
        entryCode: vested > 0 ? 'A' : 'D',
        vestedAmount: vested / 100,
      }),
    );
  }

  get all(): Pick<Form8955, 'fields' | 'people'> {
    return { fields: this.fields, people: this.people };
  }

  /** Saves the form. If there are errors, returns them and changes nothing. */
  change({ fields = {}, people = [] }: Partial<Form8955>): string[] {
    const wrongFields = Object.entries(fields).filter(([name, text]) => !isFieldRight(name, text));
    // Members left out of an update are skipped, but null is checked and fails. Two people with
    // the same wrong member give the same code twice.
    const wrongPeople = people.flatMap((person) =>
      Object.entries(isPersonRight).filter(([member, isRight]) => {
        const value = person[member as keyof Form8955Person];
        return value !== undefined && !isRight(value);
      }),
    );
    const codes = [
      ...wrongFields.map(([name]) => `fields.${name}.Pattern`),
      ...wrongPeople.map(([member]) => `people.${member}.Pattern`),
    ];
    if (codes.length > 0) return codes;
    this.fields = { ...this.fields, ...fields };
    // A Map keeps its order when a key is set again, so people who are changed stay in their
    // place, new ones go to the end, and those not mentioned remain.
    const known = new Map(this.people.map((person) => [person.id, person]));
    for (const { ssn, ...person } of people) {
      // A number that starts with an asterisk is the masked one coming back. It is dropped here,
      // so the spread below keeps what is stored.
      const own = ssn && !ssn.startsWith('*') ? { ssn: maskTaxId(ssn)! } : {};
      known.set(person.id, { ...known.get(person.id), ...person, ...own });
    }
    this.people = [...known.values()];
    this.isSaved = true;
    return [];
  }
}
