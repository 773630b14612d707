import { isNonZero } from '@vandrel/payroll/figures';
import type { RegulationType, TaxCalculationMethod, TaxMethodType } from '@vandrel/payroll/records';
import { sortBy } from 'es-toolkit';
import type { PayrollCheck } from '../../model/payroll-check';
import { keyOf, type Withholding } from '../../model/withholding';

export type TaxCardName = 'federal' | 'state' | 'local';
/** In which form a custom tax, or an addition to the usual one, is given. */
export const taxFigureKinds = ['amount', 'percent'] as const;
export type TaxFigureKind = (typeof taxFigureKinds)[number];

/** What decides, beside the tax itself, how it can be changed. */
export interface TaxSetting {
  card: TaxCardName;
  check: Pick<PayrollCheck, 'getIsManual' | 'getIsPrecalc' | 'getIsVoid' | 'getIsOtherCheck' | 'isOnPaper'>;
  /** An employer organisation stands in for the company, and answers for the taxes itself. */
  isPEO: boolean;
  /** The user may change the taxes of this kind of check. */
  isEditable: boolean;
  /** In how many states the worker has taxes. */
  stateCount: number;
  isActive(featureSwitch: string): boolean;
}

/** Taxes with rules of their own, by the name of their regulation. */
const regulations = {
  pennsylvaniaBackup: 'PENNSYLVANIA BACKUP WITHHOLDING',
  washingtonLongTermCare: 'WASHINGTON LONG-TERM CARE',
  oregonTransit: 'OREGON STATEWIDE TRANSIT TAX',
  childcareContribution: 'CHILD CARE CONTRIBUTION TAX',
} as const;
const isRegulation = (tax: Withholding, name: keyof typeof regulations) => tax.regulationName?.toUpperCase() === regulations[name];
const isOneOf = <T>(value: T, ...values: readonly T[]) => values.includes(value);
const isType = (tax: Withholding, ...types: readonly RegulationType[]) => types.some((type) => type === tax.kind);

const isFica = (tax: Withholding) => tax.isSocialSecurity || tax.isMedicare;
const isWashingtonLabor = (tax: Withholding, { card }: TaxSetting) =>
  card === 'state' && isType(tax, 'WORKERS_COMPENSATION') && tax.area === 'WASHINGTON';
const isLongTermCareFixed = (tax: Withholding, { isActive }: TaxSetting) =>
  isRegulation(tax, 'washingtonLongTermCare') && isActive('PAYROLL_BLOCK_WA_LTC_OVERRIDES_TOGGLE');
const isChildcareFixed = (tax: Withholding, { isActive }: TaxSetting) =>
  isRegulation(tax, 'childcareContribution') && isActive('PAYROLL_WEC0171014_BLOCK_ADL_AMOUNT_PERCENT');
/** The law fixes how it is taken. */
const checkLocalAmountPercent = (tax: Withholding) =>
  isOneOf(tax.area, 'NEW_YORK', 'OREGON', 'NEW_JERSEY', 'MISSOURI') &&
  isType(tax, 'MISCELLANEOUS_PAYROLL_TAX') &&
  !isRegulation(tax, 'oregonTransit');
/** A flat sum for everybody. */
const checkLocalPercent = (tax: Withholding) =>
  (tax.area === 'COLORADO' && isType(tax, 'OCCUPATIONAL_PRIVILEGE_TAX')) ||
  (tax.area === 'PENNSYLVANIA' && isType(tax, 'LOCAL_SERVICES_TAX'));

/** One way in which the tax can be taken on this check. */
export interface MethodChoice {
  type: TaxMethodType;
  method: TaxCalculationMethod;
  /** Of the custom method, which has two choices. */
  custom?: TaxFigureKind;
}

/** What somebody has withheld by hand is an amount, and nothing else. */
const methodsOf = (tax: Withholding, { check }: TaxSetting): MethodChoice[] =>
  tax.availableCalculationMethods.flatMap((method) => {
    const type = keyOf(method.type);
    return type && (type === 'OVERRIDE' || !check.getIsManual()) ? [{ type, method }] : [];
  });

/** The usual way first, then the supplemental rates from low to high, then the custom ones. */
export function getMethodsForEdit(tax: Withholding, setting: TaxSetting): MethodChoice[] {
  const hasPercent =
    !isFica(tax) &&
    !checkLocalPercent(tax) &&
    !isWashingtonLabor(tax, setting) &&
    !isRegulation(tax, 'oregonTransit') &&
    !setting.check.getIsManual();
  const places = { NORMAL: -101, SUPPLEMENTAL: 0, OVERRIDE: 101 };
  const placeOf = ({ type, method: { rate } }: MethodChoice) => places[type] + (type === 'SUPPLEMENTAL' ? Number(rate ?? 0) : 0);
  return sortBy(methodsOf(tax, setting), [placeOf]).flatMap((choice): MethodChoice[] => {
    if (choice.type !== 'OVERRIDE') return [choice];
    if (setting.isPEO) return [];
    const amount = { ...choice, custom: 'amount' } as const;
    return hasPercent ? [amount, { ...choice, custom: 'percent' }] : [amount];
  });
}

/** Whether anything about it can be changed on this check. */
export const isOpen = (tax: Withholding, setting: TaxSetting): boolean =>
  setting.isEditable && !setting.check.getIsOtherCheck() && !setting.check.isOnPaper && !isLongTermCareFixed(tax, setting);

/** Whether the method is fixed. */
export function isMethodLocked(tax: Withholding, setting: TaxSetting): boolean {
  if (!isOpen(tax, setting) || tax.isWithholdingBlocked()) return true;
  if (setting.isPEO) return !isType(tax, 'INCOME_TAX') || methodsOf(tax, setting).length <= 1;
  return checkLocalAmountPercent(tax);
}

