import {
  addDays,
  type Day,
  type DayRange,
  dayOf,
  daysBetween,
  today,
  yearOf,
} from '@vandrel/core/day';
import { addMonths, parseISO } from 'date-fns';
import { compact, minBy } from 'es-toolkit';
import { noEndDay, reviewerTypes } from '../../data/review-codes';
import type {
  Review,
  ReviewerType,
  ReviewSchedule,
  ReviewSummary,
  ScheduleType,
} from '../../data/review-records';
import { dayIn } from './local-time';

/**
 * What the user chooses first: a review on fixed days, around the anniversary of the hire date, or
 * after the hire date.
 */
export type ScheduleKind = 'custom' | 'anniversary' | 'newhire';
/** Lists can also have "ongoing" or no schedule type. */
type AnyType = ScheduleType | 'ongoing' | undefined;
export function scheduleKindOf(type: AnyType): ScheduleKind {
  if (type === 'newHire') return 'newhire';
  return type === 'anniversaryInstance' || type === 'anniversaryYearly' ? 'anniversary' : 'custom';
}
/** True if each reviewee has days of their own. */
export const isRelativeToHireDate = (type: AnyType): boolean => scheduleKindOf(type) !== 'custom';

export const recurrencesOf = (type: ScheduleType): readonly ScheduleType[] =>
  scheduleKindOf(type) === 'anniversary'
    ? ['anniversaryInstance', 'anniversaryYearly']
    : ['instance', 'monthly', 'quarterly', 'yearly'];

const monthsBetweenReviews: Partial<Record<ScheduleType | 'ongoing', number>> = {
  monthly: 1,
  quarterly: 3,
  yearly: 12,
  anniversaryYearly: 12,
};
export const recurs = (type: AnyType): boolean =>
  type !== undefined && monthsBetweenReviews[type] !== undefined;

/**
 * The same day in the next occurrence of the review, or the last day of a month that is too short.
 */
export const nextOccurrenceDay = (day: Day, type: ScheduleType): Day =>
  dayOf(addMonths(parseISO(day), monthsBetweenReviews[type] ?? 0));

/**
 * Returns the length of a range: 15 days are "14.23:59:59". It counts calendar days, because a day
 * has 23 or 25 hours when the clocks change.
 */
export const durationTextOf = ({ from, to }: DayRange): string =>
  `${daysBetween(from, to)}.23:59:59`;
/**
 * Returns how many days the last day is after the first. A numeric `duration` is in milliseconds.
 */
export function durationInDaysOf({ duration }: ReviewSchedule): number | undefined {
  if (duration === undefined) return undefined;
  const [days = 0, hours = 0, minutes = 0] = `${duration}`.split(/[.:]/).map(Number);
  const length =
    typeof duration === 'number' ? duration / 60_000 : (days * 24 + hours) * 60 + minutes;
  const whole = Math.floor(length / 1440);
  const rest = length % 1440;
  // Some services count hours instead of days. If the clocks change within the range, it seems to
  // end at 0:59, but the day before is meant.
  return whole > 0 && rest > 0 && rest < 60 ? whole - 1 : whole;
}

/** The first and the last day of reviewers who take part on fixed days. */
export function daysOf(schedule: ReviewSchedule | undefined): DayRange | undefined {
  const from = dayIn(schedule?.startDate);
  const days = schedule && durationInDaysOf(schedule);
  return from === undefined || days === undefined ? undefined : { from, to: addDays(from, days) };
}

/**
 * The last day of the review year that starts on this day. A year that starts on 29 February ends
 * on 28 February.
 */
export function lastDayOfReviewYear(first: Day): Day {
  const next = dayOf(addMonths(parseISO(first), 12));
  return first.endsWith('-02-29') ? next : addDays(next, -1);
}

/**
 * The first anniversary on or after a day. Employees who were hired on 29 February have it on 1
 * March in other years.
 */
function anniversaryFrom(first: Day, hireDate: Day): Day {
  const year = yearOf(first) + (hireDate.slice(5) < first.slice(5) ? 1 : 0);
  return dayOf(new Date(year, Number(hireDate.slice(5, 7)) - 1, Number(hireDate.slice(8))));
}

type PlannedReview = Pick<Review, 'reviewPeriod' | 'schedules'>;

/**
 * Returns the days on which reviewers of a type take part, for a reviewee with this hire date.
 * Undefined if the review isn't about them.
 */
