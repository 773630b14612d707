import type { RateOperator } from '../codes/codes';
import type { RouteStop } from '../mileage/mileage';
import type {
  Envelope,
  LaborLevelDetail,
  Op,
  OrgDetails,
  Seconds,
  UserId,
  WallClock,
} from '../records/records';

export interface AdjustmentLaborLevel {
  OrdinalPosition?: number;
  LLID: number;
  LLDetailID: number;
  DetailCode?: string;
  DetailName?: string;
  IsUnassigned: boolean;
}

export interface PersonAdjustment {
  PayAdjustmentDataID: number;
  PayAdjustmentDate?: WallClock;
  /** The name of the type. */
  PayAdjustmentType?: string;
  PayAdjustmentID: number;
  /**
   * The units, or the amount if there is no formula. This and the next two members are `null` if
   * the user may not see them.
   */
  Unit?: number | null;
  PayAdjustmentUnitLabel?: string;
  Rate?: number | null;
  /** In whole cents. Negative for a deduction. */
  Total?: number | null;
  UseFormula: boolean;
  Notes?: string;
  /**
   * Sent with each change, so that the service notices if another user has changed the adjustment.
   */
  HashCode: string;
  IsAcknowledged: boolean;
  IsLockedOrClosed: boolean;
  IsLocked?: boolean;
  IsClosed?: boolean;
  /** True for time off that is paid out. */
  IsBuyout: boolean;
  LaborLevels?: AdjustmentLaborLevel[] | null;
  /** Only for an adjustment that pays for a trip. */
  LocationDetail?: AdjustmentTrip | null;
  SelectedOrgID: number;
  SelectedJCID: number;
  SelectedLDID: number;
}
export interface AdjustmentTrip {
  Route?: readonly RouteStop[];
}

/**
 * The sum of all adjustments of one type in the range. `Total` is `null` if the user may not see
 * it.
 */
export interface AdjustmentTotal {
  PayAdjustmentID: number;
  PayAdjustmentType?: string;
  Total?: number | null;
}

/** A type of pay adjustment, with the values that apply to one person on one day. */
export interface DatedAdjustmentType {
  PayAdjustmentID: number;
  PayAdjustmentName?: string;
  /** True if the total is calculated from units and a rate. Otherwise, the total is entered. */
  UseFormula: boolean;
  /** If missing, the units are multiplied by the rate. */
  OperatorType?: RateOperator;
  /** The rate of this person on this day. `null` if the user may not see it. */
  PayPerUnit?: number | null;
  /** The maximum number of units per day. If missing, there is no limit. */
  UnitsLimit?: number;
  IsBuyout: boolean;
  /** Only for buyouts: the kinds of time off that can be paid out. They are entered in hours. */
  BuyOutTypes?: { PayTypeID: number; PayTypeName?: string; ProjectedBalance?: Seconds }[];
  UnitLabel?: string;
  /** True if the rate depends on the person's pay rate, which may differ by department or job. */
  UseEmpPayRate?: boolean;
  IsDeduction?: boolean;
}

export type AdjustmentColumn = 'date' | 'type' | 'unit' | 'rate' | 'total' | 'org' | 'status';

export interface AdjustmentKey {
  PayAdjustmentDataID: number;
  HashCode: string;
}
/**
 * Without results, all adjustments were acknowledged. One that has changed since it was loaded
 * fails with `FAILED_HASH_CHECK`.
 */
export interface AcknowledgeAnswer {
  StatusCode: number;
  PayAdjustments?: { PayAdjustmentDataID?: number; Success: boolean; StatusCode: number }[];
}

export interface AdjustmentCopyResult {
  Date?: WallClock;
  Success: boolean;
  /** The reason for the failure. */
  Value?: string;
}
export interface SaveAdjustmentAnswer extends Envelope {
  PayAdjustmentDataID?: number;
  CopyResult?: AdjustmentCopyResult[];
}
interface Copies {
  /** More days to copy the adjustment to, such as "2026-03-05". */
  CopyDates?: readonly string[];
  /**
   * If one of the days already has an identical adjustment, the service returns
   * `PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND` and saves nothing.
   */
  CheckExactCopy?: boolean;
}
export interface NewPersonAdjustment extends Copies {
  EmployeeID: UserId;
  PayAdjustmentID: number;
  PayAdjustmentDate: WallClock;
  Unit: number;
  /** Units of the organization, from the top down. */
  LLDetailIDs: readonly number[];
  LLDetailIDJC: number;
  LLDetailIDLD: number;
  Note: string;
  /** Only for buyouts: the kind of time off that is paid out. */
  PayTypeId?: number;
}
interface PayAdjustmentDataModel extends OrgDetails {
  PayAdjustmentID: number;
  PayAdjustmentDate: WallClock;
  Unit: number;
  JCDetailID: number;
  LDDetailID: number;
}
interface ChangedAdjustment {
  UserId: UserId;
  PayAdjustmentDataID: number;
  /** If true, the change also acknowledges the adjustment. */
  MgrApproved: boolean;
  Note: string;
  UseExtendedCheck: true;
  UseEnhancedValidation: true;
  PayAdjustmentDataModel: PayAdjustmentDataModel;
}

