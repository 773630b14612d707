import { type Day, daysFrom } from '@vandrel/core/day';
import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { groupBy, sortBy } from 'es-toolkit';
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

const nothing: DayTotals = { work: 0, nonwork: 0, ot: 0, unpaid: 0, total: 0 };
const sum = (all: readonly DayTotals[]): DayTotals =>
  all.reduce(
    (so, { work, nonwork, ot, unpaid, total }) => ({
      work: so.work + work,
      nonwork: so.nonwork + nonwork,
      ot: so.ot + ot,
      unpaid: so.unpaid + unpaid,
      total: so.total + total,
    }),
    nothing,
  );

export const hasMissingPunch = ({
  MissingPunchTypeIn,
  MissingPunchTypeOut,
}: TimeCardShift): boolean => Boolean(MissingPunchTypeIn || MissingPunchTypeOut);

/** The total includes unpaid time. */
function totalsOf({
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

/** The duration of an entry already includes its unpaid time. */
function ownTotalsOf({
  IsWorkType,
  TimeDurationSeconds: total,
  ShiftOTSecs,
  ShiftUnpaidSecs,
}: TimeCardShift): DayTotals {
  const ot = orNaN(ShiftOTSecs);
  const unpaid = orNaN(ShiftUnpaidSecs);
  const rest = total - ot - unpaid;
  return { work: IsWorkType ? rest : 0, nonwork: IsWorkType ? 0 : rest, ot, unpaid, total };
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
const isRange = (start: Day, end: Day) => start >= '1901' && end < '2100';

/**
 * Groups the entries of a time card by day. With `byStart`, it is the day on which a shift begins,
 * otherwise the day that it counts for. The company chooses this.
 */
export function timeCardRangeOf(
  { TimeCardShifts = [], PayAdjustments = [], RangeStartDate, RangeEndDate }: TimeCard,
  byStart = false,
): TimeCardRange {
  const all = TimeCardShifts.map(onCompanyClock);
  const start = dayIn(RangeStartDate ?? all[0]?.ApplyToDate);
  const end = dayIn(RangeEndDate ?? all.at(-1)?.ApplyToDate);
  const sums = all.filter((shift) => shift.IsFirstShiftOfDay).map(totalsOf);
  const dayOf = (shift: TimeCardShift) =>
    dayIn((byStart && shift.ActualDateTimeIn) || shift.ApplyToDate);
  const byDay: Record<Day, TimeCardShift[]> = groupBy(all, dayOf);
  for (const day of isRange(start, end) ? daysFrom(start, end) : []) byDay[day] ??= [];
  const days = sortBy(Object.entries(byDay), [([day]) => day]).map(([day, shifts]): DayOfRange => {
    const state = stateOf(shifts);
    const managerApproved = state !== 'error' && shifts.some((shift) => shift.MgrApprovedDay);
    // The service's daily totals belong to the day that a shift counts for. With `byStart`, they
    // are calculated from the entries.
    const totals = byStart
      ? shifts.map(ownTotalsOf)
      : shifts.filter((shift) => shift.IsFirstShiftOfDay).map(totalsOf);
    return { day, shifts, state, managerApproved, ...sum(totals) };
  });

  const overtime = new Map<string, Seconds>();
  for (const { ShiftOTSecs, OvertimeDetails = [] } of all) {
    for (const { OTName = '', OTSecs } of orNaN(ShiftOTSecs) > 0 ? OvertimeDetails : [])
      overtime.set(OTName, (overtime.get(OTName) ?? 0) + orNaN(OTSecs));
  }
  const totals = {
    ...sum(sums),
    OvertimeDetails: [...overtime].map(([OTName, OTSecs]) => ({ OTName, OTSecs })),
    adjustments: sumOfAmounts(PayAdjustments),
  };
  return { start, end, days, shifts: all, totals };
}
