import { addDays, addMonths, addYears, type Day, today } from '@vandrel/core/day';
import {
  employmentStatuses,
  excludeTypes,
  hceTypes,
  highlyCompensatedEmployeeTypes,
  keyEmployeeTypes,
  keyTypes,
  wageEarnerTypes,
} from '../shared/codes';
import type { CensusField, CensusForm } from './census-form';
import type { Key } from './texts/en';

export type Options = readonly (readonly [value: string, text: Key])[];
interface Kinds {
  text: object;
  email: object;
  phone: object;
  /** A Social Security number. */
  number: object;
  /** `range` returns the first and last allowed day. */
  day: { range(form: CensusForm): [first: Day, last: Day] };
  choice: { options: Options; tip?: Key };
}
/** A field of the form for employees. */
export type CensusRow = {
  [Kind in keyof Kinds]: {
    kind: Kind;
    name: Exclude<CensusField, `${string}Classification`>;
    isRequired?: boolean;
    isAsked?(form: CensusForm): boolean;
  } & Kinds[Kind];
}[keyof Kinds];

/** Returns the fields that apply to the employee, such as the termination date after they left. */
export const shownRowsOf = (rows: readonly CensusRow[], form: CensusForm): readonly CensusRow[] =>
  rows.filter(({ isAsked }) => isAsked?.(form) ?? true);

export const personalRows: readonly CensusRow[] = [
  { name: 'firstName', kind: 'text', isRequired: true },
  { name: 'middleName', kind: 'text' },
  { name: 'lastName', kind: 'text', isRequired: true },
  { name: 'taxPayerId', kind: 'number', isRequired: true },
  {
    name: 'dateOfBirth',
    kind: 'day',
    isRequired: true,
    range: () => [addDays(addYears(today(), -150), 1), today()],
  },
  { name: 'displayId', kind: 'text' },
];
export const contactRows: readonly CensusRow[] = [
  { name: 'homeEmailAddress', kind: 'email' },
  { name: 'phoneNumber', kind: 'phone' },
];

const hireDateRow: CensusRow = {
  name: 'hireDate',
  kind: 'day',
  isRequired: true,
  range: ({ dateOfBirth }) => [dateOfBirth, addMonths(today(), 6)],
};
const terminationDateRow: CensusRow = {
  name: 'terminationDate',
  kind: 'day',
  range: ({ hireDate, dateOfBirth }) => [hireDate || dateOfBirth, addYears(today(), 200)],
};
const wageEarnerTypeRow: CensusRow = {
  name: 'wageEarnerType',
  kind: 'choice',
  options: Object.values(wageEarnerTypes).map((type) => [type, `census.wages.${type}`]),
  tip: 'census.wages.tip',
};
export const employmentRows: readonly CensusRow[] = [
  hireDateRow,
  terminationDateRow,
  wageEarnerTypeRow,
];

const isActive = ({ employmentStatus }: CensusForm) =>
  employmentStatus === employmentStatuses.ACTIVE;
/**
 * The employment status of an existing employee. Active employees have a hire date, and all others
 * have a termination date.
 */
export const statusRows: readonly CensusRow[] = [
  {
    name: 'employmentStatus',
    kind: 'choice',
    isRequired: true,
    options: Object.values(employmentStatuses).map((status) => [status, `census.status.${status}`]),
  },
  { ...hireDateRow, isAsked: isActive },
  {
    ...terminationDateRow,
    isRequired: true,
    isAsked: (form) => form.employmentStatus !== '' && !isActive(form),
  },
  wageEarnerTypeRow,
];

export const excludeRow: CensusRow = {
  name: 'excludeType',
  kind: 'choice',
  options: Object.values(excludeTypes).map((type) => [type, `census.exclude.${type}`]),
};

/** Two services use different codes for the same types. */
export const hceOptions: Options = highlyCompensatedEmployeeTypes.map((type) => [
  type,
  `census.hce.${type}`,
]);
export const keyOptions: Options = keyEmployeeTypes.map((type) => [type, `census.key.${type}`]);
const withCodes = (options: Options, codes: Readonly<Record<string, number>>): Options =>
  Object.values(codes).map((code, index) => {
    const [, text] = options[index]!;
    return [String(code), text];
  });
export const codedHceOptions: Options = withCodes(hceOptions, hceTypes);
export const codedKeyOptions: Options = withCodes(keyOptions, keyTypes);

/** The classification of an employee, for the read-only view. */
export const classRows: readonly CensusRow[] = [
  excludeRow,
  { name: 'hceTypeCurrentYear', kind: 'choice', options: codedHceOptions },
  { name: 'keyTypeCurrentYear', kind: 'choice', options: codedKeyOptions },
  { name: 'hceTypePriorYear', kind: 'choice', options: codedHceOptions },
  { name: 'keyTypePriorYear', kind: 'choice', options: codedKeyOptions },
];
