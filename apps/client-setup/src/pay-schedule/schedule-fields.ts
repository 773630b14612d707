import { addDays, addMonths, type Day, daysFrom, earliestSelectableDay, endOfMonth, today } from '@vandrel/core/day';
import {
  areSemiMonthlyStarts,
  type CheckDateAdjustment,
  checkDateBounds,
  firstPeriodEnd,
  type PayFrequency,
  type PaySchedule,
  periodAt,
  periodsPerYear,
} from '@vandrel/payroll/pay-schedule';

/** A payday on the last day of its month: whether it stays there, or on the 30th, say. */
type EachMonth = 'lastDay' | 'sameDay';

/** When a company pays, as somebody enters it. */
export interface ScheduleFields {
  frequency: PayFrequency | '';
  firstPeriodStartDate: Day;
  /** Entered only where a month has two periods: the second one begins the day after. */
  firstPeriodEndDate: Day;
  firstCheckDate: Day;
  secondCheckDate: Day;
  alternateDate: CheckDateAdjustment;
  firstCheckDateEachMonth: EachMonth;
  secondCheckDateEachMonth: EachMonth;
}
export interface Bounds {
  earliest: Day;
  latest: Day;
}

/** After so many days people can always be paid, also when a weekend and a holiday lie between. */
const leadTime = 4;
export const earliestPayday = (now = today()): Day => addDays(now, leadTime);

export const noSchedule: ScheduleFields = {
  frequency: '',
  firstPeriodStartDate: '',
  firstPeriodEndDate: '',
  firstCheckDate: '',
  secondCheckDate: '',
  alternateDate: 'BEFORE',
  firstCheckDateEachMonth: 'lastDay',
  secondCheckDateEachMonth: 'lastDay',
};

export function fieldsOf(stored: PaySchedule): ScheduleFields {
  const [first, second] = stored.scheduleDetails ?? [];
  if (!first || !Object.hasOwn(periodsPerYear, stored.frequency)) return noSchedule;
  const eachMonth = (cycle = first): EachMonth => (cycle.forceEndOfMonthCheckDateRule ? 'lastDay' : 'sameDay');
  return {
    frequency: stored.frequency,
    firstPeriodStartDate: first.initialStartDate,
    firstPeriodEndDate: periodAt(stored, 0).endDate,
    firstCheckDate: first.initialCalculatedCheckDate,
    secondCheckDate: second?.initialCalculatedCheckDate ?? '',
    alternateDate: stored.checkDateAdjustment ?? 'BEFORE',
    firstCheckDateEachMonth: eachMonth(),
    secondCheckDateEachMonth: eachMonth(second),
  };
}

export const hasTwoPeriods = ({ frequency }: ScheduleFields): boolean => frequency === 'SEMI_MONTHLY';

/** Of the two periods of a month, the days on which the first one can end. */
export function firstPeriodEndBounds({ firstPeriodStartDate: start }: ScheduleFields): Bounds | undefined {
  if (!start) return undefined;
  const ends = daysFrom(start, addMonths(start, 1)).filter((end) => areSemiMonthlyStarts(start, addDays(end, 1)));
  return { earliest: ends[0]!, latest: ends.at(-1)! };
}

/** The last days of the first period and, of two a month, of the second. */
export function periodEnds(fields: ScheduleFields): Day[] {
  const { frequency, firstPeriodStartDate: start, firstPeriodEndDate: end } = fields;
  if (!frequency || !start) return [];
  if (!hasTwoPeriods(fields)) return [firstPeriodEnd(frequency, start)];
  return end && isWithin(end, firstPeriodEndBounds(fields)) ? [end, addDays(addMonths(start, 1), -1)] : [];
}

/** A first period that begins earlier, by mistake in last year, say, would have no payday left. What is stored stays possible. */
export function earliestStart(fields: ScheduleFields, floor: Day, stored = noSchedule): Day | undefined {
  const { frequency } = fields;
  if (!frequency) return undefined;
  // Of two periods a month, the first one is shorter than it.
  const end = (first: Day) => firstPeriodEnd(hasTwoPeriods(fields) ? 'MONTHLY' : frequency, first);
  const canBePaid = (first: Day) => checkDateBounds(frequency, end(first), floor).latest >= floor;
  let start = floor;
  while (canBePaid(addDays(start, -1))) start = addDays(start, -1);
  return earliestSelectableDay(stored.firstPeriodStartDate, start);
}

const paydaysOf = ({ firstCheckDate, secondCheckDate }: ScheduleFields) => [firstCheckDate, secondCheckDate] as const;

/**
 * When people can be paid for the first period and, of two a month, for the second; nobody can be before the `floor`. A payday that is
 * stored may lie elsewhere: it stays possible as long as its period does.
 */
export const paydayBounds = (fields: ScheduleFields, floor: Day, stored = noSchedule): Bounds[] =>
  periodEnds(fields).map((end, at) => {
    const bounds = checkDateBounds(fields.frequency as PayFrequency, end, floor);
    const isSamePeriod = fields.frequency === stored.frequency && periodEnds(stored)[at] === end;
    const kept = isSamePeriod && paydaysOf(stored)[at];
    const wide = !kept || isWithin(kept, bounds) ? bounds : { ...bounds, [kept < bounds.earliest ? 'earliest' : 'latest']: kept };
    return at === 0 ? wide : betweenFirst(fields.firstCheckDate, wide);
  });

/** The second period of a month is paid after the first one, and before that of the next month. */
function betweenFirst(payday: Day, { earliest, latest }: Bounds): Bounds {
  if (!payday) return { earliest, latest };
  const after = addDays(payday, 1);
  const before = addDays(addMonths(payday, 1), -1);
  return { earliest: after > earliest ? after : earliest, latest: before < latest ? before : latest };
}

const endsMonth = ({ frequency }: ScheduleFields, payday: Day): boolean =>
  !['', 'WEEKLY', 'BI_WEEKLY'].includes(frequency) && payday !== '' && payday === endOfMonth(payday);
const isLongest = (payday: Day) => payday.endsWith('-31');

/** Whether it is the last day of a month that others outlast. */
export const isAmbiguousMonthEnd = (fields: ScheduleFields, payday: Day): boolean => endsMonth(fields, payday) && !isLongest(payday);

/** As the service takes it; none as long as something is missing or can't be. */
export function scheduleOf(fields: ScheduleFields, floor: Day, stored?: ScheduleFields): PaySchedule | undefined {
  const { frequency, firstPeriodStartDate, firstPeriodEndDate, alternateDate } = fields;
  const bounds = paydayBounds(fields, floor, stored);
  const paydays = paydaysOf(fields);
  if (!frequency || bounds.length === 0 || !bounds.every((one, at) => paydays[at] && isWithin(paydays[at], one))) return undefined;
  const eachMonth = [fields.firstCheckDateEachMonth, fields.secondCheckDateEachMonth];
  const starts = [firstPeriodStartDate, addDays(firstPeriodEndDate, 1)];
  return {
    frequency,
    checkDateAdjustment: alternateDate,
    scheduleDetails: bounds.map((_, at) => ({
      cycleNumber: at === 0 ? 1 : 2,
      initialStartDate: starts[at]!,
      initialCalculatedCheckDate: paydays[at]!,
      ...(endsMonth(fields, paydays[at]!) && { forceEndOfMonthCheckDateRule: isLongest(paydays[at]!) || eachMonth[at] === 'lastDay' }),
    })),
  };
}

const isWithin = (day: Day, bounds: Bounds | undefined) => bounds !== undefined && day >= bounds.earliest && day <= bounds.latest;
