import { lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import type {
  AnswerType,
  CustomerFeature,
  DefaultRange,
  PunchType,
  StatusType,
} from '../codes/codes';

/** A time on the company's clock, without a time zone: "2026-03-05T08:00:00". */
export type WallClock = string;
/** An instant in UTC: "2026-03-05T13:00:00Z". */
export type UtcDateTime = string;
export type Seconds = number;
export type UserId = number;

export interface Op<Params, Answer> {
  params: Params;
  answer: Answer;
}
export interface ValueAnswer<T> {
  value: T;
}
export interface ListAnswer<T> {
  value?: T[];
  '@odata.count'?: number;
}
/** Removes people without an id, as their time can't be requested. */
export const withoutPeopleLackingId = <Person extends { UserID: UserId }>(
  people: Person[] | undefined,
): Person[] => (people ?? []).filter(({ UserID }) => UserID !== undefined);
/**
 * A value that an entry has for its in punch and its out punch. For example, `Note` becomes
 * `NoteIn` and `NoteOut`.
 */
export type InAndOut<Name extends string, Value> = {
  [End in 'In' | 'Out' as `${Name}${End}`]: Value;
};
/** A record as the service sends it, in which these members may be missing. */
export type WithOptional<T, Member extends keyof T> = Omit<T, Member> & Partial<Pick<T, Member>>;
/** An entry of a schedule as the service sends it. Its times may be missing. */
export type WithOptionalTimes<T extends { StartDateTime: WallClock; EndDateTime: WallClock }> =
  WithOptional<T, 'StartDateTime' | 'EndDateTime'>;
/** Removes entries without a start or end, as they can't be shown on a calendar. */
export const rowsWithTimes = <T extends { StartDateTime?: WallClock; EndDateTime?: WallClock }>(
  rows: readonly T[] | undefined,
) =>
  (rows ?? []).filter((row): row is T & { StartDateTime: WallClock; EndDateTime: WallClock } =>
    Boolean(row.StartDateTime && row.EndDateTime),
  );
export interface ListQuery {
  skip?: number;
  top?: number;
  filter?: string;
  orderby?: string;
}
/**
 * The members around the data of a response. If the service refuses a request, they replace the
 * data.
 */
export interface Envelope {
  Success?: boolean;
  StatusCode?: number;
  /** The service's message. */
  Value?: string;
}

// ---- people and their settings

export interface TimePerson {
  UserID: UserId;
  FirstName?: string;
  LastName?: string;
  EmpIdentifier?: string;
}
/**
 * A name with the employee number, such as "Haas, Luca (107)", for use in a sentence. Lists show
 * the number in a separate place. The number is needed as several people may have the same name.
 */
export const nameWithNumber = ({ LastName, FirstName, EmpIdentifier }: TimePerson): string =>
  standardFormatName(lastNameFirst(LastName, FirstName), EmpIdentifier && `(${EmpIdentifier})`);
export interface TimeUser {
  UserID: UserId;
  /** A time of day, such as "04:00:00Z". */
  DefaultClockIn?: string;
  MobileWebPunchEnabled?: boolean;
  TrackAttendanceOnlyEnabled?: boolean;
  TrackGeolocation?: boolean;
  /** The last locked day, as its last second. Managers with permission can still edit it. */
  TimeCardLockedThru?: WallClock;
  /** The last closed day, as its last second. Nobody can edit it. */
  TimeCardClosedThru?: WallClock;
}
/** The settings that the company has chosen for a person's time. */
export interface TimePreference {
  PreferenceID: number;
  /** True or 1 for the 12-hour clock. */
  TimeFormatType?: number | boolean;
  TimeDurationType?: number;
  ScheduleEnabled?: boolean;
  TimeOffEnabled?: boolean;

  /**
   * The labor level whose name is shown for a booking. With 0, it is the name of the chosen unit
   * itself.
   */
  DisplayedOrgUnit?: number;
  /** The company's name for its labor levels. */
  LLLabel?: string;
  QuonTimeShowLLCollapsed?: boolean;
  /** The figures that an administrator has chosen for the overview. */
  [figure: `QuonTimeAdminShow${string}`]: boolean | undefined;

  PunchPromptEnabled?: boolean;
  /** 0 if the company asks no questions at punches. */
  PunchPromptQuestionGrpID?: number;
  PunchLLPromptEnabled?: boolean;
  ClockInLLPromptEnabled?: boolean;
  StartMealLLPromptEnabled?: boolean;
  EndMealLLPromptEnabled?: boolean;
  StartBreakLLPromptEnabled?: boolean;
  EndBreakLLPromptEnabled?: boolean;

  /** The range that a time card opens with. If missing, it is the current week. */
  TimeCardDefaultPeriodType?: DefaultRange | null;
  /**
   * If true, shifts are listed under the day on which they began, instead of the day that they
   * count for.
   */
  EmpGroupShiftsByTransactionDate?: boolean;
  LLDetailDisplayType?: number;
  TimeCardApprovalsEnabled?: boolean;
  /** If true, employees can approve a whole range at once. */
  TimeCardApprovalButtonEnabled?: boolean;
  /** If true, employees have to accept a confirmation when they approve a time card. */
  TimeCardMessageEnabled?: boolean;
  TimeCardMessage?: string | null;
  TimeCardMessageButtonText?: string | null;
  TimeCardApprovalMessageEnabled?: boolean;
  TimeCardApprovalMessage?: string;
  /**
   * If true, employees can change approved entries in a timesheet. `AllowNonTimesheetPunchEdit`
   * does the same for punches.
   */
  AllowMgrApprovedPunchEdit?: boolean;
  AllowNonTimesheetPunchEdit?: boolean;
  /** If true, employees can't add or delete entries in a timesheet. */
  RestrictAddDeleteTimeSheetEntry?: boolean;
  /** If true, employees have to add a note when they change a saved entry. */
  RequireTimeSheetEditNote?: boolean;
  /** The company's name for pay adjustments. */
  EmpHomePayAdjustmentsLabel?: string;
  LimitPayAdjustmentTypes?: boolean;

  ActionItemTasksSortBy?: string;
  /** If true, a request for time off needs a note. */
  EmpNoteRequiredForTOR?: boolean;
  /** True if employees enter their own availability. Otherwise, only their managers can. */
  EmpAvailabilityEditEnabled?: boolean;
}
export interface PayrollPolicy {
  PayrollPolicyID?: number;
  PayPeriodType?: number;
  /** The first day of the current pay period. `EndDateTime` is its last day. */
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /** 0 is Sunday. */
  WorkWeekStartDay?: number;
  DefaultShiftLengthSecs?: Seconds;
  PayPeriodMonthlyDay?: number;
  PayPeriodSemiMonthlyDay?: number;
  CustomPayPeriodDateType?: number;
  DisplayDaySplitDayEnabled?: boolean;
  DisplayDaySplitDay?: number;
}
/**
 * What a user may see and change. Sections and settings are identified by their names. With full
 * access, the lists are empty.
 */
export interface AccessTemplate {
  HasFullAccess: boolean;
  FeatureAccessTemplateDetails: {
    SectionType: string;
    AllowView: boolean;
    AllowAdd: boolean;
    AllowEdit: boolean;
    AllowDelete: boolean;
    AllowAssign?: boolean;
  }[];
  FeatureAccessTemplateDetailSettings: {
    /** An `AccessSetting`. */ AdditionalSettingsType: string;
    IsEnabled: boolean;
  }[];
}
export interface FeatureAssignment {
  FeatureType: CustomerFeature;
}

// ---- labor levels: organization (1 to 11), job costing (14), labor distribution (15)

export interface LaborLevelDetail {
  /** -1 means "unassigned". */
  DetailID: number;
  DetailName?: string;
  LaborLevelID: number;
  OrdinalPosition?: number;
  IsHomeLaborLevel?: boolean;
  PayrollClientID?: number;
  /** Nothing can be booked on this unit after that time. */
  DetailEndDate?: WallClock;
}
/** A unit of the organization, as the service sends it. */
export interface HierarchyEntry {
  LLDetailID: number;
  DetailName?: string;
  /** The parent unit. Missing for a top unit. */
  parent?: { LLDetailID: number } | null;
}
/**
 * The unit, job and labor assignment that a punch is booked on. 0 means that the user hasn't chosen
 * one: then the punch stays where the person works now, or usually. -1 means unassigned.
 */
export interface WorkDetails {
  LaborLevelDetailID: number;
  JobCostingDetailID: number;
  LaborDistributionDetailID: number;
}
type OrganizationLevel = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11;
/**
 * A unit of the organization and all its parents, by level. 0 for levels below the unit, and for
 * levels that the path skips.
 */
export type OrgDetails = { [Level in OrganizationLevel as `LLDetailID${Level}`]: number };
/** Where an entry of a time card is booked, as the service sends it. */
export interface Booking extends OrgDetails {
  JCDetailID: number;
  LDDetailID: number;
}

// ---- who is at work

/**
 * The status of the person whom the account belongs to. Some services don't send where their work
 * is booked.
 */
export interface EmployeeStatus extends TimePerson, Partial<WorkDetails> {
  StatusType?: StatusType;
  /** The time of the last punch, if it is recent. The running time is counted from it. */
  TransactionUTCDateTime?: UtcDateTime | null;
  /** The time of the last punch on the company's clock, to be shown to the user. */
  TransactionDateTime?: WallClock | null;
  /** The unit of the current planned shift. `null` if there is none, 0 for unassigned. */
  ScheduledLLDetailID1?: number | null;
  ScheduledLaborLevelDetailID: number | null;
  ScheduledLLDetailID14?: number | null;
  ScheduledLLDetailID15?: number | null;
}
/** What colleagues see of one another. */
export interface StatusBoardEntry extends TimePerson {
  StatusType?: StatusType;
  /** When this status began, on the company's clock. */
  TransactionDateTime?: WallClock | null;
  HomeOrgDisplayName?: string;
}
/** An employee whom staff can support. They must have a user account. */
export interface SupportedPerson extends TimePerson {
  UserGuid: string;
  UserName?: string;
  HomeOrgDisplayName?: string;
}

// ---- punches

export interface NewPunch extends WorkDetails {
  TransactionType: PunchType;
  EmployeeNote?: string;
  IsMobileDevice: boolean;
  /** "latitude,longitude,accuracy", or "0,0,0" if the position is unknown. */
  LocationCoordinates: string;
  PunchPromptAnswers: PromptAnswer[] | null;
  /** Only for a transfer that is entered after the shift. */
  PostShiftTransactionDatetime?: UtcDateTime;
}
/** Undefined, or a warning about a punch that was saved. */
export type PunchWarning = { Value: string } | undefined;
export interface PromptAnswer {
  QuestionText: string;
  AnswerData: string;
  AnswerFieldType: AnswerType;
}
export interface PunchPrompt {
  QuestionText?: string;
  AnswerFieldType?: AnswerType;
  IsRequired: boolean;
  /** If true, the answer must be one of `DefinedValues`. */
  HasDefinedValues: boolean;
  DefinedValues?: string[];
  PromptOnClockInEnabled: boolean;
  PromptOnClockOutEnabled: boolean;
  PromptOnBeginMealEnabled: boolean;
  PromptOnEndMealEnabled: boolean;
  PromptOnBeginBreakEnabled: boolean;
  PromptOnEndBreakEnabled: boolean;
  PromptOnTransferEnabled: boolean;
}
