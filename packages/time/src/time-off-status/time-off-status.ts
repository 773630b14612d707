import type { Key } from '../texts/en';
import type { ScheduledTimeOff } from '../time-off/time-off';

export type DayOffStatus = NonNullable<ScheduledTimeOff['StatusType']>;

interface Meaning {
  text: Key;
  /** Of a `QelStatusIndicator`. */
  look: 'SUCCESS' | 'WARNING' | 'ERROR' | 'WAITING';
  /** How calendars and schedules show a day of it. Left out: nobody is away for it. */
  inCalendar?: 'Pending' | 'Approved' | 'NonWork';
}

const own = 'vandrel.app.time.shared.filter.requestStatus';

/** What can become of a request, or of one of its days. Lists that are sorted by it have this order. */
export const timeOffStatuses = {
  Requested: { text: `${own}.pending`, look: 'WARNING', inCalendar: 'Pending' },
  CancellationRequested: { text: `${own}.cancellationRequested`, look: 'WARNING', inCalendar: 'Pending' },
  Approved: { text: `${own}.approved`, look: 'SUCCESS', inCalendar: 'Approved' },
  // Its days say more: some of them are approved, others are not.
  PartiallyApproved: { text: `${own}.partiallyApproved`, look: 'SUCCESS' },
  CancellationDenied: { text: `${own}.cancellationDenied`, look: 'SUCCESS', inCalendar: 'Approved' },
  Denied: { text: `${own}.denied`, look: 'ERROR' },
  CancellationPartiallyApproved: { text: `${own}.cancellationPartiallyApproved`, look: 'WAITING' },
  CancellationApproved: { text: `${own}.cancellationApproved`, look: 'WAITING' },
  NonWork: { text: `${own}.nonWork`, look: 'WAITING', inCalendar: 'NonWork' },
} as const satisfies Record<DayOffStatus, Meaning>;

/** Some services write it with blanks: "Cancellation Requested". */
const named = (status = '') => status.replaceAll(' ', '');

/** None for a status that we don’t know. */
export const meaningOf = (status?: string): Meaning | undefined =>
  Object.hasOwn(timeOffStatuses, named(status)) ? timeOffStatuses[named(status) as DayOffStatus] : undefined;

/** Somebody has yet to decide it. */
export const isUndecided = (status?: string): boolean => meaningOf(status)?.inCalendar === 'Pending';
/** Its person wants to work after all. */
export const isToTakeBack = (status?: string): boolean => named(status) === ('CancellationRequested' satisfies DayOffStatus);
/** Its person is away that day, or will be if nobody is against it. */
export const isAway = (status?: string): boolean => meaningOf(status)?.inCalendar !== undefined;

export const statusOrder = (status?: string): number => Object.keys(timeOffStatuses).indexOf(named(status));
