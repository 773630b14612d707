import type { Day } from '@vandrel/core/day';
import type { Envelope, Op, Seconds, UserId, UtcDateTime, WallClock, WithOptionalTimes } from '../records/records';
import type { ScheduledTimeOff } from '../time-off/time-off';
import type { ScheduleEmployee, ScheduleFilterRequest, ScheduleShift, ShiftConflict, ShiftIdentity } from './schedule';

/** By what needs can be grouped, and the groups that there are: units of one level, or user groups. */
export interface ScheduleGrouping {
  ID: number;
  Name?: string;
  Details?: { ID: number; Name?: string }[];
}

/** How many people a group needs from a start to an end. */
export interface CapacityShift {
  /** 0 for a new one. */
  CapacityDetailID: number;
  /** Nobody but those who plan knows of it as it is now. */
  IsDraft: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  TotalCapacity: number;
  /**
   * Who works in the group all through it, drafts included. Sent back, it says who shall: people whom its user may not see stay,
   * whether they are named or not.
   */
  AssignedUserIDs: UserId[];
  Note: string;
  /** The group. */
  ScheduleByItem: number;
}
/** A group, also one that needs nobody. */
interface CapacityRow {
  ID: number;
  Name?: string;
  CapacityShifts?: WithOptionalTimes<CapacityShift>[];
}

/** What speaks against a shift, and of which of its person’s limits it falls short. */
export interface PeopleShiftConflict extends ShiftConflict, ShiftIdentity {
  UserID: UserId;
  ScheduleStartDateTime?: WallClock;
  /** With it, its person works longer on the day than they should. */
  ExceedsMaxSchMinsInDay?: boolean;
  /** It begins too soon after another one, or ends too shortly before. */
  IsWithinSchMins?: boolean;
}

/** By day and by kind of time off. */
export interface TimeOffByDay extends Envelope {
  TimeOffRequests?: { PayTypeRequests?: { Requests?: WithOptionalTimes<ScheduledTimeOff>[] }[] }[];
}

/** From the first instant to the last. */
interface Range {
  StartDate: WallClock;
  EndDate: WallClock;
}
interface PeopleIn {
  RangeStartDate: WallClock;
  RangeEndDate: WallClock;
  EmployeeUserIDList: readonly UserId[];
}
/** Whose needs are meant. */
interface ScheduleBy {
  ScheduleByType: number;
  /** None for all groups of the type. */
  ScheduleByDetailFilterIDs: readonly number[];
}
interface Outcome extends Envelope {
  /** Why nothing was done. */
  Message?: string;
}

/**
 * What is planned ahead in drafts. An added or edited shift is a draft until it is published: one that was published before keeps its
 * `ScheduleID`, a new one has 0, and both have a `ScheduleDraftID`.
 */
export interface DraftOperations {
  'ADMIN.SCHEDULE.GET_EMPLOYEE_LIST': Op<
    ScheduleFilterRequest & {
      /** None for everybody. */
      SelectedUserGroupIDs?: number[];
      EffectiveDate?: WallClock;
    },
    { EmployeeList?: ScheduleEmployee[] }
  >;
  /** A draft stands in the place of the shift that it changes. */
  GET_WORKER_SCHEDULE_WITH_DRAFTS: Op<PeopleIn, { WorkerScheduleList?: WithOptionalTimes<ScheduleShift>[] }>;
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS': Op<PeopleIn, { ScheduledTimeList?: { UserID: UserId; Seconds?: Seconds }[] }>;
  /** Drafts included. */
  'ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS': Op<
    { DateRangeStart: WallClock; DateRangeEnd: WallClock; SelectedUserIDs: readonly UserId[] },
    { ShiftConflictList?: PeopleShiftConflict[] }
  >;
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS': Op<
    { RangeStartDate: WallClock; RangeEndDate: WallClock; UserIds: readonly UserId[] },
    { HasDrafts: boolean }
  >;
  /** Drafts included. */
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT': Op<
    { RangeStartDate: WallClock; RangeEndDate: WallClock; UserIds: readonly UserId[] },
    { ShiftCount?: number }
  >;
  GETTIMEOFFREQUESTS: Op<Range & { UserIDs: readonly UserId[] }, TimeOffByDay>;
  /** Days off of the coming weeks, the next first. */
  GETUPCOMINGTIMEOFFREQUESTS: Op<
    { Cursor?: string; PageSize?: number; DirectReportsOnly?: boolean },
    TimeOffByDay & {
      /** Where to go on. None where there is no more. */
      Cursor?: string;
    }
  >;
  /** Ours, and refused to those who may not see pay. Nothing for those who are paid a salary. */
  'ADMIN.SCHEDULE.GET_WAGE_ESTIMATES': Op<PeopleIn, { WageEstimates?: { UserID: UserId; Day?: Day; Amount?: number }[] }>;

  'ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT': Op<{ ScheduleId: number; ScheduleDraftId: number; UserID: UserId }, Envelope>;
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS': Op<Range & { UserIDs: readonly UserId[] }, Envelope>;
  'ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE': Op<
    { ScheduleId: number; ScheduleDraftId: number; CopyStartDate: UtcDateTime; EmployeeUserIDList: readonly UserId[] },
    Envelope
  >;
  'ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES': Op<
    { existingScheduleStartDate: UtcDateTime; numberOfDays: number; newCopyStartDate: UtcDateTime; filteredEmployees: UserId[] },
    Envelope
  >;
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES': Op<PeopleIn, Outcome>;
}

/** How many people are needed, and who they are. */
export interface CapacityOperations {
  /** Ours. */
  'ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS': Op<Record<string, never>, { ScheduleGroupings?: ScheduleGrouping[] }>;
  GET_CAPACITY_SCHEDULE: Op<Range & ScheduleBy, { CapacityRows?: CapacityRow[] }>;
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES': Op<Range & ScheduleBy, { HasDrafts: boolean }>;
  /** Whoever is newly assigned gets a draft of a shift. */
  UPSERT_CAPACITY_SHIFT: Op<
    { IsScheduleByLL: boolean; ScheduleByType: number; ScheduleByName: string; CapacityShift: CapacityShift },
    Envelope
  >;
  /** The shifts of those who are assigned stay. */
  'ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT': Op<{ CapacityDetailID: number; IsDraft: boolean }, Envelope>;
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS': Op<Range & ScheduleBy, Envelope>;
  'ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE': Op<
    { newCopyStartDate: UtcDateTime; idOfShiftToCopy: number; isDraft: boolean; copyEmployeeAssignments: boolean },
    Envelope
  >;
  COPY_CAPACITY_SCHEDULES: Op<
    ScheduleBy & { ExistingScheduleStartDate: Day; NumberOfDays: number; NewCopyStartDate: Day; CopyEmployeeAssignments: boolean },
    Outcome
  >;
  /** The needs, and the shifts of those who are assigned. */
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES': Op<Range & ScheduleBy, Outcome>;
}

/** Whether people know nothing of it yet, or of its last change. */
export const isDraft = ({ ScheduleDraftID }: ShiftIdentity): boolean => ScheduleDraftID > 0;
