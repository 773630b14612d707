import { objection } from '@vandrel/framework/errors';
import { isRefusal } from '@vandrel/framework/sent-once';
import { TimeRefusal } from '@vandrel/time/account';
import { statusCodes } from '@vandrel/time/codes';
import type { Key } from '../texts/en';
import type { CardContext } from './card-context';

/**
 * What changes a card in one step. Whoever was overtaken by a colleague finds the card as it is now, and is told so; also where only
 * the answer was lost, the card shows what has become of it.
 */
export async function changeCard<T>({ onChange }: CardContext, work: () => PromiseLike<T>): Promise<T> {
  try {
    const answer = await work();
    await onChange();
    return answer;
  } catch (error) {
    const isOvertaken = error instanceof TimeRefusal && error.statusCode === statusCodes.FAILED_HASH_CHECK;
    if (isOvertaken || !isRefusal(error)) await onChange();
    throw isOvertaken ? objection('vandrel.app.time.card.overtaken' satisfies Key) : error;
  }
}