/** Whether the figure of a custom tax can be typed. */
export function isCustomEditable(tax: Withholding, setting: TaxSetting): boolean {
  if ((setting.check.getIsManual() || setting.check.getIsPrecalc()) && tax.disableAmount) return false;
  return isOpen(tax, setting) && !setting.isPEO && !tax.isWithholdingBlocked();
}

/** What had been withheld on a check that is now voided. */
export const isVoidWithAmount = (tax: Withholding, { check }: TaxSetting) => check.getIsVoid() && tax.amount !== undefined;

/** Whether there is anything to be chosen in the menu of the tax. */
export function showFlyout(tax: Withholding, setting: TaxSetting): boolean {
  const { card, isPEO, stateCount } = setting;
  if (!isOpen(tax, setting)) return false;
  if (card === 'federal') return !tax.exempt && !tax.metPeriodToDateMaximum && !(isPEO && isFica(tax));
  if (card === 'local') return tax.percentOfEarningsTaxed !== undefined || !tax.exempt;
  if (isPEO && isWashingtonLabor(tax, setting)) return false;
  const isBackup = isType(tax, 'BACKUP_WITHHOLDING');
  return stateCount > 1 || !isBackup || (isRegulation(tax, 'pennsylvaniaBackup') && !tax.exempt);
}

/** Whether it can be kept from being taken on this check, or taken after all. */
export const canBlock = (tax: Withholding, setting: TaxSetting): boolean =>
  !setting.check.getIsManual() &&
  !setting.isPEO &&
  !tax.exempt &&
  !tax.nonIncomeTaxState &&
  !tax.metPeriodToDateMaximum &&
  !tax.reciprocalState &&
  !(tax.area === 'CALIFORNIA' && isType(tax, 'DISABILITY'));

/** Whether something can be taken in addition to the usual tax. */
export function canAdd(form: TaxFigureKind, tax: Withholding, setting: TaxSetting): boolean {
  const { card, isPEO, stateCount } = setting;
  if (tax.method !== 'NORMAL' || tax.amount || tax.doNotWithhold) return false;
  if (isWashingtonLabor(tax, setting) || (tax.exempt && stateCount > 1) || isChildcareFixed(tax, setting)) return false;
  const isFlatSomewhere =
    isOneOf(tax.area, 'COLORADO', 'NEW_YORK') && isType(tax, 'OCCUPATIONAL_PRIVILEGE_TAX', 'MISCELLANEOUS_PAYROLL_TAX');
  if (card === 'local' && isFlatSomewhere) return false;
  if (form === 'amount') return !(isPEO && (isFica(tax) || isType(tax, 'UNEMPLOYMENT', 'SURCHARGE', 'DISABILITY', 'WORKERS_COMPENSATION')));
  return !isPEO && !(card === 'local' && tax.area === 'OHIO') && !isRegulation(tax, 'oregonTransit');
}

const additions = {
  amount: { standing: 'additionalAmount', own: 'overrideAdditionalAmount' },
  percent: { standing: 'additionalPercent', own: 'overrideAdditionalPercent' },
} as const;
/** The field that holds what this check adds in place of the worker's standing addition. */
export const additionFieldOf = (form: TaxFigureKind) => additions[form].own;

/** Whether it is withheld as the worker's standing instructions say. What a check was written with is its own. */
const isUsual = (tax: Withholding, { check }: TaxSetting) =>
  tax.method === 'NORMAL' && !tax.isWithholdingBlocked() && !check.getIsPrecalc() && !check.getIsManual() && !check.getIsVoid();

/** The worker's standing addition, where this check has none of its own. */
export function usualAddition(form: TaxFigureKind, tax: Withholding, setting: TaxSetting) {
  const { standing, own } = additions[form];
  const usual = tax[standing];
  const here = tax[own];
  return isUsual(tax, setting) && isNonZero(usual) && (!here || here.equals(usual)) ? usual : undefined;
}

/** What the worker's own instructions have withheld in the usual way, where that is a fixed amount or percentage. */
export function usualFigureKinds(tax: Withholding, setting: TaxSetting): TaxFigureKind[] {
  if (!isUsual(tax, setting)) return [];
  const isByAmount = setting.card === 'federal' && tax.kind === 'BACKUP_WITHHOLDING' && tax.amount !== undefined;
  return taxFigureKinds.filter((form) => tax[form] && !(isByAmount && form === 'percent'));
}

/** Whether the check has an addition of its own. */
export function hasOwnAddition(form: TaxFigureKind, tax: Withholding): boolean {
  const { standing, own } = additions[form];
  const usual = tax[standing];
  const here = tax[own];
  return tax.method === 'NORMAL' && !tax.amount && !tax.isWithholdingBlocked() && isNonZero(here) && !usual?.equals(here);
}

/** Where no income tax is levied there is none to be withheld for safety either. Pennsylvania does all the same. */
export const displayWithholding = (tax: Withholding) =>
  !(tax.nonIncomeTaxState && isType(tax, 'BACKUP_WITHHOLDING')) || isRegulation(tax, 'pennsylvaniaBackup');

/** The taxes of the state where the worker lives come first, and among these the income tax; all others by name. */
export function sortStateTaxes<T extends Withholding>(taxes: readonly T[]): T[] {
  const rank = ({ resident, kind }: T) => (resident ? (kind === 'INCOME_TAX' ? 0 : 1) : 2);
  return taxes.toSorted((one, other) => rank(one) - rank(other) || one.name.localeCompare(other.name));
}
