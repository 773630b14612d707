import type { DateNavigation, DefaultRange } from '../codes/codes';
import type { EmployeePayAdjustment, PayAdjustmentChange, PayAdjustmentType } from '../pay-adjustments/pay-adjustments';
import type { ListAnswer, Op, PayrollPolicy, Seconds, TimePreference, ValueAnswer, WallClock } from '../records/records';
import type { CompTimePolicy, CompTimeRequest, MissingPunchEntry, TimeCard } from '../time-cards/time-cards';

type None = Record<string, never>;

/** Of the policy, where it is known, and the preference, what decides where a range begins and how its shifts are grouped. */
export interface TimeCardQuery
  extends Partial<Omit<PayrollPolicy, 'StartDateTime' | 'EndDateTime' | 'DefaultShiftLengthSecs'>>,
    Pick<TimePreference, 'DisplayedOrgUnit' | 'LLDetailDisplayType' | 'EmpGroupShiftsByTransactionDate'> {
  /** Of the range that is shown; twice today for the one that holds it. */
  StartDate: WallClock;
  EndDate: WallClock;
  DateNavigation: DateNavigation;
  DefaultPeriodType: DefaultRange;
  PayrollPolicyStartDate?: WallClock;
  PayrollPolicyEndDate?: WallClock;
}

/** What people ask and change of their own time card. */
export interface TimeCardOperations {
  'EMPLOYEE.TIMECARD.GET_TIMECARDS': Op<TimeCardQuery, TimeCard>;
  'EMPLOYEE.TIMECARD.APPROVE_SHIFTS': Op<{ TspRecordsToChangeApproval: number[]; NewStatus: boolean }, ValueAnswer<boolean> | undefined>;
  'EMPLOYEE.PUNCH.ADD_MISSING_PUNCH': Op<{ MissingPunches: MissingPunchEntry[] }, undefined>;

  'EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES': Op<None, ListAnswer<PayAdjustmentType>>;
  /** Where the company limits them: those that the person may enter. */
  'EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS': Op<{ PreferenceID: number }, ListAnswer<number>>;
  /** Above 0 where the department or job pays a rate of its own. */
  'EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE': Op<{ LLDetailID: number; EffectiveDate: WallClock }, ValueAnswer<number>>;
  'EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA': Op<{ StartDate: WallClock; EndDate: WallClock }, ListAnswer<EmployeePayAdjustment>>;
  'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA': Op<PayAdjustmentChange, ValueAnswer<number>>;
  'EMPLOYEE.PAYADJUSTMENTDATA.DELETE_PAY_ADJUSTMENT_DATA': Op<{ PayAdjustmentDataID: number }, undefined>;
  'EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL': Op<{ PayAdjustmentDataIDs: number[]; IsApproved: true }, ValueAnswer<boolean>>;

  'EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY': Op<None, CompTimePolicy>;
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS': Op<{ StartDate: WallClock; EndDate: WallClock }, ListAnswer<CompTimeRequest>>;
  'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST': Op<{ StartDate: WallClock; EndDate: WallClock; SecsToConvert: Seconds }, undefined>;
}
