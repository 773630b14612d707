import type { EmploymentStatus } from '../codes/codes';
import type { LaborLevelDetail, ListAnswer, Op, TimePerson, WallClock } from '../records/records';

type None = Record<string, never>;

export interface TimeCardEmployee extends TimePerson {
  Status?: EmploymentStatus;
  /** Where they belong: the unit, and all that it stands in. */
  LLDetailIDs?: number[];
  /** Of their time card in the range. */
  HasMissingPunches?: boolean;
  HasExceptions?: boolean;
  HasTimeCardData?: boolean;
  /** A manager still has something to approve. */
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
}: TimeOffTypes & { data?: TimeOffTypes }): TimeOffType[] => data?.TimeOffPolicyTypes ?? TimeOffPolicyTypes ?? timeOffPolicyPayTypes ?? [];

/** What time cards and time off can be narrowed by. */
export interface TimeCardFilterOperations {
  /** Who has a time card in the range. Both days are whole; a `filterID` of 0 is none. */
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': Op<
    { fromDate: WallClock; toDate: WallClock; filterID: number },
    { Employees?: TimeCardEmployee[] }
  >;
  /** Of the whole company: organization, job costing and labor distribution. */
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': Op<None, ListAnswer<LaborLevelDetail>>;
  'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES': Op<
    None,
    { PayrollPolicies?: { PayrollPolicyID: number; PayrollPolicyName?: string }[] }
  >;
  /** `timeOffTypesIn` reads them, whatever the service calls them. */
  GETALLTIMEOFFPAYTYPES: Op<None, TimeOffTypes & { data?: TimeOffTypes }>;
}
