import type { DayRange } from '@vandrel/core/day';
import type { TimeAccount } from '@vandrel/time/account';
import type { CapacityShift, PeopleShiftConflict } from '@vandrel/time/advanced';
import type { AccessTemplate, Seconds, TimePreference, UserId } from '@vandrel/time/records';
import type {
  ScheduleEmployee,
  ScheduleShift,
  WorkerSchedulePreferences,
} from '@vandrel/time/schedule';
import type { Availabilities, DaysOff } from '@vandrel/time/schedule-client';

export type DurationSelection = 'DAY' | 'WEEK';

/** The data that stays the same while the scheduler is open. */
export interface PlanHost {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** 0 is Sunday. */
  weekStartDay: number;
}

export interface PlanQuery {
  duration: DurationSelection;
  /** The shown day or week. */
  days: DayRange;
  /** The whole week. Hours and wages always cover it, even in the day view. */
  week: DayRange;
  /**
   * `employeeList` has all employees that match the filters and the search. `shownPeople` are those
   * on the current page.
   */
  employeeList: readonly ScheduleEmployee[];
  shownPeople: readonly ScheduleEmployee[];
  /** Shows the needs by group. If undefined, shows the shifts by employee. */
  grouping?: ChosenGrouping;
}
export interface ChosenGrouping extends Pick<ScheduleGrouping, 'ID' | 'Name'> {
  /** The ids of the shown groups. Empty if all groups are shown. */
  groupIds: readonly number[];
}

/**
 * The plan of the employees on the current page. Parts that couldn't be loaded are undefined, and
 * the shifts are still shown.
 */
export interface PeoplePlan extends DaysOff {
  query: PlanQuery;
  /** The number of changes that were saved when this was requested. */
  savedCountAtRequest: number;
  /** Includes the day before and after, to check the rest between shifts. */
  shifts: readonly ScheduleShift[];
  availability: Availabilities | undefined;
  conflicts: readonly PeopleShiftConflict[] | undefined;
  preferences: PreferencesByUser | undefined;
  /** The planned hours in the week, including drafts. */
  hours: ReadonlyMap<UserId, Seconds> | undefined;
}
/** A group with its needs. The list can be empty. */
export interface CapacityRow {
  ID: number;
  Name: string;
  CapacityShifts: CapacityShift[];
}
/** A way to group needs, with its groups. */
export interface ScheduleGrouping {
  ID: number;
  Name: string;
  Details: { ID: number; Name: string }[];
}
export interface CapacityPlan {
  query: PlanQuery;
  rows: readonly CapacityRow[];
}
export type PreferencesByUser = Readonly<Record<UserId, WorkerSchedulePreferences>>;
