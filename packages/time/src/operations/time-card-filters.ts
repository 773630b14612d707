import type { EmploymentStatus } from '../codes/codes';
import type { LaborLevelDetail, ListAnswer, Op, TimePerson, WallClock } from '../records/records';

type None = Record<string, never>;

export interface TimeCardEmployee extends TimePerson {
  Status?: EmploymentStatus;
  /** The person's unit and all its parents. */
  LLDetailIDs?: number[];
  /** Describes the person's time card in the range. */
  HasMissingPunches?: boolean;
  HasExceptions?: boolean;
  HasTimeCardData?: boolean;
  /** True if a manager still has to approve something. */
  IsUnapproved?: boolean;
}
export interface TimeOffType {
  PayTypeID: number;
  PayTypeName?: string;
}
interface TimeOffTypes {
  TimeOffPolicyTypes?: TimeOffType[];
  timeOffPolicyPayTypes?: TimeOffType[];
}
export const timeOffTypesIn = ({
  data,
  TimeOffPolicyTypes,
  timeOffPolicyPayTypes,
}: TimeOffTypes & { data?: TimeOffTypes }): TimeOffType[] =>
  data?.TimeOffPolicyTypes ?? TimeOffPolicyTypes ?? timeOffPolicyPayTypes ?? [];

export interface TimeCardFilterOperations {
  /**
   * Returns the people with a time card in the range. Both days are included. A `filterID` of 0
   * means no filter.
   */
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': Op<
    { fromDate: WallClock; toDate: WallClock; filterID: number },
    { Employees?: TimeCardEmployee[] }
  >;
  /** Returns all units of the company: organization, job costing and labor distribution. */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': Op<
    None,
    ListAnswer<LaborLevelDetail>
  >;
  'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES': Op<
    None,
    { PayrollPolicies?: { PayrollPolicyID: number; PayrollPolicyName?: string }[] }
  >;
  /** Services use different member names for this list. `timeOffTypesIn` reads all of them. */
  GETALLTIMEOFFPAYTYPES: Op<None, TimeOffTypes & { data?: TimeOffTypes }>;
}
