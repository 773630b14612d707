import { type Day, daysFrom } from '@vandrel/core/day';
import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { groupBy, sumBy } from 'es-toolkit';
import { dayIn, orNaN, withoutZone } from '../clock/clock';
import { payTypes } from '../codes/codes';
import { sumOfAmounts } from '../pay-adjustments/pay-adjustments';
import { secondsBetween } from '../periods/periods';
import type { Seconds } from '../records/records';
import type { AnsweredShift, TimeCard, TimeCardShift } from './time-cards';

export type DayState = 'unapproved' | 'error' | 'approved';

interface DayTotals {
  work: Seconds;
  nonwork: Seconds;
  ot: Seconds;
  unpaid: Seconds;
  total: Seconds;
}

export interface DayOfRange extends DayTotals {
  day: Day;
  shifts: readonly TimeCardShift[];
  /** Undefined for a day without entries. */
  state: DayState | undefined;
  managerApproved: boolean;
}

export interface RangeTotals extends DayTotals {
  OvertimeDetails: { OTName: string; OTSecs: Seconds }[];
  /** The total of the pay adjustments. Undefined if the user may not see all of them. */
  adjustments: BigDecimal | undefined;
}

/** The time card of a week or a pay period. It has all days, even those without entries. */
export interface TimeCardRange {
  start: Day;
  end: Day;
  days: readonly DayOfRange[];
  /** The entries in the order in which the service sends them. */
  shifts: readonly TimeCardShift[];
  totals: RangeTotals;
}

const sumOf = (all: readonly DayTotals[]): DayTotals => ({
  work: sumBy(all, ({ work }) => work),
  nonwork: sumBy(all, ({ nonwork }) => nonwork),
  ot: sumBy(all, ({ ot }) => ot),
  unpaid: sumBy(all, ({ unpaid }) => unpaid),
  total: sumBy(all, ({ total }) => total),
});

export const hasMissingPunch = ({
  MissingPunchTypeIn,
  MissingPunchTypeOut,
}: TimeCardShift): boolean => Boolean(MissingPunchTypeIn || MissingPunchTypeOut);

/** Returns the totals of a day, which its first entry has. The total includes unpaid time. */
function dayTotalsOf({
  DailyRegularSecs,
  DailyNonWorkSecs,
  DailyOTSecs,
  DailyUnpaidSecs,
}: TimeCardShift): DayTotals {
  const work = orNaN(DailyRegularSecs);
  const nonwork = orNaN(DailyNonWorkSecs);
  const ot = orNaN(DailyOTSecs);
  const unpaid = orNaN(DailyUnpaidSecs);
  return { work, nonwork, ot, unpaid, total: work + nonwork + ot + unpaid };
}

/** Returns the totals of a single entry. Its duration already includes unpaid time. */
function entryTotalsOf({
  IsWorkType,
  TimeDurationSeconds: total,
  ShiftOTSecs,
  ShiftUnpaidSecs,
}: TimeCardShift): DayTotals {
  const ot = orNaN(ShiftOTSecs);
  const unpaid = orNaN(ShiftUnpaidSecs);
  const regular = total - ot - unpaid;
  const work = IsWorkType ? regular : 0;
  const nonwork = IsWorkType ? 0 : regular;
  return { work, nonwork, ot, unpaid, total };
}

function stateOf(shifts: readonly TimeCardShift[]): DayState | undefined {
  if (shifts.length === 0) return undefined;
  if (shifts.some(hasMissingPunch)) return 'error';
  return shifts.some((shift) => shift.EmpApprovedDay) ? 'approved' : 'unapproved';
}

/** Removes time zones from an entry, and fills in members that the service may leave out. */
function onCompanyClock(shift: AnsweredShift): TimeCardShift {
  // An entry that is still going on may have no end.
  const start = withoutZone(shift.ActualDateTimeIn ?? '');
  const end = withoutZone(shift.ActualDateTimeOut ?? '');
  return {
    ...shift,
    // Notes must not be undefined, as an entry is compared with its saved version by its notes.
    EmpNoteIn: shift.EmpNoteIn ?? '',
    EmpNoteOut: shift.EmpNoteOut ?? '',
    RoundedDateTimeIn: shift.RoundedDateTimeIn ?? '',
    RoundedDateTimeOut: shift.RoundedDateTimeOut ?? '',
    ActualDateTimeIn: start,
    ActualDateTimeOut: end,
    ApplyToDate: shift.ApplyToDate ?? start,
    IsWorkType: shift.IsWorkType ?? !(shift.PayTypeID >= payTypes.VACATION),
    TimeDurationSeconds:
      shift.TimeDurationSeconds ?? (start && end ? secondsBetween(start, end) : 0),
  };
}

/**
 * False for the dates that the service sends for a person without a time record: from 1900, or
 * until 2100.
 */
const isRealRange = (start: Day, end: Day) => start >= '1901' && end < '2100';

/**
 * Groups the entries of a time card by day. With `byStart`, it is the day on which a shift begins,
 * otherwise the day that it counts for. The company chooses this.
 */
export function timeCardRangeOf(
  { TimeCardShifts = [], PayAdjustments = [], RangeStartDate, RangeEndDate }: TimeCard,
  byStart = false,
): TimeCardRange {
  const shifts = TimeCardShifts.map(onCompanyClock);
  const start = dayIn(RangeStartDate ?? shifts[0]?.ApplyToDate);
  const end = dayIn(RangeEndDate ?? shifts.at(-1)?.ApplyToDate);
  const dayOf = (shift: TimeCardShift) =>
    dayIn((byStart && shift.ActualDateTimeIn) || shift.ApplyToDate);
  const shiftsByDay: Record<Day, TimeCardShift[]> = groupBy(shifts, dayOf);
  if (isRealRange(start, end)) for (const day of daysFrom(start, end)) shiftsByDay[day] ??= [];
  const days = Object.keys(shiftsByDay)
    .sort()
    .map((day) => dayOfRange(day, shiftsByDay[day]!, byStart));
  const totals = {
    ...sumOfDayTotals(shifts),
    OvertimeDetails: overtimeByName(shifts),
    adjustments: sumOfAmounts(PayAdjustments),
  };
  return { start, end, days, shifts, totals };
}

const sumOfDayTotals = (shifts: readonly TimeCardShift[]): DayTotals =>
  sumOf(shifts.filter((shift) => shift.IsFirstShiftOfDay).map(dayTotalsOf));

function dayOfRange(day: Day, shifts: readonly TimeCardShift[], byStart: boolean): DayOfRange {
  const state = stateOf(shifts);
  const managerApproved = state !== 'error' && shifts.some((shift) => shift.MgrApprovedDay);
  // The service's daily totals belong to the day that a shift counts for. With `byStart`, they are
  // calculated from the entries.
  const totals = byStart ? sumOf(shifts.map(entryTotalsOf)) : sumOfDayTotals(shifts);
  return { day, shifts, state, managerApproved, ...totals };
}

function overtimeByName(shifts: readonly TimeCardShift[]): RangeTotals['OvertimeDetails'] {
  const shiftsWithOvertime = shifts.filter(({ ShiftOTSecs }) => orNaN(ShiftOTSecs) > 0);
  const secondsByName = new Map<string, Seconds>();
  for (const { OvertimeDetails = [] } of shiftsWithOvertime) {
    for (const { OTName = '', OTSecs } of OvertimeDetails)
      secondsByName.set(OTName, (secondsByName.get(OTName) ?? 0) + orNaN(OTSecs));
  }
  return [...secondsByName].map(([OTName, OTSecs]) => ({ OTName, OTSecs }));
}
