import { missingTaxpayerId } from '@vandrel/company/codes';
import type { ClientTax, FilingSchedule, TaxesByKind, TaxInfoGroup } from '@vandrel/company/taxes';
import { isSame } from '@vandrel/framework/known-record';
import { typedFigure } from '@vandrel/framework/money';
import { cloneDeep } from 'es-toolkit';
import { get, set } from 'es-toolkit/compat';
import type { Key } from '../texts/en';
import { mapTaxes } from './state-taxes';

type Value = string | boolean;
/**
 * The values that can be changed for several taxes. The keys are the names that the service uses if
 * it refuses a value: "KY-1.taxpayerId.number".
 */
export type TaxForm = Readonly<Record<string, Value>>;
export type TaxFieldType = 'id' | 'text' | 'figure' | 'percent' | 'schedule' | 'yesNo' | 'check';

interface TaxEdit {
  control: TaxFieldType;
  /** The path of the tax's member that this field changes. */
  path: string;
  /** Only needed if the label of the field differs from the heading. */
  label?: Key;
  /**
   * Returns whether the field is shown, given the other answers. If missing, it is always shown.
   */
  when?(tax: ClientTax, answer: (path: string) => Value | undefined): boolean;
  /** Returns other values that change together with this one. */
  alsoSets?(value: Value, tax: ClientTax): Readonly<Record<string, Value>>;
}
export interface TaxField {
  label: Key;
  applies?(tax: ClientTax): unknown;
  /** Returns a text key, or the text itself. Missing if the value only appears in the form. */
  displayedValue?(tax: ClientTax): string | undefined;
  edit?: TaxEdit;
}

export const schedulesOf = ({ systemTax }: ClientTax): FilingSchedule[] =>
  (systemTax?.filingRequirements ?? []).flatMap(({ filingSchedules }) => filingSchedules ?? []);
const hasChoice = (tax: ClientTax) => schedulesOf(tax).length > 1;

/** Returns the stored value as a text. The service may send a number instead. */
const textOf = (held: unknown) => `${held ?? ''}`;

const schedulePath = 'depositFilingRequirement.filingSchedule';
const scheduleReasonPath = 'depositFilingRequirement.filingScheduleChangeReason';
const insurancePath = 'companyHealthInsurance';
const deductionPath = 'employeeHealthPlanDeduction';
const yesNo = (value: boolean | undefined) => (value ? 'qel.core.label.yes' : 'qel.core.label.no');
const isDisability = ({ taxType, companyHealthInsurance }: ClientTax) =>
  taxType === 'stateDisability' || companyHealthInsurance !== undefined;

/** The data of a tax that a company can see or change. To add a field, add a row. */
const taxFields: readonly TaxField[] = [
  {
    label: 'company.tax.id',
    displayedValue: ({ taxpayerId }) =>
      taxpayerId?.number === missingTaxpayerId ? undefined : textOf(taxpayerId?.number),
    edit: { control: 'id', path: 'taxpayerId.number' },
  },
  {
    label: 'company.tax.rate',
    applies: ({ rate, taxType }) => rate !== undefined || taxType.endsWith('Unemployment'),
    displayedValue: ({ rate }) => textOf(rate) && `${rate}%`,
    edit: { control: 'percent', path: 'rate', label: 'company.tax.rate.edit' },
  },
  {
    label: 'company.tax.schedule',
    displayedValue: ({ depositFilingRequirement }) =>
      depositFilingRequirement?.filingSchedule?.name,
    edit: {
      control: 'schedule',
      path: schedulePath,
      when: hasChoice,
      // The stored reason belongs to the stored schedule. It is restored if the user chooses that
      // schedule again.
      alsoSets: (id, { depositFilingRequirement: stored }) => ({
        [scheduleReasonPath]:
          id === stored?.filingSchedule?.id ? textOf(stored?.filingScheduleChangeReason) : '',
      }),
    },
  },
  {
    label: 'company.tax.scheduleReason',
    applies: hasChoice,
    edit: {
      control: 'text',
      path: scheduleReasonPath,
      when: (tax, answer) =>
        Boolean(answer(schedulePath)) &&
        answer(schedulePath) !== tax.depositFilingRequirement?.filingSchedule?.id,
    },
  },
  {
    label: 'company.tax.seasonal',
    applies: ({ seasonalClient, isSeasonalEmployer }) => seasonalClient || isSeasonalEmployer,
    displayedValue: () => 'company.tax.seasonal.value' satisfies Key,
  },
  {
    label: 'company.tax.health',
    applies: isDisability,
    displayedValue: ({ companyHealthInsurance }) => yesNo(companyHealthInsurance),
    edit: {
      control: 'yesNo',
      path: insurancePath,
      label: 'company.tax.health.edit',
      alsoSets: (isInsured, { employeeHealthPlanDeduction: stored }) => ({
        [deductionPath]: isInsured ? textOf(stored) : '',
      }),
    },
  },
  {
    label: 'company.tax.healthDeduction',
    applies: isDisability,
    displayedValue: ({ employeeHealthPlanDeduction }) => textOf(employeeHealthPlanDeduction),
    edit: {
      control: 'figure',
      path: deductionPath,
      when: (_tax, answer) => answer(insurancePath) === true,
    },
  },
  {
    label: 'company.tax.discount',
    applies: ({ hasTaxDiscount }) => hasTaxDiscount,
    displayedValue: ({ taxDiscount }) =>
      (taxDiscount?.selected
        ? 'company.tax.discount.yes'
        : 'company.tax.discount.no') satisfies Key,
    edit: { control: 'check', path: 'taxDiscount.selected', label: 'company.tax.discount.edit' },
  },
];

