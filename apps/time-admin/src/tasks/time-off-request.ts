import { orNaN } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import type { RequestedDay, TimeOffToDecide } from '@vandrel/time/tasks';
import {
  isAwayOrPending,
  isCancellationRequested,
  isDecided,
  isUndecided,
  normalizedStatus,
} from '@vandrel/time/time-off-status';
import { maxBy } from 'es-toolkit';

/** An earlier decision. Fields are missing if the service doesn't send them. */
export interface EarlierDecision {
  /** A `TimeOffStatus`. Some services write it with spaces. */
  status?: string;
  decidedBy?: string | null;
  decidedOn?: string | null;
  mgrNote?: string | null;
}

/** A time off request, or the cancellation of one. */
export interface RequestedTimeOff extends TimeOffToDecide {
  isCancellation: boolean;
  /**
   * The days that can still be decided. If the request is only shown for reading, all days that
   * weren't deleted.
   */
  days: readonly RequestedDay[];
  secondsPerDay: Seconds;
  /** Missing if the balance is unlimited. */
  available: Seconds | undefined;
  /** A decision that was made before, for example on other days of the request. */
  earlierDecision: EarlierDecision;
}

/** Returns the last decision, with its author and comment. */
function decisionIn(
  { RequestStatus }: TimeOffToDecide,
  days: readonly RequestedDay[],
): EarlierDecision {
  const lastDecided = maxBy(days, ({ ActionedOn }) => (ActionedOn ? Date.parse(ActionedOn) : 0));
  // While some days are undecided, the status of the whole request doesn't show the last decision.
  // So this uses the status of the day.
  const dayStatus = isUndecided(RequestStatus) ? lastDecided?.DetailStatus : undefined;
  return {
    status: dayStatus ?? RequestStatus,
    decidedBy: lastDecided?.ActionedBy,
    decidedOn: lastDecided?.ActionedOn,
    mgrNote: days[0]?.MgrNotes,
  };
}

/** Returns the days that weren't deleted. */
const existingDays = ({ TimeOffRequestDetails }: TimeOffToDecide) =>
  (TimeOffRequestDetails ?? []).filter(({ IsDeleted }) => !IsDeleted);

/** Returns all days that weren't denied: the employee is away on them, or has asked for them. */
export const daysNotDenied = (request: TimeOffToDecide): readonly RequestedDay[] =>
  existingDays(request).filter(
    ({ DetailStatus: status = request.RequestStatus }) =>
      !isDecided(status) || isAwayOrPending(status),
  );

/** Returns the request with its undecided days, or `undefined` if there are none. */
export function withUndecidedDays(request: TimeOffToDecide): RequestedTimeOff | undefined {
  const days = existingDays(request);
  const undecidedDays = days.filter((day) => !isDecided(day.DetailStatus ?? request.RequestStatus));
  // For a cancellation, the days may keep the status "Approved" until it is decided. Only the
  // request's own status shows that it is waiting.
  const isWaitingAsWhole = undecidedDays.length === 0 && isUndecided(request.RequestStatus);
  return withDays(request, isWaitingAsWhole ? days : undecidedDays);
}

export const withAllDays = (request: TimeOffToDecide): RequestedTimeOff | undefined =>
  withDays(request, existingDays(request));

function withDays(
  request: TimeOffToDecide,
  days: readonly RequestedDay[],
): RequestedTimeOff | undefined {
  if (days.length === 0) return undefined;
  const { RequestStatus, RequestedHours, AvailableTimeOffBalance, TimeOffRequestDetails } = request;
  return {
    ...request,
    days,
    isCancellation:
      isCancellationRequested(RequestStatus) ||
      days.every((day) => isCancellationRequested(day.DetailStatus)),
    secondsPerDay: (3600 * orNaN(RequestedHours)) / TimeOffRequestDetails!.length,
    available: AvailableTimeOffBalance == null ? undefined : 3600 * AvailableTimeOffBalance,
    earlierDecision: decisionIn(request, existingDays(request)),
  };
}

/** True if the request was approved. This includes approved cancellations. */
export const isGranted = (status?: string): boolean =>
  ['Approved', 'CancellationApproved'].includes(normalizedStatus(status) ?? '');

/**
 * Returns the balance after this number of days is approved. For a cancellation, the hours are
 * added back.
 */
export function remainingOf(
  { available, secondsPerDay, isCancellation }: RequestedTimeOff,
  approvedDayCount: number,
): Seconds | undefined {
  if (available === undefined) return undefined;
  const seconds = approvedDayCount * secondsPerDay;
  return isCancellation ? available + seconds : available - seconds;
}
