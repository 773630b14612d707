import type { DayRange } from '@vandrel/core/day';
import type { TimeAccount } from '@vandrel/time/account';
import type { CapacityShift, PeopleShiftConflict } from '@vandrel/time/advanced';
import type { AccessTemplate, Seconds, TimePreference, UserId } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift, WorkerSchedulePreferences } from '@vandrel/time/schedule';
import type { Availabilities, DaysOff } from '@vandrel/time/schedule-client';

/** How much is shown. */
export type DurationSelection = 'DAY' | 'WEEK';

/** What the scheduler stands on, which stays while it is open. */
export interface PlanHost {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** 0 is Sunday. */
  weekStartDay: number;
}

/** What is looked at. */
export interface PlanQuery {
  duration: DurationSelection;
  /** A day, or a week. */
  days: DayRange;
  /** For hours and wages, also while a day is shown. */
  week: DayRange;
  /** Everybody whom filters and search let through, and those of them who are on the page. */
  employeeList: readonly ScheduleEmployee[];
  shownPeople: readonly ScheduleEmployee[];
  /** By groups and what they need; left out, by people. */
  grouping?: ChosenGrouping;
}
export interface ChosenGrouping extends Pick<ScheduleGrouping, 'ID' | 'Name'> {
  /** Ids of the groups that are shown; none for all of them. */
  groupIds: readonly number[];
}

/** What is planned for the people of the page. Whatever could not be read is left out: the shifts are there all the same. */
export interface PeoplePlan extends DaysOff {
  query: PlanQuery;
  /** How many changes had been saved when it was asked for. */
  saved: number;
  /** With those of the day before and after: whoever works late wants to rest. */
  shifts: readonly ScheduleShift[];
  availability: Availabilities | undefined;
  conflicts: readonly PeopleShiftConflict[] | undefined;
  preferences: PreferencesByUser | undefined;
  /** Planned in the week, drafts included. */
  hours: ReadonlyMap<UserId, Seconds> | undefined;
}
/** A group, also one that needs nobody. */
export interface CapacityRow {
  ID: number;
  Name: string;
  CapacityShifts: CapacityShift[];
}
/** By what needs can be grouped, and the groups that there are. */
export interface ScheduleGrouping {
  ID: number;
  Name: string;
  Details: { ID: number; Name: string }[];
}
/** What is needed of the groups. */
export interface CapacityPlan {
  query: PlanQuery;
  rows: readonly CapacityRow[];
}
export type PreferencesByUser = Readonly<Record<UserId, WorkerSchedulePreferences>>;
