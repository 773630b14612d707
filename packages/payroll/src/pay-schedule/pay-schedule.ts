import { addDays, addMonths, type Day, endOfMonth } from '@vandrel/core/day';

/** The length of a pay period in days or months, by the service's codes. */
const lengths = {
  WEEKLY: { days: 7 },
  BI_WEEKLY: { days: 14 },
  /** Two periods a month. Each has its own first day. */
  SEMI_MONTHLY: { months: 1 },
  MONTHLY: { months: 1 },
  QUARTERLY: { months: 3 },
  SEMI_ANNUALLY: { months: 6 },
  ANNUALLY: { months: 12 },
} as const;
export type PayFrequency = keyof typeof lengths;

export const regularFrequencies = [
  'WEEKLY',
  'BI_WEEKLY',
  'SEMI_MONTHLY',
  'MONTHLY',
] as const satisfies readonly PayFrequency[];
export const additionalFrequencies = [
  'QUARTERLY',
  'SEMI_ANNUALLY',
  'ANNUALLY',
] as const satisfies readonly PayFrequency[];
export const periodsPerYear: Readonly<Record<PayFrequency, number>> = {
  WEEKLY: 52,
  BI_WEEKLY: 26,
  SEMI_MONTHLY: 24,
  MONTHLY: 12,
  QUARTERLY: 4,
  SEMI_ANNUALLY: 2,
  ANNUALLY: 1,
};

/** If payday isn't a banking day, the payment moves to the banking day before or after it. */
export type CheckDateAdjustment = 'BEFORE' | 'AFTER';

interface Cycle {
  cycleNumber: 1 | 2;
  initialStartDate: Day;
  initialCalculatedCheckDate: Day;
  /** True if payday is always the last day of the month. */
  forceEndOfMonthCheckDateRule?: boolean;
}
/**
 * A pay schedule as the payroll service stores it. It has the first period, and for two periods a
 * month also the second. The last days are calculated from the first ones.
 */
export interface PaySchedule {
  frequency: PayFrequency;
  checkDateAdjustment: CheckDateAdjustment;
  scheduleDetails: Cycle[];
}

export interface ScheduledPeriod {
  startDate: Day;
  endDate: Day;
  /** The payday before it is moved to a banking day. */
  calculatedCheckDate: Day;
}

const partsOf = (day: Day) =>
  day.split('-').map(Number) as [year: number, month: number, date: number];
const dayAt = (year: number, month: number, date: number): Day =>
  new Date(Date.UTC(year, month - 1, date)).toISOString().slice(0, 10);

/**
 * Returns the same day some months later. If that month is too short, the extra days continue into
 * the next one.
 */
const sameDayMonthsLater = (day: Day, months: number): Day => {
  const [year, month, date] = partsOf(day);
  return dayAt(year, month + months, date);
};

/**
 * Returns the n-th date after the first one, which has number 0. It always counts from the first
 * date, so that a short month doesn't shift all later ones.
 */
function nthDate(first: Day, frequency: PayFrequency, count: number): Day {
  const length = lengths[frequency];
  return 'days' in length
    ? addDays(first, length.days * count)
    : addMonths(first, length.months * count);
}

/**
 * Returns a period of the schedule. The first one has number 0. Each period ends the day before the
 * next one starts.
 */
export function periodAt(
  { frequency, scheduleDetails }: PaySchedule,
  number: number,
): ScheduledPeriod {
  // With two periods a month, odd and even periods have their own first dates.
  const cycleCount = scheduleDetails.length;
  const cycleOf = (period: number) =>
    scheduleDetails[((period % cycleCount) + cycleCount) % cycleCount]!;
  const roundOf = (period: number) => Math.floor(period / cycleCount);
  const startOf = (period: number) =>
    nthDate(cycleOf(period).initialStartDate, frequency, roundOf(period));

  const { initialCalculatedCheckDate, forceEndOfMonthCheckDateRule } = cycleOf(number);
  const payday = nthDate(initialCalculatedCheckDate, frequency, roundOf(number));
  return {
    startDate: startOf(number),
    endDate: addDays(startOf(number + 1), -1),
    calculatedCheckDate: forceEndOfMonthCheckDateRule ? endOfMonth(payday) : payday,
  };
}

/** Returns the last day of the first period. Only for schedules with one payday in each period. */
export const firstPeriodEnd = (frequency: PayFrequency, start: Day): Day =>
  addDays(nthDate(start, frequency, 1), -1);

/**
 * How many days after the end of the period payday can be at most. For periods of one or two weeks.
 */
const longestWait = 14;

/**
 * Returns the earliest and latest payday for a period that ends on `end`. No payday can be before
 * `floor`.
 */
export function checkDateBounds(
  frequency: PayFrequency,
  end: Day,
  floor: Day,
): { earliest: Day; latest: Day } {
  const length = lengths[frequency];
  const { earliest, latest } =
    'days' in length
      ? { earliest: addDays(end, 1 - length.days), latest: addDays(end, longestWait) }
      : monthAround(end);
  return { earliest: earliest < floor ? floor : earliest, latest };
}
/** Returns the bounds for periods of one or more months: about a month before and after `end`. */
function monthAround(end: Day): { earliest: Day; latest: Day } {
  const [year, month, date] = partsOf(end);
  const hasNoSameDayBefore = date === 31 || (month === 3 && date >= 28);
  const hasNoSameDayAfter = month === 1 && date >= 30;
  return {
    earliest: hasNoSameDayBefore ? dayAt(year, month, 1) : addDays(sameDayMonthsLater(end, -1), 1),
    latest: hasNoSameDayAfter ? dayAt(year, 3, 0) : addDays(sameDayMonthsLater(end, 1), -1),
  };
}

/** Returns the payday, moved to a banking day in the direction that the company has chosen. */
export function payday(
  calculated: Day,
  adjustment: CheckDateAdjustment,
  isBankingDay: (day: Day) => boolean,
): Day {
  const step = adjustment === 'AFTER' ? 1 : -1;
  let day = calculated;
  while (!isBankingDay(day)) day = addDays(day, step);
  return day;
}

/**
 * True if these dates are valid for two periods a month. The second must start within a month of
 * the first. They can't both be on the 28th or later, because February is too short.
 */
export function areSemiMonthlyStarts(first: Day, second: Day): boolean {
  const isLate = (day: Day) => partsOf(day)[2] >= 28;
  return first < second && second < addMonths(first, 1) && !(isLate(first) && isLate(second));
}
