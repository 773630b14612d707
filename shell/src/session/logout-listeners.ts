import { criticalError } from '@vandrel/framework/critical-error';
import { onEvent } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { dialogs } from '@vandrel/quon/dialogs';
import { ClientAccessService } from '../client-access/client-access';
import type { Key } from '../texts/en';
import { IdleNotices } from './idle-notices';
import { type IdleEvent, LoginIdleWatchService } from './idle-watch';
import { LogoutService } from './logout';
import { OtherTabs } from './other-tabs';
import { restartAfterLogout, restartPage } from './restart-page';
import { SessionRenewal } from './session-renewal';
import { StaffDay } from './staff-day';

const textOf = translator<Key>();

const logger = Logger.get('vandrel.app.landing.shared.login.LogoutListenersService');

/** Handles leaving the page, long inactivity, and events from other tabs. */
export class LogoutListenersService {
  static readonly registeredName = 'LogoutListenersService';
  private readonly logout = inject(LogoutService);
  private readonly clientAccess = inject(ClientAccessService);
  private readonly tabs = inject(OtherTabs);
  private isPromptMuted = false;
  private ends: (() => void)[] = [];
  private endLogin?: () => void;

  /** Starts after the sign-in. */
  attachHandlers(): void {
    logger.debug('Attach Handlers Fired');
    this.detachHandlers();
    const session = isStaff() ? new StaffDay() : new IdleNotices();
    this.ends = [
      this.attachNavigationHandlers(),
      session.connect(),
      this.tabs.listen('isUnsaved', () => {
        if (inject(FormManager).hasUnsavedWork) this.tabs.send('unsaved');
      }),
      this.tabs.listen('signedOut', restartAfterLogout),
      this.tabs.listen('signedIn', (guid) => inject(SessionRenewal).handleSignIn(guid)),
    ];
  }

  detachHandlers(): void {
    for (const end of this.ends) end();
    this.ends = [];
  }

  /** Turns off the browser's question before leaving the page. */
  setNavigationPromptMuting(muted: boolean): void {
    this.isPromptMuted = muted;
  }

  /**
   * Removes the browser's question for a moment. Browsers also ask for links that don't leave the
   * page, such as downloads.
   */
  temporaryDetachNavigationChangeHandlers(): void {
    window.removeEventListener('beforeunload', this.askToStay);
    setTimeout(() => {
      const isAttached = this.ends.length > 0;
      if (isAttached) window.addEventListener('beforeunload', this.askToStay);
    });
  }

  /** Starts while the sign-in form is shown. */
  attachLoginHandlers(): void {
    this.detachLoginHandlers();
    const watch = inject(LoginIdleWatchService);
    const remove = onEvent<IdleEvent>('VANDREL_IDLE_USER_EVENT', ({ type }) => {
      if (type !== 'loginRefresh') return;
      watch.stopWatch();
      void this.offerFreshLogin();
    });
    watch.startWatch();
    this.endLogin = () => {
      remove();
      watch.stopWatch();
    };
  }

  detachLoginHandlers(): void {
    this.endLogin?.();
    this.endLogin = undefined;
  }

  private attachNavigationHandlers(): () => void {
    logger.debug('Attach Navigation Changed Handlers Fired');
    window.addEventListener('beforeunload', this.askToStay);
    window.addEventListener('pagehide', this.onPageHide);
    window.addEventListener('pageshow', this.onPageShow);
    document.addEventListener('click', this.onClick);
    return () => {
      window.removeEventListener('beforeunload', this.askToStay);
      window.removeEventListener('pagehide', this.onPageHide);
      window.removeEventListener('pageshow', this.onPageShow);
      document.removeEventListener('click', this.onClick);
    };
  }

  private readonly askToStay = (event: BeforeUnloadEvent) => {
    if (this.isPromptMuted || this.logout.isGracefulExit() || criticalError.showing) return;
    event.preventDefault();
    event.returnValue = textOf('qel.landing.login.navigateAwayPrompt');
  };

  /** Links for phone calls and emails don't leave the page, but browsers ask anyway. */
  private readonly onClick = (event: MouseEvent) => {
    const link = event.composedPath().find((target) => target instanceof HTMLAnchorElement);
    if (/^(tel|sms|mailto):$/.test(link?.protocol ?? ''))
      this.temporaryDetachNavigationChangeHandlers();
  };

  private readonly onPageHide = () => {
    // Hides the content, because the browser may keep the page and show it again with the back
    // button.
    document.body.hidden = true;
    if (this.logout.isGracefulExit()) return;
    this.logout.tearDown();
    this.clientAccess.closeAllClients().catch((error) => Tracker.errors.log(error));
  };

  /** Reloads a page that the browser has kept, because its sessions have ended. */
  private readonly onPageShow = ({ persisted }: PageTransitionEvent) => {
    if (persisted) restartPage();
  };

  private async offerFreshLogin() {
    const text = (part: 'title' | 'text' | 'button') => textOf(`qel.landing.login.timeout.${part}`);
    await dialogs
      .launchSystemDialog({
        type: 'timeout',
        title: text('title'),
        body: text('text'),
        primaryButtonText: text('button'),
      })
      .catch(() => undefined);
    location.reload();
  }
}
