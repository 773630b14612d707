import { dates } from '@vandrel/framework/kit/dates';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { dayIn, displayTime } from '../clock/clock';
import { rateOperators, type TripState } from '../codes/codes';
import { isActiveOn, type PayAdjustmentType } from '../pay-adjustments/pay-adjustments';
import type { TimePreference, WallClock, WorkDetails } from '../records/records';

/** The present trip of a person, or their last one. */
export interface MileageTripState {
  TripState: TripState;
  /** 0 before the first. */
  MileageCalculationDataID: number;
  /** Between the start and the end. */
  StopsAdded: number;
  StopsRemaining?: number;
  LastAddress?: string;
  /** In miles. */
  TotalDistance?: number;
}
export interface TripPoint {
  Address: string;
  Latitude: number;
  Longitude: number;
  /** In metres; 0 for one that was typed. */
  Accuracy: number;
}
export interface RouteStop {
  Address: string;
  Location: { lat: number; lng: number };
  Accuracy: number;
  /** In miles, from the one before. */
  Distance: number;
  /** `noTime` for one that was typed. */
  Time: WallClock;
}
/** What a trip is paid as. */
export interface TripDetails extends WorkDetails {
  /** 0 before somebody has chosen one. */
  PayAdjustmentID: number;
  Notes: string;
}

export const noTime: WallClock = '0001-01-01T00:00:00';
const hasTime = ({ Time }: RouteStop) => Boolean(Time) && Time !== noTime;
/** When somebody was there, with the day where the trip has more than one: they may have forgotten to end it. */
export function stopTimeText(stop: RouteStop, route: readonly RouteStop[], preference: Pick<TimePreference, 'TimeFormatType'>): string {
  if (!hasTime(stop)) return '';
  const day = dayIn(stop.Time);
  const time = displayTime(stop.Time, preference);
  return route.some((one) => hasTime(one) && dayIn(one.Time) !== day) ? `${dates.day(day, 'shortWeekday')}, ${time}` : time;
}
/** Between the start and the end of a trip. */
export const mostStops = 23;
/** In metres: a position that may be further off is worth a question. */
const lowAccuracy = 100;
export const isLow = (accuracy: number): boolean => accuracy > lowAccuracy;

/** To two places, halves up. */
const rounded = (miles: number) => Math.round((miles + Number.EPSILON) * 100) / 100;
export const milesOf = (metres: number): number => rounded(metres * 0.000621371);
export const totalMiles = (route: readonly Pick<RouteStop, 'Distance'>[]): number =>
  rounded(route.reduce((sum, { Distance }) => sum + Distance, 0));

/** Paid by the mile, or whatever the company calls it: a figure times a rate of its own. */
const isPaidByUnit = ({ UseFormula, UseEmpPayRate, IsDeduction, OperatorType }: PayAdjustmentType) =>
  UseFormula && !UseEmpPayRate && !IsDeduction && OperatorType === rateOperators.TIMES;

/** What the person can submit a trip as. Where there is nothing, nobody needs to measure one. */
export async function tripTypes(account: TimeAccount): Promise<PayAdjustmentType[]> {
  const { PreferenceID, LimitPayAdjustmentTypes } = await account.preference();
  const [types = [], allowed] = await Promise.all([
    account.rows('EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES', {}).catch(undefinedIfMissing),
    LimitPayAdjustmentTypes ? account.rows('EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS', { PreferenceID }) : undefined,
  ]);
  const day = dayIn(await account.now());
  return types.filter((type) => isPaidByUnit(type) && isActiveOn(type, day) && (!allowed || allowed.includes(type.PayAdjustmentID)));
}
