import { iteratee } from 'es-toolkit/compat';
import type { Signal } from '../signals/signals';

export type AnyFunction = (this: any, ...args: any[]) => any;

/**
 * Several distinct functions that are called as one, in their order. A call reaches the functions that the set holds when it
 * begins, each with the call's context and arguments. It resolves with their results; when one fails, all are called
 * nevertheless and the call rejects with the first failure.
 */
export interface InvocationSet {
  (this: unknown, ...args: any[]): Promise<unknown[]>;
  /** Appends the functions that the set does not hold yet. */
  add(...functions: AnyFunction[]): InvocationSet;
  remove(...functions: AnyFunction[]): InvocationSet;
  /** A negative position counts from the end. Of a function that now stands twice, the first place counts. */
  insert(position: number, ...functions: AnyFunction[]): InvocationSet;
  clone(): InvocationSet;
}

type Invoker = (calls: (() => Promise<unknown>)[]) => Promise<unknown[]>;

const kind = (invoke: Invoker) =>
  function create(...functions: AnyFunction[]): InvocationSet {
    let members = new Set(functions);

    const set: InvocationSet = Object.assign(
      function (this: unknown, ...args: any[]) {
        return invoke([...members].map((member) => async () => member.apply(this, args)));
      },
      {
        add(...added: AnyFunction[]) {
          for (const member of added) members.add(member);
          return set;
        },
        remove(...removed: AnyFunction[]) {
          for (const member of removed) members.delete(member);
          return set;
        },
        insert(position: number, ...inserted: AnyFunction[]) {
          members = new Set([...members].toSpliced(position, 0, ...inserted));
          return set;
        },
        clone: () => create(...members),
      },
    );
    return set;
  };

/** Starts every function before any of them settles. */
export const parallel = kind((calls) => Promise.all(calls.map((call) => call())));

/** Starts a function when the one before it has settled. */
export const inSeries = kind(async (calls) => {
  const outcomes: Promise<unknown>[] = [];
  for (const call of calls) {
    const outcome = call();
    outcomes.push(outcome);
    await outcome.catch(() => undefined);
  }
  return Promise.all(outcomes);
});

/** A test of a call: a function of its arguments, or what its first argument has: a true member, a member's value, or several. */
export type Selector = AnyFunction | string | readonly [name: string, value: unknown] | Readonly<Record<string, unknown>>;

/** Calls the function only when the selector accepts the call, else gives nothing. */
export function invokeIf<F extends AnyFunction>(fn: F, selector: Selector) {
  const accepts = iteratee(selector);
  return function (this: ThisParameterType<F>, ...args: Parameters<F>): ReturnType<F> | undefined {
    return accepts.apply(this, args) ? fn.apply(this, args) : undefined;
  };
}

export type HeldCall<A extends unknown[] = any[]> = readonly [context: unknown, args: A];

/** Holds calls until every signal is ready, and then makes all of them, or those that the filter leaves, in one batch. */
export function bufferUntilReady<A extends unknown[]>(
  fn: (this: any, ...args: A) => unknown,
  signals: readonly Pick<Signal, 'ready'>[],
  filter: (calls: HeldCall<A>[]) => readonly HeldCall<A>[] = (calls) => calls,
) {
  let held: HeldCall<A>[] = [];
  return async function (this: unknown, ...args: A): Promise<void> {
    held.push([this, args]);
    await Promise.all(signals.map((signal) => signal.ready()));
    const calls = held;
    held = [];
    await Promise.all(filter(calls).map(async ([context, given]) => fn.apply(context, given)));
  };
}

/** An iterator method for whatever can list its items. */
export function getIterator<T>(items: () => Iterable<T>) {
  return function* (): Generator<T, void, undefined> {
    yield* items();
  };
}
