import './legacy-loader.css';
import { delay } from 'es-toolkit';
import '@vandrel/zarnet/skeletal-loader';
import { mustHaveSucceeded } from '@vandrel/framework/frame-answer';
import type { ApplicationInfo, StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { Tracker } from '@vandrel/framework/tracking';
import { appName } from '../frame/app-name';
import { clientReloadSteps } from '../stage/client-reload-steps';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { teardownAddress } from '../stage/teardown';
import { LegacyLandingService } from './legacy-landing';

const logger = Logger.get('vandrel.app.landing.shared.appLoader.legacyLoader.LegacyLoaderController', { level: 'ALL' });

/** The session's activity watch looks for the frame by this name. */
const legacyFrameName = 'legacyAppIFrame';

/** Legacy pages go on building themselves after they have loaded: so long they stay out of sight. */
const ARTIFICIAL_LEGACY_LOADER_DELAY = 1500;
/** A page that takes longer shows as it comes, so that the user can turn to something else. */
const loadLimit = 30_000;
/** Long enough for the request to leave; whoever signs out is not held up by an answer that doesn't come. */
const teardownLimit = 3000;

const addressOf = ({ baseUrl = '', url = '' }: ApplicationInfo) => `${baseUrl}${url}`;

/** The place of applications of the older portal on the stage: each runs in a frame, with a server session of its own. */
export class LegacyLoader {
  private readonly bridge = inject(LegacyLandingService);
  private app?: ApplicationInfo;

  constructor(private readonly division: HTMLElement) {}

  register() {
    const load = ({ proposed }: StateChange) => this.load(proposed.app!);
    const { unload, changeClient } = clientReloadSteps((_change, waitForTeardowns) => this.unload(waitForTeardowns), load);
    inject(StageApplicationManagerService).registerApplicationLifecycleSteps(
      'LEGACY',
      unload,
      { execute: load, rollback: () => this.unload(false) },
      changeClient,
      { execute: (app: ApplicationInfo) => void fetch(addressOf(app), { method: 'HEAD', credentials: 'include' }).catch(() => undefined) },
      { execute: () => this.app && teardownAddress(this.app) },
      // Legacy pages take no context: the one that is open stays as it is.
      { execute: () => undefined },
    );
  }

  private async load(app: ApplicationInfo) {
    this.app = app;
    const frame = document.createElement('iframe');
    frame.name = legacyFrameName;
    frame.title = appName(app);
    frame.src = addressOf(app);
    const loaded = new Promise<boolean>((resolve) => frame.addEventListener('load', () => resolve(true), { once: true }));
    this.division.classList.remove('unloaded');
    this.division.replaceChildren(document.createElement('zrt-skeletal-loader'), frame);
    document.getElementById('subapp-container')?.classList.add('legacy-app-loaded');
    const hasLoaded = await Promise.race([loaded, delay(loadLimit)]);
    // Firefox doesn't tell the page when a frame has found no connection.
    if (frame.isConnected) await mustHaveSucceeded(frame);
    if (hasLoaded) await delay(ARTIFICIAL_LEGACY_LOADER_DELAY);
    // The user may have gone elsewhere meanwhile.
    if (!frame.isConnected) return;
    this.division.classList.add('loaded');
    this.division.querySelector('zrt-skeletal-loader')?.remove();
  }

  private async unload(waitForTeardown: boolean) {
    logger.info('in directive, unloading current legacy app');
    const { app } = this;
    this.clear();
    const ended = app && this.bridge.tearDown(app.id).catch((error) => Tracker.errors.log(error));
    if (waitForTeardown) await Promise.race([ended, delay(teardownLimit)]);
  }

  /** The frame goes, and with it whatever size its application had given to its place. */
  clear() {
    this.app = undefined;
    this.division.classList.remove('loaded');
    this.division.classList.add('unloaded');
    document.getElementById('subapp-container')?.classList.remove('legacy-app-loaded');
    this.division.replaceChildren();
    for (const property of ['width', 'height', 'overflow']) this.division.style.removeProperty(property);
  }
}
