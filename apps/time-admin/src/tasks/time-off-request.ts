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
  left: readonly RequestedDay[],
): EarlierDecision {
  const last = maxBy(left, ({ ActionedOn }) => (ActionedOn ? Date.parse(ActionedOn) : 0));
  // While some days are undecided, the status of the whole request doesn't show the last decision.
  // So this uses the status of the day.
  const status = isUndecided(RequestStatus) ? (last?.DetailStatus ?? RequestStatus) : RequestStatus;
  return {
    status,
    decidedBy: last?.ActionedBy,
    decidedOn: last?.ActionedOn,
    mgrNote: left[0]?.MgrNotes,
  };
}

const daysLeft = ({ TimeOffRequestDetails }: TimeOffToDecide) =>
  (TimeOffRequestDetails ?? []).filter(({ IsDeleted }) => !IsDeleted);

/** Returns all days that weren't denied: the employee is away on them, or has asked for them. */
export const daysNotDenied = (request: TimeOffToDecide): readonly RequestedDay[] =>
  daysLeft(request).filter(
    ({ DetailStatus: status = request.RequestStatus }) =>
      !isDecided(status) || isAwayOrPending(status),
  );

/** Returns the request with its undecided days, or `undefined` if there are none. */
export function withUndecidedDays(request: TimeOffToDecide): RequestedTimeOff | undefined {
  const left = daysLeft(request);
  const waiting = left.filter((day) => !isDecided(day.DetailStatus ?? request.RequestStatus));
  // For a cancellation, the days may keep the status "Approved" until it is decided. Only the
  // request's own status shows that it is waiting.
  return withDays(
    request,
    waiting.length === 0 && isUndecided(request.RequestStatus) ? left : waiting,
  );
}

export const withAllDays = (request: TimeOffToDecide): RequestedTimeOff | undefined =>
  withDays(request, daysLeft(request));

function withDays(
  request: TimeOffToDecide,
  days: readonly RequestedDay[],
): RequestedTimeOff | undefined {
  if (days.length === 0) return undefined;
  return {
    ...request,
    days,
    isCancellation:
      isCancellationRequested(request.RequestStatus) ||
      days.every((day) => isCancellationRequested(day.DetailStatus)),
    secondsPerDay: (3600 * orNaN(request.RequestedHours)) / request.TimeOffRequestDetails!.length,
    available:
      request.AvailableTimeOffBalance == null ? undefined : 3600 * request.AvailableTimeOffBalance,
    earlierDecision: decisionIn(request, daysLeft(request)),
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
  granted: number,
): Seconds | undefined {
  if (available === undefined) return undefined;
  const seconds = granted * secondsPerDay;
  return isCancellation ? available + seconds : available - seconds;
}
