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

const logger = Logger.get(
  'vandrel.app.landing.shared.appLoader.legacyLoader.LegacyLoaderController',
  { level: 'ALL' },
);

/** The name of the iframe. The code that watches for user activity looks for it. */
const legacyFrameName = 'legacyAppIFrame';

/**
 * How long a loaded page stays hidden, in milliseconds. Pages of the older portal continue to build
 * their content after the `load` event.
 */
const ARTIFICIAL_LEGACY_LOADER_DELAY = 1500;
/**
 * After this time, a slow page is shown as it is, so that the user can continue. In milliseconds.
 */
const loadLimit = 30_000;
/**
 * How long signing out waits for the request that ends the session, in milliseconds. It is enough
 * time to send it, even if no response comes.
 */
const teardownLimit = 3000;

const addressOf = ({ baseUrl = '', url = '' }: ApplicationInfo) => `${baseUrl}${url}`;

/**
 * Shows applications of the older portal. Each runs in an iframe and has its own server session.
 */
export class LegacyLoader {
  private readonly bridge = inject(LegacyLandingService);
  private app?: ApplicationInfo;

  constructor(private readonly container: HTMLElement) {}

  register() {
    const load = ({ proposed }: StateChange) => this.load(proposed.app!);
    const { unload, changeClient } = clientReloadSteps(
      (_change, waitForTeardowns) => this.unload(waitForTeardowns),
      load,
    );
    const keepAlive = {
      execute(app: ApplicationInfo) {
        fetch(addressOf(app), { method: 'HEAD', credentials: 'include' }).catch(() => undefined);
      },
    };
    const tearDown = { execute: () => this.app && teardownAddress(this.app) };
    // These applications don't support a context, so an open one isn't changed.
    const deepLink = { execute: () => undefined };
    inject(StageApplicationManagerService).registerApplicationLifecycleSteps(
      'LEGACY',
      unload,
      { execute: load, rollback: () => this.unload(false) },
      changeClient,
      keepAlive,
      tearDown,
      deepLink,
    );
  }

  private async load(app: ApplicationInfo) {
    this.app = app;
    const frame = document.createElement('iframe');
    frame.name = legacyFrameName;
    frame.title = appName(app);
    frame.src = addressOf(app);
    const frameLoaded = new Promise<boolean>((resolve) =>
      frame.addEventListener('load', () => resolve(true), { once: true }),
    );
    this.container.classList.remove('unloaded');
    this.container.replaceChildren(document.createElement('zrt-skeletal-loader'), frame);
    document.getElementById('subapp-container')?.classList.add('legacy-app-loaded');
    const hasLoaded = await Promise.race([frameLoaded, delay(loadLimit)]);
    // Firefox fires no error event if an iframe can't be loaded.
    if (frame.isConnected) await mustHaveSucceeded(frame);
    if (hasLoaded) await delay(ARTIFICIAL_LEGACY_LOADER_DELAY);
    // The user may have opened another application in the meantime.
    if (!frame.isConnected) return;
    this.container.classList.add('loaded');
    this.container.querySelector('zrt-skeletal-loader')?.remove();
  }

  private async unload(waitForTeardown: boolean) {
    logger.info('in directive, unloading current legacy app');
    const { app } = this;
    this.clear();
    const sessionEnd =
      app && this.bridge.tearDown(app.id).catch((error) => Tracker.errors.log(error));
    if (waitForTeardown) await Promise.race([sessionEnd, delay(teardownLimit)]);
  }

  /** Removes the iframe, and the size that its application had set for the container. */
  clear() {
    this.app = undefined;
    this.container.classList.remove('loaded');
    this.container.classList.add('unloaded');
    document.getElementById('subapp-container')?.classList.remove('legacy-app-loaded');
    this.container.replaceChildren();
    for (const property of ['width', 'height', 'overflow'])
      this.container.style.removeProperty(property);
  }
}
