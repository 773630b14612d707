import { lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import type { AnswerType, CustomerFeature, DefaultRange, PunchType, StatusType } from '../codes/codes';

/** On the company's clock, without a zone: "2026-03-05T08:00:00". */
export type WallClock = string;
/** An instant: "2026-03-05T13:00:00Z". */
export type UtcDateTime = string;
export type Seconds = number;
export type UserId = number;

/** One operation of the service. */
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
/** Of people, those whose time can be asked for: nobody is found without an id. */
export const peopleWithId = <Person extends { UserID: UserId }>(people: Person[] | undefined): Person[] =>
  (people ?? []).filter(({ UserID }) => UserID !== undefined);
/** What a stretch of time has twice: `Note` is `NoteIn` and `NoteOut`. */
export type InAndOut<Name extends string, Value> = { [End in 'In' | 'Out' as `${Name}${End}`]: Value };
/** A record as it may come, before somebody has filled in these members, or left it out for want of them. */
export type WithOptional<T, Member extends keyof T> = Omit<T, Member> & Partial<Pick<T, Member>>;
/** An entry of a plan as it may come: without its times. */
export type WithOptionalTimes<T extends { StartDateTime: WallClock; EndDateTime: WallClock }> = WithOptional<
  T,
  'StartDateTime' | 'EndDateTime'
>;
/** Those that have a place on a calendar. Whoever lacks a time has none, and takes the others’ from nobody. */
export const rowsWithTimes = <T extends { StartDateTime?: WallClock; EndDateTime?: WallClock }>(rows: readonly T[] | undefined) =>
  (rows ?? []).filter((row): row is T & { StartDateTime: WallClock; EndDateTime: WallClock } =>
    Boolean(row.StartDateTime && row.EndDateTime),
  );
/** What part of a list is asked for. */
export interface ListQuery {
  skip?: number;
  top?: number;
  filter?: string;
  orderby?: string;
}
/** Stands beside the payload of some answers, and in place of it when the service refuses. */
export interface Envelope {
  Success?: boolean;
  StatusCode?: number;
  /** What the service says about it. */
  Value?: string;
}

// ---- who works, and by which rules

export interface TimePerson {
  UserID: UserId;
  FirstName?: string;
  LastName?: string;
  EmpIdentifier?: string;
}
/** "Haas, Luca (107)", for where a name stands in a text. In a list the number stands beside or below it. Some people share their name. */
export const nameWithNumber = ({ LastName, FirstName, EmpIdentifier }: TimePerson): string =>
  standardFormatName(lastNameFirst(LastName, FirstName), EmpIdentifier && `(${EmpIdentifier})`);
export interface TimeUser {
  UserID: UserId;
  /** A time of day: "04:00:00Z". */
  DefaultClockIn?: string;
  MobileWebPunchEnabled?: boolean;
  TrackAttendanceOnlyEnabled?: boolean;
  TrackGeolocation?: boolean;
  /** Last locked day, as its last second: managers with the right still edit. */
  TimeCardLockedThru?: WallClock;
  /** Last closed day, as its last second: nobody edits. */
  TimeCardClosedThru?: WallClock;
}
/** How the company has set up time for a person. */
export interface TimePreference {
  PreferenceID: number;
  /** True, or 1, for the 12-hour clock. */
  TimeFormatType?: number | boolean;
  /** One of `durationTypes`. */
  TimeDurationType?: number;
  ScheduleEnabled?: boolean;
  TimeOffEnabled?: boolean;

  /** The labor level that is shown for a booking; 0 for the chosen detail itself. */
  DisplayedOrgUnit?: number;
  /** What the company calls its labor levels. */
  LLLabel?: string;
  QuonTimeShowLLCollapsed?: boolean;
  /** Which figures an administrator has chosen to see on the overview. */
  [figure: `QuonTimeAdminShow${string}`]: boolean | undefined;

  PunchPromptEnabled?: boolean;
  /** 0 for no questions. */
  PunchPromptQuestionGrpID?: number;
  PunchLLPromptEnabled?: boolean;
  ClockInLLPromptEnabled?: boolean;
  StartMealLLPromptEnabled?: boolean;
  EndMealLLPromptEnabled?: boolean;
  StartBreakLLPromptEnabled?: boolean;
  EndBreakLLPromptEnabled?: boolean;

  /** What a time card begins with; without it, with this week. */
  TimeCardDefaultPeriodType?: DefaultRange | null;
  /** Shifts stand under the day on which they began, not under the one that they count for. */
  EmpGroupShiftsByTransactionDate?: boolean;
  LLDetailDisplayType?: number;
  TimeCardApprovalsEnabled?: boolean;
  /** For a whole range at once. */
  TimeCardApprovalButtonEnabled?: boolean;
  /** What people confirm when they approve one. */
  TimeCardMessageEnabled?: boolean;
  TimeCardMessage?: string | null;
  TimeCardMessageButtonText?: string | null;
  TimeCardApprovalMessageEnabled?: boolean;
  TimeCardApprovalMessage?: string;
  /** What was approved, and what was punched, can be typed over in a timesheet. */
  AllowMgrApprovedPunchEdit?: boolean;
  AllowNonTimesheetPunchEdit?: boolean;
  /** Each day keeps the entries that it has. */
  RestrictAddDeleteTimeSheetEntry?: boolean;
  /** Whoever changes a stored entry says why. */
  RequireTimeSheetEditNote?: boolean;
  /** What the company calls its pay adjustments. */
  EmpHomePayAdjustmentsLabel?: string;
  LimitPayAdjustmentTypes?: boolean;

  /** In which order an administrator wants what there is to look into. */
  ActionItemTasksSortBy?: string;
  /** Who asks for days off has to say something about it. */
  EmpNoteRequiredForTOR?: boolean;
  /** People say themselves when they can work. Else their managers do. */
  EmpAvailabilityEditEnabled?: boolean;
}
/** A person's pay periods and week. */
export interface PayrollPolicy {
  PayrollPolicyID?: number;
  /** One of `payPeriodTypes`. */
  PayPeriodType?: number;
  /** The first and the last day of the pay period that holds today. */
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
/** What a person may see and change. Codes are their names; with full access the lists are empty. */
export interface AccessTemplate {
  HasFullAccess: boolean;
  FeatureAccessTemplateDetails: {
    /** An `AccessSection`. */
    SectionType: string;
    AllowView: boolean;
    AllowAdd: boolean;
    AllowEdit: boolean;
    AllowDelete: boolean;
    AllowAssign?: boolean;
  }[];
  FeatureAccessTemplateDetailSettings: { /** An `AccessSetting`. */ AdditionalSettingsType: string; IsEnabled: boolean }[];
}
export interface FeatureAssignment {
  FeatureType: CustomerFeature;
}

// ---- where: organization (levels 1 to 11), job costing (14), labor distribution (15)

export interface LaborLevelDetail {
  /** -1 is "unassigned". */
  DetailID: number;
  DetailName?: string;
  LaborLevelID: number;
  OrdinalPosition?: number;
  IsHomeLaborLevel?: boolean;
  PayrollClientID?: number;
  /** Nothing can be booked on it after that moment. */
  DetailEndDate?: WallClock;
}
/** A unit of the organization, as it travels. */
export interface HierarchyEntry {
  LLDetailID: number;
  DetailName?: string;
  /** The unit that holds it; none at the top. */
  parent?: { LLDetailID: number } | null;
}
/** What a punch is booked on. 0 is none chosen: it stays where the person is, or at home. -1 is unassigned. */
export interface WorkDetails {
  LaborLevelDetailID: number;
  JobCostingDetailID: number;
  LaborDistributionDetailID: number;
}
type OrganizationLevel = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11;
/** A unit of the organization with all that it stands in, level by level. 0 is none: below it, and where the way up leaves one out. */
export type OrgDetails = { [Level in OrganizationLevel as `LLDetailID${Level}`]: number };
/** What an entry of a time card is booked on, as it travels. */
export interface Booking extends OrgDetails {
  JCDetailID: number;
  LDDetailID: number;
}

// ---- who is where

/** Of the person whom the account is for. Not every service tells where they are booked. */
export interface EmployeeStatus extends TimePerson, Partial<WorkDetails> {
  StatusType?: StatusType;
  /** Of the last punch, if it was not long ago. From it the time that runs is counted. */
  TransactionUTCDateTime?: UtcDateTime | null;
  /** The same on the company's clock, for people to read. */
  TransactionDateTime?: WallClock | null;
  /** What the schedule books the present shift on: `null` where it says nothing, 0 for unassigned. */
  ScheduledLLDetailID1?: number | null;
  ScheduledLaborLevelDetailID: number | null;
  ScheduledLLDetailID14?: number | null;
  ScheduledLLDetailID15?: number | null;
}
/** What colleagues see of each other. */
export interface StatusBoardEntry extends TimePerson {
  StatusType?: StatusType;
  /** Since when, on the company's clock. */
  TransactionDateTime?: WallClock | null;
  HomeOrgDisplayName?: string;
}
/** Whom staff can support: somebody who signs in. */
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
  /** "latitude,longitude,accuracy"; "0,0,0" before any is known. */
  LocationCoordinates: string;
  PunchPromptAnswers: PromptAnswer[] | null;
  /** Of a transfer that is told after the shift. */
  PostShiftTransactionDatetime?: UtcDateTime;
}
/** Nothing, or what the person should know about a punch that was kept. */
export type PunchAnswer = { Value: string } | undefined;
export interface PromptAnswer {
  QuestionText: string;
  AnswerData: string;
  AnswerFieldType: AnswerType;
}
/** A question that the company asks at some of the punches. */
export interface PunchPrompt {
  QuestionText?: string;
  AnswerFieldType?: AnswerType;
  IsRequired: boolean;
  /** One of `DefinedValues` is the answer. */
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
