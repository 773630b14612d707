import type { DataError, DataRequest } from '@vandrel/core/data';
import { criticalError } from '@vandrel/framework/critical-error';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, TranslationService } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { isStaff } from '@vandrel/framework/runtime-config';
import { toast } from '@vandrel/framework/toasts';
import { tracked } from '@vandrel/framework/tracking';
import type { AroundRequest } from '@vandrel/framework/transfer';
import { UserInfoHelper, userInfo } from '@vandrel/framework/user';
import { requestingUser } from '@vandrel/framework/user-questions';
import { ClientSessionManager } from '../client-access/client-session-manager';
import type { LoginKey } from '../login/texts/en';
import { loginTexts } from '../login/texts/texts';
import { forgetSignIn, isSigningIn } from '../login/web-login';
import type { Key } from '../texts/en';
import { fetchSession } from './fetch-session';
import { LogoutService } from './logout';
import { OtherTabs } from './other-tabs';
import { restartAfterLogout, restartForOtherUser } from './restart-page';
import { hasPressedSince, untilNobodyTypes } from './typing';

const noticeTime = 10_000;
const changesData = ({ method = 'GET' }: DataRequest) =>
  !['GET', 'HEAD'].includes(method.toUpperCase());

const notSignedInText = 'qel.landing.session.notSignedIn' satisfies Key;

/**
 * Replaces the response of the service by a message that the user isn't signed in. The view then
 * shows it like a message of the service.
 */
function notSignedIn(failure: DataError): DataError {
  const messages: ServerMessage[] = [
    { messageId: 'notSignedIn', messageText: notSignedInText, messageStatus: 'ERROR' },
  ];
  return Object.assign(failure, { response: { ...failure.response, data: { messages } } });
}

export async function fetchSignInForm() {
  if (nativeBridge()) {
    const { fetchPhoneSignIn } = await import('../native/login/phone-screen');
    return fetchPhoneSignIn();
  }
  inject(LocaleService).addTranslationPath(loginTexts);
  const textsLoaded = inject(TranslationService).translate('login.again.title' satisfies LoginKey);
  const [{ SignInAgain }] = await Promise.all([import('../login/sign-in-again'), textsLoaded]);
  return SignInAgain;
}

/**
 * Keeps the page open when the session ends. It shows the sign-in form above the page, and then
 * repeats the rejected requests. It notices the end of the session by rejected requests instead of
 * a timer, so it also works if the session was ended somewhere else.
 */
export class SessionRenewal {
  static readonly registeredName = 'SessionRenewal';
  private readonly logout = inject(LogoutService);
  private readonly tabs = inject(OtherTabs);
  /**
   * The time when the current session began, or when the user declined to sign in. Requests from
   * before that time need no new check.
   */
  private latestSession = { at: Date.now(), isSignedIn: true };
  private runningCheck?: Promise<void>;
  /**
   * Set while the user signs in again. Other requests wait, because the new session may belong to
   * another user.
   */
  private renewing?: Promise<void>;
  /** True if a change is waiting for the new session. The sign-in form then opens earlier. */
  private isUrgent = false;
  /** The message for users who declined to sign in. Resolves with a function that removes it. */
  private notice?: Promise<() => void>;
  /** Set while the sign-in form may open. Called when the user signs in there or in another tab. */
  private onSignIn?: (guid: string) => void;

  readonly aroundRequest: AroundRequest = async (request, send) => {
    const sentAt = Date.now();
    const needsSession = !request.ignore?.session;
    if (needsSession && this.renewing) {
      this.isUrgent ||= changesData(request);
      await this.renewing;
    }
    try {
      return await send();
    } catch (failure) {
      if ((failure as DataError).response?.status !== 401) throw failure;
      const checking = this.check(sentAt, changesData(request));
      if (!needsSession) throw failure;
      const hasNewSession = await checking;
      if (hasNewSession) return send();
      throw this.latestSession.isSignedIn ? failure : notSignedIn(failure as DataError);
    }
  };

