import { addDays, type Day } from '@vandrel/core/day';
import { sortBy } from 'es-toolkit';
import { dayIn, midnight, withoutZone } from '../clock/clock';
import { payTypes } from '../codes/codes';
import { orgDetailsOf } from '../labor-levels/labor-levels';
import type { ScheduleDetail } from '../operations/schedule-detail';
import { elapsedSecondsBetween, secondsBetween } from '../periods/periods';
import type { WallClock } from '../records/records';
import { hasMissingPunch, type TimeCardShift } from '../time-cards/time-cards';
import type { GivenEntry } from './entry-fields';
import type { PayTypeOption } from './pay-types';
import type { LaborLevelValidation, ShiftLaborLevelModel } from './timesheets';

interface AutofillShift extends GivenEntry {
  ApplyToDate: Day;
}

/**
 * The entries that a timesheet can be filled with, and warnings about entries that were left out.
 */
export interface AutofillResult {
  hasSourceData: boolean;
  autofillShifts: AutofillShift[];
  /** True if time off was left out, as it isn't copied. */
  skippedNonWork: boolean;
  hasApprovedOrNonWorkShifts: boolean;
  invalidPayType: boolean;
  hasInvalidLaborLevel: boolean;
  warningDates: ReadonlySet<Day>;
}

export interface AutofillDays {
  /** False for locked days. */
  isOpen(day: Day): boolean;
  /** True if the day has approved entries or time off, which must not be overwritten. */
  isTaken(day: Day): boolean;
  typesOn(day: Day): readonly PayTypeOption[];
}

const gaps: readonly number[] = [payTypes.TRANSFER, payTypes.MEAL, payTypes.BREAK];

function collect(
  hasSourceData: boolean,
  items: readonly (AutofillShift & { isNonWork?: boolean })[],
  days: AutofillDays,
): AutofillResult {
  const warningDates = new Set<Day>();
  const result: AutofillResult = {
    hasSourceData,
    autofillShifts: [],
    skippedNonWork: false,
    hasApprovedOrNonWorkShifts: false,
    invalidPayType: false,
    hasInvalidLaborLevel: false,
    warningDates,
  };
  const warn = (
    what: 'skippedNonWork' | 'hasApprovedOrNonWorkShifts' | 'invalidPayType',
    day: Day,
  ) => {
    result[what] = true;
    warningDates.add(day);
  };
  for (const { isNonWork, ...item } of items) {
    const day = item.ApplyToDate;
    if (!days.isOpen(day)) continue;
    if (days.isTaken(day)) warn('hasApprovedOrNonWorkShifts', day);
    else if (isNonWork) warn('skippedNonWork', day);
    else if (days.typesOn(day).some((type) => type.PayTypeID === item.PayTypeID && type.IsWorkType))
      result.autofillShifts.push(item);
    // Meals, breaks and transfers can be left out without a warning. The entries around them leave
    // a gap.
    else if (!gaps.includes(item.PayTypeID)) warn('invalidPayType', day);
  }
  return result;
}

export function autofillFromSchedule(
  details: readonly ScheduleDetail[],
  days: AutofillDays,
): AutofillResult {
  const items = sortBy(details, ['StartDateTime', 'EndDateTime']).map((one) => ({
    ApplyToDate: dayIn(one.StartDateTime),
    ActualDateTimeIn: withoutZone(one.StartDateTime),
    ActualDateTimeOut: withoutZone(one.EndDateTime),
    TimeDurationSeconds: one.DurationSeconds ?? secondsBetween(one.StartDateTime, one.EndDateTime),
    PayTypeID: one.PayTypeID,
    ...orgDetailsOf(
      Object.fromEntries(
        (one.LaborLevelHierarchyIDs ?? []).map((id, index) => [`LLDetailID${index + 1}`, id]),
      ),
    ),
    JCDetailID: one.JobCostingID,
    LDDetailID: one.LaborDistributionID,
  }));
  return collect(details.length > 0, items, days);
}

const moved = (at: WallClock, count: number): WallClock =>
  `${addDays(dayIn(at), count)}${at.slice(10)}`;

/**
 * Suggests the entries of the previous week or pay period. `count` is the number of days between
 * the two periods.
 */
export function autofillFromPeriod(
  shifts: readonly TimeCardShift[],
  count: number,
  days: AutofillDays,
): AutofillResult {
  const complete = shifts.filter(
    (shift) => !hasMissingPunch(shift) && shift.ActualDateTimeIn && shift.ActualDateTimeOut,
  );
  const items = complete.map((shift) => {
    const before = [shift.ActualDateTimeIn, shift.ActualDateTimeOut] as [WallClock, WallClock];
    const from = moved(before[0], count);
    const to = moved(before[1], count);
    return {
      ApplyToDate: addDays(dayIn(shift.ApplyToDate), count),
      ActualDateTimeIn: from,
      ActualDateTimeOut: to,
      // Corrects the duration if the clocks change in one of the two nights.
      TimeDurationSeconds:
        shift.TimeDurationSeconds +
        elapsedSecondsBetween(from, to) -
        elapsedSecondsBetween(...before),
      PayTypeID: shift.PayTypeID,
      ...orgDetailsOf(shift),
      JCDetailID: shift.JCDetailID,
      LDDetailID: shift.LDDetailID,
      isNonWork: !shift.IsWorkType,
    };
  });
  return collect(shifts.length > 0, items, days);
}

/**
 * Returns the request that checks whether the units exist on these days, and whether the employee
 * may work in them.
 */
export const validationOf = (
  { autofillShifts }: AutofillResult,
  UserID: number,
): LaborLevelValidation => ({
  UserID,
  ShiftLaborLevelModels: autofillShifts.map(
    ({ ApplyToDate, JCDetailID, LDDetailID, ...shift }, ShiftID) => ({
      ShiftID,
      EffectiveDate: midnight(ApplyToDate),
      ShiftLaborLevels: {
        ...orgDetailsOf(shift),
        LLDetailID14: JCDetailID,
        LLDetailID15: LDDetailID,
      },
    }),
  ),
});

/** Replaces the units with those that the service has suggested. */
export function withCorrectedLevels(
  result: AutofillResult,
  models: readonly ShiftLaborLevelModel[],
): AutofillResult {
  const changed = new Map(
    models.filter((model) => model.IsModified).map((model) => [model.ShiftID, model]),
  );
  if (changed.size === 0) return result;
  const autofillShifts = result.autofillShifts.map((shift, index) => {
    const { ShiftLaborLevels: levels } = changed.get(index) ?? {};
    return levels
      ? {
          ...shift,
          ...orgDetailsOf(levels),
          JCDetailID: levels.LLDetailID14,
          LDDetailID: levels.LLDetailID15,
        }
      : shift;
  });
  const days = [...changed.values()].map((model) => dayIn(model.EffectiveDate));
  return {
    ...result,
    autofillShifts,
    hasInvalidLaborLevel: true,
    warningDates: new Set([...result.warningDates, ...days]),
  };
}
