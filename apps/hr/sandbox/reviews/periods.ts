import { addDays, type Day, type DayRange, daysBetween, yearOf } from '@vandrel/core/day';
import { addMonths, lightFormat, parseISO } from 'date-fns';
import { noEndDay, reviewerTypes } from '../../src/data/review-codes';
import type {
  LocalTime,
  Review,
  ReviewerType,
  ReviewSchedule,
  ScheduleType,
} from '../../src/data/review-records';
import { withYear } from '../people-events';

/** Returns the day of a time, which can have any of three formats. */
export function dayIn(time: LocalTime | null | undefined): Day | undefined {
  const [, month, date, year] = /^(\d{1,2})\/(\d{1,2})\/(\d{4})/.exec(time ?? '') ?? [];
  if (year) return `${year}-${month!.padStart(2, '0')}-${date!.padStart(2, '0')}`;
  return /^\d{4}-\d\d-\d\d/.exec(time ?? '')?.[0];
}
export const timeOf = (day: Day): LocalTime => `${day}T00:00:00`;

const months: Partial<Record<ScheduleType, number>> = {
  monthly: 1,
  quarterly: 3,
  yearly: 12,
  anniversaryYearly: 12,
};
export const recurs = ({ schedules }: Review): boolean => schedules.scheduleType in months;

export const isRelativeToHireDate = ({ schedules: { scheduleType } }: Review) =>
  /^(anniversary|newHire)/.test(scheduleType);

export const reviewerTypesOf = ({ schedules }: Review): ReviewerType[] =>
  reviewerTypes.filter((type) => schedules[type]);

/**
 * Returns the length of a schedule in days. The last day counts, so "14.23:59:59" is 15 days. A
 * number is in milliseconds.
 */
const wholeDays = ({ duration = 0 }: ReviewSchedule) =>
  typeof duration === 'number' ? Math.floor(duration / 86_400_000) : Number.parseInt(duration, 10);

/**
 * Returns the hire date or the anniversary around which an employee's review takes place. Undefined
 * if none is in the review period.
 */
export function hireOrAnniversaryDayOf(
  { schedules, reviewPeriod }: Review,
  hireDate: Day | undefined,
): Day | undefined {
  const [from, to = noEndDay] = [dayIn(reviewPeriod.startDate), dayIn(reviewPeriod.endDate)];
  if (!hireDate || !from) return undefined;
  if (schedules.scheduleType === 'newHire')
    return from <= hireDate && hireDate <= to ? hireDate : undefined;
  const year = yearOf(from);
  const anniversary = withYear(hireDate, `${year}${hireDate.slice(4)}` < from ? year + 1 : year);
  return hireDate < anniversary ? anniversary : undefined;
}

/** Returns the days on which reviewers of a type take part, for a reviewee with this hire date. */
export function participation(
  review: Review,
  type: ReviewerType,
  hireDate: Day | undefined,
): DayRange | undefined {
  const schedule = review.schedules[type];
  if (!schedule) return undefined;
  const { relativeStart = 0, relativeEnd = 0, startDate } = schedule;
  if (isRelativeToHireDate(review)) {
    const day = hireOrAnniversaryDayOf(review, hireDate);
    return day === undefined
      ? undefined
      : { from: addDays(day, relativeStart), to: addDays(day, relativeEnd) };
  }
  const from = dayIn(startDate);
  return from === undefined ? undefined : { from, to: addDays(from, wholeDays(schedule)) };
}

/** Moves a range to another first day, and keeps its length. */
export const withFirstDay = (from: Day, range: DayRange): DayRange => ({
  from,
  to: addDays(from, daysBetween(range.from, range.to)),
});

/** Returns the range from the first day on which any reviewer takes part to the last. */
export function wholeRange(review: Review): DayRange {
  const [first = '', last = noEndDay] = [
    dayIn(review.reviewPeriod.startDate),
    dayIn(review.reviewPeriod.endDate),
  ];
  const schedules = reviewerTypesOf(review).map((type) => review.schedules[type]!);
  if (!isRelativeToHireDate(review)) {
    const ranges = reviewerTypesOf(review).flatMap(
      (type) => participation(review, type, undefined) ?? [],
    );
    return {
      from: ranges.map(({ from }) => from).sort()[0] ?? first,
      to:
        ranges
          .map(({ to }) => to)
          .sort()
          .at(-1) ?? last,
    };
  }
  return {
    from: addDays(first, Math.min(...schedules.map(({ relativeStart = 0 }) => relativeStart))),
    to:
      last === noEndDay
        ? noEndDay
        : addDays(last, Math.max(...schedules.map(({ relativeEnd = 0 }) => relativeEnd))),
  };
}

/**
 * Returns the review as it repeats for the given time. The day of the month is kept where possible:
 * 31 January is followed by 28 February and 31 March.
 */
export function nthRepetitionOf(review: Review, times: number): Review {
  const move = (time: LocalTime | undefined) => {
    const day = dayIn(time);
    const moved = day && addMonths(parseISO(day), times * months[review.schedules.scheduleType]!);
    return moved && timeOf(lightFormat(moved, 'yyyy-MM-dd'));
  };
  const { startDate, endDate } = review.reviewPeriod;
  const next = structuredClone({
    ...review,
    reviewPeriod: { startDate: move(startDate), endDate: move(endDate) },
  });
  for (const type of reviewerTypesOf(next))
    next.schedules[type]!.startDate = move(next.schedules[type]!.startDate);
  return next;
}
