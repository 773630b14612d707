import { readAddress } from '@vandrel/company/address';
import { regionsOf } from '@vandrel/company/geo-areas';
import type { NewAddress } from '@vandrel/company/records';
import { isDay } from '@vandrel/core/day';
import { phoneDigits, phonePattern } from '@vandrel/core/phone';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import {
  type AddingChoices,
  type AddWorkerDrawerContext,
  type NewWorker,
  type NewWorkerType,
  newWorkerTypes,
} from '@vandrel/people/adding';
import { isContractor } from '@vandrel/people/person';
import { mapValues, pick, pickBy } from 'es-toolkit';
import { enteredAddressOf } from '../person/address-form';
import { oneLine } from '../person/one-line';
import { taxIdPattern } from '../person/tax-id-pattern';
import type { Key } from '../texts/en';

type Text = Exclude<keyof NewWorker, 'workerType' | 'address' | 'pay' | 'applicationId'>;
/** The values of the form, by the field names of the service. */
export interface WorkerForm extends Record<Text, string> {
  addType: NewWorkerType;
  /**
   * The tax number that was typed for the other worker type. Companies and people have different
   * numbers, so each keeps its own when the user switches.
   */
  otherTaxId: string;
  pay: string;
  per: 'HOUR' | 'YEAR';
  hasAddress: boolean;
  address: NewAddress;
  /** True if the person already has a record in the company. `weid` then says which one. */
  isKnown: boolean;
  weid: string;
}

export interface FieldRow {
  name: Text | 'pay';
  /** The worker types for which the field is shown, and whether it is required. */
  requirements: Partial<Record<NewWorkerType, 'required' | 'optional'>>;
  label: Key;
  /** The label for contractors that are companies, if it differs. */
  companyLabel?: Key;
  error?: Key;
  type?: 'date' | 'email' | 'tel';
  pattern?: string;
  inputMode?: 'numeric';
  /** True if the value is hidden from people who look at the screen. */
  isSecret?: boolean;
}

const requiredForPeople = { EMPLOYEE: 'required', INDEPENDENT_CONTRACTOR: 'required' } as const;
const requiredForAll = { ...requiredForPeople, COMPANY_CONTRACTOR: 'required' } as const;
const optionalForAll = {
  EMPLOYEE: 'optional',
  INDEPENDENT_CONTRACTOR: 'optional',
  COMPANY_CONTRACTOR: 'optional',
} as const;

/** The fields about the person. Those about the job come below. */
export const personRows: readonly FieldRow[] = [
  {
    name: 'companyName',
    requirements: { COMPANY_CONTRACTOR: 'required' },
    label: 'people.personal.companyName',
    error: 'people.names.missing',
  },
  {
    name: 'firstName',
    requirements: requiredForPeople,
    label: 'people.names.legalFirst',
    error: 'people.names.missing',
  },
  {
    name: 'middleName',
    requirements: { EMPLOYEE: 'optional', INDEPENDENT_CONTRACTOR: 'optional' },
    label: 'people.add.middleName',
  },
  {
    name: 'lastName',
    requirements: requiredForPeople,
    label: 'people.names.legalLast',
    error: 'people.names.missing',
  },
  {
    name: 'taxId',
    requirements: optionalForAll,
    label: 'people.personal.ssn',
    companyLabel: 'people.add.ein',
    error: 'people.add.taxIdWrong',
    pattern: taxIdPattern,
    inputMode: 'numeric',
    isSecret: true,
  },
  {
    name: 'birthDate',
    requirements: { EMPLOYEE: 'optional' },
    label: 'people.personal.birthday',
    type: 'date',
  },
  {
    name: 'email',
    requirements: optionalForAll,
    label: 'people.add.email',
    error: 'people.add.emailWrong',
    type: 'email',
  },
  {
    name: 'phone',
    requirements: optionalForAll,
    label: 'people.add.phone',
    error: 'people.add.phoneWrong',
    type: 'tel',
    pattern: phonePattern,
  },
];
export const workRows: readonly FieldRow[] = [
  {
    name: 'jobTitle',
    requirements: requiredForAll,
    label: 'people.add.jobTitle',
    error: 'people.add.jobMissing',
  },
  {
    name: 'hireDate',
    requirements: { ...optionalForAll, EMPLOYEE: 'required' },
    label: 'people.add.firstDay',
    error: 'people.add.firstDayMissing',
    type: 'date',
  },
  { name: 'locationId', requirements: optionalForAll, label: 'people.add.location' },
  { name: 'organizationUnitId', requirements: optionalForAll, label: 'people.unit' },
  { name: 'pay', requirements: optionalForAll, label: 'people.add.pay' },
];
const fieldNamesIn = ({ addType, isKnown }: WorkerForm) =>
  [...(isKnown ? [] : personRows), ...workRows]
    .filter(({ requirements }) => requirements[addType])
    .map(({ name }) => name);

