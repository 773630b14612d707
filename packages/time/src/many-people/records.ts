import type { Day } from '@vandrel/core/day';
import type { NonWorkEntryChange, WorkPunchChange } from '../admin-time-card/admin-time-card';
import type { EmploymentStatus, RateOperator } from '../codes/codes';
import type { NewPersonAdjustment } from '../pay-adjustments/person-adjustments';
import type {
  Envelope,
  Op,
  Seconds,
  TimePerson,
  UserId,
  UtcDateTime,
  WallClock,
  WorkDetails,
} from '../records/records';

type None = Record<string, never>;

// ---- responses

export interface BatchResult {
  UserID: UserId;
  Success: boolean;
  StatusCode: number;
  /** Why this person wasn't changed. Shown to the user. */
  Message?: string;
}
/**
 * The response to each action for many people. `Success` is false if nobody was changed. Without
 * `Results`, it applies to everybody. Otherwise, each person has a result.
 */
export interface BatchAnswer extends Envelope {
  Results?: BatchResult[];
  /**
   * True if the service had already received this request. The result is that of the first time, so
   * later edits aren't included.
   */
  IsRepeated?: boolean;
}
/**
 * False if the response has neither results nor `Success`. Then it is unknown whether the change
 * was saved.
 */
export const hasOutcome = ({ Results, Success }: BatchAnswer): boolean =>
  Boolean(Results?.length) || Success !== undefined;

// ---- people

export interface BatchActionEmployee extends TimePerson {
  Status?: EmploymentStatus;
  HomeOrgDisplayName?: string | null;
  /** The last closed day, and the last locked day, each as its last second. */
  TimeCardClosedThru?: WallClock;
  TimeCardLockedThru?: WallClock;
}
/** A person who can take this kind of time off on the requested day. */
export interface BatchEmployee extends TimePerson {
  /** Missing unless the request asks for it. */
  HomeOrgDisplayName?: string | null;
}
export interface BatchEmployeeFilter {
  SelectedCustomFilterID?: number;
  /** Each id is a string, such as "42". */
  SelectedOrganizationIDs?: readonly string[];
  SelectedPayrollPolicyIDs?: readonly number[];
}

// ---- requests

/**
 * The service handles each `RequestID` only once. Create it when the last step opens, and keep it
 * until there is a response. So a retry changes nobody twice.
 */
interface Submitted {
  RequestID: string;
}
export interface BatchRequest extends Submitted {
  UserIDs: readonly UserId[];
}
/** `null` means everybody whom the user manages. */
interface ForPeopleOrAll extends Submitted {
  UserIDs: readonly UserId[] | null;
}
interface Range {
  /** The first day. `EndDate` is the last day, and is included. */
  StartDate: Day;
  EndDate: Day;
}
interface Notified {
  /** The address that gets an e-mail when the change is done. */
  Email?: string;
}

/**
 * One modifier in the request. `ModifierParam1` is the rule group or the shift differential,
 * `ModifierParam3` its points.
 */
export interface ModifierDetail {
  ModifierID: number;
  ModifierParam1?: number;
  ModifierParam3?: number;
  /**
   * The start and end time of the modifier, such as "2026-03-05T21:30". Only the time of day is
   * used.
   */
  ModifierDateTime1?: string;
  ModifierDateTime2?: string;
}
export interface ManageModifiersRequest {
  /** Ids of the organization's units, from the top down. If empty, entries stay on their units. */
  LaborLevelIds: readonly string[];
  /** "0" means none. */
  LLDetailIDJC: string;
  LLDetailIDLD: string;
  UserIds: readonly UserId[];
  /** "0" means none. */
  OverridenPayRate: string;
  UseHomeLaborLevels: boolean;
  ModifiersDetailsList: readonly ModifierDetail[];
}

export const importedHoursLimits = { least: 0, most: 999.99 } as const;
export interface ImportedAccrual {
  UserID: UserId;
  AccrualHours: number;
}

