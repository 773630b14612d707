import { isEqual } from 'es-toolkit';
import { IllegalArgumentError, logAndSwallow } from '../errors/errors';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { oneByOne } from '../queue/queue';
import { type Remover, remover } from '../remover/remover';
import { tracked } from '../tracking/tracking';
import type { ApplicationInfo, ClientSelectionItem, GlobalState, Mode, StateChange, StateKey, StateNotice, StateProposal } from './types';

export * from './types';

/**
 * One step that takes part in changes. `execute` refuses by rejecting, and may add members to `proposed`.
 * After a refusal `rollback` runs for the steps that had started, last first, and `failure` for all.
 */
export interface StateChangeHandler {
  execute(change: StateChange, context: unknown): unknown;
  success?(results: unknown): unknown;
  rollback?(reason: unknown): unknown;
  failure?(reason: unknown): unknown;
}

/** What may stand under one key. */
export interface StateDefinition<T = any> {
  key: StateKey;
  /** Settles when the definition can answer. */
  promise: Promise<unknown>;
  available(state: GlobalState): T[];
  formatter(value: unknown, state: GlobalState): unknown;
  validator(state: GlobalState, value: unknown): boolean;
  /** With what a change is refused whose value is not valid. The user may be told by then. */
  refusal?(value: unknown): Error;
  /** The value in place of one that another key's change has made invalid. */
  recovery(state: GlobalState, value: unknown): T | undefined;
  /** What the proposed application brings along, when the caller proposed nothing for this key. */
  implied?(state: GlobalState, app: ApplicationInfo | string): T | undefined;
  isEqual(current: T | undefined, proposed: T | undefined): boolean;
  shouldExecuteHandlers(change: StateChange, context: unknown): boolean;
}

interface Listener {
  call(state: StateNotice): void;
  /** It has had its first call. */
  isGreeted: boolean;
}
interface Registration {
  keys: readonly StateKey[];
  handler: StateChangeHandler;
  priority: number;
}

/** All of them, in the order in which a change settles them: each is judged by what those before it have become. */
export const stateKeys: readonly StateKey[] = ['selectedInternalClient', 'clients', 'mode', 'app'];

/**
 * Which application is shown, in which mode, for which companies. A change is one transaction: settle the values, let the
 * handlers run by priority, commit, tell the subscribers. The first refusal puts everything back.
 */
export class GlobalStateService {
  static readonly registeredName = 'GlobalStateService';

  private state: GlobalState = { clients: [] };
  private coming: GlobalState | undefined = undefined;
  private hasSettled = false;
  private isRunning = false;
  private readonly queue = oneByOne();
  private readonly definitions = new Map<StateKey, StateDefinition>();
  private registrations: readonly Registration[] = [];
  private readonly listeners = new Listeners<Listener>();

  getState(): GlobalState {
    return this.state;
  }
  /** Where a running change leads, until somebody refuses it: what is drawn meanwhile is drawn for that. */
  getComingState(): GlobalState {
    return this.coming ?? this.state;
  }

  getAvailable(key: 'app', state?: GlobalState): ApplicationInfo[];
  getAvailable(key: 'clients', state?: GlobalState): ClientSelectionItem[];
  getAvailable(key: 'mode', state?: GlobalState): Mode[];
  getAvailable(key: StateKey, state = this.state): unknown[] {
    return [...(this.definitions.get(key)?.available(state) ?? [])];
  }

  /** The user can open it, by default where a running change leads: no way is offered to anything else. */
  isAppAvailable(id: string, state = this.getComingState()): boolean {
    return this.getAvailable('app', state).some((app) => app.id === id);
  }

  registerStateDefinition(definition: StateDefinition): void {
    this.definitions.set(definition.key, definition);
  }

  /** A handler of several keys runs once per change. */
  registerStateChangeHandler(keys: StateKey | readonly StateKey[], handler: StateChangeHandler, priority: number): Remover {
    const registration = { keys: typeof keys === 'string' ? [keys] : keys, handler, priority };
    this.registrations = [...this.registrations, registration].sort((a, b) => a.priority - b.priority);
    return remover(() => {
      this.registrations = this.registrations.filter((other) => other !== registration);
    });
  }

  /**
   * Calls back after every settled change, and once soon after subscribing with the settled state. While a change runs, its
   * outcome is that first call; before there is any state, there is none.
   */
  subscribe(call: Listener['call']): Remover {
    queueMicrotask(() => this.greet());
    return this.listeners.add({ call, isGreeted: false });
  }

  /**
   * Resolves once the new application's `load` has; rejects with the reason of whoever refused.
   * Changes run one after the other, each from the state it then finds: a `load` may start one, but must not wait for it.
   */
  setState(proposal: StateProposal, context?: unknown): Promise<GlobalState> {
    return this.queue(() => this.run(() => proposal, context));
  }

  returnToDefaultApp(): Promise<GlobalState> {
    return this.queue(() => this.run(() => ({ app: this.definitions.get('app')?.recovery(this.state, undefined) })));
  }

