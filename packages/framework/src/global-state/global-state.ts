import { isEqual } from 'es-toolkit';
import { IllegalArgumentError, logAndSwallow } from '../errors/errors';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { oneByOne } from '../queue/queue';
import { type Remover, remover } from '../remover/remover';
import { tracked } from '../tracking/tracking';
import type {
  ApplicationInfo,
  ClientSelectionItem,
  GlobalState,
  Mode,
  StateChange,
  StateKey,
  StateNotice,
  StateProposal,
} from './types';

export * from './types';

/**
 * A step that runs when the state changes. `execute` can refuse the change by rejecting, and can
 * add members to `proposed`. After a refusal, `rollback` runs for the steps that had started, the
 * last one first. Then `failure` runs for all.
 */
export interface StateChangeHandler {
  execute(change: StateChange, context: unknown): unknown;
  success?(results: unknown): unknown;
  rollback?(reason: unknown): unknown;
  failure?(reason: unknown): unknown;
}

/** Defines which values one key of the state can have. */
export interface StateKeyDefinition<T = any> {
  key: StateKey;
  /** Settles when the definition is ready. */
  promise: Promise<unknown>;
  available(state: GlobalState): T[];
  formatter(value: unknown, state: GlobalState): unknown;
  validator(state: GlobalState, value: unknown): boolean;
  /**
   * Returns the error with which an invalid value is refused. It may also show the user a message.
   */
  refusal?(value: unknown): Error;
  /** Returns the replacement for a value that another key's change has made invalid. */
  recovery(state: GlobalState, value: unknown): T | undefined;
  /**
   * Returns the value that comes with the proposed application, if the caller has proposed none for
   * this key.
   */
  implied?(state: GlobalState, app: ApplicationInfo | string): T | undefined;
  isEqual(current: T | undefined, proposed: T | undefined): boolean;
  shouldExecuteHandlers(change: StateChange, context: unknown): boolean;
}

interface Listener {
  call(state: StateNotice): void;
  /** True after the first call. */
  wasCalled: boolean;
}
interface Registration {
  keys: readonly StateKey[];
  handler: StateChangeHandler;
  priority: number;
}

/**
 * All keys of the state, in the order in which a change sets them. Each value is checked against
 * those before it.
 */
export const stateKeys: readonly StateKey[] = ['selectedInternalClient', 'clients', 'mode', 'app'];

/**
 * Stores which application is shown, in which mode and for which companies. Each change is a
 * transaction: it determines the new values, runs the handlers by priority, stores the state, and
 * calls the subscribers. If a handler refuses, the old state stays.
 */
export class GlobalStateService {
  static readonly registeredName = 'GlobalStateService';

  private state: GlobalState = { clients: [] };
  private comingState: GlobalState | undefined = undefined;
  private hasSettled = false;
  private isRunning = false;
  private readonly queue = oneByOne();
  private readonly definitions = new Map<StateKey, StateKeyDefinition>();
  private registrations: readonly Registration[] = [];
  private readonly listeners = new Listeners<Listener>();

  getState(): GlobalState {
    return this.state;
  }
  /**
   * Returns the state that a running change leads to, or else the current one. Views that are drawn
   * during a change already belong to the new state.
   */
  getComingState(): GlobalState {
    return this.comingState ?? this.state;
  }

  getAvailable(key: 'app', state?: GlobalState): ApplicationInfo[];
  getAvailable(key: 'clients', state?: GlobalState): ClientSelectionItem[];
  getAvailable(key: 'mode', state?: GlobalState): Mode[];
  getAvailable(key: StateKey, state = this.state): unknown[] {
    return [...(this.definitions.get(key)?.available(state) ?? [])];
  }

  /**
   * Returns whether the user can open an application. Don't show links to others. By default this
   * checks the state that a running change leads to.
   */
  isAppAvailable(id: string, state = this.getComingState()): boolean {
    return this.getAvailable('app', state).some((app) => app.id === id);
  }

  registerStateKeyDefinition(definition: StateKeyDefinition): void {
    this.definitions.set(definition.key, definition);
  }

