import type { DateNavigation, DefaultRange } from '../codes/codes';
import type {
  EmployeePayAdjustment,
  PayAdjustmentChange,
  PayAdjustmentType,
} from '../pay-adjustments/pay-adjustments';
import type {
  ListAnswer,
  Op,
  PayrollPolicy,
  Seconds,
  TimePreference,
  ValueAnswer,
  WallClock,
} from '../records/records';
import type {
  CompTimePolicy,
  CompTimeRequest,
  MissingPunchEntry,
  TimeCard,
} from '../time-cards/time-cards';

type None = Record<string, never>;

/**
 * The parts of the payroll policy and the preferences that define where a range begins, and how its
 * shifts are grouped.
 */
export interface TimeCardQuery
  extends Partial<Omit<PayrollPolicy, 'StartDateTime' | 'EndDateTime' | 'DefaultShiftLengthSecs'>>,
    Pick<
      TimePreference,
      'DisplayedOrgUnit' | 'LLDetailDisplayType' | 'EmpGroupShiftsByTransactionDate'
    > {
  /** The start of the shown range. To get the range that contains today, both dates are today. */
  StartDate: WallClock;
  EndDate: WallClock;
  DateNavigation: DateNavigation;
  DefaultPeriodType: DefaultRange;
  PayrollPolicyStartDate?: WallClock;
  PayrollPolicyEndDate?: WallClock;
}

/** Operations on the user's own time card. */
export interface TimeCardOperations {
  'EMPLOYEE.TIMECARD.GET_TIMECARDS': Op<TimeCardQuery, TimeCard>;
  'EMPLOYEE.TIMECARD.APPROVE_SHIFTS': Op<
    { TspRecordsToChangeApproval: number[]; NewStatus: boolean },
    ValueAnswer<boolean> | undefined
  >;
  'EMPLOYEE.PUNCH.ADD_MISSING_PUNCH': Op<{ MissingPunches: MissingPunchEntry[] }, undefined>;

  'EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES': Op<None, ListAnswer<PayAdjustmentType>>;
  /** Returns the types that the user may enter, if the company restricts them. */
  'EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS': Op<
    { PreferenceID: number },
    ListAnswer<number>
  >;
  /** Returns a value above 0 if the department or job has its own rate. */
  'EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE': Op<
    { LLDetailID: number; EffectiveDate: WallClock },
    ValueAnswer<number>
  >;
  'EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA': Op<
    { StartDate: WallClock; EndDate: WallClock },
    ListAnswer<EmployeePayAdjustment>
  >;
  'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA': Op<
    PayAdjustmentChange,
    ValueAnswer<number>
  >;
  'EMPLOYEE.PAYADJUSTMENTDATA.DELETE_PAY_ADJUSTMENT_DATA': Op<
    { PayAdjustmentDataID: number },
    undefined
  >;
  'EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL': Op<
    { PayAdjustmentDataIDs: number[]; IsApproved: true },
    ValueAnswer<boolean>
  >;

  'EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY': Op<None, CompTimePolicy>;
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS': Op<
    { StartDate: WallClock; EndDate: WallClock },
    ListAnswer<CompTimeRequest>
  >;
  'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST': Op<
    { StartDate: WallClock; EndDate: WallClock; SecsToConvert: Seconds },
    undefined
  >;
}