  private async run(propose: () => StateProposal, context?: unknown): Promise<GlobalState> {
    this.isRunning = true;
    try {
      await Promise.all(Array.from(this.definitions.values(), (definition) => definition.promise));
      const proposal = propose();
      const change = { current: this.state, proposed: this.settle(proposal) };
      const differing = stateKeys.filter((key) => this.mustHandle(key, change, context));
      if (differing.length > 0) await this.transact(change, context, differing, [...differing, ...(Object.keys(proposal) as StateKey[])]);
    } finally {
      this.isRunning = false;
      this.greet();
    }
    return this.state;
  }

  private settle(proposal: StateProposal): GlobalState {
    const proposed: GlobalState & Record<StateKey, any> = { ...this.state } as never;
    for (const key of stateKeys) {
      const definition = this.definitions.get(key);
      const wish = proposal[key];
      if (!definition) {
        if (wish !== undefined) proposed[key] = wish;
      } else if (wish !== undefined) {
        const value = definition.formatter(wish, proposed);
        if (!definition.validator(proposed, value)) {
          throw definition.refusal?.(value) ?? new IllegalArgumentError(`This ${key} is not available.`, { key });
        }
        proposed[key] = value;
      } else {
        const value = (proposal.app && definition.implied?.(proposed, proposal.app)) ?? proposed[key];
        proposed[key] = definition.validator(proposed, value) ? value : definition.recovery(proposed, value);
      }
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

  private async transact(change: StateChange, context: unknown, differing: StateKey[], involved: StateKey[]) {
    const concerns = (keys: StateKey[]) => (one: Registration) => one.keys.some((key) => keys.includes(key));
    const everyone = this.registrations.filter(concerns(involved)).map((one) => one.handler);
    const executing = this.registrations.filter(concerns(differing)).map((one) => one.handler);
    const started: StateChangeHandler[] = [];
    const results: unknown[] = [];
    this.coming = change.proposed;
    try {
      for (const handler of executing) {
        started.unshift(handler);
        results.push(await handler.execute(change, context));
      }
    } catch (reason) {
      this.coming = undefined;
      for (const handler of started) await tracked(() => handler.rollback?.(reason));
      for (const handler of everyone) await tracked(() => handler.failure?.(reason));
      throw reason;
    }
    this.state = Object.freeze(change.proposed);
    this.coming = undefined;
    this.hasSettled = true;
    for (const handler of everyone) await tracked(() => handler.success?.(results));
    this.tell(change.current);
  }

  /** The first call of those who came while there was nothing to tell. */
  private greet() {
    if (this.isRunning || !this.hasSettled) return;
    for (const listener of this.listeners) if (!listener.isGreeted) this.notify(listener);
  }

  private tell(former: GlobalState) {
    for (const listener of this.listeners) this.notify(listener, former);
  }

  private notify(listener: Listener, former?: GlobalState) {
    const changed = (key: 'app' | 'mode' | 'clients') => !listener.isGreeted || !isEqual(former?.[key], this.state[key]);
    const notice = { ...this.state, isChangedApp: changed('app'), isChangedMode: changed('mode'), isChangedClients: changed('clients') };
    listener.isGreeted = true;
    void tracked(() => listener.call(notice));
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** A link wraps its context, an opener hands over a flat record: definitions see one form. */
function wrapped(context: unknown): unknown {
  return isRecord(context) && !('appContext' in context) && Object.keys(context).length > 0 ? { appContext: context } : context;
}

/** The context of a load, in whichever form it came. An empty record is none. */
export function appContext<T = any>(context: unknown): T | undefined {
  const { appContext: inner } = (wrapped(context) ?? {}) as { appContext?: T };
  return isRecord(inner) && Object.keys(inner).length === 0 ? undefined : inner;
}

/** They stay what they are: by the time one is read, as after another try, the address may say something else. */
const linked = new WeakSet<object>();
/** For whoever reads a context out of an address. */
export function markAsLinked<T extends object>(context: T): T {
  linked.add(context);
  return context;
}
/** Whether a context has come out of a link: anybody can write one, and would put their own words into the firm's mouth. */
export const isLinked = (context: unknown): boolean => isRecord(context) && (linked.has(context) || isLinked(context['appContext']));
/** What an application was opened with, unless that was a link. */
export const trustedContext = <T = any>(context: unknown): T | undefined => (isLinked(context) ? undefined : appContext<T>(context));

/** Whether the user can open it: no way is offered to anything else. */
export const isAppAvailable = (app: string): boolean => inject(GlobalStateService).isAppAvailable(app);

/**
 * Opens an application, by its id or with the companies that it is for, and resolves with whether it has opened. Whoever stays with unsaved
 * work has answered; what else is in the way, the page says itself.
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

/** Staff work for the client they have chosen; everyone else for the first of their companies. By default where a running change leads. */
export function workingCompany(state: GlobalState = inject(GlobalStateService).getComingState()): ClientSelectionItem | undefined {
  return state.selectedInternalClient?.selectedClients[0] ?? state.clients[0];
}

/** Proposes one of the companies at hand by its `caid`: staff turn among the clients that they have chosen, everyone else among their own. */
export function companyProposal(caid: string): StateProposal {
  const { selectedInternalClient: chosen } = inject(GlobalStateService).getState();
  if (!chosen) return { clients: [caid] };
  return { selectedInternalClient: { ...chosen, selectedClients: chosen.selectedClients.filter((client) => client.caid === caid) } };
}
