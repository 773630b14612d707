import { addDays, type DayRange } from '@vandrel/core/day';
import { isMissing } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { type TimeAccount, TimeRefusal, undefinedIfMissing } from '@vandrel/time/account';
import { dayEndWallClock, dayStartWallClock, orNaN } from '@vandrel/time/clock';
import { lastOrganizationLevel, measuredTransactions } from '@vandrel/time/codes';
import { rowsWithTimes, type UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import {
  awaitDaysOff,
  type DaysOff,
  rangeParamsOf,
  readAvailability,
} from '@vandrel/time/schedule-client';
import { readShifts } from '@vandrel/time/shift-entry';
import { type MeasuredStep, measureStep } from '@vandrel/time/step';
import { groupBy, keyBy, sortBy } from 'es-toolkit';
import type { WageEstimate } from './capacity';
import type {
  CapacityPlan,
  CapacityRow,
  ChosenGrouping,
  PeoplePlan,
  PlanHost,
  PlanQuery,
  PreferencesByUser,
  ScheduleGrouping,
} from './plan-records';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const loadPeople = 'Load [TimeApp AdminAdvancedSchedules]';

const named = ({ ID, Name = '' }: { ID: number; Name?: string }) => ({ ID, Name });
export const idsOf = (people: readonly ScheduleEmployee[]): UserId[] =>
  people.map(({ UserID }) => UserID);
/** Some requests need the days in this form instead of `rangeParamsOf`. */
export const dateParamsOf = ({ from, to }: DayRange) => ({
  StartDate: dayStartWallClock(from),
  EndDate: dayEndWallClock(to),
});
export const groupingParamsOf = ({ ID, groupIds }: ChosenGrouping) => ({
  ScheduleByType: ID,
  ScheduleByDetailFilterIDs: groupIds,
});
export const withNeighborDays = ({ from, to }: DayRange): DayRange => ({
  from: addDays(from, -1),
  to: addDays(to, 1),
});

/**
 * Loads how needs can be grouped. If the service doesn't support this, returns the levels of the
 * organization without names.
 */
export async function readGroupings(account: TimeAccount): Promise<readonly ScheduleGrouping[]> {
  const found = await account
    .call('ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS', {})
    .catch(undefinedIfMissing);
  if (found)
    return (found.ScheduleGroupings ?? []).map(({ ID, Name = '', Details = [] }) => ({
      ID,
      Name,
      Details: Details.map(named),
    }));
  const details = await account.rows(
    'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL',
    {},
  );
  const units = details.filter(
    ({ OrdinalPosition = Number.NaN }) => OrdinalPosition <= lastOrganizationLevel,
  );
  const unitsByLevel = groupBy(
    sortBy(units, ['OrdinalPosition']),
    ({ LaborLevelID }) => LaborLevelID,
  );
  const levels = Object.values(unitsByLevel).filter(({ length }) => length > 1);
  return levels.map((unitsOfLevel) => {
    const { LaborLevelID, OrdinalPosition } = unitsOfLevel[0]!;
    return {
      ID: LaborLevelID,
      Name: textOf('vandrel.app.time.admin.scheduler.level', OrdinalPosition),
      Details: unitsOfLevel.map(({ DetailID: ID, DetailName: Name }) => named({ ID, Name })),
    };
  });
}

/** `savedCountAtRequest` is the number of changes that were saved so far. */
export async function readPeoplePlan(
  account: TimeAccount,
  query: PlanQuery,
  savedCountAtRequest: number,
): Promise<PeoplePlan> {
  const { days, week, shownPeople } = query;
  const userIds = idsOf(shownPeople);
  // The service treats an empty list as all employees.
  if (userIds.length === 0) {
    const nothing = {
      shifts: [],
      timeOff: [],
      isTimeOffComplete: true,
      availability: new Map(),
      conflicts: [],
      preferences: {},
      hours: new Map(),
    };
    return { query, savedCountAtRequest, ...nothing };
  }
  const [shifts, daysOff, availability, info, preferences, scheduledTime] = await measureStep(
    loadPeople,
    measuredTransactions.ADMIN_ADVSCHEDULE_PEOPLEGRID_LOAD,
    ['admin', 'AdminAdvancedSchedules'],
    (step) =>
      Promise.all([
        readShifts(account, userIds, withNeighborDays(days), { withDrafts: true, step }),
        readTimeOff(account, userIds, withNeighborDays(days), step),
        readAvailability(account, userIds, step).catch(Tracker.errors.log),
        account
          .call('ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS', {
            DateRangeStart: dayStartWallClock(days.from),
            DateRangeEnd: dayEndWallClock(days.to),
            SelectedUserIDs: userIds,
          })
          .catch(Tracker.errors.log),
        readPreferences(account, userIds).catch(Tracker.errors.log),
        account
          .call('ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS', {
            ...rangeParamsOf(week),
            EmployeeUserIDList: userIds,
          })
          .catch(Tracker.errors.log),
      ]),
  );
  const hours = scheduledTime?.ScheduledTimeList?.map(
    ({ UserID, Seconds }) => [UserID, orNaN(Seconds)] as const,
  );
  return {
    query,
    savedCountAtRequest,
    shifts,
    ...daysOff,
    availability,
    conflicts: info && (info.ShiftConflictList ?? []),
    preferences,
    hours: scheduledTime && new Map(hours),
  };
}

export const readTimeOff = (
  account: TimeAccount,
  people: readonly UserId[],
  days: DayRange,
  step?: MeasuredStep,
): Promise<DaysOff> =>
  awaitDaysOff(
    account.call('GETTIMEOFFREQUESTS', { UserIDs: people, ...dateParamsOf(days) }, step),
  );

export async function readPreferences(
  account: TimeAccount,
  people: readonly UserId[],
): Promise<PreferencesByUser> {
  const { WorkerPreferences = [] } = await account.call(
    'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES',
    { UserIDs: people },
  );
  return keyBy(WorkerPreferences, ({ UserID }) => UserID);
}

/**
 * Returns whether there are drafts, also for employees on other pages. True if the service doesn't
 * say.
 */
export async function readHasDrafts(
  account: TimeAccount,
  { days, grouping, employeeList }: PlanQuery,
): Promise<boolean> {
  const userIds = idsOf(employeeList);
  if (!grouping && userIds.length === 0) return false;
  const request = grouping
    ? account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES', {
        ...dateParamsOf(days),
        ...groupingParamsOf(grouping),
      })
    : account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS', {
        ...rangeParamsOf(days),
        UserIds: userIds,
      });
  const answer = await request.catch(Tracker.errors.log);
  return answer?.HasDrafts ?? true;
}

