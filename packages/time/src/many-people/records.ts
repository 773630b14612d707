import type { Day } from '@vandrel/core/day';
import type { NonWorkEntryChange, WorkPunchChange } from '../admin-time-card/admin-time-card';
import type { EmploymentStatus, RateOperator } from '../codes/codes';
import type { NewPersonAdjustment } from '../pay-adjustments/person-adjustments';
import type { Envelope, Op, Seconds, TimePerson, UserId, UtcDateTime, WallClock, WorkDetails } from '../records/records';

type None = Record<string, never>;

// ---- what is answered

export interface BatchResult {
  UserID: UserId;
  Success: boolean;
  StatusCode: number;
  /** Why nothing has changed for them, to be shown. */
  Message?: string;
}
/**
 * Of every action for many people. `Success` is false where nobody was changed. Without `Results` it holds for all of them, else each
 * has their own.
 */
export interface BatchAnswer extends Envelope {
  Results?: BatchResult[];
  /** The request had arrived before, and this is what was done then. Whatever has been edited since is not in it. */
  IsRepeated?: boolean;
}
/** One that says neither has told nothing: it may have been done all the same. */
export const hasOutcome = ({ Results, Success }: BatchAnswer): boolean => Boolean(Results?.length) || Success !== undefined;

// ---- whom it can be for

/** Somebody whose time card can be changed with those of others. */
export interface BatchActionEmployee extends TimePerson {
  Status?: EmploymentStatus;
  HomeOrgDisplayName?: string | null;
  /** Until when the card is closed, and until when it is locked, each as its last second. */
  TimeCardClosedThru?: WallClock;
  TimeCardLockedThru?: WallClock;
}
/** Somebody who has the kind of time off on the day that was asked for. */
export interface BatchEmployee extends TimePerson {
  /** Only when it was asked for. */
  HomeOrgDisplayName?: string | null;
}
export interface BatchEmployeeFilter {
  SelectedCustomFilterID?: number;
  /** Each as text: "42". */
  SelectedOrganizationIDs?: readonly string[];
  SelectedPayrollPolicyIDs?: readonly number[];
}

// ---- what is sent

/** The same one twice changes nobody twice: make one when the last step is opened, and keep it until there is an answer. */
interface Submitted {
  RequestID: string;
}
export interface BatchRequest extends Submitted {
  UserIDs: readonly UserId[];
}
/** `null` is everybody whom the user is responsible for. */
interface ForPeopleOrAll extends Submitted {
  UserIDs: readonly UserId[] | null;
}
interface Range {
  /** The first and the last day. */
  StartDate: Day;
  EndDate: Day;
}
interface Notified {
  /** Who is told once it is done. */
  Email?: string;
}

/** What is sent of one modifier. Param1 is a rule group or a shift differential, Param3 its points. */
export interface ModifierDetail {
  ModifierID: number;
  ModifierParam1?: number;
  ModifierParam3?: number;
  /** Between which times of day: "2026-03-05T21:30". Only the times count. */
  ModifierDateTime1?: string;
  ModifierDateTime2?: string;
}
export interface ManageModifiersRequest {
  /** Ids of the organization's units, from the top down. None: entries stay where they are booked. */
  LaborLevelIds: readonly string[];
  /** "0" is none. */
  LLDetailIDJC: string;
  LLDetailIDLD: string;
  UserIds: readonly UserId[];
  /** "0" is none. */
  OverridenPayRate: string;
  UseHomeLaborLevels: boolean;
  ModifiersDetailsList: readonly ModifierDetail[];
}

/** What can be imported for one person at once. */
export const importedHoursLimits = { least: 0, most: 999.99 } as const;
export interface ImportedAccrual {
  UserID: UserId;
  AccrualHours: number;
}

/** What somebody’s card still has until a day, before it is closed. */
export interface FinalCheck {
  UserID: UserId;
  MissingPunchCount?: number;
  /** Days that no manager has approved. */
  UnapprovedCount?: number;
}

