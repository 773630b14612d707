import type { DayRange } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import { type AdminTimeCard, wholeTimeCard } from '@vandrel/time/admin-time-card';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import type { UserId } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { nameUnits } from '../person-records/place-name';

export async function readCard(
  account: TimeAccount,
  UserID: UserId,
  { from, to }: DayRange,
  step?: MeasuredStep,
): Promise<AdminTimeCard> {
  const answer = await account.call(
    'ADMIN.TIMECARD.GET_TIMECARD',
    { UserID, FromDate: dayStartWallClock(from), ToDate: dayEndWallClock(to) },
    step,
  );
  if (!answer.TimeCard) throw new DataError('The service has answered without a time card.');
  const card = wholeTimeCard(answer.TimeCard, { from, to });
  await nameUnits(
    account,
    card.Days.flatMap(({ TimeCardShiftDetails }) => TimeCardShiftDetails),
  );
  return card;
}
