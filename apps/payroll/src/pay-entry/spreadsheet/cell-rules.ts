import type {
  CalculationType,
  ClientPayComponent,
  OvertimeMethod,
  PayComponentRecord,
} from '@vandrel/payroll/records';

/** What a column shows of a pay component, by the names that layouts store. */
export type Measure =
  | 'HOURS'
  | 'UNITS'
  | 'RATE'
  | 'AMOUNT'
  | 'PERCENT'
  | 'ADDITIONAL_AMOUNT'
  | 'SHORTFALL'
  | 'SHIFTS'
  | 'WCCC'
  | 'OT_FACTOR';

type Method = CalculationType | null;
type Adjustment = PayComponentRecord['calcAdjTypeId'];
export type OvertimeBasis = 'PAID_HOURS' | 'RATE';
export type IsActive = (featureSwitch: string) => boolean;

/** The fields of a line that the rules use. */
export type RuledLine = Pick<
  PayComponentRecord,
  'calcTypeId' | 'calcAdjTypeId' | 'offeringType' | 'recurring'
> &
  Pick<ClientPayComponent, 'classificationTypeId' | 'classTypeId'>;

/** What each overtime method is based on. A factor can be chosen only for these methods. */
const overtime: Record<OvertimeMethod, OvertimeBasis> = {
  AVERAGE_HOURLY_OVERTIME_RATE: 'PAID_HOURS',
  COMMISSION_OVERTIME_PREMIUM_CALCULATION: 'RATE',
  GUARANTEED_FEDERAL_MINIMUM_WAGE_OVERTIME: 'RATE',
  STANDARD_OR_PREMIUM_OVERTIME: 'RATE',
  STRAIGHT_TIME_HOURS_FOR_PREVAILING_WAGE_OVERTIME: 'RATE',
  TIP_CREDIT_OVERTIME: 'RATE',
  WEIGHTED_TIME_AND_A_HALF_OVERTIME: 'RATE',
  WEIGHTED_OVERTIME: 'RATE',
};
const isOvertime = (method: Method): method is OvertimeMethod =>
  method !== null && Object.hasOwn(overtime, method);

/** The measures that can be entered, for methods that allow only some. */
const byMethod: Partial<Record<CalculationType, readonly Measure[]>> = {
  VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE: ['AMOUNT'],
  PREVAILING_WAGE_OVERTIME: ['AMOUNT'],
  FLAT_DOLLAR_AMOUNT: ['AMOUNT', 'ADDITIONAL_AMOUNT'],
  PERCENTAGE: ['AMOUNT', 'ADDITIONAL_AMOUNT', 'PERCENT'],
  STANDARD_MATCH: ['AMOUNT', 'ADDITIONAL_AMOUNT', 'PERCENT'],
  RATE_X_HOURS: ['AMOUNT', 'ADDITIONAL_AMOUNT', 'RATE'],
  RATE_X_UNITS: ['AMOUNT', 'ADDITIONAL_AMOUNT', 'RATE'],
};
const isEntered = (method: Method) =>
  method === null || method === 'NONE___CALCULATED_USING_WHAT_IS_ENTERED_IN_PAYROLL_ENTRY';
/** True if the service calculates the line from more than its own figures. */
const isComplicated = (method: Method) => !isEntered(method) && !byMethod[method!];
/**
 * True if the additional amount is a factor of the recurring instruction, so it can't be entered.
 */
const isFactor = (measure: Measure, adjustment: Adjustment) =>
  measure === 'ADDITIONAL_AMOUNT' && (adjustment === 'MULTIPLY' || adjustment === 'DIVIDE');

