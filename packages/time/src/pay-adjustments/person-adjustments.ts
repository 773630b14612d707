import type { RateOperator } from '../codes/codes';
import type { RouteStop } from '../mileage/mileage';
import type { Envelope, LaborLevelDetail, Op, OrgDetails, Seconds, UserId, WallClock } from '../records/records';

/** On which level an adjustment is booked, and on what there. */
export interface AdjustmentLaborLevel {
  OrdinalPosition?: number;
  LLID: number;
  LLDetailID: number;
  DetailCode?: string;
  DetailName?: string;
  IsUnassigned: boolean;
}

/** One of a person’s pay adjustments, as an administrator reads it. */
export interface PersonAdjustment {
  PayAdjustmentDataID: number;
  PayAdjustmentDate?: WallClock;
  /** The name of its type. */
  PayAdjustmentType?: string;
  PayAdjustmentID: number;
  /** Units, or the amount itself where there is no formula. `null`, like the next two, for readers who may not see it. */
  Unit?: number | null;
  PayAdjustmentUnitLabel?: string;
  Rate?: number | null;
  /** In whole cents; a deduction is below 0. */
  Total?: number | null;
  UseFormula: boolean;
  Notes?: string;
  /** By which the service notices that somebody else was quicker. */
  HashCode: string;
  IsAcknowledged: boolean;
  IsLockedOrClosed: boolean;
  IsLocked?: boolean;
  IsClosed?: boolean;
  /** Time off that is paid out. */
  IsBuyout: boolean;
  LaborLevels?: AdjustmentLaborLevel[] | null;
  /** Of one that is paid for a trip. */
  LocationDetail?: AdjustmentTrip | null;
  SelectedOrgID: number;
  SelectedJCID: number;
  SelectedLDID: number;
}
export interface AdjustmentTrip {
  Route?: readonly RouteStop[];
}

/** All of a type in the range. `Total` is `null` for readers who may not see it. */
export interface AdjustmentTotal {
  PayAdjustmentID: number;
  PayAdjustmentType?: string;
  Total?: number | null;
}

/** A type as it holds for one person on one day. */
export interface DatedAdjustmentType {
  PayAdjustmentID: number;
  PayAdjustmentName?: string;
  /** The total follows from units and a rate. Else the total is entered. */
  UseFormula: boolean;
  /** Left out, it is units times rate. */
  OperatorType?: RateOperator;
  /** Of this person on this day. `null` for readers who may not see it. */
  PayPerUnit?: number | null;
  /** So many a day. None: as many as there are. */
  UnitsLimit?: number;
  IsBuyout: boolean;
  /** Of a buyout: what can be paid out. It is entered in hours. */
  BuyOutTypes?: { PayTypeID: number; PayTypeName?: string; ProjectedBalance?: Seconds }[];
  UnitLabel?: string;
  /** Where work is paid by another rate, so is this. */
  UseEmpPayRate?: boolean;
  IsDeduction?: boolean;
}

/** By what the list can be sorted. */
export type AdjustmentColumn = 'date' | 'type' | 'unit' | 'rate' | 'total' | 'org' | 'status';

export interface AdjustmentKey {
  PayAdjustmentDataID: number;
  HashCode: string;
}
/** Without results, all of them are done. One that has changed since it was read fails with `FAILED_HASH_CHECK`. */
export interface AcknowledgeAnswer {
  StatusCode: number;
  PayAdjustments?: { PayAdjustmentDataID?: number; Success: boolean; StatusCode: number }[];
}

export interface AdjustmentCopyResult {
  Date?: WallClock;
  Success: boolean;
  /** Why not. */
  Value?: string;
}
export interface SaveAdjustmentAnswer extends Envelope {
  PayAdjustmentDataID?: number;
  CopyResult?: AdjustmentCopyResult[];
}
interface Copies {
  /** Further days: "2026-03-05". */
  CopyDates?: readonly string[];
  /** Answers `PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND`, and saves nothing, where one of the days has the very same already. */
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
  /** Of a buyout: what is paid out. */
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
  /** Counts as acknowledged from then on. */
  MgrApproved: boolean;
  Note: string;
  UseExtendedCheck: true;
  UseEnhancedValidation: true;
  PayAdjustmentDataModel: PayAdjustmentDataModel;
}

/** One side of a change. */
export interface AdjustmentSnapshot {
  /** `null` where there was none yet, or is none any more. */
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

/** What administrators ask and change of one person’s pay adjustments. Closed days are refused, and locked ones to whoever may not change them. */
export interface PersonAdjustmentOperations {
  GETPAYADJUSTMENTSBYUSER: Op<
    { EmployeeID: UserId; FromDate: WallClock; ToDate: WallClock; SortAscending: boolean; SortedColumn: AdjustmentColumn },
    {
      StatusCode: number;
      IsFullyLockedOrClosedDateRange: boolean;
      ClosedThruDate?: WallClock;
      HighestOrdinalPosition?: number;
      OverviewTotals?: AdjustmentTotal[];
      PayAdjustments?: PersonAdjustment[];
    }
  >;
  ACKNOWLEDGEPAYADJUSTMENTS: Op<{ EmployeeID: UserId; PayAdjustments: readonly AdjustmentKey[] }, AcknowledgeAnswer>;
  UNDOACKNOWLEDGEPAYADJUSTMENTS: Op<{ EmployeeID: UserId; PayAdjustments: readonly AdjustmentKey[] }, AcknowledgeAnswer>;
  /** The older names of the same. */
  'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS': PersonAdjustmentOperations['ACKNOWLEDGEPAYADJUSTMENTS'];
  'ADMIN.TIMETRACK.PAYADJUSTMENT.UNDO_ACKNOWLEDGE_PAY_ADJUSTMENTS': PersonAdjustmentOperations['UNDOACKNOWLEDGEPAYADJUSTMENTS'];
  ADDPAYADJUSTMENTDATA: Op<NewPersonAdjustment, SaveAdjustmentAnswer>;
  UPDATEPAYADJUSTMENTDATA: Op<ChangedAdjustment, SaveAdjustmentAnswer>;
  UPDATEPAYADJUSTMENTDATAV2: Op<ChangedAdjustment & Copies, SaveAdjustmentAnswer>;
  DELETEPAYADJUSTMENTDATA: Op<{ EmployeeID: UserId; PayAdjustmentDataID: number; Note: string }, Envelope>;
  GETUSERPAYADJUSTMENTTYPESBYDATE: Op<{ EmployeeID: UserId; Date: WallClock }, { PayAdjustments?: DatedAdjustmentType[] }>;
  /** Where the person’s adjustments can be booked. `PayRate`: what is paid there instead of their own rate, for types that go by it. */
  GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE: Op<
    { EffectiveDate: WallClock; UserID: UserId },
    { StatusCode: number; LaborLevelAssignments?: (Omit<LaborLevelDetail, 'DetailID'> & { LLDetailID: number; PayRate?: number | null })[] }
  >;
  GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE: Op<
    { EffectiveDate: WallClock },
    { value?: { DetailID: number; DetailAssignEndDate?: WallClock; PayrollMappingEndDate?: WallClock; DetailEndDate?: WallClock }[] }
  >;
  /** The latest change first. */
  'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY': Op<
    { UserID: UserId; PayAdjustmentDataID: number },
    { PayAdjustmentHistory?: AdjustmentAuditEntry[] }
  >;
}