  /**
   * Checks the session after a service has rejected a request. Returns whether there is a newer
   * session, so that the request can be repeated.
   */
  async check(sentAt = Date.now(), isUrgent = false): Promise<boolean> {
    // Does nothing while the first sign-in form is open. Help also sends requests then, and their
    // rejection must not reload the page.
    if (this.isEnding || isSigningIn()) return false;
    if (!this.isAnswered(sentAt)) {
      this.isUrgent ||= isUrgent;
      this.runningCheck ??= tracked(() => this.findSession()).finally(() => {
        this.runningCheck = undefined;
        this.isUrgent = false;
      });
      await this.runningCheck;
    }
    return sentAt < this.latestSession.at && this.latestSession.isSignedIn;
  }

  /**
   * Returns whether the user doesn't need to be asked again. After they declined, requests that the
   * page sends by itself don't cause another question.
   */
  private isAnswered(sentAt: number) {
    const { at, isSignedIn } = this.latestSession;
    if (sentAt < at) return true;
    return !isSignedIn && sentAt < at + noticeTime && !hasPressedSince(at);
  }

  private get isEnding() {
    return this.logout.isLoggingOut || criticalError.showing;
  }

  handleSignIn(guid = ''): void {
    if (this.onSignIn) this.onSignIn(guid);
    else void this.renew(() => this.continueWith(guid));
  }

  /**
   * Finds out whether the session has ended. The service may only have lost its own one, so this
   * asks the landing service.
   */
  private async findSession() {
    let hasSignedIn = false;
    const signedIn = new Promise<string>((resolve) => {
      this.onSignIn = (guid) => {
        hasSignedIn = true;
        resolve(guid);
      };
    });
    try {
      const session = await fetchSession();
      if (session) {
        const beganAt = Date.now() - session.age;
        await this.renew(() => this.continueWith(session.guid, beganAt));
        return;
      }
      if (this.isEnding) return;
      // The user's data isn't loaded yet, so the page can simply be reloaded.
      if (!UserInfoHelper.helper) return restartAfterLogout();
      // If the user reloads the page instead of signing in, the normal sign-in form must appear.
      if (!hasSignedIn) forgetSignIn();
      await this.renew(() => this.askForSignIn(signedIn));
    } finally {
      this.onSignIn = undefined;
    }
  }

  /** Runs the work, while other requests wait. */
  private renew(work: () => Promise<void>): Promise<void> {
    const renewing = tracked(work).finally(() => {
      if (this.renewing === renewing) this.renewing = undefined;
    });
    this.renewing = renewing;
    return renewing;
  }

  private async askForSignIn(signedIn: Promise<string>) {
    const form = new AbortController();
    const guid = await Promise.race([signedIn, this.showForm(form.signal)]);
    form.abort();
    if (guid !== undefined) return this.continueWith(guid);
    this.latestSession = { at: Date.now(), isSignedIn: false };
    if (!this.isEnding) this.notice = toast(notSignedInText, noticeTime);
  }

  /**
   * Shows the sign-in form, and resolves when it is closed. A sign-in is handled like one in
   * another tab, even if the form was closed in the meantime.
   */
  private async showForm(signal: AbortSignal): Promise<void> {
    const [SignInAgain] = await Promise.all([
      fetchSignInForm(),
      untilNobodyTypes(() => this.isUrgent),
    ]);
    if (signal.aborted || this.isEnding) return;
    const { username, guid } = userInfo();
    const onSignedIn = (signedInGuid = guid) => {
      this.tabs.send('signedIn', signedInGuid);
      this.handleSignIn(signedInGuid);
    };
    const { close, closePromise } = inject(IVandrelDialogService).open({
      view: SignInAgain,
      data: { username, isStaff: isStaff(), onSignedIn },
      isForPage: true,
      showClose: true,
      closeByEscape: true,
      width: 440,
    });
    signal.addEventListener('abort', () => close());
    await closePromise;
  }

  /**
   * Continues with the session that was found. If it is new, the current client is opened again
   * before anything is saved.
   */
  private async continueWith(guid: string | undefined, beganAt = Date.now()) {
    // Until the user's record is loaded, uses the id from the start of the page.
    const currentGuid = UserInfoHelper.helper?.getUserInfo().guid ?? requestingUser().guid;
    const isOtherUser = guid !== undefined && currentGuid && guid !== currentGuid;
    if (isOtherUser) return restartForOtherUser();
    if (beganAt <= this.latestSession.at) return;
    await inject(ClientSessionManager).resume();
    this.latestSession = { at: beganAt, isSignedIn: true };
    void this.notice?.then((removeNotice) => removeNotice());
    broadcast('VANDREL_SESSION_RENEWED');
  }
}
