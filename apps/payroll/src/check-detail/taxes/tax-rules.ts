import { isNonZero } from '@vandrel/payroll/figures';
import type { RegulationType, TaxCalculationMethod, TaxMethodType } from '@vandrel/payroll/records';
import { sortBy } from 'es-toolkit';
import type { PayrollCheck } from '../../model/payroll-check';
import { keyOf, type Withholding } from '../../model/withholding';

export type TaxCardName = 'federal' | 'state' | 'local';
/** The forms in which a custom tax or an addition can be entered. */
export const taxFigureKinds = ['amount', 'percent'] as const;
export type TaxFigureKind = (typeof taxFigureKinds)[number];

/** What determines, besides the tax itself, how the tax can be changed. */
export interface TaxSetting {
  card: TaxCardName;
  check: Pick<
    PayrollCheck,
    'getIsManual' | 'getIsPrecalc' | 'getIsVoid' | 'getIsOtherCheck' | 'isOnPaper'
  >;
  /**
   * True if an employer organization (PEO) is the employer for tax purposes, and handles the taxes.
   */
  isPEO: boolean;
  /** True if the user may change taxes on this kind of check. */
  isEditable: boolean;
  /** The number of states in which the worker pays taxes. */
  stateCount: number;
  isActive(featureSwitch: string): boolean;
}

/** Taxes with special rules, by the name of their regulation. */
const regulations = {
  pennsylvaniaBackup: 'PENNSYLVANIA BACKUP WITHHOLDING',
  washingtonLongTermCare: 'WASHINGTON LONG-TERM CARE',
  oregonTransit: 'OREGON STATEWIDE TRANSIT TAX',
  childcareContribution: 'CHILD CARE CONTRIBUTION TAX',
} as const;
const isRegulation = (tax: Withholding, name: keyof typeof regulations) =>
  tax.regulationName?.toUpperCase() === regulations[name];
const isOneOf = <T>(value: T, ...values: readonly T[]) => values.includes(value);
const isType = (tax: Withholding, ...types: readonly RegulationType[]) =>
  types.some((type) => type === tax.kind);

const isFica = (tax: Withholding) => tax.isSocialSecurity || tax.isMedicare;
const isWashingtonLabor = (tax: Withholding, { card }: TaxSetting) =>
  card === 'state' && isType(tax, 'WORKERS_COMPENSATION') && tax.area === 'WASHINGTON';
const isLongTermCareFixed = (tax: Withholding, { isActive }: TaxSetting) =>
  isRegulation(tax, 'washingtonLongTermCare') && isActive('PAYROLL_BLOCK_WA_LTC_OVERRIDES_TOGGLE');
const isChildcareFixed = (tax: Withholding, { isActive }: TaxSetting) =>
  isRegulation(tax, 'childcareContribution') &&
  isActive('PAYROLL_WEC0171014_BLOCK_ADL_AMOUNT_PERCENT');
/** True for local taxes whose method is fixed by law. */
const checkLocalAmountPercent = (tax: Withholding) =>
  isOneOf(tax.area, 'NEW_YORK', 'OREGON', 'NEW_JERSEY', 'MISSOURI') &&
  isType(tax, 'MISCELLANEOUS_PAYROLL_TAX') &&
  !isRegulation(tax, 'oregonTransit');
/** True for taxes that are a fixed amount for everybody. */
const checkLocalPercent = (tax: Withholding) =>
  (tax.area === 'COLORADO' && isType(tax, 'OCCUPATIONAL_PRIVILEGE_TAX')) ||
  (tax.area === 'PENNSYLVANIA' && isType(tax, 'LOCAL_SERVICES_TAX'));

export interface MethodChoice {
  type: TaxMethodType;
  method: TaxCalculationMethod;
  /** Only for the custom method, which is either an amount or a percentage. */
  custom?: TaxFigureKind;
}

/** Returns the available methods. A manual check only allows an amount. */
const methodsOf = (tax: Withholding, { check }: TaxSetting): MethodChoice[] =>
  tax.availableCalculationMethods.flatMap((method) => {
    const type = keyOf(method.type);
    return type && (type === 'OVERRIDE' || !check.getIsManual()) ? [{ type, method }] : [];
  });

