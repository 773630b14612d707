import type { Listed, Op, Seconds, Single, TimePerson, Unplaced, WallClock } from '../records/records';
import type { ScheduleDetail } from './schedule-detail';

/** The first and the last day, or moment, of what is asked for. */
interface Range {
  StartDate: WallClock;
  EndDate: WallClock;
}

interface ApprovedTimeOff {
  TimeSlicePostID: number;
  ActualDateTimeIn?: WallClock;
  ActualDateTimeOut?: WallClock;
  PayTypeName?: string;
  /** One of `eventTypes`: so in all calendars. */
  EventType?: number;
}
interface RequestedTimeOff {
  TimeOffRequestDetailID: number;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  PayTypeName?: string;
  EventType?: number;
}
/** What speaks for or against work, beside the shifts. */
export interface EmployeeCalendar {
  TimeOffApprovals?: ApprovedTimeOff[];
  TimeOffRequests?: Unplaced<RequestedTimeOff>[];
  /** Nobody gets these days off. */
  BlackOutDates?: WallClock[];
  Holidays?: { Date?: WallClock; Name?: string }[];
}

/** A planned shift as a whole. */
export interface PlannedShift {
  ScheduleID: number;
  ScheduleDetailID: number;
  PayTypeID: number;
  EventType?: number;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  LaborLevelName?: string;
  /** Of the unit, such as "#0d6266"; it may have none. */
  ColorCode?: string;
}

/** A shift that somebody else works, or nobody yet. */
export interface ColleaguesShift extends Partial<TimePerson> {
  /** 0 for an open one. */
  ScheduleID: number;
  /** Of an open one. */
  AdvancedScheduleCapacityDetailID: number;
  IsOpenShift: boolean;
  /** It can be had from whoever works it. */
  IsPostedShift?: boolean;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DurationSeconds?: Seconds;
  LaborLevelDetailName?: string;
  Notes?: string;
}
/** Somebody who is off. Why is nobody’s business. */
export interface ColleagueOff extends TimePerson {
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DurationSeconds?: Seconds;
}

/** By the id of the schedule, or of the capacity detail for an open shift. */
interface AskedShift {
  ShiftID: number;
  IsOpenShift: boolean;
}

/** People's own shifts and days off, and what can be given to colleagues or had from them. */
export interface OwnScheduleOperations {
  'EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR': Op<Range, EmployeeCalendar>;
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': Op<Range, Listed<Unplaced<PlannedShift>>>;
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': Op<
    { Date: WallClock; IncludeTimeOffData: boolean; IncludeScheduleData: boolean },
    Listed<Unplaced<ScheduleDetail>>
  >;

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': Op<Range & { ScheduleIdList: readonly number[] }, Listed<{ ScheduleID: number }>>;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': Op<
    { ScheduleIdList: readonly number[]; EmployeeNote: string },
    Listed<{ ScheduleId: number; IsOperationSuccess: boolean; IsAutoApproved: boolean }>
  >;
  /** A success for each id, in their order. */
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': Op<
    { ScheduleIdList: readonly number[] },
    { Keys?: readonly number[]; Values?: boolean[] }
  >;

  /** Those that the person could take over. */
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS': Op<
    Range,
    Listed<Pick<ColleaguesShift, 'ScheduleID' | 'StartDateTime'> & { EventType?: number }>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS': Op<
    Range & { ScheduleIdList: readonly number[]; OpenShiftIdList: number[] },
    Listed<{ ScheduleID: number; AdvScheduleCapacityDetailID: number }>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES': Op<
    { ScheduleId: number; AdvancedScheduleCapacityDetailId: number },
    Single<number>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT': Op<AskedShift & { EmployeeNote: string }, Single<boolean>>;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': Op<AskedShift, Single<boolean>>;

  /** Of one day, page by page: the shifts that can be had come first. */
  'Employee.GetOtherEmployeeScheduleDetails': Op<{ Date: WallClock }, Listed<ColleaguesShift>>;
  'Employee.GetDayDetailsOfOthers': Op<{ Date: WallClock }, Listed<ColleagueOff>>;
}
