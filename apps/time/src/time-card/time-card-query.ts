import { type Day, today, weekStart } from '@vandrel/core/day';
import { dayIn, startOf } from '@vandrel/time/clock';
import { type DateNavigation, type DefaultRange, dateNavigation, defaultRanges } from '@vandrel/time/codes';
import type { TimeCardQuery } from '@vandrel/time/operations';
import { isWeek } from '@vandrel/time/periods';
import type { PayrollPolicy, TimePreference } from '@vandrel/time/records';
import type { TimeCardRange } from '@vandrel/time/time-cards';
import { pick } from 'es-toolkit';

export type CardView = 'week' | 'period';

/** Which range to show: another one, or the same once more. */
export interface TimeCardRangeRequest {
  navigation: DateNavigation;
  /** Before the first one, as the company has set it. */
  view: CardView | undefined;
  /** From where: the range that was shown, or today. */
  from: Pick<TimeCardRange, 'start' | 'end'> | undefined;
}

const { CURRENT_WEEK, CURRENT_PAY_PERIOD } = defaultRanges;
const inView = { week: CURRENT_WEEK, period: CURRENT_PAY_PERIOD } as const;

/** Of the policy, what the service wants back. It may have more to say. */
const rules = [
  'PayrollPolicyID',
  'PayPeriodType',
  'WorkWeekStartDay',
  'PayPeriodMonthlyDay',
  'PayPeriodSemiMonthlyDay',
  'CustomPayPeriodDateType',
  'DisplayDaySplitDayEnabled',
  'DisplayDaySplitDay',
] as const;

/** `policy` is none where the service does not tell it: it knows the person's weeks and pay periods all the same. */
export function queryOf(
  { navigation, view, from }: TimeCardRangeRequest,
  preference: TimePreference,
  policy: PayrollPolicy | undefined,
  day: Day = today(),
): TimeCardQuery {
  const { EmpGroupShiftsByTransactionDate, DisplayedOrgUnit, LLDetailDisplayType } = preference;
  const usual = preference.TimeCardDefaultPeriodType ?? CURRENT_WEEK;
  const present = inView[view ?? (isWeek(usual) ? 'week' : 'period')];
  const { start, end } = from ?? { start: day, end: day };
  const asked = {
    ...(policy && pick(policy, rules)),
    EmpGroupShiftsByTransactionDate,
    DisplayedOrgUnit,
    LLDetailDisplayType,
    StartDate: startOf(start),
    EndDate: startOf(end),
    DateNavigation: navigation,
    DefaultPeriodType: present as DefaultRange,
    PayrollPolicyStartDate: policy?.StartDateTime,
    PayrollPolicyEndDate: policy?.EndDateTime,
  };
  if (view || from || !policy || usual === present) return asked;
  // The company wants its people to begin with the range before the present one. That is counted from the first day of the present one.
  const first = startOf(isWeek(present) ? weekStart(day, policy.WorkWeekStartDay) : dayIn(policy.StartDateTime));
  return {
    ...asked,
    StartDate: first,
    EndDate: first,
    DateNavigation: dateNavigation.PREVIOUS,
    DefaultPeriodType: usual,
  };
}
