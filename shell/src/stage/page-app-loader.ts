import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { isQuiet, namedError, TimeoutError, UserCancellationError, withTimeout } from '@vandrel/framework/errors';
import type { StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { SubappManager } from '@vandrel/framework/subapps';
import { createElement } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { StageApplicationManagerService } from './stage-application-manager';

const registrationLimit = 30_000;

/**
 * The place of page-template applications on the stage: draws the view, waits until its controller has registered, and
 * hands every load to the lifecycle that it registered with.
 */
export class PageAppLoader {
  private root?: Root;
  private appId = '';
  private readonly loads = latest();

  constructor(
    private readonly host: HTMLElement,
    private readonly subapps = inject(SubappManager),
  ) {}

  register(manager = inject(StageApplicationManagerService)) {
    const unload = (change: Partial<StateChange>) => this.unload(change);
    const load = (change: StateChange, context: unknown) => this.load(change, context);
    const nothing = { execute: () => undefined };
    manager.registerApplicationLifecycleSteps(
      'PAGE_TEMPLATE',
      { execute: unload },
      { execute: load, rollback: () => this.clear() },
      { execute: (change, context) => unload(change).then(() => load(change, context)) },
      nothing,
      nothing,
      {
        execute: async (change, context) => {
          await this.mayLeave();
          await this.subapps.find(this.appId)?.load(change, context);
        },
      },
    );
  }

  private async load(change: StateChange, context: unknown) {
    this.clear();
    this.appId = change.proposed.app?.id ?? '';
    const screen = findScreen('applications', this.appId);
    if (screen?.kind !== 'page') throw namedError('LazyLoadError', 'No such page-template application.', { component: this.appId });
    const view = await this.loads.take(screen.load());
    if (view === OVERTAKEN) return;
    this.root = createRoot(this.host);
    this.root.render(createElement(view));
    const late = new TimeoutError('The application never registered with the stage.', { component: this.appId });
    const subapp = await this.loads.take(withTimeout(this.subapps.whenRegistered(this.appId), registrationLimit, late));
    if (subapp !== OVERTAKEN) await subapp.load(change, context);
  }

  private async mayLeave() {
    try {
      if ((await this.subapps.find(this.appId)?.navigateCheck?.()) !== false) return;
    } catch (reason) {
      if (isQuiet(reason)) throw reason;
      throw new UserCancellationError('User cancelled unload.', { cause: reason });
    }
    throw new UserCancellationError('User cancelled unload.');
  }

  private async unload(change: Partial<StateChange>) {
    await this.mayLeave();
    await this.subapps.find(this.appId)?.unload?.(change.current!);
    this.clear();
  }

  clear() {
    this.loads.end();
    this.root?.unmount();
    this.root = undefined;
  }
}
