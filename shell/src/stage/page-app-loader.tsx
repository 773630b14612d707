import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { namedError, TimeoutError, withTimeout } from '@vandrel/framework/errors';
import { requireConsent } from '@vandrel/framework/forms';
import type { StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import { FailureBoundary, ScreenFailure } from '@vandrel/framework/screens';
import { SubappManager } from '@vandrel/framework/subapps';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { createRoot, type Root } from 'react-dom/client';
import { clientReloadSteps } from './client-reload-steps';
import { type ChangeStep, StageApplicationManagerService } from './stage-application-manager';

const registrationLimit = 30_000;

/**
 * Shows page applications. It renders the view, waits until its controller has registered, and
 * passes each load to the registered functions.
 */
export class PageAppLoader {
  private readonly subapps = inject(SubappManager);
  private root?: Root;
  private appId = '';
  private readonly loads = latestCallGuard();

  constructor(private readonly host: HTMLElement) {}

  register() {
    const load = (change: StateChange, context: unknown) => this.load(change, context);
    const { unload, changeClient } = clientReloadSteps((change) => this.unload(change), load);
    const keepAlive = { execute: () => undefined };
    const tearDown = { execute: () => undefined };
    const deepLink: ChangeStep = {
      execute: async (change, context) => {
        await this.mayLeave();
        await this.subapp?.load(change, context);
      },
    };
    inject(StageApplicationManagerService).registerApplicationLifecycleSteps(
      'PAGE_TEMPLATE',
      unload,
      { execute: load, rollback: () => this.clear() },
      changeClient,
      keepAlive,
      tearDown,
      deepLink,
    );
  }

  private get subapp() {
    return this.subapps.find(this.appId);
  }

  private async load(change: StateChange, context: unknown) {
    this.clear();
    this.appId = change.proposed.app?.id ?? '';
    const screen = findScreen('applications', this.appId);
    if (screen?.kind !== 'page') {
      throw namedError(
        'LazyLoadError',
        `No manifest in \`manifests.ts\` offers ${this.appId} as a page.`,
        { component: this.appId },
      );
    }
    const place = placeOf(this.appId);
    const View = await this.loads.take(screen.load());
    if (View === OVERTAKEN) return;
    this.root = createRoot(this.host);
    const failed = new Promise<never>((_, reject) => {
      const onFailure = (error: unknown) => {
        Tracker.errors.log(error);
        reject(error);
      };
      // Loads everything again, because the controller was removed together with the view.
      const retry = () => void tracked(() => this.load(change, context));
      this.root!.render(
        <PlaceContext value={place}>
          <FailureBoundary onFailure={onFailure} fallback={<ScreenFailure onRetry={retry} />}>
            <View />
          </FailureBoundary>
        </PlaceContext>,
      );
    });
    const timeoutError = new TimeoutError(
      `${this.appId} never registered: its view calls \`useSubappRegistration\`, or its controller \`registerSubapp\`.`,
      {
        component: this.appId,
      },
    );
    const registered = withTimeout(
      this.subapps.whenRegistered(this.appId),
      registrationLimit,
      timeoutError,
    );
    const subapp = await this.loads.take(Promise.race([registered, failed]));
    if (subapp !== OVERTAKEN) await subapp.load(change, context);
  }

  private mayLeave() {
    return requireConsent(() => this.subapp?.navigateCheck?.());
  }

  private async unload({ current }: Partial<StateChange>) {
    const { root } = this;
    await this.mayLeave();
    // Another application may have been opened while the user was asked.
    if (this.root !== root) return;
    try {
      await this.subapp?.unload?.(current!);
    } catch (error) {
      // An error must not keep the user in the application.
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