/** The adjustment before or after a change. */
export interface AdjustmentSnapshot {
  /** `null` before it was created, and after it was deleted. */
  PayAdjustment?: { UseFormula: boolean; PayAdjustmentName?: string; UnitLabel?: string } | null;
  Unit?: number | null;
  PayPerUnit?: number | null;
  Amount?: number | null;
  LaborLevels?: AdjustmentLaborLevel[] | null;
  PayAdjustmentDate?: WallClock;
  Notes?: string;
  IsAcknowledged?: boolean;
}
export interface AdjustmentAuditEntry {
  AuditTrailID: number;
  ActionDate?: WallClock;
  ActionByName?: string;
  AuditData?: { DataBeforeAction?: AdjustmentSnapshot; DataAfterAction?: AdjustmentSnapshot };
}

/**
 * Operations on one person's pay adjustments, for administrators. The service refuses closed days.
 * It refuses locked days if the user may not edit them.
 */
export interface PersonAdjustmentOperations {
  GETPAYADJUSTMENTSBYUSER: Op<
    {
      EmployeeID: UserId;
      FromDate: WallClock;
      ToDate: WallClock;
      SortAscending: boolean;
      SortedColumn: AdjustmentColumn;
    },
    {
      StatusCode: number;
      IsFullyLockedOrClosedDateRange: boolean;
      ClosedThruDate?: WallClock;
      HighestOrdinalPosition?: number;
      OverviewTotals?: AdjustmentTotal[];
      PayAdjustments?: PersonAdjustment[];
    }
  >;
  ACKNOWLEDGEPAYADJUSTMENTS: Op<
    { EmployeeID: UserId; PayAdjustments: readonly AdjustmentKey[] },
    AcknowledgeAnswer
  >;
  UNDOACKNOWLEDGEPAYADJUSTMENTS: Op<
    { EmployeeID: UserId; PayAdjustments: readonly AdjustmentKey[] },
    AcknowledgeAnswer
  >;
  /** Older names of the same operations. */
  'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS': PersonAdjustmentOperations['ACKNOWLEDGEPAYADJUSTMENTS'];
  'ADMIN.TIMETRACK.PAYADJUSTMENT.UNDO_ACKNOWLEDGE_PAY_ADJUSTMENTS': PersonAdjustmentOperations['UNDOACKNOWLEDGEPAYADJUSTMENTS'];
  ADDPAYADJUSTMENTDATA: Op<NewPersonAdjustment, SaveAdjustmentAnswer>;
  UPDATEPAYADJUSTMENTDATA: Op<ChangedAdjustment, SaveAdjustmentAnswer>;
  UPDATEPAYADJUSTMENTDATAV2: Op<ChangedAdjustment & Copies, SaveAdjustmentAnswer>;
  DELETEPAYADJUSTMENTDATA: Op<
    { EmployeeID: UserId; PayAdjustmentDataID: number; Note: string },
    Envelope
  >;
  GETUSERPAYADJUSTMENTTYPESBYDATE: Op<
    { EmployeeID: UserId; Date: WallClock },
    { PayAdjustments?: DatedAdjustmentType[] }
  >;
  /**
   * Returns the units that the person's adjustments can be booked on. `PayRate` replaces the
   * person's own rate there, for types that use it.
   */
  GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE: Op<
    { EffectiveDate: WallClock; UserID: UserId },
    {
      StatusCode: number;
      LaborLevelAssignments?: (Omit<LaborLevelDetail, 'DetailID'> & {
        LLDetailID: number;
        PayRate?: number | null;
      })[];
    }
  >;
  GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE: Op<
    { EffectiveDate: WallClock },
    {
      value?: {
        DetailID: number;
        DetailAssignEndDate?: WallClock;
        PayrollMappingEndDate?: WallClock;
        DetailEndDate?: WallClock;
      }[];
    }
  >;
  /** The latest change comes first. */
  'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY': Op<
    { UserID: UserId; PayAdjustmentDataID: number },
    { PayAdjustmentHistory?: AdjustmentAuditEntry[] }
  >;
}
