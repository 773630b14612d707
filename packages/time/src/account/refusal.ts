import { addDays, type DayRange } from '@vandrel/core/day';
import { withoutContracts } from '@vandrel/framework/contracts';
import { isMissing, isRefusal, objection, ValidationError } from '@vandrel/framework/errors';
import { messageTextOf } from '@vandrel/framework/messages';
import { isEqual } from 'es-toolkit';
import { serviceStatusCodes } from '../codes/codes';
import type { Envelope } from '../records/records';

/** Some operations give the reason in `Message` instead of `Value`. */
type RefusalAnswer = Envelope & { Message?: string };

/** The service returns `USER_NOT_FOUND` for employees whom the user no longer manages. */
const notAllowedCodes: readonly number[] = [
  serviceStatusCodes.ACCESS_DENIED,
  serviceStatusCodes.USER_NOT_FOUND,
];

/** The service has refused the request. Nothing was changed. */
export class TimeRefusal extends ValidationError {
  declare statusCode: number;
  /** The whole response, for callers that do more than show the message. */
  declare readonly answer: unknown;

  constructor(answer: RefusalAnswer) {
    const { StatusCode, Value, Message } = answer;
    const isNotAllowed = notAllowedCodes.includes(StatusCode ?? 0);
    super(`The time service has refused the request. Code: ${StatusCode}.`, {
      statusCode: StatusCode,
      ...(isNotAllowed && { isNotAllowed }),
    });
    const reason = Value || Message;
    const messages = reason
      ? [{ messageId: `${StatusCode}`, messageText: reason, messageStatus: 'ERROR' }]
      : [];
    // Not enumerable, so that it isn't logged: it may contain names of people.
    Object.defineProperties(this, {
      messageGroup: { value: { messages } },
      answer: { value: answer },
    });
  }
}

/** The request was not sent, as its deadline had passed. Nothing was changed. */
export class TooLate extends ValidationError {}

/** True if the person has no time record yet, such as a new employee who starts next week. */
export const isUnknownUserError = (error: unknown): boolean =>
  error instanceof TimeRefusal && error.statusCode === serviceStatusCodes.USER_NOT_FOUND;

/** For optional data: returns `undefined` if the company's service doesn't have this operation. */
export function undefinedIfMissing(error: unknown): undefined {
  if (!isMissing(error)) throw error;
}

/**
 * Deletes a record. If the service refuses because the record is already gone, it says so only in
 * text. So after an error, `isGone` checks whether the record still exists.
 */
export async function ensureGone(
  removal: Promise<unknown>,
  isGone: () => Promise<boolean>,
): Promise<void> {
  await removal.catch(async (error) => {
    const isDeleted = await isGone().catch(() => false);
    if (!isDeleted) throw error;
  });
}

/**
 * Deletes a record only if it is still as the user has seen it. If others have changed it, the
 * user is asked to look at it first. `readCurrent` returns `undefined` if it is already gone.
 */
export async function deleteUnlessChanged<T>(
  seenRecord: T,
  readCurrent: () => Promise<T | undefined>,
  remove: () => Promise<unknown>,
): Promise<void> {
  const current = await readCurrent();
  if (current !== undefined && !isEqual(current, seenRecord))
    throw objection('vandrel.app.time.card.overtaken');
  await ensureGone(remove(), async () => (await readCurrent()) === undefined);
}

/** In days. Services may return at most a year at once. */
const halfAYear = 180;
/**
 * Returns the current version of a record. If it isn't on its `days` any more, it may have been
 * moved, and the months around them are searched, too.
 */
export async function findCurrentRecord<T>(
  days: DayRange,
  read: (days: DayRange) => Promise<readonly T[]>,
  isIt: (one: T) => boolean,
): Promise<T | undefined> {
  const records = await read(days);
  const found = records.find(isIt);
  if (found !== undefined) return found;
  const monthsAround = {
    from: addDays(days.from, -halfAYear),
    to: addDays(days.from, halfAYear),
  };
  const recordsAround = await read(monthsAround);
  return recordsAround.find(isIt);
}

/**
 * The service's own text about why it refused. Undefined for other errors, and if the service gives
 * no reason.
 */
export function refusalTextOf(error: unknown): string | undefined {
  if (!isRefusal(error)) return undefined;
  const { messageGroup } = error as ValidationError;
  return messageGroup?.messages.map(messageTextOf).join(' ') || undefined;
}

/** The lists that have a result for each person or record. */
interface ResultLists {
  Results?: readonly unknown[];
  PayAdjustments?: readonly unknown[];
}

/**
 * Returns the error for a response that refuses the request. A response with a result for each
 * person or record isn't an error: its results are checked one by one.
 */
export function refusalIn(answer: unknown): TimeRefusal | undefined {
  if (typeof answer !== 'object' || answer === null || 'UserStatuses' in answer) return undefined;
  const { Success, StatusCode, Results, PayAdjustments } = answer as Envelope & ResultLists;
  if (Results?.length) return undefined;
  if (PayAdjustments?.length && StatusCode === serviceStatusCodes.SUCCESS) return undefined;
  // A missing `Success` or `StatusCode` means success, and so does a code of 0.
  const hasSucceeded =
    (Success ?? true) && (!StatusCode || StatusCode === serviceStatusCodes.SUCCESS);
  return hasSucceeded ? undefined : new TimeRefusal(withoutContracts(answer));
}
