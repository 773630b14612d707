import { findKey } from 'es-toolkit';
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

/** By which filters name what has become of a request. */
export const requestStatusIds = {
  Requested: 1,
  Approved: 2,
  PartiallyApproved: 3,
  Denied: 4,
  CancellationRequested: 5,
  CancellationApproved: 6,
  CancellationDenied: 7,
} as const satisfies Partial<Record<DayOffStatus, number>>;

const plain = (status = '') => `${status}`.replace(/[\s_]/g, '').toLowerCase();
const names = new Map(Object.keys(timeOffStatuses).map((name) => [plain(name), name as DayOffStatus]));
/**
 * Under our own name: some services write it with blanks, or as "CANCELLATION_REQUESTED", and call "PENDING" what is requested. Others tell
 * it as filters do.
 */
export const normalizedStatus = (status?: string): DayOffStatus | undefined =>
  names.get(plain(status).replace(/^pending$/, 'requested')) ?? findKey(requestStatusIds, (id) => `${id}` === `${status}`);

/** None for a status that we don’t know. */
export function statusDisplayOf(status?: string): Meaning | undefined {
  const name = normalizedStatus(status);
  return name && timeOffStatuses[name];
}

/** Somebody has yet to decide it. */
export const isUndecided = (status?: string): boolean => statusDisplayOf(status)?.inCalendar === 'Pending';
/** Somebody has. Of a status that we don’t know only the service can tell. */
export const isDecided = (status?: string): boolean => statusDisplayOf(status) !== undefined && !isUndecided(status);
/** Its person wants to work after all. */
export const isCancellationRequested = (status?: string): boolean => normalizedStatus(status) === 'CancellationRequested';
/** Its person is away that day, or will be if nobody is against it. */
export const isAwayOrPending = (status?: string): boolean => statusDisplayOf(status)?.inCalendar !== undefined;

export const statusOrder = (status?: string): number => [...names.values()].indexOf(normalizedStatus(status)!);
