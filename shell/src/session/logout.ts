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

/** Leaves a page whose session has ended by itself. */
export function justLogout(): void {
  // They come back to a sign-in that they can read. The usual language stays unsaid: it would count before what the next user has chosen.
  const language = inject(LocaleService).getLocaleId() as Language;
  if (language !== fallbackLanguage) rememberLanguage(language);
  // Staff's own tools open the portal in windows, which a page may close; where it may not, and on the support site, it moves on.
  const isOnSupportSite = location.origin.includes(LoginConstants.SUPPORT_SITE_MARKER);
  if (isStaff() && !isOnSupportSite) window.close();
  location.replace(loggedOutPage());
}

/** Ends the session: on the phone, in the applications, on the server, at the identity provider and in this page. */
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
  /** The first try, which may still succeed when nobody waits for it any more. */
  private ending?: Promise<void>;
  private running?: Promise<void>;
  private token?: string;
  /** What is still to be done. */
  private readonly steps: (() => unknown)[] = [
    () => this.setGracefulExit(true),
    () => clearPage(textOf('qel.landing.signingOut')),
    () => this.eventing.announce('vandrel.app.landing.shared.login', 'VANDREL_GLOBAL_LOGOUT_REQUESTED'),
    // Both need the session, which must not go on for long after the user has left.
    async () => {
      const closing = this.clientAccess.closeAllClients().catch((error) => Tracker.errors.log(error));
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
    () => this.tabs.tell('signedOut'),
  ];

  /** Marks that the shell itself is leaving the page: nobody is asked, and hiding it tears nothing down. */
  setGracefulExit(graceful: boolean): void {
    this.gracefulExit = graceful;
  }
  isGracefulExit(): boolean {
    return this.gracefulExit;
  }
  /** From then on a service that refuses us is no surprise. */
  get isLoggingOut(): boolean {
    return this.running !== undefined;
  }

  /** The user's own wish. Rejects when they would rather stay with their unsaved work. */
  async requestLogout(): Promise<void> {
    window.addEventListener('pagehide', this.hurry);
    try {
      await this.askForOtherTabs();
      await prepareToLeavePage();
    } catch (reason) {
      window.removeEventListener('pagehide', this.hurry);
      throw reason;
    }
    await this.proceedWithLogout();
  }

  /** Asks nobody. Settles when the user is signed out, which may take until a service is there again; a second call joins the first. */
  proceedWithLogout(redirect = true): Promise<void> {
    this.running ??= this.logout(redirect);
    this.status.ending = this.running;
    return this.running;
  }

  /** Ends what the hosted applications have open on their servers; once, however the page is left. */
  tearDown(): void {
    if (this.hasTornDown) return;
    this.hasTornDown = true;
    this.stage.exitQuickly();
  }

  /** Whoever closes the page before all is done has signed out all the same: the rest happens at once. */
  private readonly hurry = () => {
    for (const step of this.steps.splice(0)) void tracked(step);
  };

  /** Their work would be gone unasked. */
  private async askForOtherTabs() {
    if (!(await this.tabs.askForUnsavedWork())) return;
    // Whoever closes this page in place of an answer goes back to that work, and has to find it.
    window.removeEventListener('pagehide', this.hurry);
    const message = new DirtyPromptMessage('qel.landing.session.unsavedElsewhere');
    const { value } = await inject(INotificationService).displayDirtyMessage({ message });
    if (value !== DirtyPromptMessage.LEAVE) throw new UserCancellationError('The user stays with their work in another tab.');
    window.addEventListener('pagehide', this.hurry);
  }

  private async logout(redirect: boolean) {
    window.addEventListener('pagehide', this.hurry);
    // Some browsers lose what a page sends only once it goes.
    window.addEventListener('beforeunload', this.hurry);
    this.tearDown();
    this.plugins
      .firePluginEvent('orientation.unlock', {}, true)
      .catch((error) => logger.info('Issue with orientation unlock on logout.', error));
    this.plugins.firePluginEvent('nativePluginOnLogout').catch((error) => Tracker.errors.log(error));
    await delay(0);
    this.plugins.firePluginEvent('splashscreen.show', undefined, true).catch(() => undefined);
    await this.signOut(redirect);
  }

  private async signOut(redirect: boolean) {
    // One that fails or hangs keeps none of the others from running.
    while (this.steps.length > 0) {
      const step = this.steps.shift()!;
      const done = (async () => step())();
      await withTimeout(done, stepLimit).catch((error) => Tracker.errors.log(error));
    }
    if (!this.hasSessionEnded || !redirect) hideSplashScreenNow();
    if (!this.hasSessionEnded) await retryUntilSessionEnds(this.ending);
    if (redirect) location.replace(loggedOutPage());
    else clearPage();
  }

  private userAccessToken() {
    return this.auth.getUserAccessToken().catch((cause) => {
      Tracker.errors.log(namedError('getUserAccessTokenError', 'getUserAccess call to retrieve JWT failed.', { cause }));
      return undefined;
    });
  }

  /** Also without a token: the provider may know the user by a cookie. */
  private oidcLogout() {
    return postKeepalive(LoginConstants.OIDC_LOGOUT_URI, this.token ? { headers: { Authorization: `Bearer ${this.token}` } } : {});
  }
}