export const fieldsOf = (tax: ClientTax): TaxField[] =>
  taxFields.filter(({ applies }) => !applies || applies(tax));

/** Rates have up to four decimal places. */
export const readFigure = (typed: string): string | undefined => typedFigure(typed, 4);

const figure = { read: textOf, write: (value: Value) => readFigure(`${value}`) ?? null };

/** Converts between the stored value of a tax and the value of its field. */
const codecs: Readonly<
  Record<TaxFieldType, { read(held: any): Value; write(value: Value, tax: ClientTax): unknown }>
> = {
  id: {
    read: (held) => (held === missingTaxpayerId ? '' : textOf(held)),
    write: (value) => `${value}`.trim() || missingTaxpayerId,
  },
  text: { read: textOf, write: (value) => `${value}`.trim() || null },
  figure,
  percent: figure,
  schedule: {
    read: (held) => held?.id ?? '',
    write: (value, tax) => schedulesOf(tax).find(({ id }) => id === value),
  },
  yesNo: { read: Boolean, write: (value) => value },
  check: { read: Boolean, write: (value) => value },
};

export const fieldNameOf = ({ taxId }: ClientTax, path: string): string => `${taxId}.${path}`;
const editsOf = (tax: ClientTax) => fieldsOf(tax).flatMap(({ edit }) => edit ?? []);

const storedValueOf = (tax: ClientTax, { control, path }: TaxEdit): Value =>
  codecs[control].read(get(tax, path));

export function formOf(taxes: readonly ClientTax[]): TaxForm {
  const fields = taxes.flatMap((tax) =>
    editsOf(tax).map((edit) => [fieldNameOf(tax, edit.path), storedValueOf(tax, edit)] as const),
  );
  return Object.fromEntries(fields);
}

export const isAsked = ({ when }: TaxEdit, tax: ClientTax, form: TaxForm): boolean =>
  !when || when(tax, (path) => form[fieldNameOf(tax, path)]);

/**
 * Returns the tax with the changed values. Fields that are no longer shown keep their stored value,
 * unless another answer has changed it.
 */
function withAnswers(tax: ClientTax, form: TaxForm): ClientTax {
  const copy = cloneDeep(tax);
  for (const edit of editsOf(tax)) {
    const { control, path } = edit;
    const value = form[fieldNameOf(tax, path)];
    if (value === undefined || isSame(value, storedValueOf(tax, edit))) continue;
    const isCleared = value === '';
    if (isCleared || isAsked(edit, tax, form)) set(copy, path, codecs[control].write(value, tax));
  }
  return copy;
}

export function withChanges(group: TaxInfoGroup, form: TaxForm): TaxInfoGroup {
  const change = (taxes: TaxesByKind) =>
    mapTaxes(taxes, (tax) => (tax.taxType ? withAnswers(tax, form) : tax));
  return {
    ...group,
    ...(group.stateTaxInfoGroup && { stateTaxInfoGroup: change(group.stateTaxInfoGroup) }),
    ...(group.localTaxInfoGroup && { localTaxInfoGroup: change(group.localTaxInfoGroup) }),
  };
}
