import { mapValues, omit, omitBy, pick } from 'es-toolkit';
import type { CensusEmployee, RetirementInfo } from '../src/shared/census-records';

const classFields = [
  'excludeType',
  'wageEarnerType',
  'keyTypeCurrentYear',
  'hceTypeCurrentYear',
  'keyTypePriorYear',
  'hceTypePriorYear',
] as const satisfies readonly (keyof RetirementInfo)[];
type ClassField = (typeof classFields)[number];
type Classes = { [Field in ClassField]?: NonNullable<RetirementInfo[Field]>['code'] };

/** What a plan knows of somebody, side by side. */
export interface Details extends Omit<CensusEmployee, 'employeeNumber' | 'retirementInfo' | 'country' | 'taxPayerIdType'>, Classes {}

const detailFields = [
  ...['bisId', 'employmentStatus', 'firstName', 'middleName', 'lastName', 'dateOfBirth', 'displayId', 'taxPayerId'],
  ...['addressLine1', 'addressLine2', 'city', 'state', 'postalCode', 'homeEmailAddress', 'phoneCountryCode', 'phoneNumber'],
  ...['hireDate', 'terminationDate'],
] as readonly (keyof Details)[];

const isClass = (field: string): field is ClassField => classFields.some((one) => one === field);
/** As errors name it. */
export const pathOf = (field: string) => (isClass(field) ? `retirementInfo.${field}` : field);

/** Members of a patch, by their paths. */
export const patchFields: ReadonlyMap<string, keyof Details> = new Map([
  ...detailFields.filter((field) => field !== 'bisId').map((field) => [`/${field}`, field] as const),
  ...classFields.map((field) => [`/retirementInfo/${field}/code`, field] as const),
]);

const isEmpty = (value: unknown) => value === undefined || value === null || value === '';
export const withoutEmpty = (details: Details): Details => omitBy(details, isEmpty);

const isNumbered = (field: string) => /^(key|hce)Type/.test(field);
/** As somebody has typed it. Codes of some fields are numbers. */
export function coded(field: string, typed: unknown): string | number {
  const text = `${typed ?? ''}`.trim();
  return isNumbered(field) && /^\d+$/.test(text) ? Number(text) : text;
}

export function detailsIn(employee: CensusEmployee): Details {
  const classes = mapValues(pick(employee.retirementInfo ?? {}, classFields), (value) => value?.code);
  const given = { ...pick(employee as Details, detailFields), ...classes } as Details;
  return withoutEmpty(mapValues(given, (value, field) => coded(field, value)) as Details);
}

export const masked = (number: string | undefined) => number && `***-**-${number.slice(-4)}`;

/** As the service answers it. */
export function employeeOf(employeeNumber: number, details: Details): CensusEmployee {
  const classes = omitBy(pick(details, classFields), isEmpty);
  return {
    employeeNumber,
    country: 'US',
    taxPayerIdType: 'SSN',
    ...omit(details, classFields),
    ...(details.taxPayerId && { taxPayerId: masked(details.taxPayerId) }),
    retirementInfo: mapValues(classes, (code) => ({ code })) as RetirementInfo,
  };
}
