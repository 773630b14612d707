import type { AvailabilityEntry } from '../availability/availability';
import type { EmploymentStatus } from '../codes/codes';
import type {
  Envelope,
  HierarchyEntry,
  LaborLevelDetail,
  ListAnswer,
  Op,
  Seconds,
  TimePerson,
  UserId,
  WallClock,
  WithOptional,
  WithOptionalTimes,
} from '../records/records';
import type { ScheduledTimeOff } from '../time-off/time-off';

/** The service's value for a date that isn't set. */
export const unsetDate: WallClock = '1900-01-01T00:00:00';

// ---- shifts

/** Identifies a shift. Both ids are needed. The draft id of a published shift is 0. */
export interface ShiftIdentity {
  ScheduleID: number;
  ScheduleDraftID: number;
}
/** The units that planned work is booked on. 0 means the employee's usual one. */
interface BookedOn {
  LLDetailID: number;
  JCDetailID: number;
  LDDetailID: number;
}
/**
 * A meal, a break or a transfer within a shift, depending on `PayTypeID`. A transfer has the same
 * start and end. The work that follows it lasts until the next transfer.
 */
export interface ShiftSegment extends BookedOn {
  ScheduleDetailID: number;
  ScheduleDetailDraftID: number;
  PayTypeID: number;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
}
export interface ScheduleShift extends ShiftIdentity, BookedOn {
  UserID: UserId;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  /** The real length of the shift, even in a night in which the clocks change. */
  ShiftSeconds?: Seconds;
  UnpaidSeconds?: Seconds;
  PayTypeID: number;
  /** Has the format "_0D6266". */
  ColorCode?: string;
  /** A note from the planner to the employee. */
  Note?: string;
  UserHasBeenNotified: boolean;
  /**
   * The id of the chosen unit. If none was chosen, the name next to it is that of the employee's
   * usual unit.
   */
  DeepestAssignedLLDetailID: number;
  LLDetailDisplayName?: string;
  WorkerScheduleDetailList?: WithOptionalTimes<ShiftSegment>[];
}

export interface ScheduleEmployee extends TimePerson {
  /** Missing unless the request asks for it. */
  HomeOrgDisplayName?: string;
}
interface WorkerAvailability {
  UserId: UserId;
  EmployeeAvailability?: AvailabilityEntry[];
}
export interface ShiftConflict extends Pick<ShiftIdentity, 'ScheduleID'> {
  UserFirstName?: string;
  /** The employee of the shift, for callers that don't have the shift itself. */
  UserID?: UserId;
  ScheduleStartDateTime?: WallClock;
  ConflictingSchedules?: { StartDateTime?: WallClock; EndDateTime?: WallClock }[];
  /** Meals that are outside the shift or overlap. `ConflictingBreakDetails` are breaks. */
  ConflictingMealDetails?: ShiftSegment[];
  ConflictingBreakDetails?: ShiftSegment[];
  ConflictingTimeOffRequests?: { PayTypeName?: string }[];
}

/**
 * A rule for meals or breaks. It applies during the given dates, or always if it has none. If
 * several rules apply, the first one counts.
 */
interface Policy {
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
}
export interface MealPolicy extends Policy {
  /**
   * The time after the start of the shift from which a meal can begin. If missing or 0, there is no
   * limit.
   */
  LunchAvailableAfterSecs?: Seconds;
  IsLunchPaid: boolean;
  /** The paid part of a meal. The rest is unpaid. */
  MaxPaidLunchSecs?: Seconds;
  /** The usual length of a meal. */
  LunchLengthSecs?: Seconds;
}
export interface BreakPolicy extends Policy {
  BreakAvailableAfterSecs?: Seconds;
  IsBreakPaid: boolean;
  MaxPaidBreakSecs?: Seconds;
  BreakLengthSecs?: Seconds;
}
/** The rules for planning an employee's shifts. */
export interface WorkerSchedulePreferences {
  UserID: UserId;
  /** True if `MaxSchMinsInDayValue` limits the hours per day. A value of 0 means no limit. */
  IsAllowMaxSchMinsInDay?: boolean;
  MaxSchMinsInDayValue?: number;
  /**
   * True if `SchWithInMinsValue` sets the shortest rest between two shifts. A value of 0 means no
   * limit.
   */
  IsAllowSchWithInMins?: boolean;
  SchWithInMinsValue?: number;
  WorkerMealPolicies?: MealPolicy[];
  WorkerBreakPolicies?: BreakPolicy[];
}

// ---- changes