export function participationOf(
  { reviewPeriod, schedules }: PlannedReview,
  type: ReviewerType,
  hireDate: Day | undefined,
): DayRange | undefined {
  const schedule = schedules[type];
  const kind = scheduleKindOf(schedules.scheduleType);
  if (kind === 'custom') return daysOf(schedule);
  const first = dayIn(reviewPeriod.startDate);
  if (!schedule || !hireDate || !first) return undefined;
  const last = dayIn(reviewPeriod.endDate) ?? noEndDay;
  const ownDate = kind === 'newhire' ? hireDate : anniversaryFrom(first, hireDate);
  const takesPart = kind === 'newhire' ? first <= hireDate && hireDate <= last : hireDate < ownDate;
  if (!takesPart) return undefined;
  const { relativeStart, relativeEnd } = relativeDays(schedule, kind);
  return { from: addDays(ownDate, relativeStart), to: addDays(ownDate, relativeEnd) };
}

/** Counts days from each employee's own date. Days before an anniversary are negative. */
export function relativeDays(
  { startModifier = 0, endModifier = 0, dateOption }: ReviewSchedule,
  kind: ScheduleKind,
) {
  const distance = Math.abs(startModifier);
  const relativeStart = kind === 'anniversary' && dateOption === 'before' ? -distance : distance;
  return { relativeStart, relativeEnd: relativeStart + endModifier };
}

type SummarizedReview = Pick<ReviewSummary, 'period' | 'schedules'>;

/**
 * Returns the range from the first day on which any reviewer takes part to the last, which can be
 * `noEndDay`.
 */
export function wholeRange({ period, schedules }: SummarizedReview): DayRange | undefined {
  const reviewerSchedules = compact(reviewerTypes.map((type) => schedules[type]));
  if (!isRelativeToHireDate(schedules.scheduleType)) {
    const ranges = compact(reviewerSchedules.map(daysOf));
    const firstDays = ranges.map(({ from }) => from).sort();
    const lastDays = ranges.map(({ to }) => to).sort();
    const from = firstDays[0];
    const to = lastDays.at(-1);
    return from && to ? { from, to } : undefined;
  }
  const firstDay = dayIn(period.startDate);
  const lastDay = dayIn(period.endDate);
  if (!firstDay || !lastDay) return undefined;
  const earliest = minBy(reviewerSchedules, ({ relativeStart = 0 }) => relativeStart);
  const { relativeStart = earliest?.relativeStart ?? 0 } = period;
  const relativeEnd = Math.max(
    0,
    ...reviewerSchedules.map((schedule) => schedule.relativeEnd ?? 0),
  );
  return {
    from: addDays(firstDay, relativeStart),
    to: lastDay === noEndDay ? noEndDay : addDays(lastDay, relativeEnd),
  };
}

export type DueStatus = 'overdue' | 'today' | 'tomorrow' | 'week';

/**
 * Tells how near the last day is. Undefined before the first day, and once all assessments are
 * complete.
 */
export function dueStatusOfSchedule(
  schedule: ReviewSummary['schedules'][ReviewerType],
  now = today(),
): DueStatus | undefined {
  const range = daysOf(schedule);
  if (!range || schedule?.allAssessmentsHaveCompleted || range.from > now) return undefined;
  return dueStatusOfDay(range.to, now);
}
export function dueStatusOfDay(last: Day, now = today()): DueStatus | undefined {
  const daysLeft = daysBetween(now, last);
  if (daysLeft < 0) return 'overdue';
  if (daysLeft === 0) return 'today';
  if (daysLeft === 1) return 'tomorrow';
  return daysLeft <= 7 ? 'week' : undefined;
}

export interface Deadlines {
  count: number;
  isImminent: boolean;
}
/** Counts the reviewer types whose last day is near. */
export function deadlineSummaryOf({ schedules }: SummarizedReview, now = today()): Deadlines {
  if (isRelativeToHireDate(schedules.scheduleType)) return { count: 0, isImminent: false };
  const statuses = compact(reviewerTypes.map((type) => dueStatusOfSchedule(schedules[type], now)));
  const nearStatuses = statuses.filter((status) => status !== 'overdue');
  return {
    count: nearStatuses.length,
    isImminent: nearStatuses.some((status) => status !== 'week'),
  };
}