  /** A handler for several keys runs only once per change. */
  registerStateChangeHandler(
    keys: StateKey | readonly StateKey[],
    handler: StateChangeHandler,
    priority: number,
  ): Remover {
    const registration = { keys: typeof keys === 'string' ? [keys] : keys, handler, priority };
    this.registrations = [...this.registrations, registration].sort(
      (a, b) => a.priority - b.priority,
    );
    return remover(() => {
      this.registrations = this.registrations.filter((other) => other !== registration);
    });
  }

  /**
   * Calls back after every change, and once soon after subscribing with the current state. If a
   * change is running, the first call comes after it. Before there is any state, there is no call.
   */
  subscribe(call: Listener['call']): Remover {
    queueMicrotask(() => this.callNewListeners());
    return this.listeners.add({ call, wasCalled: false });
  }

  /**
   * Changes the state. Resolves when `load` of the new application has finished, and rejects with
   * the reason of the handler that refused. Changes run one after the other. So a `load` may start
   * another change, but must not wait for it.
   */
  setState(proposal: StateProposal, context?: unknown): Promise<GlobalState> {
    return this.queue(() => this.run(() => proposal, context));
  }

  returnToDefaultApp(): Promise<GlobalState> {
    return this.queue(() =>
      this.run(() => ({ app: this.definitions.get('app')?.recovery(this.state, undefined) })),
    );
  }

  private async run(propose: () => StateProposal, context?: unknown): Promise<GlobalState> {
    this.isRunning = true;
    try {
      await Promise.all(Array.from(this.definitions.values(), (definition) => definition.promise));
      const proposal = propose();
      const change = { current: this.state, proposed: this.completeProposal(proposal) };
      const changedKeys = stateKeys.filter((key) => this.mustHandle(key, change, context));
      const involvedKeys = [...changedKeys, ...(Object.keys(proposal) as StateKey[])];
      if (changedKeys.length > 0) await this.transact(change, context, changedKeys, involvedKeys);
    } finally {
      this.isRunning = false;
      this.callNewListeners();
    }
    return this.state;
  }

  private completeProposal(proposal: StateProposal): GlobalState {
    const proposed: GlobalState & Record<StateKey, any> = { ...this.state } as never;
    for (const key of stateKeys) {
      const definition = this.definitions.get(key);
      const wanted = proposal[key];
      if (!definition) {
        if (wanted !== undefined) proposed[key] = wanted;
        continue;
      }
      if (wanted !== undefined) {
        proposed[key] = wantedValue(definition, wanted, proposed);
        continue;
      }
      const implied = proposal.app && definition.implied?.(proposed, proposal.app);
      const value = implied ?? proposed[key];
      const isValid = definition.validator(proposed, value);
      proposed[key] = isValid ? value : definition.recovery(proposed, value);
    }
    return proposed;
  }

  private mustHandle(key: StateKey, change: StateChange, context: unknown): boolean {
    const current = change.current[key];
    const proposed = change.proposed[key];
    const definition = this.definitions.get(key);
    if (!isEqual(current, proposed) && !definition?.isEqual(current, proposed)) return true;
    return definition?.shouldExecuteHandlers(change, wrapped(context)) ?? false;
  }

  private async transact(
    change: StateChange,
    context: unknown,
    changedKeys: StateKey[],
    involvedKeys: StateKey[],
  ) {
    const handlersOf = (keys: StateKey[]) =>
      this.registrations
        .filter((registration) => registration.keys.some((key) => keys.includes(key)))
        .map(({ handler }) => handler);
    const involvedHandlers = handlersOf(involvedKeys);
    const executedHandlers = handlersOf(changedKeys);
    const started: StateChangeHandler[] = [];
    const results: unknown[] = [];
    this.comingState = change.proposed;
    try {
      for (const handler of executedHandlers) {
        started.unshift(handler);
        results.push(await handler.execute(change, context));
      }
    } catch (reason) {
      this.comingState = undefined;
      for (const handler of started) await tracked(() => handler.rollback?.(reason));
      for (const handler of involvedHandlers) await tracked(() => handler.failure?.(reason));
      throw reason;
    }
    this.state = Object.freeze(change.proposed);
    this.comingState = undefined;
    this.hasSettled = true;
    for (const handler of involvedHandlers) await tracked(() => handler.success?.(results));
    this.callListeners(change.current);
  }

