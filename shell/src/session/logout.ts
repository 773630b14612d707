import { AuthService } from '@vandrel/framework/auth';
import { namedError } from '@vandrel/framework/errors';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { PluginManager } from '@vandrel/framework/plugins';
import { Tracker } from '@vandrel/framework/tracking';
import { queryClient } from '@vandrel/quon/query-client';
import { forgetSignIn } from '../login/web-login';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { LoginConstants } from './login-constants';

const logger = Logger.get('vandrel.app.landing.LogoutService');

const post = (address: string, headers?: Record<string, string>) =>
  fetch(address, { method: 'POST', credentials: 'include', keepalive: true, headers }).catch((error) => Tracker.errors.log(error));

/** Ends the session: on the phone, in the applications, at the identity provider, on the server and in this page. */
export class LogoutService {
  static readonly registeredName = 'LogoutService';
  private gracefulExit = false;
  private running?: Promise<void>;

  constructor(
    private readonly plugins = inject(PluginManager),
    private readonly eventing = inject(EventingService),
    private readonly stage = inject(StageApplicationManagerService),
    private readonly auth = inject(AuthService),
  ) {}

  /** Marks that the shell itself is leaving the page, so that hiding it tears nothing down. */
  setGracefulExit(graceful: boolean) {
    this.gracefulExit = graceful;
  }
  isGracefulExit() {
    return this.gracefulExit;
  }

  /** Settles when the user is signed out. A second call joins the first. */
  proceedWithLogout(redirect = true): Promise<void> {
    this.running ??= this.logout(redirect).finally(() => {
      this.running = undefined;
    });
    return this.running;
  }

  private async logout(redirect: boolean) {
    // Somebody with unsaved work may still want to stay.
    await this.stage.unloadAppBeforeNavigating();
    this.plugins.firePluginEvent('orientation.unlock', {}, true).catch(() => logger.info('Issue with orientation unlock on logout.'));
    void this.plugins.firePluginEvent('nativePluginOnLogout');
    await new Promise((resolve) => setTimeout(resolve));
    this.plugins.firePluginEvent('splashscreen.show', undefined, true).catch(() => undefined);
    await this.signOut(redirect);
  }

  private async signOut(redirect: boolean) {
    this.setGracefulExit(true);
    await this.eventing.announce('LogoutService', 'VANDREL_GLOBAL_LOGOUT_REQUESTED').catch((error) => Tracker.errors.log(error));
    await this.oidcLogout();
    await post(`/${LoginConstants.LANDING_SESSION_INVALIDATE}`);
    forgetSignIn();
    queryClient.clear();
    sessionStorage.clear();
    if (redirect) location.replace(LoginConstants.LOGOUT_URI);
  }

  private async oidcLogout() {
    const token = await this.auth.getUserAccessToken().catch((cause) => {
      Tracker.errors.log(namedError('getUserAccessTokenError', 'getUserAccess call to retrieve JWT failed.', { cause }));
      return undefined;
    });
    await post(LoginConstants.OIDC_LOGOUT_URI, token ? { Authorization: `Bearer ${token}` } : undefined);
  }
}