export function disableCellForNonRecurringEarning(
  measure: Measure,
  method: Method,
  isPaidHours: boolean,
): boolean {
  if (isPaidHours && measure !== 'HOURS' && measure !== 'AMOUNT') return true;
  if (isEntered(method)) return measure === 'ADDITIONAL_AMOUNT' || measure === 'PERCENT';
  if (isOvertime(method)) return ['UNITS', 'ADDITIONAL_AMOUNT', 'PERCENT'].includes(measure);
  const isOnlyAmount =
    method === 'VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE' || method === 'PREVAILING_WAGE_OVERTIME';
  return isOnlyAmount && measure !== 'AMOUNT';
}

export function disableCellForRecurringEarning(
  measure: Measure,
  method: Method,
  adjustment: Adjustment,
  isPaidHours: boolean,
): boolean {
  if (isFactor(measure, adjustment)) return true;
  if (isPaidHours || isComplicated(method)) return measure !== 'AMOUNT';
  return !isEntered(method) && !byMethod[method!]!.includes(measure);
}

/** Returns the kinds of deductions whose provider allows other entries besides the amount. */
function openOfferings(isActive: IsActive): readonly string[] {
  if (isActive('benefitsMeToggle') || isActive('vestwellToggle'))
    return ['corestream', 'benefits_me', 'vestwell', 'pay_on_demand'];
  return isActive('PAYACTIV_PAY_ON_DEMAND_DEDUCTION')
    ? ['pay_on_demand', 'corestream']
    : ['corestream'];
}

export function disableCellForRecurringDeduction(
  measure: Measure,
  line: RuledLine,
  isActive: IsActive,
): boolean {
  const { calcTypeId: method, calcAdjTypeId: adjustment, offeringType } = line;
  const isBeside = measure === 'ADDITIONAL_AMOUNT' || measure === 'PERCENT';
  if (isBeside && offeringType && openOfferings(isActive).includes(offeringType.toLowerCase()))
    return false;
  const open = openOnDeduction(line);
  return open
    ? isFactor(measure, adjustment) || !open.includes(measure)
    : disableCellForRecurringEarning(measure, method, adjustment, false);
}
/**
 * Returns the measures that can be entered on a deduction. Undefined if the same rules apply as for
 * a recurring earning.
 */
function openOnDeduction({
  calcTypeId: method,
  classificationTypeId,
  classTypeId,
}: RuledLine): readonly Measure[] | undefined {
  const isByRate = method === 'RATE_X_HOURS' || method === 'RATE_X_UNITS';
  if ([classificationTypeId, classTypeId].includes('UNION_DUES')) {
    if (method === 'RATE_X_HOURS' || isComplicated(method)) return ['AMOUNT'];
    return isByRate ? ['AMOUNT', 'ADDITIONAL_AMOUNT'] : ['AMOUNT', 'PERCENT', 'ADDITIONAL_AMOUNT'];
  }
  if (method === 'TAXABLE_COMPENSATION_DISABILITY_CALCULATION') return ['AMOUNT', 'PERCENT'];
  return isByRate ? ['AMOUNT', 'ADDITIONAL_AMOUNT'] : undefined;
}

/**
 * True if the cell offers a list of choices. `column` is for columns that don't belong to a pay
 * component.
 */
export function shouldShowDropDown(
  { measure, column }: { measure?: Measure; column?: string },
  isAutoDistributed: boolean,
  isActive: IsActive,
): boolean {
  if (measure === 'SHIFTS' || measure === 'WCCC' || column === 'local' || column === 'state')
    return true;
  if (measure === 'OT_FACTOR') return !isActive('PAYROLL_WEIGHTED_OT_COMPLIANCE_PART2');
  const isSplit = column === 'job' || column === 'laborAssignment';
  return isSplit && isAutoDistributed && isActive('PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE');
}

export function shouldShowOT(
  { recurring, calcTypeId: method }: RuledLine,
  paidBy: OvertimeBasis,
  isActive: IsActive,
): boolean {
  if (recurring || !isOvertime(method) || overtime[method] !== paidBy) return false;
  return method !== 'WEIGHTED_OVERTIME' || isActive('PAYROLL_WEIGHTED_OT_COMPLIANCE');
}
