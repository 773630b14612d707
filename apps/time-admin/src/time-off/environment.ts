import type { Day } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import type { Place } from '@vandrel/framework/place';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { AccessTemplate, TimePerson, TimePreference, UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

/** What a user may see and change of other employees' time off. */
export interface TimeOffRights {
  canViewRequests: boolean;
  /**
   * True if the user may schedule time off and decide requests. This needs both the right to
   * approve and the right to deny.
   */
  canDecide: boolean;
  /** True if the user may approve requests. The page then opens with the list of requests. */
  canApprove: boolean;
  /** True if the user may see balances, their history and the policies. */
  canViewBalances: boolean;
  /** True if the user may change the date from which an employee earns time off. */
  canEditPolicy: boolean;
  canViewPayRates: boolean;
  canAdjust: boolean;
  canSetAnchorPoint: boolean;
  canPause: boolean;
  canRecalculate: boolean;
}

export function timeOffRights(access: AccessTemplate): TimeOffRights {
  const { section, setting } = rightsIn(access);
  // Some versions of the service have one right for both.
  const canApproveAndDeny = setting('TIME_OFF_REQUEST_APPROVE_DENY');
  const canApprove = canApproveAndDeny || setting('APPROVE_REQUESTS');
  return {
    canViewRequests: section('TIMEOFF_REQUEST').view,
    canDecide: canApproveAndDeny || (canApprove && setting('DENY_REQUESTS')),
    canApprove,
    canViewBalances: section('TIMEOFF_TAB').view,
    canEditPolicy: section('EMPLOYEES').edit,
    canViewPayRates: section('PAY_RATES').view,
    canAdjust: setting('ADJUSTMENTS'),
    canSetAnchorPoint: setting('INSERT_ANCHOR_POINT'),
    canPause: setting('PAUSE_ACCRUALS'),
    canRecalculate: setting('RECALCULATIONS'),
  };
}

/**
 * The data that all time off screens share. It doesn't change while they are open, except for
 * `today`.
 */
export interface TimeOffEnvironment {
  account: TimeAccount;
  preference: TimePreference;
  rights: TimeOffRights;
  /** The current day in the company's time zone. */
  readonly today: Day;
  /** True if the company has the feature that shows insights before a request is decided. */
  hasInsights: boolean;
}

export async function loadTimeOffEnvironment(
  company: Place['company'],
): Promise<TimeOffEnvironment> {
  const account = timeAccount(company);
  const [preference, access, features, clock] = await Promise.all([
    account.preference(),
    account.access(),
    account.features(),
    account.clock(),
  ]);
  return {
    account,
    preference,
    rights: timeOffRights(access),
    get today() {
      return dayIn(clock());
    },
    hasInsights: features.has('AITORRECOMMENDATIONS'),
  };
}

/** The employee whose time off a drawer shows. Each drawer passes this to the next one. */
export interface TimeOffPerson extends TimeOffEnvironment {
  userId: UserId;
  /**
   * The employee's id in analytics. Empty if the component that opened the drawer doesn't know it.
   */
  weid: string;
  firstName: string;
  name: string;
}
export interface TimeOffPersonDrawerContext {
  person: TimeOffPerson;
}

export const nameOf = ({
  FirstName,
  LastName,
}: Pick<TimePerson, 'FirstName' | 'LastName'>): string => standardFormatName(FirstName, LastName);
