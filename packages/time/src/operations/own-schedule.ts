import type {
  ListAnswer,
  Op,
  Seconds,
  TimePerson,
  ValueAnswer,
  WallClock,
  WithOptionalTimes,
} from '../records/records';
import type { ScheduleDetail } from './schedule-detail';

/** The first and the last day or time of the range. */
interface Range {
  StartDate: WallClock;
  EndDate: WallClock;
}

interface ApprovedTimeOff {
  TimeSlicePostID: number;
  ActualDateTimeIn?: WallClock;
  ActualDateTimeOut?: WallClock;
  PayTypeName?: string;
  /** One of `eventTypes`, as in all calendars. */
  EventType?: number;
}
interface RequestedTimeOff {
  TimeOffRequestDetailID: number;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  PayTypeName?: string;
  EventType?: number;
}
/** The user's calendar besides their shifts: time off, blackout days and holidays. */
export interface EmployeeCalendar {
  TimeOffApprovals?: ApprovedTimeOff[];
  TimeOffRequests?: WithOptionalTimes<RequestedTimeOff>[];
  /** Days on which nobody can take time off. */
  BlackOutDates?: WallClock[];
  Holidays?: { Date?: WallClock; Name?: string }[];
}

export interface PlannedShift {
  ScheduleID: number;
  ScheduleDetailID: number;
  PayTypeID: number;
  EventType?: number;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  LaborLevelName?: string;
  /** The color of the unit, such as "#0d6266". Missing if it has none. */
  ColorCode?: string;
}

/** A colleague's shift, or an open shift that nobody has yet. */
export interface ColleaguesShift extends Partial<TimePerson> {
  /** 0 for an open shift. */
  ScheduleID: number;
  /** Only for an open shift. */
  AdvancedScheduleCapacityDetailID: number;
  IsOpenShift: boolean;
  /** True if the colleague offers this shift to others. */
  IsPostedShift?: boolean;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DurationSeconds?: Seconds;
  LaborLevelDetailName?: string;
  Notes?: string;
}
/** A colleague who is off. The reason is private, so the service doesn't send it. */
export interface ColleagueOff extends TimePerson {
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DurationSeconds?: Seconds;
}

/** The id of the schedule. For an open shift, it is the id of the capacity detail. */
interface AskedShift {
  ShiftID: number;
  IsOpenShift: boolean;
}

/** Operations on the user's own shifts and days off, and on shifts that colleagues swap. */
export interface OwnScheduleOperations {
  'EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR': Op<Range, EmployeeCalendar>;
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': Op<Range, ListAnswer<WithOptionalTimes<PlannedShift>>>;
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': Op<
    { Date: WallClock; IncludeTimeOffData: boolean; IncludeScheduleData: boolean },
    ListAnswer<WithOptionalTimes<ScheduleDetail>>
  >;

  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': Op<
    Range & { ScheduleIdList: readonly number[] },
    ListAnswer<{ ScheduleID: number }>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': Op<
    { ScheduleIdList: readonly number[]; EmployeeNote: string },
    ListAnswer<{ ScheduleId: number; IsOperationSuccess: boolean; IsAutoApproved: boolean }>
  >;
  /** Returns whether each of these ids was cancelled, in the same order. */
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': Op<
    { ScheduleIdList: readonly number[] },
    { Keys?: readonly number[]; Values?: boolean[] }
  >;

  /** Returns the shifts that the user could take over. */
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
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT': Op<
    AskedShift & { EmployeeNote: string },
    ValueAnswer<boolean>
  >;
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': Op<AskedShift, ValueAnswer<boolean>>;

  /**
   * Returns the colleagues' shifts of one day, page by page. Shifts that the user can take over
   * come first.
   */
  'Employee.GetOtherEmployeeScheduleDetails': Op<{ Date: WallClock }, ListAnswer<ColleaguesShift>>;
  'Employee.GetDayDetailsOfOthers': Op<{ Date: WallClock }, ListAnswer<ColleagueOff>>;
}
