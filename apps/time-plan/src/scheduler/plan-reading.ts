import { addDays, type DayRange } from '@vandrel/core/day';
import { isMissing } from '@vandrel/framework/errors';
import { textBy } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { noneIfUnknown, type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { endOf, orUnknown, startOf } from '@vandrel/time/clock';
import { lastOrganizationLevel, transactions } from '@vandrel/time/codes';
import { placed, type UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { type DaysOff, daysOffOf, rangeOf, readAvailability } from '@vandrel/time/schedule-client';
import { shiftsOf } from '@vandrel/time/shift-entry';
import { measuredStep, type Step } from '@vandrel/time/step';
import { groupBy, keyBy, sortBy } from 'es-toolkit';
import type { WageEstimate } from './capacity';
import type {
  CapacityPlan,
  CapacityRow,
  Grouping,
  PeoplePlan,
  PlanHost,
  PlanQuery,
  PreferencesByUser,
  ScheduleGrouping,
} from './plan-records';
import type { Key } from './texts/en';

const textOf = textBy<Key>();

const loadPeople = 'Load [TimeApp AdminAdvancedSchedules]';

const named = ({ ID, Name = '' }: { ID: number; Name?: string }) => ({ ID, Name });
export const idsOf = (people: readonly ScheduleEmployee[]): UserId[] => people.map(({ UserID }) => UserID);
/** As some requests want it in place of `rangeOf`. */
export const between = ({ from, to }: DayRange) => ({ StartDate: startOf(from), EndDate: endOf(to) });
export const byOf = ({ ID, details }: Grouping) => ({ ScheduleByType: ID, ScheduleByDetailFilterIDs: details });
export const aroundOf = ({ from, to }: DayRange): DayRange => ({ from: addDays(from, -1), to: addDays(to, 1) });

/** By what needs can be grouped. Where the service doesn’t say: by the levels of the organization, whose names nobody knows. */
export async function readGroupings(account: TimeAccount): Promise<readonly ScheduleGrouping[]> {
  const found = await account.call('ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS', {}).catch(noneIfUnknown);
  if (found) return (found.ScheduleGroupings ?? []).map(({ ID, Name = '', Details = [] }) => ({ ID, Name, Details: Details.map(named) }));
  const details = await account.rows('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {});
  const units = details.filter(({ OrdinalPosition = Number.NaN }) => OrdinalPosition <= lastOrganizationLevel);
  const levels = Object.values(groupBy(sortBy(units, ['OrdinalPosition']), ({ LaborLevelID }) => LaborLevelID));
  return levels
    .filter(({ length }) => length > 1)
    .map((some) => ({
      ID: some[0]!.LaborLevelID,
      Name: textOf('vandrel.app.time.admin.scheduler.level', some[0]!.OrdinalPosition),
      Details: some.map(({ DetailID: ID, DetailName: Name }) => named({ ID, Name })),
    }));
}

/** `saved`: how many changes there have been until now. */
export async function readPeople(account: TimeAccount, query: PlanQuery, saved: number): Promise<PeoplePlan> {
  const { days, week, shown } = query;
  const people = idsOf(shown);
  // Nobody asked for would mean everybody.
  if (people.length === 0) {
    const nothing = {
      shifts: [],
      timeOff: [],
      isTimeOffWhole: true,
      availability: new Map(),
      conflicts: [],
      preferences: {},
      hours: new Map(),
    };
    return { query, saved, ...nothing };
  }
  const asked = { EmployeeUserIDList: people };
  const conflicting = { DateRangeStart: startOf(days.from), DateRangeEnd: endOf(days.to), SelectedUserIDs: people };
  const [shifts, daysOff, availability, info, preferences, planned] = await measuredStep(
    loadPeople,
    transactions.ADMIN_ADVSCHEDULE_PEOPLEGRID_LOAD,
    ['admin', 'AdminAdvancedSchedules'],
    (step) =>
      Promise.all([
        shiftsOf(account, people, aroundOf(days), true, step),
        readTimeOff(account, people, aroundOf(days), step),
        readAvailability(account, people, step).catch(Tracker.errors.log),
        account.call('ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS', conflicting).catch(Tracker.errors.log),
        readPreferences(account, people).catch(Tracker.errors.log),
        account.call('ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS', { ...rangeOf(week), ...asked }).catch(Tracker.errors.log),
      ]),
  );
  return {
    query,
    saved,
    shifts,
    ...daysOff,
    availability,
    conflicts: info && (info.ShiftConflictList ?? []),
    preferences,
    hours: planned && new Map((planned.ScheduledTimeList ?? []).map(({ UserID, Seconds }) => [UserID, orUnknown(Seconds)])),
  };
}

export const readTimeOff = (account: TimeAccount, people: readonly UserId[], days: DayRange, step?: Step): Promise<DaysOff> =>
  daysOffOf(account.call('GETTIMEOFFREQUESTS', { UserIDs: people, ...between(days) }, step));

export async function readPreferences(account: TimeAccount, people: readonly UserId[]): Promise<PreferencesByUser> {
  const asked = { UserIDs: people };
  const { WorkerPreferences = [] } = await account.call('ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES', asked);
  return keyBy(WorkerPreferences, ({ UserID }) => UserID);
}

/** Also of people on other pages. Where the service does not say, there may be some. */
export async function readDrafts(account: TimeAccount, { days, grouping, employeeList }: PlanQuery): Promise<boolean> {
  const people = idsOf(employeeList);
  if (!grouping && people.length === 0) return false;
  const asked = grouping
    ? account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES', { ...between(days), ...byOf(grouping) })
    : account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS', { ...rangeOf(days), UserIds: people });
  return (await asked.catch(Tracker.errors.log))?.HasDrafts ?? true;
}

export async function readCapacity(account: TimeAccount, query: PlanQuery): Promise<CapacityPlan> {
  // Nights reach into a day; in a week, each stands on the day on which it begins.
  const days = query.duration === 'DAY' ? aroundOf(query.days) : query.days;
  return { query, rows: await readRows(account, days, query.grouping!) };
}
export async function readRows(account: TimeAccount, days: DayRange, grouping: Grouping): Promise<CapacityRow[]> {
  const { CapacityRows = [] } = await account.call('GET_CAPACITY_SCHEDULE', { ...between(days), ...byOf(grouping) });
  return CapacityRows.map((row) => ({
    ...named(row),
    CapacityShifts: sortBy(
      placed(row.CapacityShifts).map((need) => ({ ...need, AssignedUserIDs: need.AssignedUserIDs ?? [], Note: need.Note ?? '' })),
      ['StartDateTime'],
    ),
  }));
}

export interface Wages {
  range: DayRange;
  /** None for those who may not see pay, or whose service knows none. */
  estimates: readonly WageEstimate[] | undefined;
}
/** `rows`: what groups need, of which those are paid who are assigned. */
export async function readWages(
  { account, access }: PlanHost,
  { week, days, shown, grouping }: PlanQuery,
  rows: readonly CapacityRow[] = [],
): Promise<Wages> {
  const assigned = rows.flatMap(({ CapacityShifts }) => CapacityShifts.flatMap((need) => need.AssignedUserIDs));
  const people = grouping ? [...new Set(assigned)] : idsOf(shown);
  const range = grouping ? days : week;
  if (!rightsIn(access).section('PAY_RATES').view) return { range, estimates: undefined };
  if (people.length === 0) return { range, estimates: [] };
  try {
    const { WageEstimates } = await account.call('ADMIN.SCHEDULE.GET_WAGE_ESTIMATES', { ...rangeOf(range), EmployeeUserIDList: people });
    return {
      range,
      estimates: WageEstimates?.flatMap(({ UserID, Day, Amount }) => (Day && Amount !== undefined ? { UserID, Day, Amount } : [])),
    };
  } catch (error) {
    if (!(error instanceof TimeRefusal) && !isMissing(error)) Tracker.errors.log(error);
    return { range, estimates: undefined };
  }
}