/** A modifier that can be given to many entries. */
export interface BatchModifier {
  ModifierID: number;
  ModifierName?: string;
  /** One of `batchModifierTypes`. */
  ModifierType?: number;
}
/** What the steps offer. */
export interface BatchOptions {
  /** Beside work; without balances, which differ from person to person. */
  NonWorkTypes: { PayTypeId: number; PayTypeName?: string }[];
  /** With the rate only for those who may see it. */
  PayAdjustmentTypes: {
    PayAdjustmentID: number;
    PayAdjustmentName?: string;
    UnitLabel?: string;
    UseFormula: boolean;
    PayPerUnit?: number | null;
    UseEmpPayRate: boolean;
    OperatorType?: RateOperator;
    /** It is taken from people's pay. */
    IsDeduction?: boolean;
  }[];
  ModifiersList: BatchModifier[];
  PointsTrackingRules: { PointsTrackingRuleID: number; PointsTrackingRuleGroupName?: string }[];
  ShiftDifferentials: { ShiftDiffPolicyDetailID: number; Name?: string }[];
  /** Between which days time cards can be calculated anew. */
  MinStartDate?: WallClock;
  MaxStartDate?: WallClock;
  MaxEndDate?: WallClock;
}

/** One change for many people at once. What cannot be done for somebody is told in their result, and holds nobody else up. */
export interface ManyPeopleOperations {
  /** For time cards. */
  GETEMPLOYEES: Op<{ ShowOnlyEmployeesAssignedToForecastPolicy: boolean }, { EmployeeList?: BatchActionEmployee[] }>;
  /** For time off: only whoever has the kind on that day, and, with `AnchorPointValidation`, whose balance can be laid down then. */
  GETEMPLOYEELIST: Op<
    {
      SelectedDate: Day | WallClock | UtcDateTime;
      PayTypeID: number;
      AnchorPointValidation: boolean;
      ReturnHomeOrgs: boolean;
      Filter?: BatchEmployeeFilter;
    },
    { EmployeeList?: BatchEmployee[] }
  >;
  /** By user id; `unlimitedBalance` where there is no end of it. */
  GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES: Op<
    { UserIDs: readonly UserId[]; PayTypeID: number },
    { TimeOffBalances?: Record<UserId, Seconds> }
  >;
  GETJCLDASSIGNMENTINFO: Op<None, { isJCProductActive: boolean; isLDProductActive: boolean }>;
  'ADMIN.BATCHACTION.GET_OPTIONS': Op<None, Partial<BatchOptions>>;
  /** What has become of a request whose answer was lost. `null`: it has not arrived, and nobody was changed. */
  'ADMIN.BATCHACTION.GET_OUTCOME': Op<{ RequestID: string }, { Outcome?: BatchAnswer | null }>;

  'ADMIN.BATCHACTION.GET_FINAL_CHECK': Op<{ UserIDs: readonly UserId[] | null; EffectiveDate: Day }, { Employees?: FinalCheck[] }>;

  // Time cards. A day that is closed for somebody is refused for them, and so is a locked one to whoever may not change it.

