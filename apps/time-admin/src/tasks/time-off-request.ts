import { orNaN } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import type { RequestedDay, TimeOffToDecide } from '@vandrel/time/tasks';
import { isAwayOrPending, isCancellationRequested, isDecided, isUndecided, normalizedStatus } from '@vandrel/time/time-off-status';
import { maxBy } from 'es-toolkit';

/** What somebody has decided, as far as the service tells. */
export interface EarlierDecision {
  /** A `TimeOffStatus`, which some services write with blanks. */
  status?: string;
  decidedBy?: string | null;
  decidedOn?: string | null;
  mgrNote?: string | null;
}

/** Days off that somebody has asked for, or wants to take back. */
export interface RequestedTimeOff extends TimeOffToDecide {
  isCancellation: boolean;
  /** Those that can still be decided; of one that is only read, all that were not taken back. */
  days: readonly RequestedDay[];
  secondsPerDay: Seconds;
  /** None where there is no end of it. */
  available: Seconds | undefined;
  /** An earlier one. */
  earlierDecision: EarlierDecision;
}

/** Who decided last, and what was said. */
function decisionIn({ RequestStatus }: TimeOffToDecide, left: readonly RequestedDay[]): EarlierDecision {
  const last = maxBy(left, ({ ActionedOn }) => (ActionedOn ? Date.parse(ActionedOn) : 0));
  // While some of the days still wait, what was decided is only known of the others.
  const status = isUndecided(RequestStatus) ? (last?.DetailStatus ?? RequestStatus) : RequestStatus;
  return { status, decidedBy: last?.ActionedBy, decidedOn: last?.ActionedOn, mgrNote: left[0]?.MgrNotes };
}

const daysLeft = ({ TimeOffRequestDetails }: TimeOffToDecide) => (TimeOffRequestDetails ?? []).filter(({ IsDeleted }) => !IsDeleted);

/** Without those that were denied: its person is away on them, or would like to be. */
export const daysNotDenied = (request: TimeOffToDecide): readonly RequestedDay[] =>
  daysLeft(request).filter(({ DetailStatus: status = request.RequestStatus }) => !isDecided(status) || isAwayOrPending(status));

/** Nothing once every day has been decided or taken back. */
export function withUndecidedDays(request: TimeOffToDecide): RequestedTimeOff | undefined {
  const left = daysLeft(request);
  const waiting = left.filter((day) => !isDecided(day.DetailStatus ?? request.RequestStatus));
  // Days may stay "Approved" until it is decided whether they are taken back: then only the request says that it waits.
  return withDays(request, waiting.length === 0 && isUndecided(request.RequestStatus) ? left : waiting);
}

/** To be read, whatever has become of its days. */
export const withAllDays = (request: TimeOffToDecide): RequestedTimeOff | undefined => withDays(request, daysLeft(request));

function withDays(request: TimeOffToDecide, days: readonly RequestedDay[]): RequestedTimeOff | undefined {
  if (days.length === 0) return undefined;
  return {
    ...request,
    days,
    isCancellation: isCancellationRequested(request.RequestStatus) || days.every((day) => isCancellationRequested(day.DetailStatus)),
    secondsPerDay: (3600 * orNaN(request.RequestedHours)) / request.TimeOffRequestDetails!.length,
    available: request.AvailableTimeOffBalance == null ? undefined : 3600 * request.AvailableTimeOffBalance,
    earlierDecision: decisionIn(request, daysLeft(request)),
  };
}

/** Also where somebody wanted to take it back, and may. */
export const isGranted = (status?: string): boolean => ['Approved', 'CancellationApproved'].includes(normalizedStatus(status) ?? '');

/** What is left if so many days are granted: of time off that is taken back, all of it comes back. */
export function remainingOf({ available, secondsPerDay, isCancellation }: RequestedTimeOff, granted: number): Seconds | undefined {
  if (available === undefined) return undefined;
  const seconds = granted * secondsPerDay;
  return isCancellation ? available + seconds : available - seconds;
}
