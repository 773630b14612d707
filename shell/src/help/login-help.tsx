import './login-help.css';
import { useController } from '@vandrel/framework/controller';
import { DataError } from '@vandrel/framework/errors';
import { onEvent, topics } from '@vandrel/framework/eventing';
import { useText } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { htmlregistry, registryRead } from '@vandrel/framework/page';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { delay } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { LoginKey } from '../login/texts/en';
import { announceHelp, showAssistant, signInAssistantPaneId } from './sign-in-assistant';

const logger = Logger.get('vandrel.app.landing.components.qel.login.fab');
/**
 * The longest time to wait for the registry, in milliseconds. The user may have clicked the button
 * by then.
 */
const registryLimit = 10_000;

/** The help button on the sign-in page. It opens the assistant for users who can't sign in. */
class LoginHelpController {
  isOpen = false;
  unreadCount = 0;
  /** The button is hidden until the sign-in page is ready. */
  classes: readonly string[] = ['hide'];
  hasFailed = false;
  private readonly paneId = signInAssistantPaneId();
  private wasOpen = false;

  constructor(
    private readonly place: Element,
    private readonly onSignedIn: () => void,
  ) {
    observed(this);
  }

  connect() {
    if (!isSwitchedOn('LOGIN_ASSISTANT_TOGGLE') && !isSwitchedOn('LOGIN_ASSISTANT_TOGGLE_OVERRIDE'))
      return undefined;
    const ends = [
      onEvent('app.vandrel.landing.login.hide', this.hideLogin),
      onEvent('app.vandrel.landing.login.fab.add.class', this.addCssClass),
      onEvent('app.vandrel.landing.login.fab.remove.class', this.removeCssClass),
      onEvent(topics.VANDREL_HELPCENTER_HIDE, this.resetFab),
      onEvent(topics.LOGIN_BOT_UPDATE_UNREAD, this.updateUnreadIndicator),
    ];
    void this.autoOpenChat();
    return ends;
  }

  async toggle(): Promise<void> {
    if (this.isOpen) await this.closeChatPanel();
    else await this.openChatPanel();
  }

  /** Opens the assistant for users who come from another site with a question. */
  private async autoOpenChat() {
    const hasReferrer = Boolean(new URLSearchParams(location.search).get('referrer'));
    const isLoginHidden = this.place.matches('.hide, .off-screen');
    if (!hasReferrer || isLoginHidden) return;
    await delay(0);
    await this.openChatPanel();
  }

  private async openChatPanel() {
    this.hasFailed = false;
    // Waits for the service registry, which is loaded only after the form is visible.
    await Promise.race([registryRead, delay(registryLimit)]);
    const pane = htmlregistry.fabContexts[this.paneId];
    if (!pane) {
      Tracker.errors.log(
        new DataError(`loginFab.Controller.$onInit(): regEntry not found for id ${this.paneId}`),
      );
      this.showResult(false);
      return;
    }
    // Brings the assistant back to the top if the user had opened other help pages.
    if (this.wasOpen) await announceHelp(topics.VANDREL_HELPCENTER_LOAD, pane);
    logger.info(`Announce: Show Fab Container ${this.paneId}`);
    const isShown = await showAssistant(pane);
    if (isShown) logger.info(`Fab Container ${this.paneId} shown`);
    this.showResult(isShown);
  }

  private async closeChatPanel() {
    logger.info(`Announce: Hide Fab Container ${this.paneId}`);
    const isHidden = await announceHelp(
      topics.VANDREL_HELPCENTER_HIDE,
      htmlregistry.fabContexts[this.paneId],
    );
    if (isHidden) logger.info(`Fab Container ${this.paneId} closed`);
  }

  private showResult(isOpen: boolean) {
    this.isOpen = isOpen;
    this.wasOpen ||= isOpen;
    this.hasFailed = !isOpen;
  }

  /** Closes help after the sign-in. It starts again next to the page. */
  private async hideLogin() {
    const hidden = announceHelp(topics.VANDREL_HELPCENTER_HIDE);
    void announceHelp(topics.VANDREL_HELPCENTER_UNLOAD, { reset: true });
    if (await hidden) this.resetFab();
    this.onSignedIn();
  }

  private resetFab() {
    this.isOpen = false;
  }
  private addCssClass({ className }: { className: string }) {
    Tracker.events.fire('loginFab.Controller.addCssClass', { ga: false, className });
    this.classes = [...this.classes, className];
  }
  private removeCssClass({ className }: { className: string }) {
    Tracker.events.fire('loginFab.Controller.removeCssClass', { ga: false, className });
    this.classes = this.classes.filter((one) => one !== className);
  }
  private updateUnreadIndicator(payload?: { unreadCount?: number }) {
    this.unreadCount = payload?.unreadCount ?? 0;
  }
}

/**
 * Shows the help button on the sign-in page. It is loaded after the form, and ignores earlier
 * events.
 */
export function drawLoginHelp(): void {
  const container = document.getElementById('loginContainer')!;
  const host = container.appendChild(document.createElement('div'));
  const root = createRoot(host);
  const remove = () => {
    root.unmount();
    host.remove();
  };
  flushSync(() => root.render(<LoginHelp place={container} onSignedIn={remove} />));
}

const LoginHelp = observer(function LoginHelp({
  place,
  onSignedIn,
}: {
  place: Element;
  onSignedIn(): void;
}) {
  const text = useText<LoginKey>();
  const help = useController(() => new LoginHelpController(place, onSignedIn));
  const { isOpen, unreadCount, hasFailed, classes } = help;
  return (
    <div
      id="chatFabContainer"
      className={classes.join(' ')}
      data-vndlautoid="app.vandrel.landing.qel.login.fab"
    >
      <p role="status">{hasFailed && text('login.help.failed')}</p>
      <button
        id="chatFab"
        type="button"
        className="fab"
        aria-label={text('login.help')}
        aria-describedby="unreadMsgs"
        aria-expanded={isOpen}
        onClick={() => void help.toggle()}
      >
        {isOpen ? ' X ' : ' ? '}
      </button>
      <span id="unreadMsgBadge" className={unreadCount > 0 ? undefined : 'hide'} aria-hidden="true">
        {unreadCount}
      </span>
      <span id="unreadMsgs" hidden>
        {unreadCount > 0 && text('login.help.unread', unreadCount)}
      </span>
    </div>
  );
});