export const amountIn = (text: string): string | undefined => {
  const figure = typedFigure(text, 4);
  return figure && Number(figure) > 0 ? new BigDecimal(figure).toString() : undefined;
};

const emptyTexts = Object.fromEntries(
  [...personRows, ...workRows].map(({ name }) => [name, '']),
) as Record<Text | 'pay', string>;

/**
 * Returns the worker type for the form. The service has only one type for all contractors. Those
 * with a company name are companies.
 */
export function newWorkerTypeOf({
  workerType,
  companyName,
}: {
  workerType?: string;
  companyName?: string;
} = {}): NewWorkerType {
  if (!isContractor({ workerType })) return newWorkerTypes.employee;
  return companyName ? newWorkerTypes.companyContractor : newWorkerTypes.independentContractor;
}

/** Returns whether a value that another application has passed in can be shown in its field. */
function isFieldText(value: unknown, name: string): boolean {
  if (typeof value !== 'string' || !Object.hasOwn(emptyTexts, name)) return false;
  // Date fields can only show valid dates.
  const isDateField = name === 'birthDate' || name === 'hireDate';
  return !isDateField || isDay(value);
}

export function formOf({ addType, worker = {} }: Partial<AddWorkerDrawerContext>): WorkerForm {
  const { address, pay, workerType, applicationId, ...knownValues } = worker;
  const texts = pickBy(knownValues, isFieldText) as Partial<Record<Text, string>>;
  const readableAddress = readAddress(address);
  // Applicants type their state as they like. If it isn't recognized, the user has to choose it.
  const state = regionsOf(readableAddress.country).some(
    ({ value }) => value === readableAddress.state,
  )
    ? readableAddress.state
    : '';
  const knownType = Object.values(newWorkerTypes).find((type) => type === addType);
  return {
    ...emptyTexts,
    ...texts,
    addType: knownType ?? newWorkerTypeOf(worker),
    otherTaxId: '',
    pay: pay?.amount ?? '',
    per: pay?.per ?? 'HOUR',
    hasAddress: Boolean(address?.line1),
    address: { ...readableAddress, state },
    isKnown: false,
    weid: '',
  };
}

/** Returns the departments at a location, or all of them if none is chosen yet. */
export const unitsAt = ({ units = [] }: Partial<AddingChoices>, locationId: string) =>
  units.filter(
    ({ locationIds }) => !locationId || !locationIds || locationIds.includes(locationId),
  );
/** Returns an empty department if the chosen one doesn't belong to the chosen location. */
export function ruledOutUnit(
  { locationId, organizationUnitId }: WorkerForm,
  choices: AddingChoices | null,
) {
  const units = unitsAt(choices ?? {}, locationId);
  return units.some(({ id }) => id === organizationUnitId) ? {} : { organizationUnitId: '' };
}

/**
 * Returns the new person for the service, only with the fields of their worker type. Other fields
 * may have been filled in before the type was changed.
 */
export function newWorkerOf(form: WorkerForm): NewWorker {
  const { addType, per, hasAddress, address, isKnown } = form;
  const { pay, phone, ...texts } = mapValues(pick(form, fieldNamesIn(form)), oneLine);
  const isEmployee = addType === newWorkerTypes.employee;
  return {
    workerType: isEmployee ? 'EMPLOYEE' : 'CONTRACTOR',
    ...pickBy({ ...texts, phone: phone && phoneDigits(phone) }, Boolean),
    ...(pay && { pay: { amount: amountIn(pay)!, per: isEmployee ? per : 'HOUR' } }),
    ...(hasAddress && !isKnown && { address: enteredAddressOf(address) }),
  };
}
