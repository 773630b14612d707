import { parseServiceTime } from '@vandrel/core/day';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { dateNavigation } from '@vandrel/time/codes';
import { companyTime, type LastPunch, minutesBetween } from '@vandrel/time/periods';
import type { TimePreference, UtcDateTime, WallClock } from '@vandrel/time/records';
import { type TimeCardShift, timeCardRangeOf } from '@vandrel/time/time-cards';
import { queryOf } from './time-card-query';

/**
 * Returns the employee's last punch, with its time on the company's clock. Services may send this
 * time only in UTC. Then it is read from the time card, which has the same punch on the company's
 * clock.
 */
export async function readLastPunch(
  account: TimeAccount,
  preference: TimePreference,
): Promise<LastPunch> {
  const status = await account.status();
  const { TransactionUTCDateTime: at } = status;
  if (!at || status.TransactionDateTime) return status;
  const policy = await account.policy().catch(undefinedIfMissing);
  const day = dayIn(browserTimeOf(at));
  const range = {
    navigation: dateNavigation.CURRENT,
    view: 'period',
    from: { start: day, end: day },
  } as const;
  const query = queryOf(range, preference, policy);
  const card = await account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', query);
  return {
    TransactionUTCDateTime: at,
    TransactionDateTime: companyTimeOf(at, timeCardRangeOf(card).shifts),
  };
}

const browserTimeOf = (at: UtcDateTime): WallClock => companyTime(0, parseServiceTime(at));

/**
 * Returns the time of the last punch on the company's clock. Undefined if the latest time on the
 * card isn't this punch, for example because a manager has corrected it.
 */
function companyTimeOf(at: UtcDateTime, shifts: readonly TimeCardShift[]): WallClock | undefined {
  const browserTime = browserTimeOf(at);
  const toMinute = (time: WallClock) => time.slice(0, 16);
  const times = shifts
    .filter(({ IsWorkType }) => IsWorkType)
    .flatMap(({ ActualDateTimeIn, ActualDateTimeOut }) => [ActualDateTimeIn, ActualDateTimeOut])
    .map(toMinute)
    .sort();
  // Most browsers are in the company's time zone.
  if (times.includes(toMinute(browserTime))) return browserTime;
  const latestTime = times.at(-1);
  if (!latestTime) return undefined;
  // Time zones in which the firm's clients work are whole hours apart.
  const isSamePunch = minutesBetween(toMinute(browserTime), latestTime) % 60 === 0;
  return isSamePunch ? `${latestTime}${browserTime.slice(16)}` : undefined;
}
