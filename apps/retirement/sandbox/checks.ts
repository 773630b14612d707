import { type Day, isDay } from '@vandrel/core/day';
import { addMonths, isValid, lightFormat, parseISO, subYears } from 'date-fns';
import { uniqBy } from 'es-toolkit';
import {
  employmentStatuses,
  excludeTypes,
  hceTypes,
  keyTypes,
  wageEarnerTypes,
} from '../src/shared/codes';
import { type CensusDetails, pathOf } from './details';

type Constraint =
  | 'NotNull'
  | 'NotBlank'
  | 'Size'
  | 'NotUnique'
  | 'Pattern'
  | 'Invalid'
  | 'Past'
  | 'ParsableDateConstraint'
  | 'EnumConstraint';
export interface Fault {
  field: keyof CensusDetails;
  code: string;
}

const dateOf = (date: Date): Day => lightFormat(date, 'yyyy-MM-dd');
/** `isDay` only checks the format, so it accepts 30 February. */
const isRealDay = (text: string) => isDay(text) && isValid(parseISO(text));

const maxNameLength = 30;
const maxIdLength = 10;
const maxAge = 150;
const maxMonthsAhead = 6;

const patterns = {
  taxPayerId: /^\d{3}-\d{2}-\d{4}$/,
  homeEmailAddress: /^[^\s@]+@[^\s@]+$/,
  phoneNumber: /^\d{10}$/,
  postalCode: /^\d{5}(-?\d{4})?$/,
  state: /^[A-Z]{2}$/,
} as const;
const choices = {
  employmentStatus: employmentStatuses,
  excludeType: excludeTypes,
  wageEarnerType: wageEarnerTypes,
  hceTypeCurrentYear: hceTypes,
  keyTypeCurrentYear: keyTypes,
  hceTypePriorYear: hceTypes,
  keyTypePriorYear: keyTypes,
} as const;

/**
 * Returns the errors in an employee's data, at most one for each field. With `changedFields`, errors
 * in other fields don't prevent the change.
 */
export function faultsIn(
  details: CensusDetails,
  others: readonly CensusDetails[],
  today: Day,
  changedFields?: readonly (keyof CensusDetails)[],
): Fault[] {
  const isChecked = (field: keyof CensusDetails) =>
    !changedFields ||
    changedFields.includes(field) ||
    (field === 'terminationDate' && changedFields.includes('employmentStatus'));
  const { displayId, taxPayerId, employmentStatus } = details;
  const readableDay = (day: string | undefined) => (day && isRealDay(day) ? day : undefined);
  const birthDate = readableDay(details.dateOfBirth);
  const hireDate = readableDay(details.hireDate);
  const terminationDate = readableDay(details.terminationDate);
  const isUnreadable = (field: 'dateOfBirth' | 'hireDate' | 'terminationDate') =>
    details[field] !== undefined && !isRealDay(details[field]);
  const isTaken = (field: 'displayId' | 'taxPayerId') =>
    details[field] && others.some((other) => other[field] === details[field]);
  const now = parseISO(today);
  const checks: [isWrong: unknown, field: keyof CensusDetails, constraint: Constraint][] = [
    [!details.firstName, 'firstName', 'NotBlank'],
    [!details.lastName, 'lastName', 'NotBlank'],
    ...(['firstName', 'middleName', 'lastName'] as const).map(
      (field): [boolean, keyof CensusDetails, Constraint] => [
        (details[field] ?? '').length > maxNameLength,
        field,
        'Size',
      ],
    ),
    [!taxPayerId, 'taxPayerId', 'NotBlank'],
    [(displayId ?? '').length > maxIdLength, 'displayId', 'Size'],
    ...Object.entries(patterns).map(
      ([name, pattern]): [boolean, keyof CensusDetails, Constraint] => {
        const field = name as keyof typeof patterns;
        return [details[field] !== undefined && !pattern.test(details[field]), field, 'Pattern'];
      },
    ),
    [isTaken('taxPayerId'), 'taxPayerId', 'NotUnique'],
    [isTaken('displayId'), 'displayId', 'NotUnique'],

    [!details.dateOfBirth, 'dateOfBirth', 'NotNull'],
    [isUnreadable('dateOfBirth'), 'dateOfBirth', 'ParsableDateConstraint'],
    [birthDate && birthDate >= today, 'dateOfBirth', 'Past'],
    [birthDate && birthDate <= dateOf(subYears(now, maxAge)), 'dateOfBirth', 'Invalid'],
    [!details.hireDate, 'hireDate', 'NotNull'],
    [isUnreadable('hireDate'), 'hireDate', 'ParsableDateConstraint'],
    [
      birthDate && hireDate && hireDate < birthDate,
      isChecked('hireDate') ? 'hireDate' : 'dateOfBirth',
      'Invalid',
    ],
    [hireDate && hireDate > dateOf(addMonths(now, maxMonthsAhead)), 'hireDate', 'Invalid'],
    [
      !details.terminationDate && employmentStatus === employmentStatuses.TERMINATED,
      'terminationDate',
      'NotNull',
    ],
    [isUnreadable('terminationDate'), 'terminationDate', 'ParsableDateConstraint'],
    [terminationDate && hireDate && terminationDate < hireDate, 'terminationDate', 'Invalid'],

    ...Object.entries(choices).map(([name, codes]): [boolean, keyof CensusDetails, Constraint] => {
      const field = name as keyof typeof choices;
      return [
        details[field] !== undefined && !Object.values<unknown>(codes).includes(details[field]),
        field,
        'EnumConstraint',
      ];
    }),
  ];
  const faults = checks.flatMap(([isWrong, field, constraint]) =>
    isWrong && isChecked(field) ? [{ field, code: `${pathOf(field)}.${constraint}` }] : [],
  );
  return uniqBy(faults, ({ field }) => field);
}
