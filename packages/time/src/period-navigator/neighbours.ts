import { addDays, type Day, daysBetween, today, weekStart } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import type { TimeAccount } from '../account/account';
import { dayIn, localMidnightInUtc } from '../clock/clock';
import { type DateNavigation, dateNavigation } from '../codes/codes';
import type { PayPeriod } from '../operations/hub';
import type { UserId } from '../records/records';

export type PeriodSelection = 'PayPeriod' | 'Week' | 'CustomDates';
/** The shown range of days. Both are included. */
export interface ShownPeriod {
  from: Day;
  to: Day;
  selection: PeriodSelection;
  /**
   * True if the company defines its own pay periods, and has none for these days. Then a month is
   * shown.
   */
  hasNoPayPeriod?: boolean;
}

// In all functions, `userId` is the person whose pay periods are used, as they may differ from the
// company's. Without it, those of the company are used.

const readPayPeriod = (
  account: TimeAccount,
  day: Day,
  navigation: DateNavigation,
  userId: UserId | undefined,
) =>
  account.call('GET_TIME_CARD_PAY_PERIOD_DATE_RANGE', {
    referenceDate: localMidnightInUtc(day),
    dateNavigation: navigation,
    employeeId: userId ?? 0,
  });

/** Returns `undefined` if one of the days is missing. Otherwise, the period would look empty. */
function payPeriodIn({
  FromDate,
  ToDate,
  OutsideCustomDateRange,
}: Partial<PayPeriod>): ShownPeriod | undefined {
  if (!FromDate || !ToDate) return undefined;
  return {
    from: dayIn(FromDate),
    to: dayIn(ToDate),
    selection: 'PayPeriod',
    ...(OutsideCustomDateRange && { hasNoPayPeriod: true }),
  };
}

/** Returns `undefined` if the service doesn't know the pay period. */
export async function loadPayPeriodOn(
  day: Day,
  account: TimeAccount,
  userId?: UserId,
): Promise<ShownPeriod | undefined> {
  return payPeriodIn(await readPayPeriod(account, day, dateNavigation.CURRENT, userId));
}

/**
 * Returns the pay period or week that contains the given day, which is today by default. If the pay
 * period is unknown, it returns the week.
 */
export async function loadPeriodContaining(
  account: TimeAccount,
  selection: Exclude<PeriodSelection, 'CustomDates'>,
  userId?: UserId,
  day: Day = today(),
): Promise<ShownPeriod> {
  const answer = await readPayPeriod(account, day, dateNavigation.CURRENT, userId);
  const payPeriod = selection === 'PayPeriod' ? payPeriodIn(answer) : undefined;
  if (payPeriod) return payPeriod;
  const from = weekStart(day, answer.WorkWeekStartDay);
  return { from, to: addDays(from, 6), selection: 'Week' };
}

/**
 * Returns the range of the same length before or after this one. Pay periods come from the service,
 * as their lengths may differ.
 */
export async function loadNeighbour(
  period: ShownPeriod,
  direction: -1 | 1,
  account: TimeAccount,
  userId?: UserId,
): Promise<ShownPeriod> {
  const { from, to, selection } = period;
  if (selection === 'PayPeriod') {
    const payPeriod = payPeriodIn(await readPayPeriod(account, from, direction, userId));
    if (!payPeriod)
      throw new DataError('The service has not told from when to when the pay period is.');
    return payPeriod;
  }
  const length = daysBetween(from, to) + 1;
  return {
    from: addDays(from, direction * length),
    to: addDays(to, direction * length),
    selection,
  };
}
