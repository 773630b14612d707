import { AuthService } from '@vandrel/framework/auth';
import { namedError, UserCancellationError, withTimeout } from '@vandrel/framework/errors';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { fallbackLanguage, type Language, rememberLanguage } from '@vandrel/framework/language';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { PluginManager } from '@vandrel/framework/plugins';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { delay } from 'es-toolkit';
import { ClientAccessService } from '../client-access/client-access';
import { forgetSignIn } from '../login/web-login';
import { hideSplashScreenNow } from '../native/bridge';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { postKeepalive } from '../stage/teardown';
import type { Key } from '../texts/en';
import { endSession, retryUntilSessionEnds } from './end-session';
import { clearPage, forgetUser } from './forget-user';
import { LoginConstants } from './login-constants';
import { LogoutStatus } from './logout-status';
import { OtherTabs } from './other-tabs';
import { prepareToLeavePage } from './prepare-to-leave-page';

const textOf = translator<Key>();

const logger = Logger.get('vandrel.app.landing.shared.login.LogoutService');

const stepLimit = 5000;

const loggedOutPage = () => LoginConstants[isStaff() ? 'INTERNAL_LOGOUT_URI' : 'LOGOUT_URI'];

/** Leaves the page after its session has ended. */
export function justLogout(): void {
  // Keeps the language for the next sign-in. The default language isn't stored, because it would
  // override the preference of the next user.
  const language = inject(LocaleService).getLocaleId() as Language;
  if (language !== fallbackLanguage) rememberLanguage(language);
  // Closes the window for staff, because their tools open the portal in new windows. If the browser
  // doesn't allow it, and on the support site, the logged-out page is opened.
  const isOnSupportSite = location.origin.includes(LoginConstants.SUPPORT_SITE_MARKER);
  if (isStaff() && !isOnSupportSite) window.close();
  location.replace(loggedOutPage());
}

/**
 * Signs the user out: on the phone, in all applications, on the server, at the identity provider
 * and on this page.
 */
export class LogoutService {
  static readonly registeredName = 'LogoutService';
  private readonly plugins = inject(PluginManager);
  private readonly eventing = inject(EventingService);
  private readonly stage = inject(StageApplicationManagerService);
  private readonly clientAccess = inject(ClientAccessService);
  private readonly auth = inject(AuthService);
  private readonly status = inject(LogoutStatus);
  private readonly tabs = inject(OtherTabs);
  private gracefulExit = false;
  private hasTornDown = false;
  private hasSessionEnded = false;
  /** The first request to end the session. It may still succeed after its time limit. */
  private ending?: Promise<void>;
  private loggingOut?: Promise<void>;
  private token?: string;
  private readonly steps: (() => unknown)[] = [
    () => this.setGracefulExit(true),
    () => clearPage(textOf('qel.landing.signingOut')),
    () =>
      this.eventing.announce('vandrel.app.landing.shared.login', 'VANDREL_GLOBAL_LOGOUT_REQUESTED'),
    // Both need the session. They run at the same time, because the session should end soon.
    async () => {
      const closing = this.clientAccess
        .closeAllClients()
        .catch((error) => Tracker.errors.log(error));
      this.token = await this.userAccessToken();
      await closing;
    },
    async () => {
      this.ending = endSession();
      await this.ending;
      this.hasSessionEnded = true;
    },
    () => this.oidcLogout(),
    forgetSignIn,
    () => {
      this.status.isLoggedOut = true;
    },
    forgetUser,
    () => this.tabs.send('signedOut'),
  ];

  /**
   * Marks that the portal itself leaves the page. The user isn't asked then, and hiding the page
   * doesn't end the server sessions again.
   */
  setGracefulExit(graceful: boolean): void {
    this.gracefulExit = graceful;
  }
  isGracefulExit(): boolean {
    return this.gracefulExit;
  }
  /** True while the user is being signed out. Services may then reject requests. */
  get isLoggingOut(): boolean {
    return this.loggingOut !== undefined;
  }

