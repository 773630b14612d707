import { difference, isPlainObject, omit, uniqBy } from 'es-toolkit';
import { defaults, iteratee } from 'es-toolkit/compat';
import { error, rethrow } from '../errors/errors';
import type { AnyFunction, Selector } from '../functions/functions';
import { promiseWithResolvers } from '../promise-with-resolvers/promise-with-resolvers';

/**
 * Asynchronous work of several steps. A process has actions, and a logic that says which of them run next: `prerequisites` for
 * workflows, `transitions` for state machines. Each call of its start function is a run of its own; when that ends, well or
 * not, every action hears of it. Methods find the run in their `this`.
 */
export interface Action {
  readonly name: string;
  init(this: ProcessContext): unknown;
  /** Its value becomes the action's result. */
  execute(this: ExecutionContext): unknown;
  /** Asked after a failure: when it succeeds, `execute` runs again; when it fails, so does the process. */
  retry(this: ExecutionContext, failure: unknown): unknown;
  /** The run has failed: undo what was done. Called once for each start of the action. */
  rollback(this: ProcessContext, failure: unknown): unknown;
  /** The run has failed, whether the action was started or not. */
  failure(this: ProcessContext, failure: unknown): unknown;
  success(this: ProcessContext): unknown;
  /** What else the action carries, `execute` and `retry` find in their `this`. */
  [member: string]: any;
}

export interface ProcessContext {
  readonly args: readonly any[];
  readonly conditions: Record<string, any>;
  /** By the action's name. */
  readonly results: Record<string, any>;
  /** Names in order, one for each start. */
  readonly started: string[];
  readonly completed: string[];
  /** Ends the run with success. What is running goes on and still stores its result. */
  stop(): void;
  /** Ends the run with an error that carries the data. */
  cancel(data?: Record<string, unknown>): void;
  /** Sets conditions; what waited for them starts now, or when the running action has completed. */
  update(conditions?: Record<string, unknown>): void;
  readonly [member: string]: any;
}

/** A copy for each attempt: what a method adds to it, later attempts find. */
export type ExecutionContext = ProcessContext & { [member: string]: any };

export interface ProcessLogic {
  getInitialActions?(actions: Action[], context: ProcessContext): Action[];
  getNextActions?(actions: Action[], context: ProcessContext): Action[];
  contextFromArgs?(args: any[]): Record<string, unknown>;
}

export type ExecutionPromise = Promise<Record<string, any>> & ProcessContext;
export type ProcessStart = (...args: any[]) => ExecutionPromise;

const idle = {
  init() {},
  execute() {},
  retry(failure: unknown) {
    throw failure;
  },
  rollback() {},
  failure() {},
  success() {},
};
const methods = Object.keys(idle);

export function action(name: string, api: Action['execute'] | (Partial<Action> & ThisType<ExecutionContext>)): Action {
  return defaults({ ...(typeof api === 'function' ? { execute: api } : api), name }, idle);
}

/** Of several actions with one name, the first counts. */
export function create(name: string, actions: Iterable<Action>, logic: ProcessLogic): ProcessStart {
  const distinct = uniqBy([...actions], (action) => action.name);
  return (...args) => run(name, distinct, logic, args);
}

function run(process: string, actions: Action[], logic: ProcessLogic, args: any[]): ExecutionPromise {
  let active = false;
  let ended = false;
  const { promise: end, resolve: succeed, reject } = promiseWithResolvers();

  const context: ProcessContext = Object.freeze({
    args,
    conditions: {},
    results: {},
    started: [],
    completed: [],
    ...logic.contextFromArgs?.(args),
    stop() {
      ended = true;
      succeed();
    },
    cancel: (data) => fail(error('Process cancelled.', data)),
    update(conditions) {
      Object.assign(context.conditions, conditions);
      if (!active) proceed('getNextActions').catch(fail);
    },
  } satisfies ProcessContext);

  /** What runs beside a failed action starts nothing more: nobody would roll that back. */
  function fail(failure: unknown) {
    ended = true;
    reject(failure);
  }

  async function proceed(question: 'getInitialActions' | 'getNextActions') {
    if (ended) return;
    active = true;
    const next = logic[question]?.(actions, context) ?? [];
    active = next.length > 0;
    if (!ended) for (const action of next) start(action).catch(fail);
  }

  async function start(action: Action) {
    context.started.push(action.name);
    context.results[action.name] = await invoke(action, context).catch(rethrow({ action: action.name }));
    context.completed.push(action.name);
    await proceed('getNextActions');
  }

  /** The run's outcome stands, whatever comes of this. */
  function tell(told: Action[], method: 'rollback' | 'failure' | 'success', ...failure: unknown[]) {
    for (const action of told) {
      const telling = async () => (action[method] as AnyFunction).apply(context, failure);
      telling().catch((reason) => console.error(`Process "${process}" has ended, but "${method}" of "${action.name}" failed.`, reason));
    }
  }

  const outcome = end
    .catch((failure) => {
      const { started, completed } = context;
      rethrow({ process, completed: [...completed], running: difference(started, completed) })(failure);
    })
    .then(
      () => {
        tell(actions, 'success');
        return context.results;
      },
      (failure) => {
        const started = context.started.flatMap((name) => actions.filter((action) => action.name === name));
        tell(started, 'rollback', failure);
        tell(actions, 'failure', failure);
        throw failure;
      },
    );

  if (actions.length === 0) context.stop();
  // Later, so that the caller holds the run before anything happens in it.
  else queueMicrotask(() => proceed('getInitialActions').catch(fail));
  return Object.assign(outcome, context);
}

async function invoke(action: Action, context: ProcessContext) {
  let own: ExecutionContext = { ...context, ...omit(action, methods) };
  for (let first = true; ; first = false) {
    try {
      if (first) await action.init.call(context);
      return await action.execute.call(own);
    } catch (failure) {
      await action.retry.call(own, failure);
      own = { ...own };
    }
  }
}

/** For workflows: an action starts when those that it depends on have completed; the run ends when all have. */
export function prerequisites(dependencies: Record<string, string[]> = {}): ProcessLogic {
  function ready(actions: Action[], { started, completed, stop }: ProcessContext) {
    if (completed.length === actions.length) stop();
    return actions.filter(
      ({ name }) => !started.includes(name) && (dependencies[name] ?? []).every((dependency) => completed.includes(dependency)),
    );
  }
  return { getInitialActions: ready, getNextActions: ready };
}

export type Transition = readonly [from: string, to: string, condition?: Selector];

/**
 * For state machines: one action at a time, and after it the first transition whose condition holds. A text among the arguments
 * names the first action, a record becomes the conditions. Without a transition the run rests until an `update`; only `stop`,
 * `cancel` or a failure ends it.
 */
export function transitions(criteria: readonly Transition[] = []): ProcessLogic {
  const named = (actions: Action[], name?: string) => actions.filter((action) => action.name === name);
  return {
    contextFromArgs: (args) => ({
      start: args.find((arg) => typeof arg === 'string'),
      conditions: args.find(isPlainObject) ?? {},
    }),
    getInitialActions(actions, { start }) {
      const first = named(actions, start);
      return first.length > 0 ? first : actions.slice(0, 1);
    },
    getNextActions(actions, { completed, conditions }) {
      const holds = (condition?: Selector) => iteratee(condition as PropertyKey)(conditions);
      return named(actions, criteria.find(([from, , condition]) => from === completed.at(-1) && holds(condition))?.[1]);
    },
  };
}
