import { isEmptyObject, isEqual, pickBy, union } from 'es-toolkit';
import {
  isRefusal,
  objection,
  UserCancellationError,
  type ValidationError,
} from '../errors/errors';
import { isSame, mergeEdits } from './merge-edits';

export { isSame } from './merge-edits';

/** The current record with the user's edits, merged with the changes of other users. */
export interface Joined<T> {
  value: T;
  /** The values of other users, for the fields that this user has changed in a different way. */
  theirs: Partial<T>;
  isDisputed: boolean;
}

/**
 * Remembers which versions of a record the service may have: the one that the user last saw, and
 * those that were sent without a response. `EditForm` and `EditDrawer` contain one. If you save in
 * another way, keep one beside the record, and don't let the user edit the record while it is
 * saved. Changes by two users are merged field by field, also in nested objects, and in lists by
 * the ids of their items. Plain values that belong together, such as an address, are merged as one
 * value, and so is a list without ids. A list has to be in a field, such as `{ ids }`.
 *
 *     const known = new KnownRecord(rate);
 *     if (known.has(edited)) return;                                     // the service certainly has this version
 *     const { value, isDisputed } = known.catchUp(await read(), edited); // show `value` from now on: it has the changes of others
 *     if (isDisputed) throw changedMeanwhileError();                     // if the user saves again, their own values are sent
 *     await known.send(value, () => save(value));
 */
export class KnownRecord<T> {
  /**
   * The versions that were sent since then, but whose responses were lost. Each may be saved
   * completely, partly, or only later.
   */
  unanswered: readonly T[] = [];
  /**
   * The record as it was last loaded again, which happens before a save. Undefined for a new
   * record.
   */
  lastRead: T | undefined = undefined;
  /** The version of other users that this user was last told about. */
  private reported: T | undefined = undefined;

  constructor(
    /** The record as the user last saw it. */
    public latest: T,
    /**
     * The names of the fields that depend on a choice, by the name of the choice's field. If two
     * users choose differently, the choice and all its fields come from the same user.
     */
    private readonly namesByChoice: Readonly<Record<string, readonly string[]>> = {},
  ) {}

  /** True if a save was sent, but its response was lost. */
  get isInDoubt(): boolean {
    return this.unanswered.length > 0;
  }
  /**
   * All versions that the service may have now. Use it to compare if the request contains something
   * other than the edited record.
   */
  get possible(): readonly T[] {
    return [this.latest, ...this.unanswered];
  }
  /**
   * The version that was sent last, unless it was refused. If a lost save turns out to have
   * succeeded, it was most likely this one.
   */
  get newest(): T {
    return this.possible.at(-1)!;
  }

  /** Returns whether the service certainly has this version. */
  has(value: T): boolean {
    return this.possible.every((one) => isEqual(one, value));
  }
  /** Returns the fields for which the service may have other values. */
  changesIn(value: T): Partial<T> {
    return pickBy(value as object, (field, name) =>
      this.possible.some((one) => !isSame(one[name], field)),
    );
  }

  /**
   * Like `changesIn`, for requests that contain something other than the edited record. `changes`
   * returns what to send if the service has the version `before`. Lists in the results, such as the
   * people to add, are combined.
   */
  changesBy<U extends object>(changes: (before: T) => U | undefined): U {
    const joined: Record<string, unknown> = {};
    const all = this.possible.flatMap((before) => Object.entries(changes(before) ?? {}));
    for (const [name, change] of all) {
      const former = joined[name];
      const areLists = Array.isArray(former) && Array.isArray(change);
      joined[name] = areLists ? union(former, change) : change;
    }
    return joined as U;
  }

  /**
   * Sends a version, and remembers it if the response is lost. Only a request that was refused or
   * never sent has certainly not been saved.
   */
  async send<R>(value: T, write: () => R | PromiseLike<R>): Promise<R> {
    try {
      const answer = await write();
      this.latest = value;
      this.unanswered = [];
      return answer;
    } catch (error) {
      if (!hasNotArrived(error)) this.unanswered = [...this.unanswered, value];
      throw error;
    }
  }

  /**
   * Returns the current record with the user's edits. The user continues with its `value`, and sees
   * what others have changed.
   */
  catchUp(now: T, edited: T): Joined<T> {
    const joined = this.joined(now, edited);
    this.latest = now;
    this.lastRead = now;
    return joined;
  }
  /** The same without remembering `now`, for code that only wants to look at the result. */
  joined(now: T, edited: T): Joined<T> {
    const [before, ...sent] = this.possible as readonly object[];
    const { value, theirs } = mergeEdits(
      now as object,
      edited as object,
      before!,
      ...sent,
    ) as Joined<T>;
    for (const [choice, dependentNames] of Object.entries(this.namesByChoice)) {
      const names = [choice, ...dependentNames] as (keyof T)[];
      const differing = (one: T, other: T) =>
        names.filter((name) => !isSame(one[name], other[name]));
      const isSameChoice = isSame(now[choice as keyof T], edited[choice as keyof T]);
      const hasUserEdits = differing(value, now).length > 0;
      if (isSameChoice || !hasUserEdits) continue;
      for (const name of differing(value, edited)) theirs[name] = now[name];
      for (const name of names) value[name] = edited[name];
    }
    return { value, theirs, isDisputed: !isEmptyObject(theirs) };
  }
  /**
   * Returns the record to save, for a form that doesn't show other users' changes, but keeps them.
   * If another user has changed the same field, it throws once, so that this user can decide.
   */
  merged(now: T, edited: T): T {
    const { value, isDisputed } = this.joined(now, edited);
    if (!isDisputed || isEqual(now, this.reported)) return value;
    this.reported = now;
    throw changedMeanwhileError();
  }
}

/**
 * Marks an error after which part of the data is already saved, though it looks like a refusal. The
 * save is then treated as if its response was lost.
 */
export const markAsPartlySaved = <E extends Error>(error: E): E =>
  Object.assign(error, { isInPart: true });

const hasNotArrived = (error: unknown): boolean => {
  if ((error as { isInPart?: boolean }).isInPart) return false;
  return error instanceof UserCancellationError
    ? !error.causedBy || isRefusal(error.causedBy)
    : isRefusal(error);
};

/**
 * Tells the user that someone else has changed the same fields. If the user saves again, the user's
 * own values are kept.
 */
export const changedMeanwhileError = (): ValidationError =>
  objection('qel.core.edit.changedMeanwhile');