  /** Signs out when the user asks for it. Rejects if the user stays with unsaved changes. */
  async requestLogout(): Promise<void> {
    window.addEventListener('pagehide', this.finishAtOnce);
    try {
      await this.askForOtherTabs();
      await prepareToLeavePage();
    } catch (reason) {
      window.removeEventListener('pagehide', this.finishAtOnce);
      throw reason;
    }
    await this.proceedWithLogout();
  }

  /**
   * Signs out without a question. Resolves when the user is signed out, which can take until the
   * service is available. A second call returns the same promise.
   */
  proceedWithLogout(redirect = true): Promise<void> {
    this.loggingOut ??= this.logout(redirect);
    this.status.ending = this.loggingOut;
    return this.loggingOut;
  }

  /**
   * Ends the server sessions of the applications. This happens only once, however the user leaves
   * the page.
   */
  tearDown(): void {
    if (this.hasTornDown) return;
    this.hasTornDown = true;
    this.stage.exitQuickly();
  }

  /** Runs all remaining steps at once if the user closes the page while signing out. */
  private readonly finishAtOnce = () => {
    for (const step of this.steps.splice(0)) void tracked(step);
  };

  /** Asks about unsaved changes in other tabs, because signing out would delete them. */
  private async askForOtherTabs() {
    const hasUnsavedWork = await this.tabs.askForUnsavedWork();
    if (!hasUnsavedWork) return;
    // If the user closes this tab instead of answering, the session must stay open for the other
    // tab.
    window.removeEventListener('pagehide', this.finishAtOnce);
    const message = new DirtyPromptMessage('qel.landing.session.unsavedElsewhere');
    const { value } = await inject(INotificationService).displayDirtyMessage({ message });
    if (value !== DirtyPromptMessage.LEAVE)
      throw new UserCancellationError('The user stays with their work in another tab.');
    window.addEventListener('pagehide', this.finishAtOnce);
  }

  private async logout(redirect: boolean) {
    window.addEventListener('pagehide', this.finishAtOnce);
    // Also listens to `beforeunload`, because some browsers drop requests that are sent during
    // `pagehide`.
    window.addEventListener('beforeunload', this.finishAtOnce);
    this.tearDown();
    this.plugins
      .firePluginEvent('orientation.unlock', {}, { quiet: true })
      .catch((error) => logger.info('Issue with orientation unlock on logout.', error));
    this.plugins
      .firePluginEvent('nativePluginOnLogout')
      .catch((error) => Tracker.errors.log(error));
    await delay(0);
    this.plugins
      .firePluginEvent('splashscreen.show', undefined, { quiet: true })
      .catch(() => undefined);
    await this.signOut(redirect);
  }

  private async signOut(redirect: boolean) {
    // Continues with the next step if one fails or takes too long.
    while (this.steps.length > 0) {
      const step = this.steps.shift()!;
      const running = (async () => step())();
      await withTimeout(running, stepLimit).catch((error) => Tracker.errors.log(error));
    }
    if (!this.hasSessionEnded || !redirect) hideSplashScreenNow();
    if (!this.hasSessionEnded) await retryUntilSessionEnds(this.ending);
    if (redirect) location.replace(loggedOutPage());
    else clearPage();
  }

  private userAccessToken() {
    return this.auth.getUserAccessToken().catch((cause) => {
      Tracker.errors.log(
        namedError('getUserAccessTokenError', 'getUserAccess call to retrieve JWT failed.', {
          cause,
        }),
      );
      return undefined;
    });
  }

  /**
   * Signs out at the identity provider. This also works without a token, because the provider may
   * use a cookie.
   */
  private oidcLogout() {
    return postKeepalive(
      LoginConstants.OIDC_LOGOUT_URI,
      this.token ? { headers: { Authorization: `Bearer ${this.token}` } } : {},
    );
  }
}
