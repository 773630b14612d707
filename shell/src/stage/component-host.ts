import { rethrowAs, UserCancellationError } from '@vandrel/framework/errors';
import type { StateChange } from '@vandrel/framework/global-state';
import { HostedComponent } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import { clientReloadSteps } from './client-reload-steps';
import { type ChangeStep, StageApplicationManagerService } from './stage-application-manager';
import { teardownAddress } from './teardown';

export class ComponentHost {
  private hosted?: HostedComponent;
  private teardownAddress?: string;

  constructor(private readonly host: HTMLElement) {}

  register() {
    const load = (change: StateChange, context: unknown) => this.load(change, context);
    const { unload, changeClient } = clientReloadSteps(() => this.unload(), load);
    const keepAlive = { execute: () => undefined };
    const tearDown = { execute: () => this.teardownAddress };
    const deepLink: ChangeStep = { execute: (change, context) => this.deepLink(change, context) };
    inject(StageApplicationManagerService).registerApplicationLifecycleSteps(
      'COMPONENT',
      unload,
      { execute: load, rollback: () => this.clear() },
      changeClient,
      keepAlive,
      tearDown,
      deepLink,
    );
  }

  private async load(change: StateChange, context: unknown) {
    const { app } = change.proposed;
    this.teardownAddress = (app && teardownAddress(app)) ?? this.teardownAddress;
    this.clear();
    this.hosted = new HostedComponent(this.host, app?.id ?? '');
    await this.hosted.load(change, context);
  }

  private async mayLeave() {
    await this.hosted?.mayLeave().catch(rethrowAs(UserCancellationError, 'User cancelled unload.'));
  }

  /** Another application may have been opened while the user was asked. */
  private async unload() {
    const { hosted } = this;
    await this.mayLeave();
    await hosted?.unload();
    if (this.hosted === hosted) this.hosted = undefined;
  }

  /** Removes the application without asking or waiting. */
  clear() {
    void this.hosted?.unload();
    this.hosted = undefined;
    this.host.replaceChildren();
  }

  private async deepLink(change: StateChange, context: unknown) {
    await this.mayLeave();
    await this.hosted?.load(change, context);
  }
}
