import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { namedError, TimeoutError, UserCancellationError, withTimeout } from '@vandrel/framework/errors';
import type { ApplicationInfo, StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { Lifecycle } from '@vandrel/framework/manifests';
import type { LazyloadDetail } from '@vandrel/quon/lazyload';
import { type LifecycleStep, StageApplicationManagerService } from './stage-application-manager';
import { teardownAddress } from './teardown';

const pollPeriod = 50;
const loadLimit = 30_000;

type Hosted = HTMLElement & Lifecycle;

/**
 * The place of component micro-applications on the stage. It knows none of them: it asks the page with a bubbling
 * `lazyload` event, appends the element that it is given, and drives its `load`, `beforeunload` and `unload`.
 */
export class ComponentHost {
  private teardownAddress?: string;
  private readonly loads = latest();

  constructor(private readonly host: HTMLElement) {}

  register(manager = inject(StageApplicationManagerService)) {
    const unload = () => this.unload();
    const load = (change: StateChange, context: unknown) => this.load(change, context);
    manager.registerApplicationLifecycleSteps(
      'COMPONENT',
      { execute: unload },
      { execute: load, rollback: () => this.clear() },
      { execute: (change, context) => unload().then(() => load(change, context)) },
      { execute: () => undefined },
      { execute: () => this.teardownAddress } satisfies LifecycleStep,
      { execute: (change, context) => this.deepLink(change, context) },
    );
  }

  private get hosted() {
    return this.host.firstElementChild as Hosted | null;
  }

  private async load(change: StateChange, context: unknown) {
    const app: Partial<ApplicationInfo> = change.proposed.app ?? {};
    this.teardownAddress = teardownAddress(app) ?? this.teardownAddress;
    this.host.replaceChildren();
    const element = await this.loads.take(this.ask(app.id ?? ''));
    if (element === OVERTAKEN) return;
    element.classList?.add('quon-container-context');
    this.host.append(element);
    await element.load?.(change, context);
  }

  /** The stage may stand in the page only a moment after the load was asked for. */
  private async ask(component: string): Promise<Hosted> {
    let poll: ReturnType<typeof setInterval> | undefined;
    const asked = new Promise<Hosted>((resolve, reject) => {
      const attempt = () => {
        if (!this.host.isConnected) return;
        clearInterval(poll);
        poll = undefined;
        const detail: LazyloadDetail = { component, resolve: resolve as LazyloadDetail['resolve'], reject };
        const answered = !this.host.dispatchEvent(new CustomEvent('lazyload', { bubbles: true, composed: true, cancelable: true, detail }));
        if (!answered) reject(namedError('LazyLoadError', 'Lazyload event handler not found.', { component }));
      };
      poll = setInterval(attempt, pollPeriod);
      attempt();
    });
    try {
      return await withTimeout(asked, loadLimit, new TimeoutError('Component never attached to DOM.'));
    } finally {
      clearInterval(poll);
    }
  }

  private async mayLeave() {
    try {
      await this.hosted?.beforeunload?.();
    } catch (cause) {
      throw new UserCancellationError('User cancelled unload.', { cause });
    }
  }

  private async unload() {
    await this.mayLeave();
    this.loads.end();
    await this.hosted?.unload?.();
    this.host.replaceChildren();
  }

  /** The stage goes, and whatever is on it: nobody is asked. */
  clear() {
    this.loads.end();
    void this.hosted?.unload?.();
    this.host.replaceChildren();
  }

  private async deepLink(change: StateChange, context: unknown) {
    await this.mayLeave();
    await this.hosted?.load?.(change, context);
  }
}