  /** One punch, into the shift that it fits to, or as the beginning of a new one. */
  'ADMIN.BATCHACTION.ADD_PUNCH': Op<BatchRequest & { Punch: WorkPunchChange }, BatchAnswer>;
  'ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT': Op<BatchRequest & { Entry: NonWorkEntryChange }, BatchAnswer>;
  /** Each shift as its in punch and its out punch, one after the other. */
  'ADMIN.BATCHACTION.ADD_WORK_SHIFT': Op<BatchRequest & { Punches: readonly WorkPunchChange[] }, BatchAnswer>;
  /** To all entries of work in the range, or from them. */
  'ADMIN.BATCHACTION.MANAGE_MODIFIERS': Op<
    Submitted & Range & ManageModifiersRequest & { ActionType: 'APPLY_MODIFIERS' | 'REMOVE_MODIFIERS' },
    BatchAnswer
  >;
  /** With `CheckExactCopy`, whoever has the very same on that day is refused. */
  'ADMIN.BATCHACTION.ADD_PAYADJUSTMENT': Op<
    BatchRequest & Omit<NewPersonAdjustment, 'EmployeeID' | 'CopyDates' | 'PayTypeId'>,
    BatchAnswer
  >;
  /** A `PayAdjustmentID` of 0 for all types. */
  'ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT': Op<BatchRequest & Range & { PayAdjustmentID: number; Note: string }, BatchAnswer>;
  /** All entries of the range. */
  'ADMIN.BATCHACTION.DELETE_TIME_CARDS': Op<BatchRequest & Range & { Note: string }, BatchAnswer>;
  /** Until the end of the day. A card that lacks a punch until then cannot be closed, only locked. */
  'ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS': Op<
    ForPeopleOrAll & Notified & { ActionType: 'CLOSE' | 'LOCK'; EffectiveDate: Day },
    BatchAnswer
  >;
  /** From that day on. Locked instead of open, whoever may change locked cards still can. */
  'ADMIN.BATCHACTION.OPEN_TIMECARDS': Op<
    ForPeopleOrAll & Notified & { EffectiveDate: Day; LockThisTimeCardAfterOpening: boolean },
    BatchAnswer
  >;
  /** Of all entries of work in the range. 0 leaves a level as it is, -1 is unassigned. */
  'ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS': Op<BatchRequest & Range & WorkDetails, BatchAnswer>;
  /** Fills days to come with what is planned: for those with a forecast policy. */
  'ADMIN.BATCHACTION.FORECAST_TIMECARDS': Op<ForPeopleOrAll & Notified & Range, BatchAnswer>;
  'ADMIN.BATCHACTION.REPROCESS_TIMECARDS': Op<ForPeopleOrAll & Notified & Range, BatchAnswer>;

  // Time off.

  /** What comes to the balance, below 0 for what goes; with an anchor point, what it is from that day on. Without a day, today. */
  'ADMIN.BATCHACTION.ADJUST_BALANCES': Op<
    BatchRequest & { PayTypeID: number; Date: Day | ''; Hours: number; IsAnchorPoint: boolean; Note: string },
    BatchAnswer
  >;
  'ADMIN.BATCHACTION.SCHEDULE_TIMEOFF': Op<
    BatchRequest & {
      PayTypeID: number;
      MgrNotes: string;
      /** Each begins when its person's work does, whatever time it comes with. */
      UseDefaultStartTime: boolean;
      /** When each day begins, on the company’s clock, as if that were in UTC. */
      AddTimeOffRequestsItem: readonly { TimeOffRequestedDate: UtcDateTime; HoursPerDay: number }[];
    },
    BatchAnswer
  >;
  /** Nothing is earned from the first day to the last. */
  'ADMIN.BATCHACTION.PAUSE_ACCRUALS': Op<BatchRequest & { PayTypeID: number; FromDate: Day; ToDate: Day }, BatchAnswer>;
  'ADMIN.BATCHACTION.RECALCULATE_BALANCES': Op<BatchRequest & { PayTypeID: number; RecalculateFrom: Day }, BatchAnswer>;
  /** Hours that differ from person to person. For a single one, `Hours` and `UserIDs` tell the same once more. */
  SUBMITIMPORTACCRUALDATAREQUESTS: Op<
    Partial<Submitted> & {
      BatchActionType: 'IMPORT_ACCRUAL_DATA';
      FormData: { PayTypeID: number; FromDate: UtcDateTime; ImportAccrualData: readonly ImportedAccrual[]; Note: string; Hours?: number };
      UserIDs: readonly UserId[];
    },
    BatchAnswer
  >;
}
