import { isRefusal, objection } from '@vandrel/framework/errors';
import { TimeRefusal } from '@vandrel/time/account';
import type { AdminShift, AdminTimeCard, TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import { readCard } from '../read-card';
import type { OpenTimeCard } from './card-context';
import { isSameEntry } from './entry';

/**
 * What changes a card in one step. Whoever was overtaken by a colleague finds the card as it is now, and is told so; also where only
 * the answer was lost, the card shows what has become of it.
 */
export async function changeCard<T>({ onChange }: OpenTimeCard, work: () => PromiseLike<T>): Promise<T> {
  try {
    const answer = await work();
    await onChange();
    return answer;
  } catch (error) {
    const isOvertaken = error instanceof TimeRefusal && error.statusCode === statusCodes.FAILED_HASH_CHECK;
    if (isOvertaken || !isRefusal(error)) await onChange();
    throw isOvertaken ? objection('vandrel.app.time.card.overtaken') : error;
  }
}

/** Nobody changes an entry or a day that a colleague has changed since it was `seen`: not every service refuses that. */
export async function mustBeAsSeen({ account, person }: OpenTimeCard, seen: AdminShift | TimeCardDay): Promise<void> {
  const day = dayIn(seen.ApplyToDate);
  const card = await readCard(account, person.UserID, { from: day, to: day });
  const now = 'TimeCardShiftDetails' in seen ? currentCardDayOf({ card }, seen) : entriesOf(card).find((one) => isSameEntry(one, seen));
  if (now?.HashCode !== seen.HashCode) throw new TimeRefusal({ Success: false, StatusCode: statusCodes.FAILED_HASH_CHECK });
}

/**
 * The same for a dialog that stays open over the card, about an entry or a day as it was `seen`. `isDone` looks whether what was sent is
 * there, in case only the answer was lost.
 */
export async function changeFromDialog(
  context: OpenTimeCard,
  seen: AdminShift | TimeCardDay,
  work: () => PromiseLike<unknown>,
  isDone: () => Promise<boolean>,
): Promise<void> {
  try {
    await changeCard(context, async () => {
      await mustBeAsSeen(context, seen);
      await work();
    });
  } catch (error) {
    if (!(await isDone().catch(() => false))) throw error;
  }
}

export const entriesOf = (card: AdminTimeCard | undefined): AdminShift[] =>
  (card?.Days ?? []).flatMap(({ TimeCardShiftDetails }) => TimeCardShiftDetails);

export const hasAnyOf = (card: AdminTimeCard | undefined, entries: readonly AdminShift[]): boolean =>
  entriesOf(card).some((one) => entries.some((entry) => isSameEntry(one, entry)));

/** As they are on the card by now: whoever was overtaken, and tries again, has seen these. What is gone stays as it was. */
export const currentEntryOf = ({ card }: Pick<OpenTimeCard, 'card'>, entry: AdminShift): AdminShift =>
  entriesOf(card).find((one) => isSameEntry(one, entry)) ?? entry;
export const currentCardDayOf = ({ card }: Pick<OpenTimeCard, 'card'>, day: TimeCardDay): TimeCardDay =>
  card?.Days?.find(({ ApplyToDate, TimeCardShiftDetails }) => ApplyToDate === day.ApplyToDate && TimeCardShiftDetails.length > 0) ?? day;
