import { type Day, today, weekStart } from '@vandrel/core/day';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import {
  type DateNavigation,
  type DefaultRange,
  dateNavigation,
  defaultRanges,
} from '@vandrel/time/codes';
import type { TimeCardQuery } from '@vandrel/time/operations';
import { isWeekRange } from '@vandrel/time/periods';
import type { PayrollPolicy, TimePreference } from '@vandrel/time/records';
import type { TimeCardRange } from '@vandrel/time/time-cards';
import { pick } from 'es-toolkit';

export type CardView = 'week' | 'period';

/** The range to load: the same one again, or another one. */
export interface TimeCardRangeRequest {
  navigation: DateNavigation;
  /** Undefined at first. The company's setting then decides. */
  view: CardView | undefined;
  /** The shown range, from which the next one is counted. Undefined to start from today. */
  from: Pick<TimeCardRange, 'start' | 'end'> | undefined;
}

const { CURRENT_WEEK, CURRENT_PAY_PERIOD } = defaultRanges;
const currentRanges = { week: CURRENT_WEEK, period: CURRENT_PAY_PERIOD } as const;

/** The fields of the policy that the service expects in a request. The policy can have more. */
const policyFields = [
  'PayrollPolicyID',
  'PayPeriodType',
  'WorkWeekStartDay',
  'PayPeriodMonthlyDay',
  'PayPeriodSemiMonthlyDay',
  'CustomPayPeriodDateType',
  'DisplayDaySplitDayEnabled',
  'DisplayDaySplitDay',
] as const;

/**
 * `policy` is undefined if the service doesn't send it. The service then finds the employee's weeks
 * and pay periods itself.
 */
export function queryOf(
  { navigation, view, from }: TimeCardRangeRequest,
  preference: TimePreference,
  policy: PayrollPolicy | undefined,
  day: Day = today(),
): TimeCardQuery {
  const { EmpGroupShiftsByTransactionDate, DisplayedOrgUnit, LLDetailDisplayType } = preference;
  const usualRange = preference.TimeCardDefaultPeriodType ?? CURRENT_WEEK;
  const usualView = isWeekRange(usualRange) ? 'week' : 'period';
  const currentRange = currentRanges[view ?? usualView];
  const { start, end } = from ?? { start: day, end: day };
  const query = {
    ...(policy && pick(policy, policyFields)),
    EmpGroupShiftsByTransactionDate,
    DisplayedOrgUnit,
    LLDetailDisplayType,
    StartDate: dayStartWallClock(start),
    EndDate: dayStartWallClock(end),
    DateNavigation: navigation,
    DefaultPeriodType: currentRange as DefaultRange,
    PayrollPolicyStartDate: policy?.StartDateTime,
    PayrollPolicyEndDate: policy?.EndDateTime,
  };
  if (view || from || !policy || usualRange === currentRange) return query;
  // Some companies show the previous range first. It is counted from the first day of the current
  // one.
  const firstDay = isWeekRange(currentRange)
    ? weekStart(day, policy.WorkWeekStartDay)
    : dayIn(policy.StartDateTime);
  return {
    ...query,
    StartDate: dayStartWallClock(firstDay),
    EndDate: dayStartWallClock(firstDay),
    DateNavigation: dateNavigation.PREVIOUS,
    DefaultPeriodType: usualRange,
  };
}
