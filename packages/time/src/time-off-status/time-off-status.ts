import { findKey } from 'es-toolkit';
import type { Key } from '../texts/en';
import type { ScheduledTimeOff } from '../time-off/time-off';

export type DayOffStatus = NonNullable<ScheduledTimeOff['StatusType']>;

interface StatusDisplay {
  text: Key;
  /** The look of the `QelStatusIndicator`. */
  look: 'SUCCESS' | 'WARNING' | 'ERROR' | 'WAITING';
  /**
   * How calendars and schedules show a day with this status. Missing if the person works on that
   * day.
   */
  inCalendar?: 'Pending' | 'Approved' | 'NonWork';
}

const textPrefix = 'vandrel.app.time.shared.filter.requestStatus';

/**
 * The statuses of a time off request and of its days. Lists that are sorted by status use this
 * order.
 */
export const timeOffStatuses = {
  Requested: { text: `${textPrefix}.pending`, look: 'WARNING', inCalendar: 'Pending' },
  CancellationRequested: {
    text: `${textPrefix}.cancellationRequested`,
    look: 'WARNING',
    inCalendar: 'Pending',
  },
  Approved: { text: `${textPrefix}.approved`, look: 'SUCCESS', inCalendar: 'Approved' },
  // Some days of the request are approved and others aren't. The status of each day tells which.
  PartiallyApproved: { text: `${textPrefix}.partiallyApproved`, look: 'SUCCESS' },
  CancellationDenied: {
    text: `${textPrefix}.cancellationDenied`,
    look: 'SUCCESS',
    inCalendar: 'Approved',
  },
  Denied: { text: `${textPrefix}.denied`, look: 'ERROR' },
  CancellationPartiallyApproved: {
    text: `${textPrefix}.cancellationPartiallyApproved`,
    look: 'WAITING',
  },
  CancellationApproved: { text: `${textPrefix}.cancellationApproved`, look: 'WAITING' },
  NonWork: { text: `${textPrefix}.nonWork`, look: 'WAITING', inCalendar: 'NonWork' },
} as const satisfies Record<DayOffStatus, StatusDisplay>;

/** The ids of the statuses in filters. */
export const requestStatusIds = {
  Requested: 1,
  Approved: 2,
  PartiallyApproved: 3,
  Denied: 4,
  CancellationRequested: 5,
  CancellationApproved: 6,
  CancellationDenied: 7,
} as const satisfies Partial<Record<DayOffStatus, number>>;

const lettersOf = (status = '') => `${status}`.replace(/[\s_]/g, '').toLowerCase();
const statuses = Object.keys(timeOffStatuses) as DayOffStatus[];
const statusByLetters = new Map(statuses.map((status) => [lettersOf(status), status]));
/**
 * Returns the status by the portal's name for it. Some services write it with spaces or as
 * "CANCELLATION_REQUESTED", or use "PENDING" for a requested day. Others send the ids that filters
 * use.
 */
export function normalizedStatus(status?: string): DayOffStatus | undefined {
  const letters = lettersOf(status);
  if (letters === 'pending') return 'Requested';
  return statusByLetters.get(letters) ?? findKey(requestStatusIds, (id) => `${id}` === `${status}`);
}

/** Returns `undefined` for an unknown status. */
export function statusDisplayOf(status?: string): StatusDisplay | undefined {
  const name = normalizedStatus(status);
  return name && timeOffStatuses[name];
}

export const isUndecided = (status?: string): boolean =>
  statusDisplayOf(status)?.inCalendar === 'Pending';
/**
 * True if a decision has been made. Also false for an unknown status, as only the service knows its
 * meaning.
 */
export const isDecided = (status?: string): boolean =>
  statusDisplayOf(status) !== undefined && !isUndecided(status);
/** True if the employee wants to cancel the time off. */
export const isCancellationRequested = (status?: string): boolean =>
  normalizedStatus(status) === 'CancellationRequested';
/** True if the employee is off on that day, or has requested it. */
export const isAwayOrPending = (status?: string): boolean =>
  statusDisplayOf(status)?.inCalendar !== undefined;

export const statusOrder = (status?: string): number => statuses.indexOf(normalizedStatus(status)!);
