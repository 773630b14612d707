import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { namedError, TimeoutError, withTimeout } from '@vandrel/framework/errors';
import { consent } from '@vandrel/framework/forms';
import type { StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { Tracker } from '@vandrel/framework/tracking';
import { createElement } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { reloadForClients } from './reload-for-clients';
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

  register() {
    const load = (change: StateChange, context: unknown) => this.load(change, context);
    const { unload, changeClient } = reloadForClients((change) => this.unload(change), load);
    const nothing = { execute: () => undefined };
    inject(StageApplicationManagerService).registerApplicationLifecycleSteps(
      'PAGE_TEMPLATE',
      unload,
      { execute: load, rollback: () => this.clear() },
      changeClient,
      nothing,
      nothing,
      {
        execute: async (change, context) => {
          await this.mayLeave();
          await this.subapp?.load(change, context);
        },
      },
    );
  }

  private get subapp() {
    return this.subapps.find(this.appId);
  }

  private async load(change: StateChange, context: unknown) {
    this.clear();
    this.appId = change.proposed.app?.id ?? '';
    const screen = findScreen('applications', this.appId);
    if (screen?.kind !== 'page') throw namedError('LazyLoadError', 'No such page-template application.', { component: this.appId });
    const value = placeOf(this.appId);
    const view = await this.loads.take(screen.load());
    if (view === OVERTAKEN) return;
    this.root = createRoot(this.host);
    this.root.render(createElement(PlaceContext, { value }, createElement(view)));
    const late = new TimeoutError('The application never registered with the stage.', { component: this.appId });
    const subapp = await this.loads.take(withTimeout(this.subapps.whenRegistered(this.appId), registrationLimit, late));
    if (subapp !== OVERTAKEN) await subapp.load(change, context);
  }

  private mayLeave() {
    return consent(() => this.subapp?.navigateCheck?.());
  }

  private async unload({ current }: Partial<StateChange>) {
    const { root } = this;
    await this.mayLeave();
    // While it was asked, another one may have come.
    if (this.root !== root) return;
    try {
      await this.subapp?.unload?.(current!);
    } catch (error) {
      // Nobody is kept in an application because it is broken.
      Tracker.errors.log(error);
    }
    this.clear();
  }

  clear() {
    this.loads.end();
    this.root?.unmount();
    this.root = undefined;
  }
}
