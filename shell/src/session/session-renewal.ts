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
const isChange = ({ method = 'GET' }: DataRequest) =>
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
  if (nativeBridge()) return (await import('../native/login/phone-screen')).fetchPhoneSignIn();
  inject(LocaleService).addTranslationPath(loginTexts);
  const words = inject(TranslationService).translate('login.again.title' satisfies LoginKey);
  const [{ SignInAgain }] = await Promise.all([import('../login/sign-in-again'), words]);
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
  private latest = { at: Date.now(), isSignedIn: true };
  private finding?: Promise<void>;
  /**
   * Set while the user signs in again. Other requests wait, because the new session may belong to
   * another user.
   */
  private renewing?: Promise<void>;
  private isUrgent = false;
  /** The message for users who declined to sign in. Resolves with a function that removes it. */
  private notice?: Promise<() => void>;
  private hearSignIn?: (guid: string) => void;

  readonly aroundRequest: AroundRequest = async (request, send) => {
    const sentAt = Date.now();
    const waits = !request.ignore?.session;
    if (waits && this.renewing) {
      this.isUrgent ||= isChange(request);
      await this.renewing;
    }
    try {
      return await send();
    } catch (failure) {
      if ((failure as DataError).response?.status !== 401) throw failure;
      const mayGoAgain = this.check(sentAt, isChange(request));
      if (!waits) throw failure;
      if (await mayGoAgain) return send();
      throw this.latest.isSignedIn ? failure : notSignedIn(failure as DataError);
    }
  };

  /**
   * Checks the session after a service has rejected a request. Returns whether there is a newer
   * session, so that the request can be repeated.
   */
  async check(sentAt = Date.now(), isPressing = false): Promise<boolean> {
    // Does nothing while the first sign-in form is open. Help also sends requests then, and their
    // rejection must not reload the page.
    if (this.isOver || isSigningIn()) return false;
    if (!this.isAnswered(sentAt)) {
      this.isUrgent ||= isPressing;
      this.finding ??= tracked(() => this.findSession()).finally(() => {
        this.finding = undefined;
        this.isUrgent = false;
      });
      await this.finding;
    }
    return sentAt < this.latest.at && this.latest.isSignedIn;
  }

  /**
   * Returns whether the user doesn't need to be asked again. After they declined, requests that the
   * page sends by itself don't cause another question.
   */
  private isAnswered(sentAt: number) {
    const { at, isSignedIn } = this.latest;
    return sentAt < at || (!isSignedIn && sentAt < at + noticeTime && !hasPressedSince(at));
  }

  private get isOver() {
    return this.logout.isLoggingOut || criticalError.showing;
  }

  handleSignIn(guid = ''): void {
    if (this.hearSignIn) this.hearSignIn(guid);
    else void this.renew(() => this.take(guid));
  }

  /**
   * Finds out whether the session has ended. The service may only have lost its own one, so this
   * asks the landing service.
   */
  private async findSession() {
    let isElsewhere = false;
    const elsewhere = new Promise<string>((resolve) => {
      this.hearSignIn = (guid) => {
        isElsewhere = true;
        resolve(guid);
      };
    });
    try {
      const session = await fetchSession();
      if (session) return await this.renew(() => this.take(session.guid, Date.now() - session.age));
      if (this.isOver) return;
      // The user's data isn't loaded yet, so the page can simply be reloaded.
      if (!UserInfoHelper.helper) return restartAfterLogout();
      // If the user reloads the page instead of signing in, the normal sign-in form must appear.
      if (!isElsewhere) forgetSignIn();
      await this.renew(() => this.askForSignIn(elsewhere));
    } finally {
      this.hearSignIn = undefined;
    }
  }

  private renew(work: () => Promise<void>): Promise<void> {
    const renewing = tracked(work).finally(() => {
      if (this.renewing === renewing) this.renewing = undefined;
    });
    this.renewing = renewing;
    return renewing;
  }

  private async askForSignIn(elsewhere: Promise<string>) {
    const form = new AbortController();
    const guid = await Promise.race([elsewhere, this.showForm(form.signal)]);
    form.abort();
    if (guid !== undefined) return this.take(guid);
    this.latest = { at: Date.now(), isSignedIn: false };
    if (!this.isOver) this.notice = toast(notSignedInText, noticeTime);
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
    if (signal.aborted || this.isOver) return;
    const { username, guid } = userInfo();
    const onSignedIn = (signedIn = guid) => {
      this.tabs.tell('signedIn', signedIn);
      this.handleSignIn(signedIn);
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
  private async take(guid: string | undefined, began = Date.now()) {
    // Until the user's record is loaded, uses the id from the start of the page.
    const user = UserInfoHelper.helper?.getUserInfo().guid ?? requestingUser().guid;
    if (guid !== undefined && user && guid !== user) return restartForOtherUser();
    if (began <= this.latest.at) return;
    await inject(ClientSessionManager).resume();
    this.latest = { at: began, isSignedIn: true };
    void this.notice?.then((takeAway) => takeAway());
    broadcast('VANDREL_SESSION_RENEWED');
  }
}
