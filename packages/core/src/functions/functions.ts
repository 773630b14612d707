import { iteratee } from 'es-toolkit/compat';
import type { Signal } from '../signals/signals';

export type AnyFunction = (this: any, ...args: any[]) => any;

/**
 * A set of functions that are called together, in their order. A call runs the functions that are
 * in the set when it begins, with the same context and arguments. It resolves with all results. If
 * a function fails, the others still run, and the call rejects with the first error.
 */
export interface InvocationSet {
  (this: unknown, ...args: any[]): Promise<unknown[]>;
  /** Appends functions. Those that are already in the set are skipped. */
  add(...functions: AnyFunction[]): InvocationSet;
  remove(...functions: AnyFunction[]): InvocationSet;
  /**
   * Inserts functions at a position; a negative one counts from the end. If a function is then in
   * the set twice, only its first position is kept.
   */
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

export const parallel = kind((calls) => Promise.all(calls.map((call) => call())));

export const inSeries = kind(async (calls) => {
  const outcomes: Promise<unknown>[] = [];
  for (const call of calls) {
    const outcome = call();
    outcomes.push(outcome);
    await outcome.catch(() => undefined);
  }
  return Promise.all(outcomes);
});

/**
 * Decides whether a call is accepted. Either a function of the arguments, or a condition for the
 * first argument: the name of a member that must be truthy, a name with its value, or an object
 * with several values.
 */
export type Selector =
  | AnyFunction
  | string
  | readonly [name: string, value: unknown]
  | Readonly<Record<string, unknown>>;

export function invokeIf<F extends AnyFunction>(fn: F, selector: Selector) {
  const accepts = iteratee(selector);
  return function (this: ThisParameterType<F>, ...args: Parameters<F>): ReturnType<F> | undefined {
    return accepts.apply(this, args) ? fn.apply(this, args) : undefined;
  };
}

export type HeldCall<A extends unknown[] = any[]> = readonly [context: unknown, args: A];

/**
 * Delays calls until all signals are ready, and then runs them in one batch. `filter` can drop some
 * of them.
 */
export function bufferUntilReady<A extends unknown[]>(
  fn: (this: any, ...args: A) => unknown,
  signals: readonly Pick<Signal, 'ready'>[],
  filter: (calls: HeldCall<A>[]) => readonly HeldCall<A>[] = (calls) => calls,
) {
  let waitingCalls: HeldCall<A>[] = [];
  return async function (this: unknown, ...args: A): Promise<void> {
    waitingCalls.push([this, args]);
    await Promise.all(signals.map((signal) => signal.ready()));
    const calls = waitingCalls;
    waitingCalls = [];
    await Promise.all(filter(calls).map(async ([context, given]) => fn.apply(context, given)));
  };
}

export function getIterator<T>(items: () => Iterable<T>) {
  return function* (): Generator<T, void, undefined> {
    yield* items();
  };
}
