import { isEmptyObject, isEqual, pickBy, union } from 'es-toolkit';
import { isRefusal, objection, UserCancellationError, type ValidationError } from '../errors/errors';
import { isSame, mergeEdits } from './merge-edits';

export { isSame } from './merge-edits';

/** What somebody has edited, on top of what others have made of the record. */
export interface Joined<T> {
  value: T;
  /** What others have made of the same fields, where that is something else. */
  theirs: Partial<T>;
  isDisputed: boolean;
}

/**
 * What the service has of a record, as far as its user knows: it is as they last saw it, or as anything that went out since and was not
 * answered. `EditForm` and `EditDrawer` keep one; whoever saves in another way keeps one beside the record, and lets nobody edit it
 * meanwhile. What two people have changed is joined part by part, to any depth, and lists by the ids in them. Plain values that stand
 * together, such as an address, are one, and so is a list without ids. A list stands in a field, like `{ ids }`.
 *
 *     const known = new KnownRecord(rate);
 *     if (known.has(edited)) return;                                     // nothing to send, whatever has become of earlier tries
 *     const { value, isDisputed } = known.catchUp(await read(), edited); // what others have changed stays: `value` shows from now on
 *     if (isDisputed) throw changedMeanwhileError();                     // told once: whoever saves again means it
 *     await known.send(value, () => save(value));                        // a refusal says nothing of earlier tries
 */
export class KnownRecord<T> {
  /** What went out since. Each may be there by now, or in part, or come late. */
  unanswered: readonly T[] = [];
  /** As it was when it was read anew last, which is before anything is sent. None for what is new. */
  lastRead: T | undefined = undefined;
  /** What others had made of it when its user was last told. */
  private told: T | undefined = undefined;

  constructor(
    /** As its user last saw it. */
    public latest: T,
    /** What each choice has of its own, by the field that it is made in: between two choices, all of it is as the one or as the other. */
    private readonly together: Readonly<Record<string, readonly string[]>> = {},
  ) {}

  /** Something has gone out without an answer. */
  get isInDoubt(): boolean {
    return this.unanswered.length > 0;
  }
  /** Each way in which the service may have it: for whoever sends something else than is edited, and compares that. */
  get possible(): readonly T[] {
    return [this.latest, ...this.unanswered];
  }
  /** As it went last, unless that was refused. Where something is found to be there by now, it is most likely this. */
  get newest(): T {
    return this.possible.at(-1)!;
  }

  /** The service surely has it like this. */
  has(value: T): boolean {
    return this.possible.every((one) => isEqual(one, value));
  }
  /** The fields that the service may have otherwise. */
  changesIn(value: T): Partial<T> {
    return pickBy(value as object, (field, name) => this.possible.some((one) => !isSame(one[name], field)));
  }

  /**
   * The same for whoever sends something else than is edited: `changes` tells what there is to send where the service has it like
   * `before`. Lists in it, such as of whom to add, are joined.
   */
  changesBy<U extends object>(changes: (before: T) => U | undefined): U {
    const joined: Record<string, unknown> = {};
    for (const [name, change] of this.possible.flatMap((one) => Object.entries(changes(one) ?? {}))) {
      const former = joined[name];
      joined[name] = Array.isArray(former) && Array.isArray(change) ? union(former, change) : change;
    }
    return joined as U;
  }

  /** Remembers what was not answered. Only what is refused, or never went out, has not arrived. */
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

  /** As it is by now, with what somebody has edited on top. They go on with that `value`, and see what others have changed. */
  catchUp(now: T, edited: T): Joined<T> {
    const joined = this.joined(now, edited);
    this.latest = now;
    this.lastRead = now;
    return joined;
  }
  /** The same for a look at it: what is known stays as it was. */
  joined(now: T, edited: T): Joined<T> {
    const [before, ...sent] = this.possible as readonly object[];
    const { value, theirs } = mergeEdits(now as object, edited as object, before!, ...sent) as Joined<T>;
    for (const [choice, own] of Object.entries(this.together)) {
      const whole = [choice, ...own] as (keyof T)[];
      const differing = (one: T, other: T) => whole.filter((name) => !isSame(one[name], other[name]));
      if (differing(now, edited)[0] !== choice || differing(value, now).length === 0) continue;
      for (const name of differing(value, edited)) theirs[name] = now[name];
      for (const name of whole) value[name] = edited[name];
    }
    return { value, theirs, isDisputed: !isEmptyObject(theirs) };
  }
  /**
   * For a form that goes on as it was: what others have changed stays unseen, and is kept each time. Where it is disputed, this rejects
   * once.
   */
  merged(now: T, edited: T): T {
    const { value, isDisputed } = this.joined(now, edited);
    if (!isDisputed || isEqual(now, this.told)) return value;
    this.told = now;
    throw changedMeanwhileError();
  }
}

/** For what is refused, or said in one’s own words, after a part of it was stored: it counts as lost. */
export const markAsPartlySaved = <E extends Error>(error: E): E => Object.assign(error, { isInPart: true });

const hasNotArrived = (error: unknown): boolean => {
  if ((error as { isInPart?: boolean }).isInPart) return false;
  return error instanceof UserCancellationError ? !error.causedBy || isRefusal(error.causedBy) : isRefusal(error);
};

/** Whoever saves again after this has been told. */
export const changedMeanwhileError = (): ValidationError => objection('qel.core.edit.changedMeanwhile');
