import type { DayRange } from '@vandrel/core/day';
import type { TimeAccount } from '@vandrel/time/account';
import type { AdminTimeCard } from '@vandrel/time/admin-time-card';
import { endOf, startOf } from '@vandrel/time/clock';
import type { UserId } from '@vandrel/time/records';
import { isNotNil, isPlainObject, mapValues } from 'es-toolkit';

/** One odd row, of whatever list, is no reason to go without the others. */
export function withoutGaps<T>(value: T): T {
  const filled = (part: unknown): unknown => {
    if (Array.isArray(part)) return part.filter(isNotNil).map(filled);
    return isPlainObject(part) ? mapValues(part, filled) : part;
  };
  return filled(value) as T;
}

/** One person's time card on these days. */
export async function readCard(account: TimeAccount, UserID: UserId, { from, to }: DayRange): Promise<AdminTimeCard> {
  const answer = await account.call('ADMIN.TIMECARD.GET_TIMECARD', { UserID, FromDate: startOf(from), ToDate: endOf(to) });
  return withoutGaps(answer.TimeCard);
}
