import type { ListAnswer, Op, Seconds, WallClock, WithOptionalTimes } from '../records/records';

/** A part of a planned shift: work, a meal, or work in another unit. */
export interface ScheduleDetail {
  /** The id of the shift. All its parts have the same one. */
  ScheduleID: number;
  EventType?: number;
  PayTypeID: number;
  PayTypeName?: string;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  DurationSeconds?: Seconds;
  /**
   * The name of the unit. `LaborLevelHierarchyDisplayNames` has its whole path, from the top down.
   */
  LaborLevelDetailName?: string;
  LaborLevelHierarchyIDs?: number[];
  LaborLevelHierarchyDisplayNames?: string[];
  JobCostingID: number;
  JobCostingDisplayName?: string;
  LaborDistributionID: number;
  LaborDistributionDisplayName?: string;
  Notes?: string;
}

export interface ScheduleDetailOperations {
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': Op<
    { StartDate: WallClock; EndDate: WallClock; LoadLaborLevelHierarchyData: boolean },
    ListAnswer<WithOptionalTimes<ScheduleDetail>>
  >;
}
