import { type Day, daysBetween } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import { dayStartWallClock } from '@vandrel/time/clock';
import { dateNavigation, defaultRanges, payPeriodTypes } from '@vandrel/time/codes';
import { rowsWithTimes } from '@vandrel/time/records';
import { timeCardRangeOf } from '@vandrel/time/time-cards';
import {
  type AutofillDays,
  type AutofillResult,
  autofillFromPeriod,
  autofillFromSchedule,
  validationOf,
  withCorrectedLevels,
} from '@vandrel/time/timesheets';
import { queryOf } from '../time-card/time-card-query';
import type { CardWithTimesheet } from '../time-card/timesheet-editing';
import type { Sheet } from './sheet';

export type AutofillChoice = 'period' | 'schedule';

const weeklyPeriodTypes: readonly number[] = [
  payPeriodTypes.WEEKLY,
  payPeriodTypes.EVERYTWOWEEKSODD,
  payPeriodTypes.EVERYTWOWEEKSEVEN,
];

/**
 * Returns true if the previous range can be copied day by day. Pay periods of different lengths
 * can't.
 */
export const canFillFromPeriod = ({
  view,
  policy,
}: Pick<CardWithTimesheet, 'view' | 'policy'>): boolean =>
  view === 'week' || weeklyPeriodTypes.includes(policy?.PayPeriodType ?? -1);

/**
 * Returns the suggested entries. The service has checked that the employee can be booked to their
 * work details.
 */
export async function loadAutofill(sheet: Sheet, choice: AutofillChoice): Promise<AutofillResult> {
  const { account, user } = sheet.source;
  const result = await (choice === 'period'
    ? autofillOfPreviousRange(sheet)
    : autofillOfSchedule(sheet));
  if (choice === 'period' && !result.hasSourceData) return result;
  const LaborLevelValidation = validationOf(result, user.UserID);
  const answer = await account.call('EMPLOYEE.LABORLEVEL.VALIDATE_LABORLEVELS', {
    LaborLevelValidation,
  });
  if (!answer.HasChanges) return result;
  if (!answer.LaborLevelValidation)
    throw new DataError('The service has not said where the entries may be booked.');
  return withCorrectedLevels(result, answer.LaborLevelValidation.ShiftLaborLevelModels);
}

function daysOf({ days }: Sheet): AutofillDays {
  const byDay = new Map(days.map((day) => [day.day, day]));
  return {
    isOpen: (day: Day) => byDay.get(day)?.isOpen ?? false,
    isTaken: (day) => byDay.get(day)?.isTaken ?? false,
    typesOn: (day) => byDay.get(day)?.types ?? [],
  };
}

async function autofillOfPreviousRange(sheet: Sheet): Promise<AutofillResult> {
  const { account, range, preference, view, policy } = sheet.source;
  const dayCount = daysBetween(range.start, range.end) + 1;
  const query = queryOf(
    { navigation: dateNavigation.PREVIOUS, view, from: range },
    preference,
    policy,
  );
  const DefaultPeriodType =
    view === 'week' ? defaultRanges.PREVIOUS_WEEK : defaultRanges.PREVIOUS_PAY_PERIOD;
  const card = await account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', {
    ...query,
    DefaultPeriodType,
  });
  return autofillFromPeriod(timeCardRangeOf(card).shifts, dayCount, daysOf(sheet));
}

async function autofillOfSchedule(sheet: Sheet): Promise<AutofillResult> {
  const { account, range } = sheet.source;
  const schedule = await account.rows('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', {
    StartDate: dayStartWallClock(range.start),
    EndDate: dayStartWallClock(range.end),
    LoadLaborLevelHierarchyData: true,
  });
  return autofillFromSchedule(rowsWithTimes(schedule), daysOf(sheet));
}