/** The open issues on a person's time card before it is closed. */
export interface FinalCheck {
  UserID: UserId;
  MissingPunchCount?: number;
  /** Days that no manager has approved. */
  UnapprovedCount?: number;
}

export interface BatchModifier {
  ModifierID: number;
  ModifierName?: string;
  ModifierType?: number;
}
export interface BatchOptions {
  /** The kinds of time off. They have no balances, as these differ from person to person. */
  NonWorkTypes: { PayTypeId: number; PayTypeName?: string }[];
  /** The rate is only included if the user may see it. */
  PayAdjustmentTypes: {
    PayAdjustmentID: number;
    PayAdjustmentName?: string;
    UnitLabel?: string;
    UseFormula: boolean;
    PayPerUnit?: number | null;
    UseEmpPayRate: boolean;
    OperatorType?: RateOperator;
    IsDeduction?: boolean;
  }[];
  ModifiersList: BatchModifier[];
  PointsTrackingRules: { PointsTrackingRuleID: number; PointsTrackingRuleGroupName?: string }[];
  ShiftDifferentials: { ShiftDiffPolicyDetailID: number; Name?: string }[];
  /** The range of days for which time cards can be recalculated. */
  MinStartDate?: WallClock;
  MaxStartDate?: WallClock;
  MaxEndDate?: WallClock;
}

/**
 * Operations that change many people at once. If the change fails for one person, their result says
 * so, and all others are still changed.
 */
export interface ManyPeopleOperations {
  /** Returns the people for changes to time cards. */
  GETEMPLOYEES: Op<
    { ShowOnlyEmployeesAssignedToForecastPolicy: boolean },
    { EmployeeList?: BatchActionEmployee[] }
  >;
  /**
   * Returns the people for changes to time off: those who have this kind on the given day. With
   * `AnchorPointValidation`, only those whose balance can be set on that day.
   */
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
  /** By user id. `unlimitedBalance` if there is no limit. */
  GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES: Op<
    { UserIDs: readonly UserId[]; PayTypeID: number },
    { TimeOffBalances?: Record<UserId, Seconds> }
  >;
  GETJCLDASSIGNMENTINFO: Op<None, { isJCProductActive: boolean; isLDProductActive: boolean }>;
  'ADMIN.BATCHACTION.GET_OPTIONS': Op<None, Partial<BatchOptions>>;
  /**
   * Returns the result of a request whose response was lost. `null` means that the service never
   * received it, and nobody was changed.
   */
  'ADMIN.BATCHACTION.GET_OUTCOME': Op<{ RequestID: string }, { Outcome?: BatchAnswer | null }>;

  'ADMIN.BATCHACTION.GET_FINAL_CHECK': Op<
    { UserIDs: readonly UserId[] | null; EffectiveDate: Day },
    { Employees?: FinalCheck[] }
  >;

  // Operations on time cards. The service refuses closed days. It refuses locked days if the user
  // may not edit them.

