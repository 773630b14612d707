import { dates } from '@vandrel/framework/kit/dates';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { dayIn, displayTime } from '../clock/clock';
import { rateOperators, type TripState } from '../codes/codes';
import { isActiveOn, type PayAdjustmentType } from '../pay-adjustments/pay-adjustments';
import type { TimePreference, WallClock, WorkDetails } from '../records/records';

export interface MileageTripState {
  TripState: TripState;
  /** 0 if there was no trip yet. */
  MileageCalculationDataID: number;
  /** The number of stops between the start and the end. */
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
  /** In metres. 0 if the address was typed. */
  Accuracy: number;
}
export interface RouteStop {
  Address: string;
  Location: { lat: number; lng: number };
  Accuracy: number;
  /** The distance from the previous stop, in miles. */
  Distance: number;
  /** `noTime` if the address was typed. */
  Time: WallClock;
}
/** The type and booking of the pay adjustment that pays for a trip. */
export interface TripDetails extends WorkDetails {
  /** 0 until the user has chosen one. */
  PayAdjustmentID: number;
  Notes: string;
}

export const noTime: WallClock = '0001-01-01T00:00:00';
const hasTime = ({ Time }: RouteStop) => Boolean(Time) && Time !== noTime;
/**
 * The time of a stop. If the trip has stops on several days, the day is added: the employee may
 * have forgotten to end the trip.
 */
export function stopTimeText(
  stop: RouteStop,
  route: readonly RouteStop[],
  preference: Pick<TimePreference, 'TimeFormatType'>,
): string {
  if (!hasTime(stop)) return '';
  const day = dayIn(stop.Time);
  const time = displayTime(stop.Time, preference);
  const hasOtherDays = route.some((other) => hasTime(other) && dayIn(other.Time) !== day);
  return hasOtherDays ? `${dates.day(day, 'shortWeekday')}, ${time}` : time;
}
/** The maximum number of stops between the start and the end of a trip. */
export const mostStops = 23;
/** In metres. If a position is less accurate, the user is asked whether it is right. */
const lowAccuracy = 100;
export const isLow = (accuracy: number): boolean => accuracy > lowAccuracy;

const milesPerMetre = 0.000621371;
/** Rounds to two decimals, halves up. */
const rounded = (miles: number) => Math.round((miles + Number.EPSILON) * 100) / 100;
export const milesOf = (metres: number): number => rounded(metres * milesPerMetre);
export const totalMiles = (route: readonly Pick<RouteStop, 'Distance'>[]): number =>
  rounded(route.reduce((sum, { Distance }) => sum + Distance, 0));

/** True for a type that pays a fixed rate per unit, such as a mile. */
const isPaidByUnit = ({
  UseFormula,
  UseEmpPayRate,
  IsDeduction,
  OperatorType,
}: PayAdjustmentType) =>
  UseFormula && !UseEmpPayRate && !IsDeduction && OperatorType === rateOperators.TIMES;

/**
 * Returns the pay adjustment types that the user can submit a trip as. If there are none, the
 * mileage calculator isn't offered.
 */
export async function loadTripTypes(account: TimeAccount): Promise<PayAdjustmentType[]> {
  const { PreferenceID, LimitPayAdjustmentTypes } = await account.preference();
  const [types = [], allowedIds] = await Promise.all([
    account.rows('EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES', {}).catch(undefinedIfMissing),
    LimitPayAdjustmentTypes
      ? account.rows('EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS', {
          PreferenceID,
        })
      : undefined,
  ]);
  const today = dayIn(await account.now());
  return types.filter(
    (type) =>
      isPaidByUnit(type) &&
      isActiveOn(type, today) &&
      (!allowedIds || allowedIds.includes(type.PayAdjustmentID)),
  );
}
