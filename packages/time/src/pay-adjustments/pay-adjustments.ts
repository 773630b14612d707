import type { Day } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import { dayIn, lastSecondWallClock, midnightWallClock, withoutZone } from '../clock/clock';
import { type RateOperator, rateOperators } from '../codes/codes';
import type { Booking, WallClock } from '../records/records';

export interface PayAdjustmentType {
  PayAdjustmentID: number;
  PayAdjustmentName?: string;
  /** The name of the units, such as "miles". Only used if `UseFormula` is true. */
  UnitLabel?: string;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /**
   * True if the amount is calculated from units and a rate. The rate is the person's own, or that
   * of the type.
   */
  UseFormula: boolean;
  UseEmpPayRate: boolean;
  /** `null` if the user may not see it. */
  EmpPayRate?: number | null;
  PayPerUnit?: number | null;
  OperatorType?: RateOperator;
  IsDeduction: boolean;
  IsDeleted: boolean;
}

export interface AdjustmentFormula
  extends Pick<
    PayAdjustmentType,
    'UnitLabel' | 'UseFormula' | 'UseEmpPayRate' | 'EmpPayRate' | 'PayPerUnit' | 'OperatorType'
  > {
  /** Some services don't send this to administrators. */
  IsDeduction?: boolean;
}

/**
 * Numbers are `null` if the user may not see them. Never show them as 0, calculate with them or
 * send them back as 0.
 */
interface AdjustmentEntry {
  PayAdjustmentDataID: number;
  PayAdjustmentID: number;
  PayAdjustmentDate?: WallClock;
  Notes?: string;
  /** The entered value: units or an amount. */
  Unit?: number | null;
}
export interface EmployeePayAdjustment extends AdjustmentEntry, Booking {
  EmpApproved: boolean;
  /** In whole cents. Negative for a deduction. */
  Amount?: number | null;
}
export interface PayAdjustmentChange extends Booking {
  /** Missing for a new one. */
  PayAdjustmentDataID?: number;
  PayAdjustmentID: number;
  PayAdjustmentDate: WallClock;
  Unit: BigDecimal;
  Notes: string;
}

export const withoutRates = <F extends AdjustmentFormula>(formula: F): F => ({
  ...formula,
  EmpPayRate: null,
  PayPerUnit: null,
});

const operators: Readonly<
  Partial<Record<number, (units: BigDecimal, rate: BigDecimal) => BigDecimal>>
> = {
  [rateOperators.TIMES]: (units, rate) => units.times(rate),
  [rateOperators.PLUS]: (units, rate) => units.plus(rate),
  [rateOperators.MINUS]: (units, rate) => units.minus(rate),
};
/** The number of decimals that users can enter. */
const decimalsOf = ({ UseFormula }: AdjustmentFormula) => (UseFormula ? 4 : 2);

const mostUnits = new BigDecimal(999_999_999);

/**
 * Parses what the user has typed, with the allowed number of decimals. Returns `undefined` if it is
 * invalid.
 */
export function unitsIn(text: string, type: AdjustmentFormula): BigDecimal | undefined {
  const decimals = decimalsOf(type);
  const figure = typedFigure(text, decimals);
  if (!figure) return undefined;
  // An amount such as "1.250" is rejected, as it could mean one dollar or a thousand.
  const isAmbiguous = !type.UseFormula && /\.\d{3}/.test(figure);
  if (isAmbiguous) return undefined;
  const units = new BigDecimal(figure).round(decimals);
  const isAllowed = units.isGreaterThan(BigDecimal.ZERO) && !units.isGreaterThan(mostUnits);
  return isAllowed ? units : undefined;
}

/** `overrideRate` is the rate of the department or job. It replaces the person's own rate. */
export function rateOf(
  { UseEmpPayRate, EmpPayRate, PayPerUnit }: AdjustmentFormula,
  overrideRate = 0,
): BigDecimal | undefined {
  const rate = UseEmpPayRate ? overrideRate || EmpPayRate : PayPerUnit;
  return rate === undefined || rate === null ? undefined : new BigDecimal(rate);
}

/**
 * The amount, rounded to the cent. Returns `undefined` if the rate is hidden or the formula is
 * unknown. Then only the service can calculate it.
 */
export function dollarAmountOf(
  type: AdjustmentFormula,
  units: BigDecimal,
  overrideRate?: number,
): BigDecimal | undefined {
  const entered = units.round(decimalsOf(type));
  const amount = type.UseFormula ? calculatedAmount(type, entered, overrideRate) : entered;
  if (!amount) return undefined;
  return (type.IsDeduction ? BigDecimal.ZERO.minus(amount) : amount).round(2);
}

function calculatedAmount(
  type: AdjustmentFormula,
  units: BigDecimal,
  overrideRate?: number,
): BigDecimal | undefined {
  const rate = rateOf(type, overrideRate);
  if (!rate || type.OperatorType === undefined) return undefined;
  return operators[type.OperatorType]?.(units, rate);
}

/** Returns `undefined` if one of the amounts is hidden, as the sum would be wrong. */
export function sumOfAmounts(
  all: readonly Pick<EmployeePayAdjustment, 'Amount'>[],
): BigDecimal | undefined {
  let sum = BigDecimal.ZERO;
  for (const { Amount } of all) {
    if (Amount === undefined || Amount === null) return undefined;
    sum = sum.plus(new BigDecimal(Amount));
  }
  return sum.round(2);
}

/**
 * True if this type can be used on some day of the range. A period that only touches the first or
 * last moment of the range doesn't count.
 */
export function isActiveIn(
  { IsDeleted, StartDateTime, EndDateTime }: PayAdjustmentType,
  start: Day,
  end: Day,
): boolean {
  const hasBegun = withoutZone(StartDateTime) < lastSecondWallClock(end);
  const hasEnded = Boolean(EndDateTime) && withoutZone(EndDateTime) <= midnightWallClock(start);
  return !IsDeleted && hasBegun && !hasEnded;
}

export function isActiveOn(
  { IsDeleted, StartDateTime, EndDateTime }: PayAdjustmentType,
  day: Day,
): boolean {
  const hasBegun = dayIn(StartDateTime) <= day;
  const hasEnded = Boolean(EndDateTime) && dayIn(EndDateTime) < day;
  return !IsDeleted && hasBegun && !hasEnded;
}
