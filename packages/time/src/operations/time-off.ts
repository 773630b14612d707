import type { Day } from '@vandrel/core/day';
import type { ListAnswer, Op, Seconds, UtcDateTime, ValueAnswer } from '../records/records';
import type { BuyoutBalance, TimeOffAccrual, TimeOffPolicyData, TimeOffRequest } from '../time-off/time-off';

type None = Record<string, never>;

export interface AddedTimeOffRequest {
  AddTimeOffRequest: {
    /** 0 for a new one. */
    TimeOffRequestID: number;
    EmpNotes: string;
    AddTimeOffRequestItems: {
      /** The day, and when it begins, on the person's own clock, as if that were in UTC. */
      RequestedDate: UtcDateTime;
      HoursPerDay: number;
      PayTypeID: number;
    }[];
  };
}
/** The keys of a policy's entry, with what can be paid for. */
interface BuyoutBalanceEntry extends BuyoutBalance {
  TimeOffPolicyID: number;
  TimeOffPolicyDetailID: number;
  PayTypeID: number;
}

/** What people ask and change of their own days off. */
export interface TimeOffOperations {
  'EMPLOYEE.PTO.GET_TIME_OFF_POLICY': Op<None, Partial<TimeOffPolicyData>>;
  'EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS': Op<None, ListAnswer<TimeOffRequest>>;
  /** The latest first. */
  'EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS': Op<{ PayTypeID: number }, ListAnswer<TimeOffAccrual>>;
  /** What is left at the end of a day if everything that has been asked for is granted. */
  'EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE': Op<{ PayTypeID: number; AsOfDate: Day }, ValueAnswer<Seconds>>;
  'EMPLOYEE.PTO.GET_BUYOUT_BALANCES': Op<None, ListAnswer<BuyoutBalanceEntry>>;
  'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST': Op<AddedTimeOffRequest, undefined>;
  /** With one entry, which is not about a day. */
  'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST': Op<AddedTimeOffRequest, undefined>;
  /** One that waits ends at once; for one that has been approved, a manager is asked. */
  'EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST': Op<{ TimeOffRequestID: number }, undefined>;
}
