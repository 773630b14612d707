import { type Day, parseServiceTime } from '@vandrel/core/day';
import { dayIn } from '../clock/clock';
import type { EmployeeStatus, Seconds, UtcDateTime, WallClock } from '../records/records';
import type { Key } from '../texts/en';

/**
 * The person's last punch, which tells how far the company's clock is ahead. No record contains the
 * company's time zone. Before the first punch, the browser's clock is used.
 */
export type LastPunch = Partial<
  Pick<EmployeeStatus, 'TransactionDateTime' | 'TransactionUTCDateTime'>
>;

const minute = 60_000;
// Local times are compared as if they were in UTC, where every day has 24 hours. In other time
// zones, some days have 23 or 25.
const asUtc = (time: WallClock): number => Date.parse(`${time.slice(0, 19)}Z`);
const browserTimeAsUtc = (instant: number): number =>
  instant - new Date(instant).getTimezoneOffset() * minute;

/**
 * Returns how far the company's clock is ahead of the browser's, in milliseconds. 0 for most
 * people, even if both change to daylight saving time.
 */
export function companyClockOffset({
  TransactionDateTime: companyTime,
  TransactionUTCDateTime: utcTime,
}: LastPunch = {}): number | undefined {
  if (!companyTime || !utcTime) return undefined;
  const instant = parseServiceTime(utcTime);
  // `asUtc` ignores milliseconds, so they are removed here, too.
  const wholeSecond = Math.floor(instant / 1000) * 1000;
  return asUtc(companyTime) - browserTimeAsUtc(wholeSecond);
}
/** Returns the company's current time. `offset` comes from `companyClockOffset`. */
export const companyTime = (offset = 0, now = Date.now()): WallClock =>
  new Date(browserTimeAsUtc(now) + offset).toISOString().slice(0, 19);

/** Today at the company. In a browser elsewhere, it may be another day. */
export const companyDay = (lastPunch?: LastPunch, now?: number): Day =>
  dayIn(companyTime(companyClockOffset(lastPunch), now));

/** Converts a time on the company's clock to an instant. */
export const instantOn = (time: WallClock, lastPunch?: LastPunch): UtcDateTime =>
  new Date(Date.parse(time) - (companyClockOffset(lastPunch) ?? 0)).toISOString();

/** Every day has 24 hours here, even the days on which clocks change. */
export const secondsBetween = (from: WallClock, to: WallClock): Seconds =>
  (asUtc(to) - asUtc(from)) / 1000;
/**
 * Returns the time that has really passed. It assumes that the company's clocks change in the same
 * night as the browser's, which is true for most people.
 */
export const elapsedSecondsBetween = (from: WallClock, to: WallClock): Seconds =>
  (Date.parse(to.slice(0, 16)) - Date.parse(from.slice(0, 16))) / 1000;
/** In whole minutes, rounded down. */
export const minutesBetween = (from: WallClock, to: WallClock): number =>
  Math.trunc(secondsBetween(from, to) / 60);
export const laterBy = (seconds: Seconds, time: WallClock): WallClock =>
  new Date(asUtc(time) + seconds * 1000).toISOString().slice(0, 19);

const longestEntry: Seconds = 24 * 3600;
const isPossibleEntry = (begin: WallClock, end: WallClock) =>
  begin < end && secondsBetween(begin, end) <= longestEntry;

/** A work entry with a missing punch. */
export interface IncompleteStretch {
  begin?: WallClock | null;
  end?: WallClock | null;
}
/**
 * Returns why a punch can't complete the entry, if it is too far from the other punch. The service
 * would otherwise make two incomplete entries of them.
 */
export function punchFault(punch: WallClock, { begin, end }: IncompleteStretch): Key | undefined {
  if (begin && !isPossibleEntry(begin, punch)) return 'app.time.shared.tooFarFromIn';
  if (end && !isPossibleEntry(punch, end)) return 'app.time.shared.tooFarFromOut';
  return undefined;
}
