import { afterPaint } from '@vandrel/framework/after-paint';
import { criticalError } from '@vandrel/framework/critical-error';
import { isQuiet, namedError, PortalError, UserCancellationError } from '@vandrel/framework/errors';
import {
  type ApplicationInfo,
  type GlobalState,
  GlobalStateService,
  type LaunchType,
  type StateChange,
  type StateChangeHandler,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { findOrFetchScreen, findScreen } from '@vandrel/framework/manifests';
import { ProgressService } from '@vandrel/framework/progress';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { delay } from 'es-toolkit';
import { LoginConstants } from '../session/login-constants';
import { isSameLaunch } from '../state/app-definition';
import { StageStore } from './stage-store';
import { postKeepalive } from './teardown';

/**
 * A step in the life of an application. `rollback`, `success` and `failure` are called when the
 * change of state ends.
 */
interface LifecycleStep<A extends unknown[] = any[]> {
  execute(...args: A): unknown;
  rollback?(reason: unknown): unknown;
  success?(results: unknown): unknown;
  failure?(reason: unknown): unknown;
}

export type ChangeStep = LifecycleStep<[change: StateChange, context: unknown]>;
export type UnloadStep = LifecycleStep<
  [change: Partial<StateChange>, waitForTeardowns: boolean, userNavigatingAway: boolean]
>;

interface LifecycleSteps {
  unload: UnloadStep;
  load: ChangeStep;
  changeClient: ChangeStep;
  keepAlive: LifecycleStep<[app?: ApplicationInfo]>;
  tearDown: LifecycleStep<[app?: ApplicationInfo]>;
  deepLink: ChangeStep;
}

/** What a change of state means for the current application. */
type ChangeEffect = 'load' | 'changeClient' | 'deepLink' | undefined;

const logger = Logger.get('vandrel.app.landing.shared.appLoader.StageApplicationManagerService');

/** The order in which the handlers run during a change of the global state. */
const priorities = { fetchCode: 25, unload: 30, open: 50 };

/**
 * Shows one application at a time. Each loader registers steps for its type of application. This
 * service runs the right steps when the global state changes, and when the user leaves the page.
 */
export class StageApplicationManagerService {
  static readonly registeredName = 'StageApplicationManagerService';
  private readonly globalState = inject(GlobalStateService);
  private readonly stage = inject(StageStore);
  private readonly progress = inject(ProgressService);
  private readonly stepsByLaunchType = new Map<LaunchType, LifecycleSteps>();
  /** The previous state, if its application was already removed during this change. */
  private removedState?: GlobalState;
  /** The step that this change has run. It is notified when the change ends. */
  private runningStep?: ChangeStep;
  private overtake = () => {};
  /** Increases each time the user chooses something else. */
  choiceCount = 0;
  /**
   * True if the user has pressed anything since the change began. The focus then stays where it is,
   * for example in a menu.
   */
  private hasUserActed = false;

  constructor() {
    this.stage.vacate();
    for (const type of ['pointerdown', 'keydown']) {
      document.addEventListener(type, () => (this.hasUserActed = true), {
        capture: true,
        passive: true,
      });
    }
    const keys = ['app', 'clients', 'selectedInternalClient'] as const;
    const begin: StateChangeHandler['execute'] = (change, context) => {
      this.hasUserActed = false;
      return this.fetchCode(change, context);
    };
    this.globalState.registerStateChangeHandler(keys, { execute: begin }, priorities.fetchCode);
    this.globalState.registerStateChangeHandler(
      keys,
      {
        execute: (change, context) => this.unloadCurrent(change, context),
        rollback: () => this.restorePrevious(),
      },
      priorities.unload,
    );
    this.globalState.registerStateChangeHandler(
      keys,
      {
        execute: (change, context) => this.openNext(change, context),
        rollback: (reason) => this.runningStep?.rollback?.(reason),
        success: (results) => {
          if (!this.hasUserActed) document.getElementById('subapp-container')?.focus();
          this.stage.dismissFailure();
          return this.endChange()?.success?.(results);
        },
        failure: (reason) => this.endChange()?.failure?.(reason),
      },
      priorities.open,
    );
  }

  registerApplicationLifecycleSteps(
    launchType: LaunchType,
    unload: UnloadStep,
    load: ChangeStep,
    changeClient: ChangeStep,
    keepAlive: LifecycleStep,
    tearDown: LifecycleStep,
    deepLink: ChangeStep,
  ): void {
    this.stepsByLaunchType.set(launchType, {
      unload,
      load,
      changeClient,
      keepAlive,
      tearDown,
      deepLink,
    });
  }

  /**
   * Call this when the user chooses another application or company. The next change no longer waits
   * for the one that is still loading. The visible application stays until then. Does nothing if
   * `next` is already being opened, as after a double click.
   */
  cancelOpening(next?: ApplicationInfo): void {
    if (next && next.id === this.stage.openingApp?.id) return;
    this.choiceCount += 1;
    this.overtake();
  }

  /** Returns false while the critical-error screen is shown. Nothing is kept alive then. */
  keepSubAppsAlive(): boolean {
    logger.debug('keepSubAppsAlive');
    if (criticalError.showing) return false;
    const { app } = this.globalState.getState();
    void this.stepsByLaunchType.get('QUON')?.keepAlive.execute();
    if (app && app.launchType !== 'QUON' && app.launchType !== 'QUON_MODULE')
      void this.stepsOf(app)?.keepAlive.execute(app);
    return true;
  }

  /**
   * Closes the application before the page is left. The user isn't asked while something is still
   * being saved.
   */
  async unloadAppBeforeNavigating(): Promise<void> {
    const whenFree = this.progress.whenFree().then(
      () => true,
      () => true,
    );
    const isFree = await Promise.race([whenFree, delay(0).then(() => false)]);
    const current = this.globalState.getState();
    if (isFree && current.app)
      await this.stepsOf(current.app)?.unload.execute({ current }, true, true);
  }

  /**
   * Ends the server sessions of the applications while the page is closing. Nothing waits for the
   * responses.
   */
  exitQuickly(): void {
    const { app } = this.globalState.getState();
    const addresses = [this.stepsByLaunchType.get('QUON')?.tearDown.execute(app)].flat();
    if (app && app.launchType !== 'QUON') addresses.push(this.stepsOf(app)?.tearDown.execute(app));
    for (const address of new Set(addresses)) {
      if (typeof address !== 'string') continue;
      // Signing out ends this session itself.
      if (address.includes(LoginConstants.LANDING_SESSION_INVALIDATE)) continue;
      postKeepalive(address).catch(() => undefined);
    }
  }

  /**
   * Called when the list of unavailable applications was updated. Opens the application if it is
   * available again.
   */
  async endDowntime(): Promise<void> {
    const app = this.stage.unavailableApp;
    if (!app || UserInfoHelper.helper.isUnavailable(app)) return;
    this.stage.stopDowntime();
    await this.globalState.setState({});
  }

  /**
   * Returns the steps for an application. For our own applications, the manifest decides the type,
   * because the registry may be wrong.
   */
  private stepsOf({ id, launchType }: ApplicationInfo): LifecycleSteps | undefined {
    const isOwn = launchType === 'COMPONENT' || launchType === 'PAGE_TEMPLATE';
    const kind = isOwn ? findScreen('applications', id)?.kind : undefined;
    if (!kind) return this.stepsByLaunchType.get(launchType);
    return this.stepsByLaunchType.get(kind === 'page' ? 'PAGE_TEMPLATE' : 'COMPONENT');
  }

  private effectOf({ current, proposed }: StateChange, context: unknown): ChangeEffect {
    if (!current.app || this.stage.isVacant || !isSameLaunch(current.app, proposed.app))
      return 'load';
    const caidsOf = ({ clients, selectedInternalClient: selection }: GlobalState) =>
      [...clients, ...(selection?.selectedClients ?? [])].map(({ caid }) => caid).join();
    if (caidsOf(current) !== caidsOf(proposed)) return 'changeClient';
    return typeof context === 'object' && context !== null ? 'deepLink' : undefined;
  }

  /**
   * Loads the new application's code before the current one is closed. If that fails, the current
   * application stays.
   */
  private async fetchCode(change: StateChange, context: unknown) {
    const { app } = change.proposed;
    if (!app || this.effectOf(change, context) !== 'load') return;
    if (UserInfoHelper.helper.isUnavailable(app)) return;
    this.stage.startOpening(app);
    const loadCode = async () => {
      const screen = await findOrFetchScreen('applications', app.id);
      await screen?.load();
    };
    const isDone = await this.offerRetryOnFailure(change, context, () =>
      this.unlessOvertaken(loadCode()),
    );
    if (!isDone) throw new UserCancellationError('The user has chosen something else.');
    this.stage.stopFetching();
  }

  private async unloadCurrent(change: StateChange, context: unknown) {
    const { current } = change;
    if (!current.app || this.stage.isVacant || this.effectOf(change, context) !== 'load') return;
    await this.stepsOf(current.app)?.unload.execute(change, false, false);
    this.markAsRemoved(current);
  }

  private markAsRemoved(state: GlobalState) {
    this.removedState = state;
    this.stage.vacate();
  }

  /** Loads the previous application again after the change has failed. */
  private async restorePrevious() {
    const previousState = this.removedState;
    this.removedState = undefined;
    if (!previousState) return;
    const change = { current: previousState, proposed: previousState };
    const load = () => this.stepsOf(previousState.app!)?.load.execute(change, undefined);
    await this.offerRetryOnFailure(change, undefined, load);
    this.stage.occupy();
  }

  private async openNext(change: StateChange, context: unknown) {
    const { app } = change.proposed;
    const effect = this.effectOf(change, context);
    if (!app || !effect) return;
    if (effect === 'load' && UserInfoHelper.helper.isUnavailable(app)) {
      this.stage.startDowntime(app);
      return;
    }
    const steps = this.stepsOf(app);
    if (effect === 'deepLink') return this.deepLink(app, steps, change, context);
    if (!steps)
      throw namedError(
        'LaunchTypeError',
        `Applications of type ${app.launchType} cannot be opened here.`,
        { app: app.id },
      );
    this.runningStep = steps[effect];
    await this.offerRetryOnFailure(change, context, async () => {
      try {
        await this.unlessOvertaken(steps[effect].execute(change, context));
      } catch (reason) {
        // The application was already removed to load the other company's data. Only if the user
        // stayed with unsaved changes, it is still there.
        if (effect === 'changeClient' && !isQuiet(reason)) this.markAsRemoved(change.current);
        throw reason;
      }
    });
    this.stage.occupy();
    // At the start, waits until the first view is visible before other code is notified.
    if (!change.current.app) await Promise.race([afterPaint(), delay(100)]);
  }

  private async deepLink(
    app: ApplicationInfo,
    steps: LifecycleSteps | undefined,
    change: StateChange,
    context: unknown,
  ) {
    const mark = `Deep Link App [${app.id}]`;
    const meta = { category: 'Global Frame', tags: ['gss', 'deepLink', app.id] };
    Tracker.marks.start(mark, meta);
    try {
      await steps?.deepLink.execute(change, context);
    } catch (reason) {
      // The user may choose to stay with unsaved changes. Any other error is only logged.
      if (isQuiet(reason)) throw reason;
      const message =
        reason instanceof Error ? 'Failed to deeplink stage application' : String(reason);
      Tracker.errors.log(
        namedError('SubapplicationDeeplinkError', message, {
          cause: reason,
          launchType: app.launchType,
          tags: ['gss', 'deepLink'],
        }),
      );
    } finally {
      Tracker.marks.stop(mark, meta);
    }
  }

  /**
   * Returns false if the user chose something else in the meantime. A later error is then ignored.
   */
  private async unlessOvertaken(work: unknown): Promise<boolean> {
    const overtaken = new Promise<boolean>((resolve) => {
      this.overtake = () => resolve(false);
    });
    return Promise.race([Promise.resolve(work).then(() => true), overtaken]);
  }

  /** Runs the work. If it fails, the page shows an error with a retry button. */
  private async offerRetryOnFailure<T>(
    change: StateChange,
    context: unknown,
    work: () => T,
  ): Promise<Awaited<T>> {
    try {
      return await work();
    } catch (reason) {
      if (isQuiet(reason)) throw reason;
      Tracker.errors.log(reason);
      this.stage.setFailure(change, context, reason);
      // Marks the error as quiet, because the page already shows it with a retry button.
      throw new PortalError(`${change.proposed.app?.name} could not be opened.`, {
        cause: reason,
        severity: 'NONE',
      });
    }
  }

  private endChange(): ChangeStep | undefined {
    const step = this.runningStep;
    this.runningStep = undefined;
    this.removedState = undefined;
    this.stage.stopOpening();
    return step;
  }
}