  /** Adds one punch. It becomes part of the shift that it fits into, or starts a new one. */
  'ADMIN.BATCHACTION.ADD_PUNCH': Op<BatchRequest & { Punch: WorkPunchChange }, BatchAnswer>;
  'ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT': Op<
    BatchRequest & { Entry: NonWorkEntryChange },
    BatchAnswer
  >;
  /** For each shift, the in punch is sent first, then the out punch. */
  'ADMIN.BATCHACTION.ADD_WORK_SHIFT': Op<
    BatchRequest & { Punches: readonly WorkPunchChange[] },
    BatchAnswer
  >;
  /** Adds modifiers to all work entries in the range, or removes them. */
  'ADMIN.BATCHACTION.MANAGE_MODIFIERS': Op<
    Submitted &
      Range &
      ManageModifiersRequest & { ActionType: 'APPLY_MODIFIERS' | 'REMOVE_MODIFIERS' },
    BatchAnswer
  >;
  /**
   * With `CheckExactCopy`, the service refuses people who already have an identical pay adjustment
   * on that day.
   */
  'ADMIN.BATCHACTION.ADD_PAYADJUSTMENT': Op<
    BatchRequest & Omit<NewPersonAdjustment, 'EmployeeID' | 'CopyDates' | 'PayTypeId'>,
    BatchAnswer
  >;
  /** A `PayAdjustmentID` of 0 deletes all types. */
  'ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT': Op<
    BatchRequest & Range & { PayAdjustmentID: number; Note: string },
    BatchAnswer
  >;
  /** Deletes all entries in the range. */
  'ADMIN.BATCHACTION.DELETE_TIME_CARDS': Op<BatchRequest & Range & { Note: string }, BatchAnswer>;
  /**
   * Closes or locks cards up to the end of the given day. A card with a missing punch can only be
   * locked.
   */
  'ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS': Op<
    ForPeopleOrAll & Notified & { ActionType: 'CLOSE' | 'LOCK'; EffectiveDate: Day },
    BatchAnswer
  >;
  /**
   * Opens cards from the given day on. With `LockThisTimeCardAfterOpening`, they become locked, so
   * that only users with that permission can edit them.
   */
  'ADMIN.BATCHACTION.OPEN_TIMECARDS': Op<
    ForPeopleOrAll & Notified & { EffectiveDate: Day; LockThisTimeCardAfterOpening: boolean },
    BatchAnswer
  >;
  /**
   * Moves all work entries in the range to other units. 0 keeps a level as it is, -1 means
   * unassigned.
   */
  'ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS': Op<BatchRequest & Range & WorkDetails, BatchAnswer>;
  /** Fills future days with the planned shifts, for people with a forecast policy. */
  'ADMIN.BATCHACTION.FORECAST_TIMECARDS': Op<ForPeopleOrAll & Notified & Range, BatchAnswer>;
  'ADMIN.BATCHACTION.REPROCESS_TIMECARDS': Op<ForPeopleOrAll & Notified & Range, BatchAnswer>;

  // Operations on time off.

  /**
   * Changes balances by the given hours, which may be negative. With an anchor point, the hours are
   * the new balance from that day on. Without a date, it is today.
   */
  'ADMIN.BATCHACTION.ADJUST_BALANCES': Op<
    BatchRequest & {
      PayTypeID: number;
      Date: Day | '';
      Hours: number;
      IsAnchorPoint: boolean;
      Note: string;
    },
    BatchAnswer
  >;
  'ADMIN.BATCHACTION.SCHEDULE_TIMEOFF': Op<
    BatchRequest & {
      PayTypeID: number;
      MgrNotes: string;
      /**
       * If true, each day off begins at the person's usual start of work, and the time in the
       * request is ignored.
       */
      UseDefaultStartTime: boolean;
      /** The days off. */
      AddTimeOffRequestsItem: readonly {
        /** The start on the company's clock, but written as if it were UTC. */
        TimeOffRequestedDate: UtcDateTime;
        HoursPerDay: number;
        /** People of `UserIDs` who don't get this day, because they already have it off. */
        ExceptUserIDs: readonly UserId[];
      }[];
    },
    BatchAnswer
  >;
  /** Nobody earns time off from the first day to the last. Both are included. */
  'ADMIN.BATCHACTION.PAUSE_ACCRUALS': Op<
    BatchRequest & { PayTypeID: number; FromDate: Day; ToDate: Day },
    BatchAnswer
  >;
  'ADMIN.BATCHACTION.RECALCULATE_BALANCES': Op<
    BatchRequest & { PayTypeID: number; RecalculateFrom: Day },
    BatchAnswer
  >;
  /**
   * Imports hours that differ from person to person. For a single person, `Hours` and `UserIDs`
   * repeat the same data.
   */
  SUBMITIMPORTACCRUALDATAREQUESTS: Op<
    Partial<Submitted> & {
      BatchActionType: 'IMPORT_ACCRUAL_DATA';
      FormData: {
        PayTypeID: number;
        FromDate: UtcDateTime;
        ImportAccrualData: readonly ImportedAccrual[];
        Note: string;
        Hours?: number;
      };
      UserIDs: readonly UserId[];
    },
    BatchAnswer
  >;
}
