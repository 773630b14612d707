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

/** Stands where a date is not set. */
export const unsetDate: WallClock = '1900-01-01T00:00:00';

// ---- shifts

/** Only together a key: a published shift has draft 0. */
export interface ShiftIdentity {
  ScheduleID: number;
  ScheduleDraftID: number;
}
/** Where planned work is to be booked. 0 is where its person usually works. */
interface BookedOn {
  LLDetailID: number;
  JCDetailID: number;
  LDDetailID: number;
}
/** A meal, a break or a transfer within a shift, by `payTypes`. A transfer ends as it begins: what it leads to lasts until the next one. */
export interface ShiftSegment extends BookedOn {
  ScheduleDetailID: number;
  ScheduleDetailDraftID: number;
  PayTypeID: number;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
}
/** A shift that is planned for somebody. */
export interface ScheduleShift extends ShiftIdentity, BookedOn {
  UserID: UserId;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  /** From its first instant to its last, also in a night in which the clocks change. */
  ShiftSeconds?: Seconds;
  /** Of it, what is not paid. */
  UnpaidSeconds?: Seconds;
  PayTypeID: number;
  /** "_0D6266" */
  ColorCode?: string;
  /** For its person, from whoever plans. */
  Note?: string;
  /** As the shift stands now. */
  UserHasBeenNotified: boolean;
  /** The unit that was chosen for it; the name is that of the usual one where there is none. */
  DeepestAssignedLLDetailID: number;
  LLDetailDisplayName?: string;
  WorkerScheduleDetailList?: WithOptionalTimes<ShiftSegment>[];
}

export interface ScheduleEmployee extends TimePerson {
  /** Only where it was asked for. */
  HomeOrgDisplayName?: string;
}
interface WorkerAvailability {
  UserId: UserId;
  EmployeeAvailability?: AvailabilityEntry[];
}
/** What speaks against a shift. */
export interface ShiftConflict extends Pick<ShiftIdentity, 'ScheduleID'> {
  UserFirstName?: string;
  /** Of the shift, for those who don’t have it at hand. */
  UserID?: UserId;
  ScheduleStartDateTime?: WallClock;
  /** Others of the same person, at the same time. */
  ConflictingSchedules?: { StartDateTime?: WallClock; EndDateTime?: WallClock }[];
  /** They lie outside the shift, or over one another. */
  ConflictingMealDetails?: ShiftSegment[];
  ConflictingBreakDetails?: ShiftSegment[];
  ConflictingTimeOffRequests?: { PayTypeName?: string }[];
}

/** Each holds for a while, or for good where it names no dates. Of the times, the first that fits counts. */
interface Policy {
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
}
export interface MealPolicy extends Policy {
  /** After the shift has begun. Nothing, or 0, for no limit. */
  LunchAvailableAfterSecs?: Seconds;
  IsLunchPaid: boolean;
  /** More than that is not paid. */
  MaxPaidLunchSecs?: Seconds;
  /** How long it usually is. */
  LunchLengthSecs?: Seconds;
}
export interface BreakPolicy extends Policy {
  BreakAvailableAfterSecs?: Seconds;
  IsBreakPaid: boolean;
  MaxPaidBreakSecs?: Seconds;
  BreakLengthSecs?: Seconds;
}
/** By which rules somebody is planned. */
export interface WorkerSchedulePreferences {
  UserID: UserId;
  /** The longest day. Without the first member, or at 0, there is no limit. */
  IsAllowMaxSchMinsInDay?: boolean;
  MaxSchMinsInDayValue?: number;
  /** The shortest rest between two shifts, likewise. */
  IsAllowSchWithInMins?: boolean;
  SchWithInMinsValue?: number;
  WorkerMealPolicies?: MealPolicy[];
  WorkerBreakPolicies?: BreakPolicy[];
}

// ---- changes

