import { difference, isPlainObject, omit, uniqBy } from 'es-toolkit';
import { defaults, iteratee } from 'es-toolkit/compat';
import { error, rethrow } from '../errors/errors';
import type { AnyFunction, Selector } from '../functions/functions';
import { promiseWithResolvers } from '../promise-with-resolvers/promise-with-resolvers';

/**
 * Runs asynchronous work in several steps. A process has actions, and a logic that decides which of
 * them run next: `prerequisites` for workflows, `transitions` for state machines. Each call of the
 * start function is a separate run. When a run ends, all actions are notified, whether it succeeded
 * or failed. Methods get the run as `this`.
 */
export interface Action {
  readonly name: string;
  init(this: ProcessContext): unknown;
  /** Runs the action. Its return value becomes the result of the action. */
  execute(this: ExecutionContext): unknown;
  /**
   * Called when `execute` fails. If it resolves, `execute` runs again. If it rejects, the process
   * fails.
   */
  retry(this: ExecutionContext, failure: unknown): unknown;
  /**
   * Called when the run has failed, to undo what the action did. It is called once for each time
   * the action was started.
   */
  rollback(this: ProcessContext, failure: unknown): unknown;
  /** Called when the run has failed, even if the action was never started. */
  failure(this: ProcessContext, failure: unknown): unknown;
  success(this: ProcessContext): unknown;
  /** Other members of the action. `execute` and `retry` can read them from `this`. */
  [member: string]: any;
}

export interface ProcessContext {
  readonly args: readonly any[];
  readonly conditions: Record<string, any>;
  readonly results: Record<string, any>;
  /** Names of the started actions, in order. An action that was started twice is listed twice. */
  readonly started: string[];
  readonly completed: string[];
  /** Ends the run successfully. Running actions continue, and their results are still stored. */
  stop(): void;
  cancel(data?: Record<string, unknown>): void;
  /**
   * Sets conditions. Actions that now can start do so at once, or when the running action has
   * completed.
   */
  update(conditions?: Record<string, unknown>): void;
  readonly [member: string]: any;
}

/**
 * The `this` of an action's methods. Each attempt gets a copy, which includes what earlier attempts
 * have added.
 */
export type ExecutionContext = ProcessContext & { [member: string]: any };

export interface ProcessLogic {
  getInitialActions?(actions: Action[], context: ProcessContext): Action[];
  getNextActions?(actions: Action[], context: ProcessContext): Action[];
  contextFromArgs?(args: any[]): Record<string, unknown>;
}

export type ExecutionPromise = Promise<Record<string, any>> & ProcessContext;
export type ProcessStart = (...args: any[]) => ExecutionPromise;

const defaultMethods = {
  init() {},
  execute() {},
  retry(failure: unknown) {
    throw failure;
  },
  rollback() {},
  failure() {},
  success() {},
};
const methods = Object.keys(defaultMethods);

export function action(
  name: string,
  api: Action['execute'] | (Partial<Action> & ThisType<ExecutionContext>),
): Action {
  return defaults(
    { ...(typeof api === 'function' ? { execute: api } : api), name },
    defaultMethods,
  );
}

/** Creates a process. If several actions have the same name, only the first is used. */
export function create(name: string, actions: Iterable<Action>, logic: ProcessLogic): ProcessStart {
  const distinct = uniqBy([...actions], (action) => action.name);
  return (...args) => run(name, distinct, logic, args);
}

function run(
  process: string,
  actions: Action[],
  logic: ProcessLogic,
  args: any[],
): ExecutionPromise {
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

  /**
   * Marks the run as ended, so that other running actions can't start new ones. Those would never
   * be rolled back.
   */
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
    context.results[action.name] = await invoke(action, context).catch(
      rethrow({ action: action.name }),
    );
    context.completed.push(action.name);
    await proceed('getNextActions');
  }

  /**
   * Notifies the actions that the run has ended. An error in these methods is only logged and
   * doesn't change the outcome.
   */
  function notify(
    notified: Action[],
    method: 'rollback' | 'failure' | 'success',
    ...failure: unknown[]
  ) {
    for (const action of notified) {
      const call = async () => (action[method] as AnyFunction).apply(context, failure);
      call().catch((reason) =>
        console.error(
          `Process "${process}" has ended, but "${method}" of "${action.name}" failed.`,
          reason,
        ),
      );
    }
  }

  const outcome = end
    .catch((failure) => {
      const { started, completed } = context;
      const running = difference(started, completed);
      rethrow({ process, completed: [...completed], running })(failure);
    })
    .then(
      () => {
        notify(actions, 'success');
        return context.results;
      },
      (failure) => {
        const started = context.started.flatMap((name) =>
          actions.filter((action) => action.name === name),
        );
        notify(started, 'rollback', failure);
        notify(actions, 'failure', failure);
        throw failure;
      },
    );

  if (actions.length === 0) context.stop();
  // Starts later, so that the caller has the run before the first action starts.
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

/**
 * The logic of workflows. An action starts when all actions it depends on have completed. The run
 * ends when all actions have completed.
 */
export function prerequisites(dependencies: Record<string, string[]> = {}): ProcessLogic {
  function ready(actions: Action[], { started, completed, stop }: ProcessContext) {
    if (completed.length === actions.length) stop();
    const isReady = (name: string) =>
      (dependencies[name] ?? []).every((dependency) => completed.includes(dependency));
    return actions.filter(({ name }) => !started.includes(name) && isReady(name));
  }
  return { getInitialActions: ready, getNextActions: ready };
}

export type Transition = readonly [from: string, to: string, condition?: Selector];

/**
 * The logic of state machines. Only one action runs at a time; after it, the first transition whose
 * condition is met decides the next one. Of the start arguments, a string is the first action and
 * an object contains the conditions. Without a matching transition, the run waits for `update`. It
 * ends only by `stop`, `cancel` or a failure.
 */
export function transitions(criteria: readonly Transition[] = []): ProcessLogic {
  const named = (actions: Action[], name?: string) =>
    actions.filter((action) => action.name === name);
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
      const transition = criteria.find(
        ([from, , condition]) => from === completed.at(-1) && holds(condition),
      );
      const [, to] = transition ?? [];
      return named(actions, to);
    },
  };
}
