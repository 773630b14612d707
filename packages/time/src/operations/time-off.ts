import type { Day } from '@vandrel/core/day';
import type { ListAnswer, Op, Seconds, UtcDateTime, ValueAnswer } from '../records/records';
import type {
  BuyoutBalance,
  TimeOffAccrual,
  TimeOffPolicyData,
  TimeOffRequest,
} from '../time-off/time-off';

type None = Record<string, never>;

export interface AddedTimeOffRequest {
  AddTimeOffRequest: {
    /** 0 for a new request. */
    TimeOffRequestID: number;
    EmpNotes: string;
    AddTimeOffRequestItems: {
      /** The day off with its start time on the person's clock, but written as if it were UTC. */
      RequestedDate: UtcDateTime;
      HoursPerDay: number;
      PayTypeID: number;
    }[];
  };
}
interface BuyoutBalanceEntry extends BuyoutBalance {
  TimeOffPolicyID: number;
  TimeOffPolicyDetailID: number;
  PayTypeID: number;
}

/** Operations on the user's own time off. */
export interface TimeOffOperations {
  'EMPLOYEE.PTO.GET_TIME_OFF_POLICY': Op<None, Partial<TimeOffPolicyData>>;
  'EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS': Op<None, ListAnswer<TimeOffRequest>>;
  /** The latest comes first. */
  'EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS': Op<
    { PayTypeID: number },
    ListAnswer<TimeOffAccrual>
  >;
  /** Returns the balance at the end of the given day if all pending requests are approved. */
  'EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE': Op<
    { PayTypeID: number; AsOfDate: Day },
    ValueAnswer<Seconds>
  >;
  'EMPLOYEE.PTO.GET_BUYOUT_BALANCES': Op<None, ListAnswer<BuyoutBalanceEntry>>;
  'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST': Op<AddedTimeOffRequest, undefined>;
  /** The request has one entry, whose date is ignored. */
  'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST': Op<AddedTimeOffRequest, undefined>;
  /** A pending request is cancelled at once. For an approved one, a manager has to agree. */
  'EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST': Op<{ TimeOffRequestID: number }, undefined>;
}
