import type { ListAnswer, Op, Seconds, TimePerson, ValueAnswer, WallClock, WithOptionalTimes } from '../records/records';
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
  TimeOffRequests?: WithOptionalTimes<RequestedTimeOff>[];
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
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': Op<Range, ListAnswer<WithOptionalTimes<PlannedShift>>>;
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': Op<
    { Date: WallClock; IncludeTimeOffData: boolean; IncludeScheduleData: boolean },
    ListAnswer<WithOptionalTimes<ScheduleDetail>>
  >;

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': Op<Range & { ScheduleIdList: readonly number[] }, ListAnswer<{ ScheduleID: number }>>;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': Op<
    { ScheduleIdList: readonly number[]; EmployeeNote: string },
    ListAnswer<{ ScheduleId: number; IsOperationSuccess: boolean; IsAutoApproved: boolean }>
  >;
  /** A success for each id, in their order. */
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': Op<
    { ScheduleIdList: readonly number[] },
    { Keys?: readonly number[]; Values?: boolean[] }
  >;

  /** Those that the person could take over. */
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS': Op<
    Range,
    ListAnswer<Pick<ColleaguesShift, 'ScheduleID' | 'StartDateTime'> & { EventType?: number }>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS': Op<
    Range & { ScheduleIdList: readonly number[]; OpenShiftIdList: number[] },
    ListAnswer<{ ScheduleID: number; AdvScheduleCapacityDetailID: number }>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES': Op<
    { ScheduleId: number; AdvancedScheduleCapacityDetailId: number },
    ValueAnswer<number>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT': Op<AskedShift & { EmployeeNote: string }, ValueAnswer<boolean>>;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': Op<AskedShift, ValueAnswer<boolean>>;

  /** Of one day, page by page: the shifts that can be had come first. */
  'Employee.GetOtherEmployeeScheduleDetails': Op<{ Date: WallClock }, ListAnswer<ColleaguesShift>>;
  'Employee.GetDayDetailsOfOthers': Op<{ Date: WallClock }, ListAnswer<ColleagueOff>>;
}
