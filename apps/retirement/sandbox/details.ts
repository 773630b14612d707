import { mapValues, omit, omitBy, pick } from 'es-toolkit';
import type { CensusClassifications, CensusEmployee } from '../src/shared/census-records';

const classFields = [
  'excludeType',
  'wageEarnerType',
  'keyTypeCurrentYear',
  'hceTypeCurrentYear',
  'keyTypePriorYear',
  'hceTypePriorYear',
] as const satisfies readonly (keyof CensusClassifications)[];
type ClassField = (typeof classFields)[number];
type Classes = { [Field in ClassField]?: NonNullable<CensusClassifications[Field]>['code'] };

/** The plan's data about an employee, without nested objects. */
export interface CensusDetails
  extends Omit<CensusEmployee, 'employeeNumber' | 'retirementInfo' | 'country' | 'taxPayerIdType'>,
    Classes {}

const detailFields = [
  'bisId',
  'employmentStatus',
  'firstName',
  'middleName',
  'lastName',
  'dateOfBirth',
  'displayId',
  'taxPayerId',
  'addressLine1',
  'addressLine2',
  'city',
  'state',
  'postalCode',
  'homeEmailAddress',
  'phoneCountryCode',
  'phoneNumber',
  'hireDate',
  'terminationDate',
] as readonly (keyof CensusDetails)[];

const isClass = (field: string): field is ClassField => classFields.some((one) => one === field);
/** Returns the name that error codes use for a field. */
export const pathOf = (field: string) => (isClass(field) ? `retirementInfo.${field}` : field);

/** The fields that a patch can change, by their paths. */
export const fieldsByPatchPath: ReadonlyMap<string, keyof CensusDetails> = new Map([
  ...detailFields
    .filter((field) => field !== 'bisId')
    .map((field) => [`/${field}`, field] as const),
  ...classFields.map((field) => [`/retirementInfo/${field}/code`, field] as const),
]);

const isEmpty = (value: unknown) => value === undefined || value === null || value === '';
export const withoutEmpty = (details: CensusDetails): CensusDetails => omitBy(details, isEmpty);

const isNumbered = (field: string) => /^(key|hce)Type/.test(field);
/** Returns the value of a field from a text. Some fields have numbers as codes. */
export function asFieldValue(field: string, typed: unknown): string | number {
  const text = `${typed ?? ''}`.trim();
  return isNumbered(field) && /^\d+$/.test(text) ? Number(text) : text;
}

export function detailsIn(employee: CensusEmployee): CensusDetails {
  const classes = mapValues(
    pick(employee.retirementInfo ?? {}, classFields),
    (value) => value?.code,
  );
  const given = { ...pick(employee as CensusDetails, detailFields), ...classes } as CensusDetails;
  return withoutEmpty(
    mapValues(given, (value, field) => asFieldValue(field, value)) as CensusDetails,
  );
}

export const maskTaxId = (number: string | undefined) => number && `***-**-${number.slice(-4)}`;

/** Returns an employee in the format of the service. */
export function employeeOf(employeeNumber: number, details: CensusDetails): CensusEmployee {
  const classes = omitBy(pick(details, classFields), isEmpty);
  return {
    employeeNumber,
    country: 'US',
    taxPayerIdType: 'SSN',
    ...omit(details, classFields),
    ...(details.taxPayerId && { taxPayerId: maskTaxId(details.taxPayerId) }),
    retirementInfo: mapValues(classes, (code) => ({ code })) as CensusClassifications,
  };
}
