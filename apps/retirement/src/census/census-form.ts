import { mapValues, omit, pick, pickBy } from 'es-toolkit';
import type { CensusClassifications, CensusEmployee, CensusPatch } from '../shared/census-records';
import { employmentStatuses, hceTypes, keyTypes, taxPayerIdTypes } from '../shared/codes';
import type { MissingInfo } from '../shared/records';

const emptyClasses = {
  excludeType: '',
  wageEarnerType: '',
  keyTypeCurrentYear: '',
  hceTypeCurrentYear: '',
  keyTypePriorYear: '',
  hceTypePriorYear: '',
} satisfies Record<keyof CensusClassifications, string>;
const classFields = Object.keys(emptyClasses) as (keyof CensusClassifications)[];

/** In the order of the form. */
export const emptyForm = {
  firstName: '',
  middleName: '',
  lastName: '',
  taxPayerId: '',
  dateOfBirth: '',
  displayId: '',
  homeEmailAddress: '',
  phoneNumber: '',
  employmentStatus: '',
  hireDate: '',
  terminationDate: '',
  ...emptyClasses,
  /**
   * Whether the employee was highly compensated or a key employee in that year: "true", "false", or
   * empty if unknown.
   */
  thisYearClassification: '',
  lastYearClassification: '',
};
/** The data of an employee, as texts. */
export type CensusForm = typeof emptyForm;
export type CensusField = keyof CensusForm;

/** In characters. */
export const maxLengths: { readonly [Field in CensusField]?: number } = {
  firstName: 30,
  middleName: 30,
  lastName: 30,
  displayId: 10,
};

/** The codes for an employee who is neither highly compensated nor a key employee. */
export interface NeitherCodes {
  hceType: string;
  keyType: string;
}
const neither: NeitherCodes = {
  hceType: String(hceTypes.NON_HCE),
  keyType: String(keyTypes.NON_KEY),
};

/** Whether an employee is highly compensated or a key employee. Empty if unknown. */
export function hceOrKeyAnswerOf(
  hceType: string,
  keyType: string,
  neither: NeitherCodes,
): '' | 'true' | 'false' {
  if (!hceType && !keyType) return '';
  const isNeither = hceType === neither.hceType && keyType === neither.keyType;
  return isNeither ? 'false' : 'true';
}

/**
 * Keeps only the date that matters: the hire date for active employees, and the termination date
 * for all others.
 */
const withOneDate = (form: CensusForm): CensusForm =>
  form.employmentStatus === employmentStatuses.ACTIVE
    ? { ...form, terminationDate: '' }
    : { ...form, hireDate: '' };

export function formOf({ retirementInfo = {}, ...employee }: CensusEmployee): CensusForm {
  const values: Record<string, unknown> = {
    ...employee,
    ...mapValues(retirementInfo, (value) => value?.code),
  };
  const form = mapValues(emptyForm, (_, field) => String(values[field] ?? ''));
  return {
    ...withOneDate(form),
    thisYearClassification: hceOrKeyAnswerOf(
      form.hceTypeCurrentYear,
      form.keyTypeCurrentYear,
      neither,
    ),
    lastYearClassification: hceOrKeyAnswerOf(form.hceTypePriorYear, form.keyTypePriorYear, neither),
  };
}

const fieldsOfMissingInfo: Readonly<Record<MissingInfo, readonly CensusField[]>> = {
  DATE_OF_BIRTH: ['dateOfBirth'],
  HIRE_DATE: ['hireDate'],
  TERMINATION_DATE: ['terminationDate'],
  TAX_ID: ['taxPayerId'],
  PAYROLL_NUMBER: ['displayId'],
  CLASSIFICATION: ['thisYearClassification', 'hceTypeCurrentYear', 'keyTypeCurrentYear'],
};
/** Returns the fields that the plan reported as missing, and that are still empty. */
export function missingFieldsIn(
  form: CensusForm,
  missingInfo: readonly MissingInfo[] = [],
): CensusField[] {
  const reportedFields = missingInfo.flatMap((code) => fieldsOfMissingInfo[code] ?? []);
  return reportedFields.filter((field) => !form[field]);
}

const digitsOf = (text: string) => text.replace(/\D/g, '');
const isNumbered = (field: string) => /^(hce|key)Type/.test(field);

/** Returns the record of a new employee. */
export function recordOf(form: CensusForm, bisId?: string): CensusEmployee {
  const details = omit(form, [
    ...classFields,
    'thisYearClassification',
    'lastYearClassification',
    'employmentStatus',
  ]);
  const trimmedDetails = {
    ...mapValues(details, (value) => value.trim()),
    phoneNumber: digitsOf(form.phoneNumber),
  };
  const classes = pickBy(pick(form, classFields), Boolean);
  return {
    ...(bisId && { bisId }),
    country: 'US',
    taxPayerIdType: taxPayerIdTypes.SSN,
    ...pickBy(trimmedDetails, Boolean),
    retirementInfo: mapValues(classes, (code, field) => ({
      code: isNumbered(field) ? Number(code) : code,
    })) as CensusClassifications,
  };
}

/** The fields that can be changed, with their paths in the record. */
const paths: { readonly [Field in CensusField]?: string } = {
  firstName: '/firstName',
  middleName: '/middleName',
  lastName: '/lastName',
  dateOfBirth: '/dateOfBirth',
  displayId: '/displayId',
  homeEmailAddress: '/homeEmailAddress',
  phoneNumber: '/phoneNumber',
  employmentStatus: '/employmentStatus',
  hireDate: '/hireDate',
  terminationDate: '/terminationDate',
  ...mapValues(emptyClasses, (_, field) => `/retirementInfo/${field}/code`),
};

/**
 * Returns the changed fields. Emptied fields aren't sent. When an employee leaves, the termination
 * date is always sent, even if it was known before. With a new termination date, the status is
 * always sent, too.
 */
export function patchesOf(saved: CensusForm, edited: CensusForm): CensusPatch['jsonPatch'] {
  const { TERMINATED } = employmentStatuses;
  const hasLeft = saved.employmentStatus !== TERMINATED && edited.employmentStatus === TERMINATED;
  const hasNewTerminationDate = saved.terminationDate !== edited.terminationDate;
  // A field that has to be sent is compared with an empty one.
  const savedValues = {
    ...saved,
    phoneNumber: digitsOf(saved.phoneNumber),
    terminationDate: hasLeft ? '' : saved.terminationDate,
    employmentStatus: hasNewTerminationDate ? '' : saved.employmentStatus,
  };
  const editedValues = { ...withOneDate(edited), phoneNumber: digitsOf(edited.phoneNumber) };

  const patches: CensusPatch['jsonPatch'] = [];
  for (const field of Object.keys(editedValues) as CensusField[]) {
    const path = paths[field];
    const value = editedValues[field].trim();
    if (path && value && value !== savedValues[field]) patches.push({ op: 'replace', path, value });
  }
  return patches;
}
