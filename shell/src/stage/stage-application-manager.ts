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

interface LifecycleSet {
  unload: UnloadStep;
  load: ChangeStep;
  changeClient: ChangeStep;
  keepAlive: LifecycleStep<[app?: ApplicationInfo]>;
  tearDown: LifecycleStep<[app?: ApplicationInfo]>;
  deepLink: ChangeStep;
}

/** What a change of state means for the current application. */
type Move = 'load' | 'changeClient' | 'deepLink' | undefined;

const logger = Logger.get('vandrel.app.landing.shared.appLoader.StageApplicationManagerService');

/**
 * Shows one application at a time. Each loader registers steps for its type of application. This
 * service runs the right steps when the global state changes, and when the user leaves the page.
 */
export class StageApplicationManagerService {
  static readonly registeredName = 'StageApplicationManagerService';
  private readonly globalState = inject(GlobalStateService);
  private readonly stage = inject(StageStore);
  private readonly progress = inject(ProgressService);
  private readonly sets = new Map<LaunchType, LifecycleSet>();
  /** The previous state, if its application was already removed during this change. */
  private left?: GlobalState;
  /** The step that this change has run. It is notified when the change ends. */
  private delegated?: ChangeStep;
  private overtake = () => {};
  /** Increases each time the user chooses something else. */
  choice = 0;
  /**
   * True if the user has pressed anything since the change began. The focus then stays where it is,
   * for example in a menu.
   */
  private hasUserGoneOn = false;