/** 0 is where the person usually works. */
export interface SelectedLevels {
  SelectedLLDetailID: number;
  SelectedJCDetailID: number;
  SelectedLDDetailID: number;
}
interface SegmentChange extends SelectedLevels {
  /** 0, like the other two, for a new one. */
  ID: number;
  ScheduleDetailID: number;
  ScheduleDetailDraftID: number;
  IsDeleted: boolean;
}
export interface MealOrBreakChange extends SegmentChange {
  IsBreak: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  /** It is booked on the levels given here, and not where the shift is. */
  OverrideLaborLevel: boolean;
}
export interface TransferChange extends SegmentChange {
  TransferStartTime: WallClock;
}
/** Stored segments that are not named stay as they are. */
interface ShiftFields extends SelectedLevels {
  EmployeeUserId: UserId;
  MealsOrBreaks: MealOrBreakChange[];
  Transfers: TransferChange[];
  Note: string;
  /** Ours: it counts at once, and takes the place of a draft of the same shift. Left out, it is a draft until somebody publishes it. */
  IsPublished?: boolean;
}
/** By which a changed shift is known from now on. */
type Changed = Envelope & Partial<ShiftIdentity>;

/** By what employees can be narrowed beside their records, on the day or in the week that is shown. */
type ScheduleData = 'scheduled' | 'unscheduled' | 'timeOff';
export type ScheduleView = 'DAY_VIEW' | 'WEEK_VIEW' | 'MOBILE_VIEW';
export interface ScheduleFilterRequest {
  /** -1 for those who follow none. */
  SelectedTemplateIDs: number[];
  /** None for people of every status. */
  SelectedEmploymentStatuses: EmploymentStatus[];
  SelectedOrganizationIDs: number[];
  SelectedCheckBoxItems?: { scheduleView: ScheduleView; selectedDate: WallClock; checkBoxItems: readonly ScheduleData[] };
  /** 0 for none. */
  SelectedCustomFilter?: number;
}
/** From the first instant to the last. */
interface People {
  RangeStartDate: WallClock;
  RangeEndDate: WallClock;
  EmployeeUserIDList: readonly UserId[];
}
interface WorkerOn {
  ApplyToDate: WallClock;
  UserId: UserId;
}

/** What is planned for a company's people, and what is changed in it. */
export interface ScheduleOperations {
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST': Op<
    ScheduleFilterRequest & { ReturnHomeOrgs?: boolean },
    { EmployeeList?: ScheduleEmployee[] }
  >;
  /** Those that begin in the range, or reach into it. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE': Op<People, { WorkerScheduleList?: WithOptionalTimes<ScheduleShift>[] }>;
  /** What is paid of the shifts that begin in the range. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME': Op<People, { ScheduledTimeList?: { UserID: UserId; Seconds?: Seconds }[] }>;
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO': Op<
    { DateRangeStart: WallClock; DateRangeEnd: WallClock; SelectedUserIDs: readonly UserId[] },
    { ShiftConflictList?: ShiftConflict[]; HasPendingNotifications: boolean }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS': Op<
    { userIDs: readonly UserId[]; startDate: WallClock; endDate: WallClock },
    Envelope & { TimeOffRequests?: { PayTypeRequests?: { Requests?: WithOptionalTimes<ScheduledTimeOff>[] }[] }[] }
  >;
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY': Op<
    { UserIds: readonly UserId[] },
    { WorkerEmployeeAvailabilities?: WorkerAvailability[] }
  >;
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES': Op<{ UserIDs: readonly UserId[] }, { WorkerPreferences?: WorkerSchedulePreferences[] }>;
  /** Where somebody’s work can be booked on a day. */
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': Op<WorkerOn, ListAnswer<LaborLevelDetail>>;
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': Op<WorkerOn, ListAnswer<HierarchyEntry>>;

  'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT': Op<ShiftFields & { ShiftStartDateTime: WallClock; ShiftEndDateTime: WallClock }, Changed>;
  'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT': Op<
    ShiftFields & ShiftIdentity & { NewShiftStart: WallClock; NewShiftEnd: WallClock; OrgIsModified: boolean },
    Changed
  >;
  /** Moves a shift, makes it longer or shorter, or gives it to somebody else. The answer may carry a new id. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT': Op<
    { ScheduleId: number; UserId: UserId; NewShiftStart: WallClock; NewShiftEnd: WallClock },
    Envelope & { ScheduleID: number }
  >;
  'ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT': Op<
    { userId: UserId; scheduleId: number; startDateTime: WallClock; endDateTime: WallClock },
    Envelope
  >;
  /** To other days of the same person, who is not named, or to others. Refused units come with the day on which they end. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT': Op<
    { ScheduleId: number; DestinationUserIDs: readonly UserId[]; DestinationDates: WallClock[] },
    Envelope & { LaborLevelEndDate?: WallClock }
  >;
  /** Only those are told whose shifts have changed. */
  'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS': Op<People, Envelope>;
}

// ---- templates

/** Shifts that repeat after some days. */
export interface ScheduleTemplate {
  ScheduleTempID: number;
  ScheduleTempName?: string;
  NoOfDays?: number;
  /** The date of day 1. */
  ReferenceDate?: WallClock;
  /** It publishes itself, at this time of day, five hours later than on the company’s clock. */
  AutoGenerate: boolean;
  AutoGenerateOn?: WallClock;
  /** The last day for which there are shifts, and the last for which there shall be any. Both may be `unsetDate`. */
  AutoGeneratedUntil?: WallClock;
  PublishUntil?: WallClock;
  /** Its shifts take the place of what others have published, and of what was planned by hand. */
  OverrideAutoGenerated: boolean;
  OverrideManuallyCreated: boolean;
  /** Only its owner sees it. */
  IsPrivate: boolean;
  OwnerUserID: UserId;
  HasBeenPublished: boolean;
}
/** Days 1 to `NoOfDays`. What ends on an earlier day than it begins runs into the next round. */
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
/** Of its dates only the time of day counts. */
export interface TemplateShift extends InTemplate, SelectedLevels {
  /** 0 for a new one. */
  ShiftID: number;
  ShiftStartDate: WallClock;
  ShiftEndDate: WallClock;
  /** "_0D6266" */
  ColorCode: string;
  ShiftDetails: TemplateShiftDetail[];
}
/** Somebody follows a template for a while. */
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
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVELHIERARCHY': Op<Record<string, never>, ListAnswer<HierarchyEntry>>;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_SHIFTS': Op<
    { ScheduleTemplateId: number },
    Envelope & {
      Shifts?: WithOptional<TemplateShift, keyof InTemplate | 'ShiftStartDate' | 'ShiftEndDate' | 'ColorCode' | 'ShiftDetails'>[];
    }
  >;
  /** Adds one where the id is 0. */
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
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_SCHEDULE_TEMPLATE': Op<{ userId: UserId; scheduleTemplateId: number }, Envelope>;
  /** Adds one where the id is 0. Its details are all that the shift has from now on. */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT': Op<{ ScheduleTemplateId: number; Shift: TemplateShift }, Envelope>;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_TEMPLATE_SHIFT': Op<{ scheduleTempScheduleID: number }, Envelope>;
  /** Both days are whole. */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.PUBLISH_SCHEDULE_TEMPLATE': Op<
    {
      ScheduleTempID: number;
      /** -1 for all who follow it. */
      UserIDToProcess: UserId;
      DeleteAfterFirstRun: boolean;
      GenerateFrom: WallClock;
      GenerateTo: WallClock;
      SpecificEmployeeIDsToNotify?: UserId[];
    },
    Envelope
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_ASSIGNMENTS': Op<{ userIDs: readonly UserId[] }, ListAnswer<TemplateAssignment>>;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_SCHEDULE_TEMPLATE_ASSIGNMENT': Op<
    { scheduleTemplateAssignments: { userID: UserId; isEmpAssignedToCurrentTemplate: boolean; scheduleTempID: number }[] },
    Envelope
  >;
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ASSIGNMENTS_FOR_TEMPLATE': Op<
    { ScheduleTemplateID: number },
    { AssignmentList?: TimePerson[]; TemplateOwnerFirstName?: string; TemplateOwnerLastName?: string }
  >;
}
