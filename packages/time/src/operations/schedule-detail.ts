import type { ListAnswer, Op, Seconds, WallClock, WithOptionalTimes } from '../records/records';

/** A stretch of a planned shift: work, its meal, or work elsewhere. */
export interface ScheduleDetail {
  /** Of the shift: its stretches have it in common. */
  ScheduleID: number;
  /** One of `eventTypes`. */
  EventType?: number;
  /** One of `payTypes`. */
  PayTypeID: number;
  PayTypeName?: string;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  DurationSeconds?: Seconds;
  /** The unit of the organization, and the way down to it from the top. */
  LaborLevelDetailName?: string;
  LaborLevelHierarchyIDs?: number[];
  LaborLevelHierarchyDisplayNames?: string[];
  JobCostingID: number;
  JobCostingDisplayName?: string;
  LaborDistributionID: number;
  LaborDistributionDisplayName?: string;
  Notes?: string;
}

/** When somebody is planned to work. */
export interface ScheduleDetailOperations {
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': Op<
    { StartDate: WallClock; EndDate: WallClock; LoadLaborLevelHierarchyData: boolean },
    ListAnswer<WithOptionalTimes<ScheduleDetail>>
  >;
}
