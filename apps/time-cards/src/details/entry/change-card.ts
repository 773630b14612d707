import { isRefusal, objection } from '@vandrel/framework/errors';
import { TimeRefusal } from '@vandrel/time/account';
import type { AdminShift, AdminTimeCard, TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { serviceStatusCodes } from '@vandrel/time/codes';
import { readCard } from '../read-card';
import type { OpenTimeCard } from './card-context';
import { isSameEntry } from './entry';

/**
 * Runs a change and loads the card again. The card is also loaded again after an error, because a
 * colleague may have changed it, or only the response may have been lost.
 */
export async function changeCard<T>(
  { onChange }: OpenTimeCard,
  work: () => PromiseLike<T>,
): Promise<T> {
  try {
    const answer = await work();
    await onChange();
    return answer;
  } catch (error) {
    const isOvertaken =
      error instanceof TimeRefusal && error.statusCode === serviceStatusCodes.FAILED_HASH_CHECK;
    if (isOvertaken || !isRefusal(error)) await onChange();
    throw isOvertaken ? objection('vandrel.app.time.card.overtaken') : error;
  }
}

/**
 * Throws if a colleague has changed the entry or day since the user saw it. Not every service checks
 * this.
 */
export async function mustBeAsSeen(
  { account, person }: OpenTimeCard,
  seenRecord: AdminShift | TimeCardDay,
): Promise<void> {
  const day = dayIn(seenRecord.ApplyToDate);
  const card = await readCard(account, person.UserID, { from: day, to: day });
  const current =
    'TimeCardShiftDetails' in seenRecord
      ? currentCardDayOf({ card }, seenRecord)
      : entriesOf(card).find((one) => isSameEntry(one, seenRecord));
  if (current?.HashCode !== seenRecord.HashCode)
    throw new TimeRefusal({ Success: false, StatusCode: serviceStatusCodes.FAILED_HASH_CHECK });
}

/**
 * Like `changeCard`, for a dialog that stays open over the card. `seenRecord` is the entry or day as
 * the user saw it. `isSaved` is called after an error, in case only the response was lost.
 */
export async function changeFromDialog(
  context: OpenTimeCard,
  {
    seenRecord,
    send,
    isSaved,
  }: {
    seenRecord: AdminShift | TimeCardDay;
    send(): PromiseLike<unknown>;
    isSaved(): Promise<boolean>;
  },
): Promise<void> {
  try {
    await changeCard(context, async () => {
      await mustBeAsSeen(context, seenRecord);
      await send();
    });
  } catch (error) {
    const isSavedAnyway = await isSaved().catch(() => false);
    if (!isSavedAnyway) throw error;
  }
}

export const entriesOf = (card: AdminTimeCard | undefined): AdminShift[] =>
  (card?.Days ?? []).flatMap(({ TimeCardShiftDetails }) => TimeCardShiftDetails);

export const hasAnyOf = (
  card: AdminTimeCard | undefined,
  entries: readonly AdminShift[],
): boolean => entriesOf(card).some((one) => entries.some((entry) => isSameEntry(one, entry)));

/**
 * Return the entry or day as the card has it now. After a conflict, the user has seen this version
 * and can try again. If it was deleted, they return the old one.
 */
export const currentEntryOf = (
  { card }: Pick<OpenTimeCard, 'card'>,
  entry: AdminShift,
): AdminShift => entriesOf(card).find((one) => isSameEntry(one, entry)) ?? entry;
export const currentCardDayOf = (
  { card }: Pick<OpenTimeCard, 'card'>,
  day: TimeCardDay,
): TimeCardDay =>
  card?.Days?.find(
    ({ ApplyToDate, TimeCardShiftDetails }) =>
      ApplyToDate === day.ApplyToDate && TimeCardShiftDetails.length > 0,
  ) ?? day;