  /**
   * Makes the first call to listeners that have subscribed before there was a state, or during a
   * change.
   */
  private callNewListeners() {
    if (this.isRunning || !this.hasSettled) return;
    for (const listener of this.listeners) if (!listener.wasCalled) this.notify(listener);
  }

  private callListeners(former: GlobalState) {
    for (const listener of this.listeners) this.notify(listener, former);
  }

  private notify(listener: Listener, former?: GlobalState) {
    const changed = (key: 'app' | 'mode' | 'clients') =>
      !listener.wasCalled || !isEqual(former?.[key], this.state[key]);
    const notice = {
      ...this.state,
      isChangedApp: changed('app'),
      isChangedMode: changed('mode'),
      isChangedClients: changed('clients'),
    };
    listener.wasCalled = true;
    void tracked(() => listener.call(notice));
  }
}

/** Returns the value that a caller wants for a key. Throws if it isn't available. */
function wantedValue(definition: StateKeyDefinition, wanted: unknown, state: GlobalState): unknown {
  const { key } = definition;
  const value = definition.formatter(wanted, state);
  if (definition.validator(state, value)) return value;
  throw (
    definition.refusal?.(value) ??
    new IllegalArgumentError(`This ${key} is not available.`, { key })
  );
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/**
 * Returns a context in the form `{ appContext }`. Links use this form already, other callers pass a
 * plain record.
 */
function wrapped(context: unknown): unknown {
  return isRecord(context) && !('appContext' in context) && Object.keys(context).length > 0
    ? { appContext: context }
    : context;
}

/**
 * Returns the context with which an application was opened, in whichever form it was passed. An
 * empty record counts as none.
 */
export function appContext<T = any>(context: unknown): T | undefined {
  const { appContext: inner } = (wrapped(context) ?? {}) as { appContext?: T };
  return isRecord(inner) && Object.keys(inner).length === 0 ? undefined : inner;
}

/**
 * The contexts that came from links. They are remembered, because the address may have changed by
 * the time a context is read, for example after a retry.
 */
const contextsFromLinks = new WeakSet<object>();
/** Marks a context that was read from an address. */
export function markAsLinked<T extends object>(context: T): T {
  contextsFromLinks.add(context);
  return context;
}
/**
 * Returns whether a context came from a link. Anybody can write a link, and its texts would look
 * like the firm's own.
 */
export const isLinked = (context: unknown): boolean =>
  isRecord(context) && (contextsFromLinks.has(context) || isLinked(context['appContext']));
/**
 * Returns the context with which an application was opened, or undefined if it came from a link.
 */
export const trustedContext = <T = any>(context: unknown): T | undefined =>
  isLinked(context) ? undefined : appContext<T>(context);

/** Returns whether the user can open an application. Don't show links to others. */
export const isAppAvailable = (app: string): boolean =>
  inject(GlobalStateService).isAppAvailable(app);

/**
 * Opens an application, given by its id or together with companies. Resolves with whether it was
 * opened. If not, callers don't need to do anything: the user has chosen to stay, or the page shows
 * the reason.
 */
export async function openApp(app: string | StateProposal, context?: unknown): Promise<boolean> {
  try {
    await inject(GlobalStateService).setState(typeof app === 'string' ? { app } : app, context);
    return true;
  } catch (reason) {
    logAndSwallow('An application was not opened.')(reason);
    return false;
  }
}

/**
 * Returns the company that the user works for. Staff work for the client they have chosen, everyone
 * else for their first company. By default this uses the state that a running change leads to.
 */
export function workingCompany(
  state: GlobalState = inject(GlobalStateService).getComingState(),
): ClientSelectionItem | undefined {
  return state.selectedInternalClient?.selectedClients[0] ?? state.clients[0];
}

/**
 * Returns a proposal that switches to another company by its `caid`. Staff switch between the
 * clients they have chosen, everyone else between their own companies.
 */
export function companyProposal(caid: string): StateProposal {
  const { selectedInternalClient: chosen } = inject(GlobalStateService).getState();
  if (!chosen) return { clients: [caid] };
  return {
    selectedInternalClient: {
      ...chosen,
      selectedClients: chosen.selectedClients.filter((client) => client.caid === caid),
    },
  };
}
