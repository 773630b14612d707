import type { Day } from '@vandrel/core/day';
import type {
  Envelope,
  Op,
  Seconds,
  UserId,
  UtcDateTime,
  WallClock,
  WithOptionalTimes,
} from '../records/records';
import type { ScheduledTimeOff } from '../time-off/time-off';
import type {
  ScheduleEmployee,
  ScheduleFilterRequest,
  ScheduleShift,
  ShiftConflict,
  ShiftIdentity,
} from './schedule';

/** A way to group the planned shifts, and its groups: the units of one level, or user groups. */
export interface ScheduleGrouping {
  ID: number;
  Name?: string;
  Details?: { ID: number; Name?: string }[];
}

/** How many people a group needs during a period of the day. */
export interface CapacityShift {
  /** 0 for a new one. */
  CapacityDetailID: number;
  /** True if it isn't published, so that only planners see its current version. */
  IsDraft: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  TotalCapacity: number;
  /**
   * The people who work in this group for the whole time, including drafts. In a request, it sets
   * who will work. People whom the user may not see stay assigned, even if they aren't listed.
   */
  AssignedUserIDs: UserId[];
  Note: string;
  /** The id of the group. */
  ScheduleByItem: number;
}
/** A group. It is also returned if it needs nobody. */
interface CapacityRow {
  ID: number;
  Name?: string;
  CapacityShifts?: WithOptionalTimes<CapacityShift>[];
}

export interface PeopleShiftConflict extends ShiftConflict, ShiftIdentity {
  UserID: UserId;
  ScheduleStartDateTime?: WallClock;
  ExceedsMaxSchMinsInDay?: boolean;
  /** True if the rest before or after the shift is too short. */
  IsWithinSchMins?: boolean;
}

export interface TimeOffByDay extends Envelope {
  TimeOffRequests?: { PayTypeRequests?: { Requests?: WithOptionalTimes<ScheduledTimeOff>[] }[] }[];
}

/** The first and the last instant of the range. */
interface Range {
  StartDate: WallClock;
  EndDate: WallClock;
}
interface PeopleIn {
  RangeStartDate: WallClock;
  RangeEndDate: WallClock;
  EmployeeUserIDList: readonly UserId[];
}
/** The groups that the request is about. */
interface ScheduleBy {
  ScheduleByType: number;
  /** If empty, all groups of the type. */
  ScheduleByDetailFilterIDs: readonly number[];
}
interface Outcome extends Envelope {
  /** Why nothing was done. */
  Message?: string;
}

/**
 * Operations on drafts. An added or changed shift is a draft until it is published, and has a
 * `ScheduleDraftID`. If it was published before, it keeps its `ScheduleID`. A new shift has a
 * `ScheduleID` of 0.
 */
export interface DraftOperations {
  'ADMIN.SCHEDULE.GET_EMPLOYEE_LIST': Op<
    ScheduleFilterRequest & {
      /** If empty, everybody. */
      SelectedUserGroupIDs?: number[];
      EffectiveDate?: WallClock;
    },
    { EmployeeList?: ScheduleEmployee[] }
  >;
  /** The list contains the draft of a changed shift instead of its published version. */
  GET_WORKER_SCHEDULE_WITH_DRAFTS: Op<
    PeopleIn,
    { WorkerScheduleList?: WithOptionalTimes<ScheduleShift>[] }
  >;
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS': Op<
    PeopleIn,
    { ScheduledTimeList?: { UserID: UserId; Seconds?: Seconds }[] }
  >;
  /** Includes the conflicts of drafts. */
  'ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS': Op<
    { DateRangeStart: WallClock; DateRangeEnd: WallClock; SelectedUserIDs: readonly UserId[] },
    { ShiftConflictList?: PeopleShiftConflict[] }
  >;
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS': Op<
    { RangeStartDate: WallClock; RangeEndDate: WallClock; UserIds: readonly UserId[] },
    { HasDrafts: boolean }
  >;
  /** Includes drafts. */
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT': Op<
    { RangeStartDate: WallClock; RangeEndDate: WallClock; UserIds: readonly UserId[] },
    { ShiftCount?: number }
  >;
  GETTIMEOFFREQUESTS: Op<Range & { UserIDs: readonly UserId[] }, TimeOffByDay>;
  GETUPCOMINGTIMEOFFREQUESTS: Op<
    { Cursor?: string; PageSize?: number; DirectReportsOnly?: boolean },
    TimeOffByDay & {
      /** Sent to get the next page. Missing on the last page. */
      Cursor?: string;
    }
  >;
  /**
   * Returns what the planned shifts cost. Refused if the user may not see pay. Contains nothing for
   * employees with a salary. Only the sandbox has this operation.
   */
  'ADMIN.SCHEDULE.GET_WAGE_ESTIMATES': Op<
    PeopleIn,
    { WageEstimates?: { UserID: UserId; Day?: Day; Amount?: number }[] }
  >;

  'ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT': Op<
    { ScheduleId: number; ScheduleDraftId: number; UserID: UserId },
    Envelope
  >;
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS': Op<
    Range & { UserIDs: readonly UserId[] },
    Envelope
  >;
  'ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE': Op<
    {
      ScheduleId: number;
      ScheduleDraftId: number;
      CopyStartDate: UtcDateTime;
      EmployeeUserIDList: readonly UserId[];
    },
    Envelope
  >;
  'ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES': Op<
    {
      existingScheduleStartDate: UtcDateTime;
      numberOfDays: number;
      newCopyStartDate: UtcDateTime;
      filteredEmployees: UserId[];
    },
    Envelope
  >;
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES': Op<PeopleIn, Outcome>;
}

/** Operations on how many people are needed, and who is assigned. */
export interface CapacityOperations {
  /** Only the sandbox has this operation. */
  'ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS': Op<
    Record<string, never>,
    { ScheduleGroupings?: ScheduleGrouping[] }
  >;
  GET_CAPACITY_SCHEDULE: Op<Range & ScheduleBy, { CapacityRows?: CapacityRow[] }>;
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES': Op<
    Range & ScheduleBy,
    { HasDrafts: boolean }
  >;
  /** Each newly assigned person gets a draft of a shift. */
  UPSERT_CAPACITY_SHIFT: Op<
    {
      IsScheduleByLL: boolean;
      ScheduleByType: number;
      ScheduleByName: string;
      CapacityShift: CapacityShift;
    },
    Envelope
  >;
  /** The shifts of the assigned people aren't deleted. */
  'ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT': Op<
    { CapacityDetailID: number; IsDraft: boolean },
    Envelope
  >;
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS': Op<Range & ScheduleBy, Envelope>;
  'ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE': Op<
    {
      newCopyStartDate: UtcDateTime;
      idOfShiftToCopy: number;
      isDraft: boolean;
      copyEmployeeAssignments: boolean;
    },
    Envelope
  >;
  COPY_CAPACITY_SCHEDULES: Op<
    ScheduleBy & {
      ExistingScheduleStartDate: Day;
      NumberOfDays: number;
      NewCopyStartDate: Day;
      CopyEmployeeAssignments: boolean;
    },
    Outcome
  >;
  /** Publishes the needs, and the shifts of the assigned people. */
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES': Op<Range & ScheduleBy, Outcome>;
}

/** True for a new shift or a change that isn't published, so that employees don't see it yet. */
export const isDraft = ({ ScheduleDraftID }: ShiftIdentity): boolean => ScheduleDraftID > 0;
