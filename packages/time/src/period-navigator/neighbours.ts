import { addDays, type Day, daysBetween, today, weekStart } from '@vandrel/core/day';
import type { TimeAccount } from '../account/account';
import { dayIn, dayInUtc } from '../clock/clock';
import { type DateNavigation, dateNavigation } from '../periods/periods';

export type PeriodSelection = 'PayPeriod' | 'Week' | 'CustomDates';
/** What a screen shows. Both days are in it. */
export interface ShownPeriod {
  from: Day;
  to: Day;
  selection: PeriodSelection;
}

const ask = (account: TimeAccount, day: Day, navigation: DateNavigation) =>
  account.call('GET_TIME_CARD_PAY_PERIOD_DATE_RANGE', { referenceDate: dayInUtc(day), dateNavigation: navigation, employeeId: 0 });

/** The pay period or the week that holds today. */
export async function presentPeriod(account: TimeAccount, selection: Exclude<PeriodSelection, 'CustomDates'>): Promise<ShownPeriod> {
  const { FromDate, ToDate, WorkWeekStartDay } = await ask(account, today(), dateNavigation.CURRENT);
  if (selection === 'PayPeriod') return { from: dayIn(FromDate), to: dayIn(ToDate), selection };
  const from = weekStart(today(), WorkWeekStartDay);
  return { from, to: addDays(from, 6), selection };
}

/** As long as this one, right before or after it. Pay periods are the company's to say: not all have the same length. */
export async function neighbourOf(period: ShownPeriod, direction: -1 | 1, account: TimeAccount): Promise<ShownPeriod> {
  const { from, to, selection } = period;
  if (selection === 'PayPeriod') {
    const { FromDate, ToDate } = await ask(account, from, direction);
    return { from: dayIn(FromDate), to: dayIn(ToDate), selection };
  }
  const length = daysBetween(from, to) + 1;
  return { from: addDays(from, direction * length), to: addDays(to, direction * length), selection };
}
