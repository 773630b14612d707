import { parseServiceTime } from '@vandrel/core/day';
import type { RestOperationError } from '@vandrel/framework/errors';
import { isBookedAs } from '@vandrel/time/labor-levels';
import type { EmployeeStatus, WorkDetails } from '@vandrel/time/records';
import { kindOf, type OwnPunch } from './punches';

/** A punch whose response was lost. */
export interface LostPunch {
  type: OwnPunch;
  workDetails: WorkDetails;
  note: string;
  /** The time of sending, by the service's clock. */
  sentAt: number;
  previousPunchTime: string | null | undefined;
  /** Until this time, by the device's clock, the request may still arrive. */
  arrivesUntil: number;
}

/** In milliseconds. On a slow connection, a punch can arrive after the page has stopped waiting. */
const longestDelay = 15_000;
const timeoutStatuses = [408, 504];
export function latestArrival(failure: unknown): number {
  const { status = 0, xhrStatus } = (failure as RestOperationError).causedBy ?? {};
  const isTimeout = xhrStatus === 'timeout' || timeoutStatuses.includes(status);
  return isTimeout ? Date.now() + longestDelay : 0;
}

type LostPunchResult = 'saved' | 'notSaved' | 'uncertain';

/**
 * Returns whether the punch was saved, based on the employee's current status. Undefined while it
 * may still arrive. A punch on another device meanwhile doesn't count as this one.
 */
export function lostPunchResult(
  { type, workDetails, sentAt, previousPunchTime, arrivesUntil }: LostPunch,
  status: EmployeeStatus,
): LostPunchResult | undefined {
  const { StatusType, TransactionUTCDateTime: at } = status;
  if (!at || at === previousPunchTime) return Date.now() < arrivesUntil ? undefined : 'notSaved';
  if (StatusType === undefined) return 'uncertain';
  if (StatusType !== kindOf(type).leadsTo || !isBookedAs(workDetails, status)) return 'notSaved';
  // The service can leave out fractions of a second. If its latest punch is earlier, it is probably
  // another one, but the device's clock could also be wrong.
  return parseServiceTime(at) >= Math.floor(sentAt / 1000) * 1000 ? 'saved' : 'uncertain';
}