export async function readCapacity(account: TimeAccount, query: PlanQuery): Promise<CapacityPlan> {
  // The day view includes neighboring days because of night shifts. In the week view, each need
  // appears on the day on which it begins.
  const days = query.duration === 'DAY' ? withNeighborDays(query.days) : query.days;
  const rows = await readRows(account, days, query.grouping!);
  return { query, rows };
}
export async function readRows(
  account: TimeAccount,
  days: DayRange,
  grouping: ChosenGrouping,
): Promise<CapacityRow[]> {
  const { CapacityRows = [] } = await account.call('GET_CAPACITY_SCHEDULE', {
    ...dateParamsOf(days),
    ...groupingParamsOf(grouping),
  });
  return CapacityRows.map((row) => {
    const needs = rowsWithTimes(row.CapacityShifts).map((need) => ({
      ...need,
      AssignedUserIDs: need.AssignedUserIDs ?? [],
      Note: need.Note ?? '',
    }));
    return { ...named(row), CapacityShifts: sortBy(needs, ['StartDateTime']) };
  });
}

export interface Wages {
  range: DayRange;
  /** Undefined if the user can't see wages, or if the service doesn't estimate them. */
  estimates: readonly WageEstimate[] | undefined;
}
/** `rows` are the needs of the groups. Their assigned employees are included in the wages. */
export async function readWages(
  { account, access }: PlanHost,
  { week, days, shownPeople, grouping }: PlanQuery,
  rows: readonly CapacityRow[] = [],
): Promise<Wages> {
  const assignedUserIds = rows.flatMap(({ CapacityShifts }) =>
    CapacityShifts.flatMap((need) => need.AssignedUserIDs),
  );
  const userIds = grouping ? [...new Set(assignedUserIds)] : idsOf(shownPeople);
  const range = grouping ? days : week;
  if (!rightsIn(access).section('PAY_RATES').view) return { range, estimates: undefined };
  if (userIds.length === 0) return { range, estimates: [] };
  try {
    const { WageEstimates } = await account.call('ADMIN.SCHEDULE.GET_WAGE_ESTIMATES', {
      ...rangeParamsOf(range),
      EmployeeUserIDList: userIds,
    });
    return {
      range,
      estimates: WageEstimates?.flatMap(({ UserID, Day, Amount }) =>
        Day && Amount !== undefined ? { UserID, Day, Amount } : [],
      ),
    };
  } catch (error) {
    if (!(error instanceof TimeRefusal) && !isMissing(error)) Tracker.errors.log(error);
    return { range, estimates: undefined };
  }
}