/** The chosen units. 0 means the employee's usual one. */
export interface SelectedLevels {
  SelectedLLDetailID: number;
  SelectedJCDetailID: number;
  SelectedLDDetailID: number;
}
interface SegmentChange extends SelectedLevels {
  /** This id and the next two are 0 for a new segment. */
  ID: number;
  ScheduleDetailID: number;
  ScheduleDetailDraftID: number;
  IsDeleted: boolean;
}
export interface MealOrBreakChange extends SegmentChange {
  IsBreak: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  /** If true, the meal is booked on the units given here, not on those of the shift. */
  OverrideLaborLevel: boolean;
}
export interface TransferChange extends SegmentChange {
  TransferStartTime: WallClock;
}
/**
 * The editable members of a shift. Saved meals, breaks and transfers that aren't included stay
 * unchanged.
 */
interface ShiftFields extends SelectedLevels {
  EmployeeUserId: UserId;
  MealsOrBreaks: MealOrBreakChange[];
  Transfers: TransferChange[];
  Note: string;
  /**
   * If true, the shift is published at once, and replaces its own draft. Otherwise, it becomes a
   * draft. Only the sandbox has this member.
   */
  IsPublished?: boolean;
}
/** The new ids of the changed shift. */
type Changed = Envelope & Partial<ShiftIdentity>;

/** Filters employees by what is planned on the shown day or week. */
type ScheduleData = 'scheduled' | 'unscheduled' | 'timeOff';
export type ScheduleView = 'DAY_VIEW' | 'WEEK_VIEW' | 'MOBILE_VIEW';
export interface ScheduleFilterRequest {
  /** -1 means employees without a template. */
  SelectedTemplateIDs: number[];
  /** If empty, employees with any status. */
  SelectedEmploymentStatuses: EmploymentStatus[];
  SelectedOrganizationIDs: number[];
  SelectedCheckBoxItems?: {
    scheduleView: ScheduleView;
    selectedDate: WallClock;
    checkBoxItems: readonly ScheduleData[];
  };
  /** 0 means none. */
  SelectedCustomFilter?: number;
}
/** Some employees, and the first and last instant of the range. */
interface People {
  RangeStartDate: WallClock;
  RangeEndDate: WallClock;
  EmployeeUserIDList: readonly UserId[];
}
interface WorkerOn {
  ApplyToDate: WallClock;
  UserId: UserId;
}

