import { addDays, type Day, daysBetween, today, weekStart } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import type { TimeAccount } from '../account/account';
import { dayIn, localMidnightInUtc } from '../clock/clock';
import { type DateNavigation, dateNavigation } from '../codes/codes';
import type { PayPeriod } from '../operations/hub';
import type { UserId } from '../records/records';

export type PeriodSelection = 'PayPeriod' | 'Week' | 'CustomDates';
/** What a screen shows. Both days are in it. */
export interface ShownPeriod {
  from: Day;
  to: Day;
  selection: PeriodSelection;
  /** The company lays its pay periods down itself, and has none for these days: they are a month. */
  hasNoPayPeriod?: boolean;
}

/** Left out, the pay periods are the company’s. Not everybody is paid by these. */
type Whose = UserId | undefined;

const ask = (account: TimeAccount, day: Day, navigation: DateNavigation, whose: Whose) =>
  account.call('GET_TIME_CARD_PAY_PERIOD_DATE_RANGE', {
    referenceDate: localMidnightInUtc(day),
    dateNavigation: navigation,
    employeeId: whose ?? 0,
  });

/** None where one of its days isn’t told: half a period would read as an empty one. */
function payPeriodIn({ FromDate, ToDate, OutsideCustomDateRange }: Partial<PayPeriod>): ShownPeriod | undefined {
  if (!FromDate || !ToDate) return undefined;
  return { from: dayIn(FromDate), to: dayIn(ToDate), selection: 'PayPeriod', ...(OutsideCustomDateRange && { hasNoPayPeriod: true }) };
}

/** None where the service doesn’t tell it. */
export async function payPeriodOn(day: Day, account: TimeAccount, whose?: UserId): Promise<ShownPeriod | undefined> {
  return payPeriodIn(await ask(account, day, dateNavigation.CURRENT, whose));
}

/** The pay period or the week that holds today, or another day; the week where the pay period isn’t known. */
export async function presentPeriod(
  account: TimeAccount,
  selection: Exclude<PeriodSelection, 'CustomDates'>,
  whose?: UserId,
  day: Day = today(),
): Promise<ShownPeriod> {
  const found = await ask(account, day, dateNavigation.CURRENT, whose);
  const payPeriod = selection === 'PayPeriod' ? payPeriodIn(found) : undefined;
  const from = weekStart(day, found.WorkWeekStartDay);
  return payPeriod ?? { from, to: addDays(from, 6), selection: 'Week' };
}

/** As long as this one, right before or after it. Pay periods are the company's to say: not all have the same length. */
export async function neighbourOf(period: ShownPeriod, direction: -1 | 1, account: TimeAccount, whose?: UserId): Promise<ShownPeriod> {
  const { from, to, selection } = period;
  if (selection === 'PayPeriod') {
    const found = payPeriodIn(await ask(account, from, direction, whose));
    if (!found) throw new DataError('The service has not told from when to when the pay period is.');
    return found;
  }
  const length = daysBetween(from, to) + 1;
  return { from: addDays(from, direction * length), to: addDays(to, direction * length), selection };
}
