import { addDays, type Day, type DayRange, dayOf, daysBetween, today, yearOf } from '@vandrel/core/day';
import { addMonths, parseISO } from 'date-fns';
import { compact, minBy } from 'es-toolkit';
import { noEndDay, reviewerTypes } from '../../data/review-codes';
import type { Review, ReviewerType, ReviewSchedule, ReviewSummary, ScheduleType } from '../../data/review-records';
import { dayIn } from './local-time';

/** What somebody chooses first: a review at days of its own, around the day on which each person began, or after it. */
export type ScheduleKind = 'custom' | 'anniversary' | 'newhire';
/** Not every service tells of each. */
type AnyType = ScheduleType | 'ongoing' | undefined;
export function scheduleKindOf(type: AnyType): ScheduleKind {
  if (type === 'newHire') return 'newhire';
  return type === 'anniversaryInstance' || type === 'anniversaryYearly' ? 'anniversary' : 'custom';
}
/** Its days are other ones for each person. */
export const isRelativeToHireDate = (type: AnyType): boolean => scheduleKindOf(type) !== 'custom';

export const recurrencesOf = (type: ScheduleType): readonly ScheduleType[] =>
  scheduleKindOf(type) === 'anniversary' ? ['anniversaryInstance', 'anniversaryYearly'] : ['instance', 'monthly', 'quarterly', 'yearly'];

const months: Partial<Record<ScheduleType | 'ongoing', number>> = { monthly: 1, quarterly: 3, yearly: 12, anniversaryYearly: 12 };
export const recurs = (type: AnyType): boolean => type !== undefined && months[type] !== undefined;

/** The same day when the review comes back; the last one of a month that is too short. */
export const nextOccurrenceDay = (day: Day, type: ScheduleType): Day => dayOf(addMonths(parseISO(day), months[type] ?? 0));

/** "14.23:59:59" are fifteen whole days. They are counted by the calendar: where clocks change, a day has 23 or 25 hours. */
export const durationTextOf = ({ from, to }: DayRange): string => `${daysBetween(from, to)}.23:59:59`;
/** So many days after the first one is the last. A number counts milliseconds. */
export function durationInDaysOf({ duration }: ReviewSchedule): number | undefined {
  if (duration === undefined) return undefined;
  const [days = 0, hours = 0, minutes = 0] = `${duration}`.split(/[.:]/).map(Number);
  const length = typeof duration === 'number' ? duration / 60_000 : (days * 24 + hours) * 60 + minutes;
  const whole = Math.floor(length / 1440);
  const rest = length % 1440;
  // Some services count their hours: one that is longer by that of the clocks ends at 0:59, and means the evening before.
  return whole > 0 && rest > 0 && rest < 60 ? whole - 1 : whole;
}

/** The first and the last day of those who take part at the same time. */
export function daysOf(schedule: ReviewSchedule | undefined): DayRange | undefined {
  const from = dayIn(schedule?.startDate);
  const days = schedule && durationInDaysOf(schedule);
  return from === undefined || days === undefined ? undefined : { from, to: addDays(from, days) };
}

/** The last day of the review year that begins then. One from 29 February ends on the 28th. */
export function lastDayOfReviewYear(first: Day): Day {
  const next = dayOf(addMonths(parseISO(first), 12));
  return first.endsWith('-02-29') ? next : addDays(next, -1);
}

/** The first anniversary from that day on. Who began on 29 February has it on 1 March in other years. */
function anniversaryFrom(first: Day, hired: Day): Day {
  const year = yearOf(first) + (hired.slice(5) < first.slice(5) ? 1 : 0);
  return dayOf(new Date(year, Number(hired.slice(5, 7)) - 1, Number(hired.slice(8))));
}

type Planned = Pick<Review, 'reviewPeriod' | 'schedules'>;

/** When reviewers of a kind take part for somebody who began on that day; not everybody is in it. */
export function participationOf({ reviewPeriod, schedules }: Planned, type: ReviewerType, hired: Day | undefined): DayRange | undefined {
  const schedule = schedules[type];
  const kind = scheduleKindOf(schedules.scheduleType);
  if (kind === 'custom') return daysOf(schedule);
  const first = dayIn(reviewPeriod.startDate);
  if (!schedule || !hired || !first) return undefined;
  const own = kind === 'newhire' ? hired : anniversaryFrom(first, hired);
  const isIn = kind === 'newhire' ? first <= hired && hired <= (dayIn(reviewPeriod.endDate) ?? noEndDay) : hired < own;
  if (!isIn) return undefined;
  const { relativeStart, relativeEnd } = relativeDays(schedule, kind);
  return { from: addDays(own, relativeStart), to: addDays(own, relativeEnd) };
}

/** From each person's own day on; before an anniversary they are negative. */
export function relativeDays({ startModifier = 0, endModifier = 0, dateOption }: ReviewSchedule, kind: ScheduleKind) {
  const distance = Math.abs(startModifier);
  const relativeStart = kind === 'anniversary' && dateOption === 'before' ? -distance : distance;
  return { relativeStart, relativeEnd: relativeStart + endModifier };
}

type Summarised = Pick<ReviewSummary, 'period' | 'schedules'>;

/** From the first day on which anybody takes part to the last, which may be `noEndDay`. */
export function wholeRange({ period, schedules }: Summarised): DayRange | undefined {
  const own = reviewerTypes.flatMap((type) => schedules[type] ?? []);
  if (!isRelativeToHireDate(schedules.scheduleType)) {
    const ranges = compact(own.map(daysOf));
    const from = ranges.map((range) => range.from).sort()[0];
    const to = ranges
      .map((range) => range.to)
      .sort()
      .at(-1);
    return from && to ? { from, to } : undefined;
  }
  const first = dayIn(period.startDate);
  const last = dayIn(period.endDate);
  if (!first || !last) return undefined;
  const { relativeStart = minBy(own, (one) => one.relativeStart ?? 0)?.relativeStart ?? 0 } = period;
  const latest = Math.max(0, ...own.map(({ relativeEnd = 0 }) => relativeEnd));
  return { from: addDays(first, relativeStart), to: last === noEndDay ? noEndDay : addDays(last, latest) };
}

export type DueStatus = 'overdue' | 'today' | 'tomorrow' | 'week';

/** How near the last day is. Not before the first one, nor once everybody is done. */
export function dueStatusOfSchedule(schedule: ReviewSummary['schedules'][ReviewerType], now = today()): DueStatus | undefined {
  const range = daysOf(schedule);
  if (!range || schedule?.allAssessmentsHaveCompleted || range.from > now) return undefined;
  return dueStatusOfDay(range.to, now);
}
export function dueStatusOfDay(last: Day, now = today()): DueStatus | undefined {
  const left = daysBetween(now, last);
  if (left < 0) return 'overdue';
  if (left < 2) return left === 0 ? 'today' : 'tomorrow';
  return left < 8 ? 'week' : undefined;
}

export interface Deadlines {
  count: number;
  isImminent: boolean;
}
/** How many kinds of reviewers have to be done soon. */
export function deadlineSummaryOf({ schedules }: Summarised, now = today()): Deadlines {
  if (isRelativeToHireDate(schedules.scheduleType)) return { count: 0, isImminent: false };
  const due = compact(reviewerTypes.map((type) => dueStatusOfSchedule(schedules[type], now))).filter((one) => one !== 'overdue');
  return { count: due.length, isImminent: due.some((one) => one !== 'week') };
}
