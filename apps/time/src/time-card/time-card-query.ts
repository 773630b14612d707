import { type Day, today, weekStart } from '@vandrel/core/day';
import { dayIn, startOf } from '@vandrel/time/clock';
import type { TimeCardQuery } from '@vandrel/time/operations';
import { type DateNavigation, dateNavigation, defaultRanges, isWeek } from '@vandrel/time/periods';
import type { PayrollPolicy, TimePreference } from '@vandrel/time/records';
import type { TimeRange } from '@vandrel/time/time-cards';

export type CardView = 'week' | 'period';

/** Which range to show: another one, or the same once more. */
export interface Asked {
  navigation: DateNavigation;
  /** Before the first one, as the company has set it. */
  view: CardView | undefined;
  /** From where: the range that was shown, or today. */
  from: Pick<TimeRange, 'start' | 'end'> | undefined;
}

const { CURRENT_WEEK, CURRENT_PAY_PERIOD } = defaultRanges;

export function queryOf(
  { navigation, view, from }: Asked,
  preference: TimePreference,
  policy: PayrollPolicy,
  day: Day = today(),
): TimeCardQuery {
  const { StartDateTime, EndDateTime, DefaultShiftLengthSecs: _length, ...rules } = policy;
  const { TimeCardDefaultPeriodType = CURRENT_WEEK, EmpGroupShiftsByTransactionDate, DisplayedOrgUnit, LLDetailDisplayType } = preference;
  const first = view === undefined ? TimeCardDefaultPeriodType : view === 'week' ? CURRENT_WEEK : CURRENT_PAY_PERIOD;
  const isBefore = view === undefined && first !== CURRENT_WEEK && first !== CURRENT_PAY_PERIOD;
  // The one before is counted from the first day of the present one.
  const present = isWeek(first) ? weekStart(day, policy.WorkWeekStartDay) : dayIn(StartDateTime);
  const { start, end } = from ?? (isBefore ? { start: present, end: present } : { start: day, end: day });
  return {
    ...rules,
    EmpGroupShiftsByTransactionDate,
    DisplayedOrgUnit,
    LLDetailDisplayType,
    StartDate: startOf(start),
    EndDate: startOf(end),
    DateNavigation: isBefore ? dateNavigation.PREVIOUS : navigation,
    DefaultPeriodType: first,
    PayrollPolicyStartDate: StartDateTime,
    PayrollPolicyEndDate: EndDateTime,
  };
}