/**
 * Returns the methods to choose from: the normal one first, then the supplemental rates in
 * ascending order, then the custom ones.
 */
export function getMethodsForEdit(tax: Withholding, setting: TaxSetting): MethodChoice[] {
  const hasPercent =
    !isFica(tax) &&
    !checkLocalPercent(tax) &&
    !isWashingtonLabor(tax, setting) &&
    !isRegulation(tax, 'oregonTransit') &&
    !setting.check.getIsManual();
  const positions = { NORMAL: 0, SUPPLEMENTAL: 1, OVERRIDE: 2 };
  const methods = sortBy(methodsOf(tax, setting), [
    ({ type }) => positions[type],
    ({ type, method }) => (type === 'SUPPLEMENTAL' ? Number(method.rate ?? 0) : 0),
  ]);
  return methods.flatMap((choice): MethodChoice[] => {
    if (choice.type !== 'OVERRIDE') return [choice];
    if (setting.isPEO) return [];
    const byAmount: MethodChoice = { ...choice, custom: 'amount' };
    const byPercent: MethodChoice = { ...choice, custom: 'percent' };
    return hasPercent ? [byAmount, byPercent] : [byAmount];
  });
}

/** True if anything about the tax can be changed on this check. */
export const isTaxEditable = (tax: Withholding, setting: TaxSetting): boolean =>
  setting.isEditable &&
  !setting.check.getIsOtherCheck() &&
  !setting.check.isOnPaper &&
  !isLongTermCareFixed(tax, setting);

export function isMethodLocked(tax: Withholding, setting: TaxSetting): boolean {
  if (!isTaxEditable(tax, setting) || tax.isWithholdingBlocked()) return true;
  if (setting.isPEO) return !isType(tax, 'INCOME_TAX') || methodsOf(tax, setting).length <= 1;
  return checkLocalAmountPercent(tax);
}

export function isCustomEditable(tax: Withholding, setting: TaxSetting): boolean {
  if ((setting.check.getIsManual() || setting.check.getIsPrecalc()) && tax.disableAmount)
    return false;
  return isTaxEditable(tax, setting) && !setting.isPEO && !tax.isWithholdingBlocked();
}

/** True if the check voids another one on which this tax was withheld. */
export const isVoidWithAmount = (tax: Withholding, { check }: TaxSetting) =>
  check.getIsVoid() && tax.amount !== undefined;

export function showFlyout(tax: Withholding, setting: TaxSetting): boolean {
  const { card, isPEO, stateCount } = setting;
  if (!isTaxEditable(tax, setting)) return false;
  if (card === 'federal')
    return !tax.exempt && !tax.metPeriodToDateMaximum && !(isPEO && isFica(tax));
  if (card === 'local') return tax.percentOfEarningsTaxed !== undefined || !tax.exempt;
  if (isPEO && isWashingtonLabor(tax, setting)) return false;
  const isBackup = isType(tax, 'BACKUP_WITHHOLDING');
  return stateCount > 1 || !isBackup || (isRegulation(tax, 'pennsylvaniaBackup') && !tax.exempt);
}

export const canBlock = (tax: Withholding, setting: TaxSetting): boolean =>
  !setting.check.getIsManual() &&
  !setting.isPEO &&
  !tax.exempt &&
  !tax.nonIncomeTaxState &&
  !tax.metPeriodToDateMaximum &&
  !tax.reciprocalState &&
  !(tax.area === 'CALIFORNIA' && isType(tax, 'DISABILITY'));