export interface ScheduleOperations {
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST': Op<
    ScheduleFilterRequest & { ReturnHomeOrgs?: boolean },
    { EmployeeList?: ScheduleEmployee[] }
  >;
  /** Returns the shifts that begin in the range, or go on into it. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE': Op<
    People,
    { WorkerScheduleList?: WithOptionalTimes<ScheduleShift>[] }
  >;
  /** Returns the paid time of the shifts that begin in the range. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME': Op<
    People,
    { ScheduledTimeList?: { UserID: UserId; Seconds?: Seconds }[] }
  >;
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO': Op<
    { DateRangeStart: WallClock; DateRangeEnd: WallClock; SelectedUserIDs: readonly UserId[] },
    { ShiftConflictList?: ShiftConflict[]; HasPendingNotifications: boolean }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS': Op<
    { userIDs: readonly UserId[]; startDate: WallClock; endDate: WallClock },
    Envelope & {
      TimeOffRequests?: {
        PayTypeRequests?: { Requests?: WithOptionalTimes<ScheduledTimeOff>[] }[];
      }[];
    }
  >;
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY': Op<
    { UserIds: readonly UserId[] },
    { WorkerEmployeeAvailabilities?: WorkerAvailability[] }
  >;
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES': Op<
    { UserIDs: readonly UserId[] },
    { WorkerPreferences?: WorkerSchedulePreferences[] }
  >;
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': Op<
    WorkerOn,
    ListAnswer<LaborLevelDetail>
  >;
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': Op<WorkerOn, ListAnswer<HierarchyEntry>>;

  'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT': Op<
    ShiftFields & { ShiftStartDateTime: WallClock; ShiftEndDateTime: WallClock },
    Changed
  >;
  'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT': Op<
    ShiftFields &
      ShiftIdentity & { NewShiftStart: WallClock; NewShiftEnd: WallClock; OrgIsModified: boolean },
    Changed
  >;
  /**
   * Moves a shift, changes its length, or gives it to another employee. The response may contain a
   * new id.
   */
  'ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT': Op<
    { ScheduleId: number; UserId: UserId; NewShiftStart: WallClock; NewShiftEnd: WallClock },
    Envelope & { ScheduleID: number }
  >;
  'ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT': Op<
    { userId: UserId; scheduleId: number; startDateTime: WallClock; endDateTime: WallClock },
    Envelope
  >;
  /**
   * Copies a shift to other employees, or to other days of the same one. For the same one,
   * `DestinationUserIDs` is empty. If a unit isn't available any more, the response has the day on
   * which it ends.
   */
  'ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT': Op<
    { ScheduleId: number; DestinationUserIDs: readonly UserId[]; DestinationDates: WallClock[] },
    Envelope & { LaborLevelEndDate?: WallClock }
  >;
  /** Only employees whose shifts have changed get a notification. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS': Op<People, Envelope>;
}

// ---- templates

/** A set of shifts that repeats after a number of days. */
export interface ScheduleTemplate {
  ScheduleTempID: number;
  ScheduleTempName?: string;
  NoOfDays?: number;
  /** The date of day 1. */
  ReferenceDate?: WallClock;
  /**
   * If true, the template is published automatically every day. `AutoGenerateOn` is the time of
   * day, and is five hours later than on the company's clock.
   */
  AutoGenerate: boolean;
  AutoGenerateOn?: WallClock;
  /**
   * The last day with published shifts. `PublishUntil` is the last day that will ever be published.
   * Both may be `unsetDate`.
   */
  AutoGeneratedUntil?: WallClock;
  PublishUntil?: WallClock;
  /**
   * If true, its shifts replace those of other templates. `OverrideManuallyCreated` does the same
   * for shifts that were planned by hand.
   */
  OverrideAutoGenerated: boolean;
  OverrideManuallyCreated: boolean;
  /** If true, only the owner sees the template. */
  IsPrivate: boolean;
  OwnerUserID: UserId;
  HasBeenPublished: boolean;
}
/**
 * Days of the template, from 1 to `NoOfDays`. If the end is before the start, the shift ends in the
 * next repetition.
 */
interface InTemplate {
  DayIndexIn: number;
  DayIndexOut: number;
}
export interface TemplateShiftDetail extends InTemplate, SelectedLevels {
  /** 0 for a new one. */
  ShiftDetailID: number;
  PayType: 'Meal' | 'Break' | 'Transfer';
  ShiftDetailStartDate: WallClock;
  ShiftDetailEndDate: WallClock;
}
/** A shift of a template. Only the time of day of its dates is used. */
export interface TemplateShift extends InTemplate, SelectedLevels {
  /** 0 for a new one. */
  ShiftID: number;
  ShiftStartDate: WallClock;
  ShiftEndDate: WallClock;
  /** Has the format "_0D6266". */
  ColorCode: string;
  ShiftDetails: TemplateShiftDetail[];
}
/** An employee whose shifts follow a template, maybe for a limited time. */
export interface TemplateAssignment {
  UserID: UserId;
  ScheduleTempID: number;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
}

export interface ScheduleTemplateOperations {
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_SCHEDULE_TEMPLATES': Op<
    Record<string, never>,
    ListAnswer<WithOptional<ScheduleTemplate, 'ScheduleTempID'>>
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVELHIERARCHY': Op<
    Record<string, never>,
    ListAnswer<HierarchyEntry>
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_SHIFTS': Op<
    { ScheduleTemplateId: number },
    Envelope & {
      Shifts?: WithOptional<
        TemplateShift,
        keyof InTemplate | 'ShiftStartDate' | 'ShiftEndDate' | 'ColorCode' | 'ShiftDetails'
      >[];
    }
  >;
  /** Changes a template. With an id of 0, it adds one. */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_SCHEDULE_TEMPLATE': Op<
    {
      scheduleTemplateId: number;
      userId: UserId;
      scheduleTempName: string;
      noOfDays: number;
      startDate: WallClock;
      autoPublish: boolean;
      publishAt: WallClock;
      publishUntil: WallClock;
      overrideAutoGenerated: boolean;
      overrideManuallyCreated: boolean;
      isPrivate: boolean;
    },
    Envelope & { ScheduleTempID?: number }
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_SCHEDULE_TEMPLATE': Op<
    { userId: UserId; scheduleTemplateId: number },
    Envelope
  >;
  /**
   * Changes a shift. With an id of 0, it adds one. `ShiftDetails` replaces all meals, breaks and
   * transfers of the shift.
   */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT': Op<
    { ScheduleTemplateId: number; Shift: TemplateShift },
    Envelope
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_TEMPLATE_SHIFT': Op<
    { scheduleTempScheduleID: number },
    Envelope
  >;
  /** Both days are included. */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.PUBLISH_SCHEDULE_TEMPLATE': Op<
    {
      ScheduleTempID: number;
      /** -1 means all employees who follow the template. */
      UserIDToProcess: UserId;
      DeleteAfterFirstRun: boolean;
      GenerateFrom: WallClock;
      GenerateTo: WallClock;
      SpecificEmployeeIDsToNotify?: UserId[];
    },
    Envelope
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_ASSIGNMENTS': Op<
    { userIDs: readonly UserId[] },
    ListAnswer<TemplateAssignment>
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_SCHEDULE_TEMPLATE_ASSIGNMENT': Op<
    {
      scheduleTemplateAssignments: {
        userID: UserId;
        isEmpAssignedToCurrentTemplate: boolean;
        scheduleTempID: number;
      }[];
    },
    Envelope
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ASSIGNMENTS_FOR_TEMPLATE': Op<
    { ScheduleTemplateID: number },
    {
      AssignmentList?: TimePerson[];
      TemplateOwnerFirstName?: string;
      TemplateOwnerLastName?: string;
    }
  >;
}
