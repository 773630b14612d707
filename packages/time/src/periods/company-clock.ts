import { type Day, parseServiceTime } from '@vandrel/core/day';
import { dayIn } from '../clock/clock';
import type { EmployeeStatus, Seconds, UtcDateTime, WallClock } from '../records/records';
import type { Key } from '../texts/en';

/**
 * No record names the company's zone, but the last punch says what its clock showed at that moment. Before the first one, the
 * browser's own clock has to do.
 */
export type LastPunch = Partial<Pick<EmployeeStatus, 'TransactionDateTime' | 'TransactionUTCDateTime'>>;

const minute = 60_000;
const browserClock = (at: number) => at - new Date(at).getTimezoneOffset() * minute;

/** By how much the company's clock is ahead of the browser's: by nothing for most people, also when both are put forward. */
export function companyClockOffset({ TransactionDateTime: shown, TransactionUTCDateTime: at }: LastPunch = {}): number | undefined {
  return shown && at ? Date.parse(`${shown.slice(0, 19)}Z`) - browserClock(Math.floor(parseServiceTime(at) / 1000) * 1000) : undefined;
}
export const companyTime = (ahead = 0, now = Date.now()): WallClock => new Date(browserClock(now) + ahead).toISOString().slice(0, 19);

/** Today, where the company is: a browser elsewhere may be a day off. */
export const companyDay = (last?: LastPunch, now?: number): Day => dayIn(companyTime(companyClockOffset(last), now));

/** When it is that time on the company's clock. */
export const instantOn = (time: WallClock, last?: LastPunch): UtcDateTime =>
  new Date(Date.parse(time) - (companyClockOffset(last) ?? 0)).toISOString();

/** On the clock's face every day has 24 hours, also the two on which clocks are changed. */
const onFace = (time: WallClock) => Date.parse(`${time.slice(0, 19)}Z`);
export const secondsBetween = (from: WallClock, to: WallClock): Seconds => (onFace(to) - onFace(from)) / 1000;
/** How long that really was: the company's clocks are taken to change in the same night as the browser's, as those of most people do. */
export const elapsedSecondsBetween = (from: WallClock, to: WallClock): Seconds =>
  (Date.parse(to.slice(0, 16)) - Date.parse(from.slice(0, 16))) / 1000;
/** Whole ones. */
export const minutesBetween = (from: WallClock, to: WallClock): number => Math.trunc(secondsBetween(from, to) / 60);
export const laterBy = (seconds: Seconds, time: WallClock): WallClock => new Date(onFace(time) + seconds * 1000).toISOString().slice(0, 19);

const longest = 24 * 3600;
const isStretch = (begin: WallClock, end: WallClock) => begin < end && secondsBetween(begin, end) <= longest;

/** One that lacks a punch. */
export interface IncompleteStretch {
  begin?: WallClock | null;
  end?: WallClock | null;
}
/** Why a punch cannot complete it. Taken all the same, it would leave two stretches that lack one. */
export function punchFault(punch: WallClock, { begin, end }: IncompleteStretch): Key | undefined {
  if (begin && !isStretch(begin, punch)) return 'app.time.shared.tooFarFromIn';
  return end && !isStretch(punch, end) ? 'app.time.shared.tooFarFromOut' : undefined;
}