  constructor() {
    this.stage.vacate();
    for (const type of ['pointerdown', 'keydown']) {
      document.addEventListener(type, () => (this.hasUserGoneOn = true), {
        capture: true,
        passive: true,
      });
    }
    const keys = ['app', 'clients', 'selectedInternalClient'] as const;
    const begin: StateChangeHandler['execute'] = (change, context) => {
      this.hasUserGoneOn = false;
      return this.fetchCode(change, context);
    };
    this.globalState.registerStateChangeHandler(keys, { execute: begin }, 25);
    this.globalState.registerStateChangeHandler(
      keys,
      {
        execute: (change, context) => this.leave(change, context),
        rollback: () => this.comeBack(),
      },
      30,
    );
    this.globalState.registerStateChangeHandler(
      keys,
      {
        execute: (change, context) => this.enter(change, context),
        rollback: (reason) => this.delegated?.rollback?.(reason),
        success: (results) => {
          if (!this.hasUserGoneOn) document.getElementById('subapp-container')?.focus();
          this.stage.dismissFailure();
          return this.end()?.success?.(results);
        },
        failure: (reason) => this.end()?.failure?.(reason),
      },
      50,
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
    this.sets.set(launchType, { unload, load, changeClient, keepAlive, tearDown, deepLink });
  }

  /**
   * Called when the user has chosen something else. The next change no longer waits for the one
   * that is still loading. An application that is already visible stays until then.
   */
  giveWay(next?: ApplicationInfo): void {
    if (next && next.id === this.stage.openingApp?.id) return;
    this.choice += 1;
    this.overtake();
  }

  /** Returns false while the critical-error screen is shown. Nothing is kept alive then. */
  keepSubAppsAlive(): boolean {
    logger.debug('keepSubAppsAlive');
    if (criticalError.showing) return false;
    const { app } = this.globalState.getState();
    void this.sets.get('QUON')?.keepAlive.execute();
    if (app && app.launchType !== 'QUON' && app.launchType !== 'QUON_MODULE')
      void this.setOf(app)?.keepAlive.execute(app);
    return true;
  }

  /**
   * Closes the application before the page is left. The user isn't asked while something is still
   * being saved.
   */
  async unloadAppBeforeNavigating(): Promise<void> {
    const free = await Promise.race([
      this.progress.whenFree().then(
        () => true,
        () => true,
      ),
      new Promise((resolve) => setTimeout(resolve, 0, false)),
    ]);
    const current = this.globalState.getState();
    if (free && current.app) await this.setOf(current.app)?.unload.execute({ current }, true, true);
  }

  /**
   * Ends the server sessions of the applications while the page is closing. Nothing waits for the
   * responses.
   */
  exitQuickly(): void {
    const { app } = this.globalState.getState();
    const addresses = [this.sets.get('QUON')?.tearDown.execute(app)].flat();
    if (app && app.launchType !== 'QUON') addresses.push(this.setOf(app)?.tearDown.execute(app));
    for (const address of new Set(addresses)) {
      if (
        typeof address !== 'string' ||
        address.includes(LoginConstants.LANDING_SESSION_INVALIDATE)
      )
        continue;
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
  private setOf({ id, launchType }: ApplicationInfo): LifecycleSet | undefined {
    const isOwn = launchType === 'COMPONENT' || launchType === 'PAGE_TEMPLATE';
    const kind = isOwn && findScreen('applications', id)?.kind;
    return this.sets.get(kind ? (kind === 'page' ? 'PAGE_TEMPLATE' : 'COMPONENT') : launchType);
  }

  private moveOf({ current, proposed }: StateChange, context: unknown): Move {
    if (!current.app || this.stage.isVacant || !isSameLaunch(current.app, proposed.app))
      return 'load';
    const company = (state: GlobalState) =>
      [...state.clients, ...(state.selectedInternalClient?.selectedClients ?? [])]
        .map((one) => one.caid)
        .join();
    if (company(current) !== company(proposed)) return 'changeClient';
    return typeof context === 'object' && context !== null ? 'deepLink' : undefined;
  }

  /**
   * Loads the new application's code before the current one is closed. If that fails, the current
   * application stays.
   */
  private async fetchCode(change: StateChange, context: unknown) {
    const { app } = change.proposed;
    if (!app || this.moveOf(change, context) !== 'load' || UserInfoHelper.helper.isUnavailable(app))
      return;
    this.stage.startOpening(app);
    const fetching = () =>
      this.unlessOvertaken(
        findOrFetchScreen('applications', app.id).then((screen) => screen?.load()),
      );
    const isDone = await this.offeringRetry(change, context, fetching);
    if (!isDone) throw new UserCancellationError('The user has chosen something else.');
    this.stage.stopFetching();
  }

  private async leave(change: StateChange, context: unknown) {
    const { current } = change;
    if (!current.app || this.stage.isVacant || this.moveOf(change, context) !== 'load') return;
    await this.setOf(current.app)?.unload.execute(change, false, false);
    this.makeRoom(current);
  }

  private makeRoom(left: GlobalState) {
    this.left = left;
    this.stage.vacate();
  }

  /** Loads the previous application again after the change has failed. */
  private async comeBack() {
    const former = this.left;
    this.left = undefined;
    if (!former) return;
    const change = { current: former, proposed: former };
    await this.offeringRetry(change, undefined, () =>
      this.setOf(former.app!)?.load.execute(change, undefined),
    );
    this.stage.occupy();
  }

  private async enter(change: StateChange, context: unknown) {
    const { app } = change.proposed;
    const move = this.moveOf(change, context);
    if (!app || !move) return;
    if (move === 'load' && UserInfoHelper.helper.isUnavailable(app)) {
      this.stage.startDowntime(app);
      return;
    }
    const steps = this.setOf(app);
    if (move === 'deepLink') return this.deepLink(app, steps, change, context);
    if (!steps)
      throw namedError(
        'LaunchTypeError',
        `Applications of type ${app.launchType} cannot be opened here.`,
        { app: app.id },
      );
    this.delegated = steps[move];
    await this.offeringRetry(change, context, async () => {
      try {
        await this.unlessOvertaken(steps[move].execute(change, context));
      } catch (reason) {
        // The application was already removed to load the other company's data. Only if the user
        // stayed with unsaved changes, it is still there.
        if (move === 'changeClient' && !isQuiet(reason)) this.makeRoom(change.current);
        throw reason;
      }
    });
    this.stage.occupy();
    // At the start, waits until the first view is visible before other code is notified.
    if (!change.current.app) await Promise.race([afterPaint(), delay(100)]);
  }

  private async deepLink(
    app: ApplicationInfo,
    steps: LifecycleSet | undefined,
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

  private async offeringRetry<T>(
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

  private end(): ChangeStep | undefined {
    const step = this.delegated;
    this.delegated = undefined;
    this.left = undefined;
    this.stage.stopOpening();
    return step;
  }
}
