import { addDays, addMonths, type Day, endOfMonth } from '@vandrel/core/day';

/** How often people are paid, by the service's codes: after so many days, or so many months. */
const lengths = {
  WEEKLY: { days: 7 },
  BI_WEEKLY: { days: 14 },
  /** Two periods a month, each with a first day of its own. */
  SEMI_MONTHLY: { months: 1 },
  MONTHLY: { months: 1 },
  QUARTERLY: { months: 3 },
  SEMI_ANNUALLY: { months: 6 },
  ANNUALLY: { months: 12 },
} as const;
export type PayFrequency = keyof typeof lengths;

export const regularFrequencies = ['WEEKLY', 'BI_WEEKLY', 'SEMI_MONTHLY', 'MONTHLY'] as const satisfies readonly PayFrequency[];
export const additionalFrequencies = ['QUARTERLY', 'SEMI_ANNUALLY', 'ANNUALLY'] as const satisfies readonly PayFrequency[];
export const periodsPerYear: Readonly<Record<PayFrequency, number>> = {
  WEEKLY: 52,
  BI_WEEKLY: 26,
  SEMI_MONTHLY: 24,
  MONTHLY: 12,
  QUARTERLY: 4,
  SEMI_ANNUALLY: 2,
  ANNUALLY: 1,
};

/** Where a payday is no banking day, people are paid on the one before or after it. */
export type CheckDateAdjustment = 'BEFORE' | 'AFTER';

interface Cycle {
  cycleNumber: 1 | 2;
  initialStartDate: Day;
  initialCalculatedCheckDate: Day;
  /** Paid on the last day of each month, however long it is. */
  forceEndOfMonthCheckDateRule?: boolean;
}
/** As the payroll service keeps it: the first period, and of two a month also the second. The last days follow from the first ones. */
export interface PaySchedule {
  frequency: PayFrequency;
  checkDateAdjustment: CheckDateAdjustment;
  scheduleDetails: Cycle[];
}

export interface ScheduledPeriod {
  startDate: Day;
  endDate: Day;
  /** Before it is moved to a banking day. */
  calculatedCheckDate: Day;
}

const partsOf = (day: Day) => day.split('-').map(Number) as [year: number, month: number, date: number];
const dayAt = (year: number, month: number, date: number): Day => new Date(Date.UTC(year, month - 1, date)).toISOString().slice(0, 10);

/** The same day so many months later; what a shorter month lacks is counted on into the next one. */
const countMonths = (day: Day, months: number): Day => {
  const [year, month, date] = partsOf(day);
  return dayAt(year, month + months, date);
};

/** The n-th day of its kind after the first one, which is number 0: always counted from that one, so that no short month shifts the rest. */
function later(first: Day, frequency: PayFrequency, count: number): Day {
  const length = lengths[frequency];
  return 'days' in length ? addDays(first, length.days * count) : addMonths(first, length.months * count);
}

/** The period of a schedule by its number: 0 is the first. Each ends the day before the next one begins. */
export function periodAt({ frequency, scheduleDetails }: PaySchedule, number: number): ScheduledPeriod {
  const cycles = scheduleDetails.length;
  const cycleAt = (at: number) => [scheduleDetails[((at % cycles) + cycles) % cycles]!, Math.floor(at / cycles)] as const;
  const startAt = (at: number) => {
    const [{ initialStartDate }, round] = cycleAt(at);
    return later(initialStartDate, frequency, round);
  };
  const [{ initialCalculatedCheckDate, forceEndOfMonthCheckDateRule }, round] = cycleAt(number);
  const payday = later(initialCalculatedCheckDate, frequency, round);
  return {
    startDate: startAt(number),
    endDate: addDays(startAt(number + 1), -1),
    calculatedCheckDate: forceEndOfMonthCheckDateRule ? endOfMonth(payday) : payday,
  };
}

/** Where somebody is paid once in each period, its first day tells the last one. */
export const firstPeriodEnd = (frequency: PayFrequency, start: Day): Day => addDays(later(start, frequency, 1), -1);

/** So many days after a period of weeks its people are paid at the latest. */
const longestWait = 14;

/** Between which days people can be paid for a period that ends then; nobody can be before the `floor`. */
export function checkDateBounds(frequency: PayFrequency, end: Day, floor: Day): { earliest: Day; latest: Day } {
  const length = lengths[frequency];
  const [first, latest] = 'days' in length ? [addDays(end, 1 - length.days), addDays(end, longestWait)] : monthWindow(end);
  return { earliest: first < floor ? floor : first, latest };
}
function monthWindow(end: Day): [first: Day, latest: Day] {
  const [year, month, date] = partsOf(end);
  const first = date === 31 || (month === 3 && date >= 28) ? dayAt(year, month, 1) : addDays(countMonths(end, -1), 1);
  return [first, month === 1 && date >= 30 ? dayAt(year, 3, 0) : addDays(countMonths(end, 1), -1)];
}

/** The payday itself, or the next banking day in the direction that the company has chosen. */
export function payday(calculated: Day, adjustment: CheckDateAdjustment, isBankingDay: (day: Day) => boolean): Day {
  let day = calculated;
  while (!isBankingDay(day)) day = addDays(day, adjustment === 'AFTER' ? 1 : -1);
  return day;
}

/** Two periods a month: the second begins within a month of the first, and both can’t lie where February ends. */
export function areSemiMonthlyStarts(first: Day, second: Day): boolean {
  const isLate = (day: Day) => partsOf(day)[2] >= 28;
  return first < second && second < addMonths(first, 1) && !(isLate(first) && isLate(second));
}
