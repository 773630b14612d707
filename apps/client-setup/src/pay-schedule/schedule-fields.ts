import {
  addDays,
  addMonths,
  type Day,
  daysFrom,
  earliestSelectableDay,
  endOfMonth,
  today,
} from '@vandrel/core/day';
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

/**
 * For a payday on the last day of a shorter month, such as April 30: whether later paydays are also
 * on the last day, or always on the 30th.
 */
type EachMonth = 'lastDay' | 'sameDay';

export interface ScheduleFields {
  frequency: PayFrequency | '';
  firstPeriodStartDate: Day;
  /** Only needed if a month has two periods. The second one starts on the next day. */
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

/**
 * The number of days after which a payday is always possible, even with a weekend and a holiday in
 * between.
 */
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

export function fieldsOf(schedule: PaySchedule): ScheduleFields {
  const [first, second] = schedule.scheduleDetails ?? [];
  if (!first || !Object.hasOwn(periodsPerYear, schedule.frequency)) return noSchedule;
  const eachMonthIn = (cycle: PaySchedule['scheduleDetails'][number]): EachMonth =>
    cycle.forceEndOfMonthCheckDateRule ? 'lastDay' : 'sameDay';
  return {
    frequency: schedule.frequency,
    firstPeriodStartDate: first.initialStartDate,
    firstPeriodEndDate: periodAt(schedule, 0).endDate,
    firstCheckDate: first.initialCalculatedCheckDate,
    secondCheckDate: second?.initialCalculatedCheckDate ?? '',
    alternateDate: schedule.checkDateAdjustment ?? 'BEFORE',
    firstCheckDateEachMonth: eachMonthIn(first),
    secondCheckDateEachMonth: eachMonthIn(second ?? first),
  };
}

export const hasTwoPeriods = ({ frequency }: ScheduleFields): boolean =>
  frequency === 'SEMI_MONTHLY';

/** Returns the days on which the first of two monthly periods can end. */
export function firstPeriodEndBounds({
  firstPeriodStartDate: start,
}: ScheduleFields): Bounds | undefined {
  if (!start) return undefined;
  const ends = daysFrom(start, addMonths(start, 1)).filter((end) =>
    areSemiMonthlyStarts(start, addDays(end, 1)),
  );
  return { earliest: ends[0]!, latest: ends.at(-1)! };
}

/**
 * Returns the last day of the first period. If a month has two periods, the last day of the second
 * one follows.
 */
export function periodEnds(fields: ScheduleFields): Day[] {
  const { frequency, firstPeriodStartDate: start, firstPeriodEndDate: end } = fields;
  if (!frequency || !start) return [];
  if (!hasTwoPeriods(fields)) return [firstPeriodEnd(frequency, start)];
  if (!end || !isWithin(end, firstPeriodEndBounds(fields))) return [];
  return [end, addDays(addMonths(start, 1), -1)];
}

/**
 * Returns the earliest possible start of the first period. With an earlier one, such as a date in
 * the wrong year, all possible paydays would be in the past. A stored start stays possible.
 */
export function earliestStart(
  fields: ScheduleFields,
  floor: Day,
  storedFields = noSchedule,
): Day | undefined {
  const { frequency } = fields;
  if (!frequency) return undefined;
  // The first of two monthly periods is always shorter than a month, so a month is its upper limit.
  const longestFrequency = hasTwoPeriods(fields) ? 'MONTHLY' : frequency;
  const canBePaid = (start: Day) => {
    const end = firstPeriodEnd(longestFrequency, start);
    return checkDateBounds(frequency, end, floor).latest >= floor;
  };
  let start = floor;
  while (canBePaid(addDays(start, -1))) start = addDays(start, -1);
  return earliestSelectableDay(storedFields.firstPeriodStartDate, start);
}

/** The fields of one of the periods of a month. Most schedules have only one. */
interface Cycle {
  start: Day;
  payday: Day;
  eachMonth: EachMonth;
}
function cyclesOf(fields: ScheduleFields): Cycle[] {
  const first: Cycle = {
    start: fields.firstPeriodStartDate,
    payday: fields.firstCheckDate,
    eachMonth: fields.firstCheckDateEachMonth,
  };
  if (!hasTwoPeriods(fields)) return [first];
  const second: Cycle = {
    start: fields.firstPeriodEndDate && addDays(fields.firstPeriodEndDate, 1),
    payday: fields.secondCheckDate,
    eachMonth: fields.secondCheckDateEachMonth,
  };
  return [first, second];
}

/**
 * Returns the possible paydays for the first period and, if a month has two, for the second one.
 * None is before `floor`. A stored payday stays possible, even outside these limits, while its
 * period is unchanged.
 */
export const paydayBounds = (
  fields: ScheduleFields,
  floor: Day,
  storedFields = noSchedule,
): Bounds[] =>
  periodEnds(fields).map((end, index) => {
    const bounds = checkDateBounds(fields.frequency as PayFrequency, end, floor);
    const isSamePeriod =
      fields.frequency === storedFields.frequency && periodEnds(storedFields)[index] === end;
    const storedPayday = isSamePeriod ? cyclesOf(storedFields)[index]?.payday : undefined;
    const possibleBounds = storedPayday ? extendTo(storedPayday, bounds) : bounds;
    return index === 0 ? possibleBounds : secondPaydayBounds(fields.firstCheckDate, possibleBounds);
  });

const extendTo = (day: Day, { earliest, latest }: Bounds): Bounds => ({
  earliest: day < earliest ? day : earliest,
  latest: day > latest ? day : latest,
});

/**
 * The second payday of a month has to be after the first one, and before the first one of the next
 * month.
 */
function secondPaydayBounds(payday: Day, { earliest, latest }: Bounds): Bounds {
  if (!payday) return { earliest, latest };
  const dayAfterPayday = addDays(payday, 1);
  const dayBeforeNextPayday = addDays(addMonths(payday, 1), -1);
  return {
    earliest: dayAfterPayday > earliest ? dayAfterPayday : earliest,
    latest: dayBeforeNextPayday < latest ? dayBeforeNextPayday : latest,
  };
}

const endsMonth = ({ frequency }: ScheduleFields, payday: Day): boolean =>
  !['', 'WEEKLY', 'BI_WEEKLY'].includes(frequency) &&
  payday !== '' &&
  payday === endOfMonth(payday);
const isDay31 = (payday: Day) => payday.endsWith('-31');

/**
 * True if the payday is the last day of a month with fewer than 31 days. The form then asks whether
 * later paydays are on the last day, too.
 */
export const isAmbiguousMonthEnd = (fields: ScheduleFields, payday: Day): boolean =>
  endsMonth(fields, payday) && !isDay31(payday);

/**
 * Returns the schedule as the service expects it. Undefined while a field is missing or invalid.
 */
export function scheduleOf(
  fields: ScheduleFields,
  floor: Day,
  storedFields?: ScheduleFields,
): PaySchedule | undefined {
  const { frequency, alternateDate } = fields;
  const cycles = cyclesOf(fields);
  const bounds = paydayBounds(fields, floor, storedFields);
  const areDatesValid = cycles.every(
    ({ payday }, index) => payday && isWithin(payday, bounds[index]),
  );
  if (!frequency || !areDatesValid) return undefined;
  return {
    frequency,
    checkDateAdjustment: alternateDate,
    scheduleDetails: cycles.map(({ start, payday, eachMonth }, index) => ({
      cycleNumber: index === 0 ? 1 : 2,
      initialStartDate: start,
      initialCalculatedCheckDate: payday,
      ...(endsMonth(fields, payday) && {
        forceEndOfMonthCheckDateRule: isDay31(payday) || eachMonth === 'lastDay',
      }),
    })),
  };
}

const isWithin = (day: Day, bounds: Bounds | undefined) =>
  bounds !== undefined && day >= bounds.earliest && day <= bounds.latest;
