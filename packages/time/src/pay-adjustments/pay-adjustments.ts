import type { Day } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import { dayIn, lastSecond, midnight, withoutZone } from '../clock/clock';
import { type RateOperator, rateOperators } from '../codes/codes';
import type { Booking, WallClock } from '../records/records';

export interface PayAdjustmentType {
  PayAdjustmentID: number;
  PayAdjustmentName?: string;
  /** "miles", where `UseFormula` is on. */
  UnitLabel?: string;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /** The amount follows from units and a rate: the person's own, or the one of the type. */
  UseFormula: boolean;
  UseEmpPayRate: boolean;
  /** `null` for readers who may not see it. */
  EmpPayRate?: number | null;
  PayPerUnit?: number | null;
  OperatorType?: RateOperator;
  IsDeduction: boolean;
  IsDeleted: boolean;
}

/** How an amount follows from what is entered. */
export interface AdjustmentFormula
  extends Pick<PayAdjustmentType, 'UnitLabel' | 'UseFormula' | 'UseEmpPayRate' | 'EmpPayRate' | 'PayPerUnit' | 'OperatorType'> {
  /** Not every service tells it to administrators. */
  IsDeduction?: boolean;
}

/** Figures are `null` for readers who may not see them: they are never shown, reckoned with or sent back as 0. */
interface AdjustmentEntry {
  PayAdjustmentDataID: number;
  PayAdjustmentID: number;
  PayAdjustmentDate?: WallClock;
  Notes?: string;
  /** What was entered: units, or an amount. */
  Unit?: number | null;
}
export interface EmployeePayAdjustment extends AdjustmentEntry, Booking {
  EmpApproved: boolean;
  /** In whole cents; a deduction is below 0. */
  Amount?: number | null;
}
export interface PayAdjustmentChange extends Booking {
  /** None for a new one. */
  PayAdjustmentDataID?: number;
  PayAdjustmentID: number;
  PayAdjustmentDate: WallClock;
  Unit: BigDecimal;
  Notes: string;
}

/** For whoever may not see rates. */
export const withoutRates = <F extends AdjustmentFormula>(formula: F): F => ({ ...formula, EmpPayRate: null, PayPerUnit: null });

const operators: Readonly<Partial<Record<number, (units: BigDecimal, rate: BigDecimal) => BigDecimal>>> = {
  [rateOperators.TIMES]: (units, rate) => units.times(rate),
  [rateOperators.PLUS]: (units, rate) => units.plus(rate),
  [rateOperators.MINUS]: (units, rate) => units.minus(rate),
};
const placesOf = ({ UseFormula }: AdjustmentFormula) => (UseFormula ? 4 : 2);

const mostUnits = new BigDecimal(999_999_999);

/** What somebody has typed, with as many places as count; none for what can't be entered. */
export function unitsIn(text: string, type: AdjustmentFormula): BigDecimal | undefined {
  const places = placesOf(type);
  const typed = typedFigure(text, places);
  // Of "1.250" dollars nobody knows whether they are one or a thousand.
  if (!typed || (!type.UseFormula && /\.\d{3}/.test(typed))) return undefined;
  const units = new BigDecimal(typed).round(places);
  return units.isGreaterThan(BigDecimal.ZERO) && !units.isGreaterThan(mostUnits) ? units : undefined;
}

/** `override` is the one of the department or job, which takes the place of the person's own. */
export function rateOf({ UseEmpPayRate, EmpPayRate, PayPerUnit }: AdjustmentFormula, override = 0): BigDecimal | undefined {
  const rate = UseEmpPayRate ? override || EmpPayRate : PayPerUnit;
  return rate === undefined || rate === null ? undefined : new BigDecimal(rate);
}

/** To the cent. None where a rate is hidden, or how it counts: the service knows it. */
export function amountOf(type: AdjustmentFormula, units: BigDecimal, override?: number): BigDecimal | undefined {
  const entered = units.round(placesOf(type));
  const rate = type.UseFormula ? rateOf(type, override) : BigDecimal.ZERO;
  const amount = type.UseFormula ? rate && operators[type.OperatorType ?? -1]?.(entered, rate) : entered;
  return (type.IsDeduction ? amount && BigDecimal.ZERO.minus(amount) : amount)?.round(2);
}

/** None as soon as one of them is hidden: the sum of the others would be wrong. */
export function sumOfAmounts(all: readonly Pick<EmployeePayAdjustment, 'Amount'>[]): BigDecimal | undefined {
  let sum = BigDecimal.ZERO;
  for (const { Amount } of all) {
    if (Amount === undefined || Amount === null) return undefined;
    sum = sum.plus(new BigDecimal(Amount));
  }
  return sum.round(2);
}

/** It can be entered for some day of the range. Its period neither ends nor begins right at the range's own edge. */
export const isActiveIn = ({ IsDeleted, StartDateTime, EndDateTime }: PayAdjustmentType, start: Day, end: Day): boolean =>
  !IsDeleted && (!EndDateTime || midnight(start) < withoutZone(EndDateTime)) && lastSecond(end) > withoutZone(StartDateTime);

/** It can be entered for the day. */
export const isActiveOn = ({ IsDeleted, StartDateTime, EndDateTime }: PayAdjustmentType, day: Day): boolean =>
  !IsDeleted && dayIn(StartDateTime) <= day && (!EndDateTime || day <= dayIn(EndDateTime));
