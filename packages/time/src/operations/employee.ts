import type { PunchType, StatusType } from '../codes/codes';
import type {
  EmployeeStatus,
  FeatureAssignment,
  HierarchyEntry,
  LaborLevelDetail,
  ListAnswer,
  NewPunch,
  Op,
  PayrollPolicy,
  PunchPrompt,
  PunchWarning,
  Seconds,
  StatusBoardEntry,
  TimePreference,
  TimeUser,
  UtcDateTime,
  ValueAnswer,
  WallClock,
} from '../records/records';

type None = Record<string, never>;

export interface EmployeeOperations {
  'EMPLOYEE.TIMEUSER.GET_TIMEUSER': Op<None, TimeUser>;
  'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT': Op<None, TimePreference>;
  'EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY': Op<None, PayrollPolicy>;
  'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS': Op<
    None,
    ListAnswer<FeatureAssignment>
  >;

  'EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS': Op<None, EmployeeStatus>;
  'EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD': Op<None, ListAnswer<StatusBoardEntry>>;

  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE': Op<
    { EffectiveDate: WallClock },
    ListAnswer<LaborLevelDetail>
  >;
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE': Op<
    { EffectiveDate: WallClock },
    ListAnswer<HierarchyEntry>
  >;

  /** Needs the header `PunchSource`. */
  'EMPLOYEE.PUNCH.ADD_PUNCH': Op<NewPunch, PunchWarning>;
  'EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE': Op<
    { StatusType: StatusType },
    ValueAnswer<PunchType>
  >;
  'EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS': Op<None, ListAnswer<PunchPrompt>>;
  /**
   * Returns the paid time of all shifts that began on these days, without work that is still going
   * on. Each day is sent as its midnight in UTC, and both are included. For today, both are the
   * same.
   */
  'EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS': Op<
    { StartDateTime: UtcDateTime; EndDateTime: UtcDateTime },
    ValueAnswer<Seconds>
  >;
}