export function canAdd(figureKind: TaxFigureKind, tax: Withholding, setting: TaxSetting): boolean {
  const { card, isPEO, stateCount } = setting;
  if (tax.method !== 'NORMAL' || tax.amount || tax.doNotWithhold) return false;
  if (isWashingtonLabor(tax, setting) || isChildcareFixed(tax, setting)) return false;
  if (tax.exempt && stateCount > 1) return false;
  const isFlatLocalTax =
    card === 'local' &&
    isOneOf(tax.area, 'COLORADO', 'NEW_YORK') &&
    isType(tax, 'OCCUPATIONAL_PRIVILEGE_TAX', 'MISCELLANEOUS_PAYROLL_TAX');
  if (isFlatLocalTax) return false;
  if (figureKind === 'amount') {
    const isHandledByPEO =
      isFica(tax) || isType(tax, 'UNEMPLOYMENT', 'SURCHARGE', 'DISABILITY', 'WORKERS_COMPENSATION');
    return !isPEO || !isHandledByPEO;
  }
  const isLocalTaxInOhio = card === 'local' && tax.area === 'OHIO';
  return !isPEO && !isLocalTaxInOhio && !isRegulation(tax, 'oregonTransit');
}

/** The fields with an addition to a tax: the worker's recurring one, and this check's own. */
const additionFields = {
  amount: { recurring: 'additionalAmount', own: 'overrideAdditionalAmount' },
  percent: { recurring: 'additionalPercent', own: 'overrideAdditionalPercent' },
} as const;
/**
 * Returns the name of the field with this check's own addition. It replaces the worker's recurring
 * one.
 */
export const additionFieldOf = (figureKind: TaxFigureKind) => additionFields[figureKind].own;

/**
 * True if the tax follows the worker's recurring instructions. Manual, pre-calculated and voiding
 * checks have their own figures.
 */
const followsRecurringInstructions = (tax: Withholding, { check }: TaxSetting) =>
  tax.method === 'NORMAL' &&
  !tax.isWithholdingBlocked() &&
  !check.getIsPrecalc() &&
  !check.getIsManual() &&
  !check.getIsVoid();

/** Returns the worker's recurring addition, unless this check has its own. */
export function recurringAdditionOf(
  figureKind: TaxFigureKind,
  tax: Withholding,
  setting: TaxSetting,
) {
  const fields = additionFields[figureKind];
  const recurring = tax[fields.recurring];
  const own = tax[fields.own];
  if (!followsRecurringInstructions(tax, setting) || !isNonZero(recurring)) return undefined;
  return !own || own.equals(recurring) ? recurring : undefined;
}

/**
 * Returns the forms in which the worker's recurring instructions fix the tax: as an amount, a
 * percentage, or neither.
 */
export function usualFigureKinds(tax: Withholding, setting: TaxSetting): TaxFigureKind[] {
  if (!followsRecurringInstructions(tax, setting)) return [];
  const isByAmount =
    setting.card === 'federal' && tax.kind === 'BACKUP_WITHHOLDING' && tax.amount !== undefined;
  return taxFigureKinds.filter(
    (figureKind) => tax[figureKind] && !(isByAmount && figureKind === 'percent'),
  );
}

export function hasOwnAddition(figureKind: TaxFigureKind, tax: Withholding): boolean {
  const fields = additionFields[figureKind];
  const own = tax[fields.own];
  return (
    tax.method === 'NORMAL' &&
    !tax.amount &&
    !tax.isWithholdingBlocked() &&
    isNonZero(own) &&
    !tax[fields.recurring]?.equals(own)
  );
}

/**
 * True if the tax is displayed. States without income tax have no backup withholding, except for
 * Pennsylvania's.
 */
export const displayWithholding = (tax: Withholding) =>
  !(tax.nonIncomeTaxState && isType(tax, 'BACKUP_WITHHOLDING')) ||
  isRegulation(tax, 'pennsylvaniaBackup');

/**
 * Sorts taxes: first those of the worker's home state, starting with its income tax, then all
 * others by name.
 */
export function sortStateTaxes<T extends Withholding>(taxes: readonly T[]): T[] {
  const positionOf = ({ resident, kind }: T) => {
    if (!resident) return 2;
    return kind === 'INCOME_TAX' ? 0 : 1;
  };
  return taxes.toSorted(
    (one, other) => positionOf(one) - positionOf(other) || one.name.localeCompare(other.name),
  );
}
