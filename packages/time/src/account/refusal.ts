import { addDays, type DayRange } from '@vandrel/core/day';
import { withoutContracts } from '@vandrel/framework/contracts';
import { isMissing, isRefusal, objection, ValidationError } from '@vandrel/framework/errors';
import { messageTextOf } from '@vandrel/framework/messages';
import { isEqual } from 'es-toolkit';
import { statusCodes } from '../codes/codes';
import type { Envelope } from '../records/records';

/** Some operations say why in a member of their own. */
type Refused = Envelope & { Message?: string };
const wordsOf = ({ Value, Message }: Refused): string | undefined => Value || Message || undefined;

/** Whose manager somebody is no longer, the service doesn’t know for them. */
const notAllowed: readonly number[] = [statusCodes.ACCESS_DENIED, statusCodes.USER_NOT_FOUND];

/** The service has understood, and says no. Nothing was changed. */
export class TimeRefusal extends ValidationError {
  declare statusCode: number;
  /** All that it has said, for those who can do more than show it. */
  declare readonly answer: unknown;

  constructor(answer: Refused) {
    const { StatusCode } = answer;
    const isNotAllowed = notAllowed.includes(StatusCode ?? 0);
    super(`The time service has refused the request. Code: ${StatusCode}.`, {
      statusCode: StatusCode,
      ...(isNotAllowed && { isNotAllowed }),
    });
    const said = wordsOf(answer);
    const messages = said ? [{ messageId: `${StatusCode}`, messageText: said, messageStatus: 'ERROR' }] : [];
    // Can be read, but is not tracked: it may name people.
    Object.defineProperties(this, { messageGroup: { value: { messages } }, answer: { value: answer } });
  }
}

/** What counts from when it arrives was not sent any more. Nothing was changed. */
export class TooLate extends ValidationError {}

/** Whoever begins next week has no time yet. */
export const isUnknownUserError = (error: unknown): boolean =>
  error instanceof TimeRefusal && error.statusCode === statusCodes.USER_NOT_FOUND;

/** For a screen that can do without what a company's service may not have. */
export function undefinedIfMissing(error: unknown): undefined {
  if (!isMissing(error)) throw error;
}

/** Deletes something. Of what is gone already the service says so only in words: it is looked up, as after a lost answer. */
export async function ensureDeleted(removal: Promise<unknown>, isGone: () => Promise<boolean>): Promise<void> {
  await removal.catch(async (error) => {
    if (!(await isGone().catch(() => false))) throw error;
  });
}

/** The same for what others may have changed since somebody has `seen` it: then they look at that first. `now` reads it anew. */
export async function deleteUnlessChanged<T>(seen: T, now: () => Promise<T | undefined>, remove: () => Promise<unknown>): Promise<void> {
  const found = await now();
  if (found !== undefined && !isEqual(found, seen)) throw objection('vandrel.app.time.card.overtaken');
  await ensureDeleted(remove(), async () => (await now()) === undefined);
}

/** In days: services may tell no more than a year at once. */
const halfAYear = 180;
/** A record as it is by now. Where it isn't on its `days` any more, somebody may have moved it: only then the months around are read, too. */
export async function findCurrentRecord<T>(
  days: DayRange,
  read: (days: DayRange) => Promise<readonly T[]>,
  isIt: (one: T) => boolean,
): Promise<T | undefined> {
  const around = { from: addDays(days.from, -halfAYear), to: addDays(days.from, halfAYear) };
  return (await read(days)).find(isIt) ?? (await read(around)).find(isIt);
}

/** Why the service has said no, in its own words. None for any other failure, and where it gives no reason. */
export const refusalTextOf = (error: unknown): string | undefined =>
  isRefusal(error) ? (error as ValidationError).messageGroup?.messages.map(messageTextOf).join(' ') || undefined : undefined;

interface Judged {
  Results?: readonly unknown[];
  /** What has become of each. */
  PayAdjustments?: readonly unknown[];
}

/** An answer that has a result for each person, or for each record, is judged one by one. */
export function refusalIn(answer: unknown): TimeRefusal | undefined {
  if (typeof answer !== 'object' || answer === null || 'UserStatuses' in answer) return undefined;
  const { Success, StatusCode, Results, PayAdjustments } = answer as Envelope & Judged;
  if (Results?.length || (PayAdjustments?.length && StatusCode === statusCodes.SUCCESS)) return undefined;
  // An answer that leaves one of them empty says nothing with it, and 0 is no code.
  return (Success ?? true) && (StatusCode || statusCodes.SUCCESS) === statusCodes.SUCCESS
    ? undefined
    : new TimeRefusal(withoutContracts(answer));
}
