import type { Day } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import type { Place } from '@vandrel/framework/place';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { AccessTemplate, TimePerson, TimePreference, UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

/** What somebody may see and do of their people's time off. */
export interface TimeOffRights {
  canViewRequests: boolean;
  /** Schedule time off, and approve and deny what is asked for. Whoever has only one of the two rights has neither. */
  canDecide: boolean;
  /** Of those two, the one by which requests come first. */
  canApprove: boolean;
  /** Balances, how they have come about, and policies. */
  canViewBalances: boolean;
  /** When somebody began to earn time off. */
  canEditPolicy: boolean;
  canViewPayRates: boolean;
  canAdjust: boolean;
  canSetAnchorPoint: boolean;
  canPause: boolean;
  canRecalculate: boolean;
}

export function timeOffRights(access: AccessTemplate): TimeOffRights {
  const { section, setting } = rightsIn(access);
  // Some services grant them together.
  const both = setting('TIME_OFF_REQUEST_APPROVE_DENY');
  const approve = both || setting('APPROVE_REQUESTS');
  return {
    canViewRequests: section('TIMEOFF_REQUEST').view,
    canDecide: both || (approve && setting('DENY_REQUESTS')),
    canApprove: approve,
    canViewBalances: section('TIMEOFF_TAB').view,
    canEditPolicy: section('EMPLOYEES').edit,
    canViewPayRates: section('PAY_RATES').view,
    canAdjust: setting('ADJUSTMENTS'),
    canSetAnchorPoint: setting('INSERT_ANCHOR_POINT'),
    canPause: setting('PAUSE_ACCRUALS'),
    canRecalculate: setting('RECALCULATIONS'),
  };
}

/** What the screens of time off stand on, which stays while they are open. */
export interface TimeOffEnvironment {
  account: TimeAccount;
  preference: TimePreference;
  rights: TimeOffRights;
  /** Where the company is. */
  readonly today: Day;
  /** The company has a look at each request before it is decided. */
  hasInsights: boolean;
}

export async function loadTimeOffEnvironment(company: Place['company']): Promise<TimeOffEnvironment> {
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

/** Whose time off a drawer is about. The drawers over one another hand it on. */
export interface TimeOffPerson extends TimeOffEnvironment {
  userId: UserId;
  /** By which statistics know the person, as far as whoever opened the drawer does. */
  weid: string;
  firstName: string;
  name: string;
}
/** Of a drawer over a person’s. */
export interface TimeOffPersonDrawerContext {
  person: TimeOffPerson;
}

export const nameOf = ({ FirstName, LastName }: Pick<TimePerson, 'FirstName' | 'LastName'>): string =>
  standardFormatName(FirstName, LastName);
