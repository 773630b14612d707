import { addDays, type Day } from '@vandrel/core/day';
import { sortBy } from 'es-toolkit';
import { dayIn, midnightWallClock, withoutZone } from '../clock/clock';
import { payTypes } from '../codes/codes';
import { orgDetailsOf, orgDetailsOfPath } from '../labor-levels/labor-levels';
import type { ScheduleDetail } from '../operations/schedule-detail';
import { elapsedSecondsBetween, secondsBetween } from '../periods/periods';
import type { WallClock } from '../records/records';
import { hasMissingPunch, type TimeCardShift } from '../time-cards/time-cards';
import type { InitialEntry } from './entry-fields';
import type { PayTypeOption } from './pay-types';
import type { LaborLevelValidation, ShiftLaborLevelModel } from './timesheets';

interface AutofillShift extends InitialEntry {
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

const optionalPayTypes: readonly number[] = [payTypes.TRANSFER, payTypes.MEAL, payTypes.BREAK];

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
  const addWarning = (
    reason: 'skippedNonWork' | 'hasApprovedOrNonWorkShifts' | 'invalidPayType',
    day: Day,
  ) => {
    result[reason] = true;
    warningDates.add(day);
  };
  for (const { isNonWork, ...item } of items) {
    const day = item.ApplyToDate;
    if (!days.isOpen(day)) continue;
    const isOffered = days
      .typesOn(day)
      .some(({ PayTypeID, IsWorkType }) => PayTypeID === item.PayTypeID && IsWorkType);
    if (days.isTaken(day)) addWarning('hasApprovedOrNonWorkShifts', day);
    else if (isNonWork) addWarning('skippedNonWork', day);
    else if (isOffered) result.autofillShifts.push(item);
    // Meals, breaks and transfers can be left out without a warning. The entries around them leave
    // a gap.
    else if (!optionalPayTypes.includes(item.PayTypeID)) addWarning('invalidPayType', day);
  }
  return result;
}

export function autofillFromSchedule(
  details: readonly ScheduleDetail[],
  days: AutofillDays,
): AutofillResult {
  const sortedDetails = sortBy(details, ['StartDateTime', 'EndDateTime']);
  const items = sortedDetails.map((detail) => {
    const { StartDateTime, EndDateTime, LaborLevelHierarchyIDs = [] } = detail;
    return {
      ApplyToDate: dayIn(StartDateTime),
      ActualDateTimeIn: withoutZone(StartDateTime),
      ActualDateTimeOut: withoutZone(EndDateTime),
      TimeDurationSeconds: detail.DurationSeconds ?? secondsBetween(StartDateTime, EndDateTime),
      PayTypeID: detail.PayTypeID,
      ...orgDetailsOfPath(LaborLevelHierarchyIDs),
      JCDetailID: detail.JobCostingID,
      LDDetailID: detail.LaborDistributionID,
    };
  });
  return collect(details.length > 0, items, days);
}

const movedByDays = (count: number, time: WallClock): WallClock =>
  `${addDays(dayIn(time), count)}${time.slice(10)}`;

/**
 * Suggests the entries of the previous week or pay period. `dayCount` is the number of days between
 * the two periods.
 */
export function autofillFromPeriod(
  shifts: readonly TimeCardShift[],
  dayCount: number,
  days: AutofillDays,
): AutofillResult {
  const completeShifts = shifts.filter(
    (shift) => !hasMissingPunch(shift) && shift.ActualDateTimeIn && shift.ActualDateTimeOut,
  );
  const items = completeShifts.map((shift) => {
    const { ActualDateTimeIn: oldStart, ActualDateTimeOut: oldEnd } = shift;
    const start = movedByDays(dayCount, oldStart);
    const end = movedByDays(dayCount, oldEnd);
    // Not 0 if the clocks change in one of the two nights.
    const clockChange = elapsedSecondsBetween(start, end) - elapsedSecondsBetween(oldStart, oldEnd);
    return {
      ApplyToDate: addDays(dayIn(shift.ApplyToDate), dayCount),
      ActualDateTimeIn: start,
      ActualDateTimeOut: end,
      TimeDurationSeconds: shift.TimeDurationSeconds + clockChange,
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
    ({ ApplyToDate, JCDetailID, LDDetailID, ...shift }, index) => ({
      // The response refers to the shifts by these numbers.
      ShiftID: index,
      EffectiveDate: midnightWallClock(ApplyToDate),
      ShiftLaborLevels: {
        ...orgDetailsOf(shift),
        // Levels 14 and 15 are the job and the labor distribution.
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
  const correctedModels = models.filter((model) => model.IsModified);
  if (correctedModels.length === 0) return result;
  const autofillShifts = result.autofillShifts.map((shift, index) => {
    const levels = correctedModels.find(({ ShiftID }) => ShiftID === index)?.ShiftLaborLevels;
    if (!levels) return shift;
    return {
      ...shift,
      ...orgDetailsOf(levels),
      JCDetailID: levels.LLDetailID14,
      LDDetailID: levels.LLDetailID15,
    };
  });
  const days = correctedModels.map((model) => dayIn(model.EffectiveDate));
  return {
    ...result,
    autofillShifts,
    hasInvalidLaborLevel: true,
    warningDates: new Set([...result.warningDates, ...days]),
  };
}
