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
const isChange = ({ method = 'GET' }: DataRequest) => !['GET', 'HEAD'].includes(method.toUpperCase());

const notSignedInText = 'qel.landing.session.notSignedIn' satisfies Key;

/** In place of what the service has answered: whoever has asked shows it as the service's own words. */
function notSignedIn(failure: DataError): DataError {
  const messages: ServerMessage[] = [{ messageId: 'notSignedIn', messageText: notSignedInText, messageStatus: 'ERROR' }];
  return Object.assign(failure, { response: { ...failure.response, data: { messages } } });
}

/** The form, with its words. */
export async function fetchSignInForm() {
  if (nativeBridge()) return (await import('../native/login/phone-screen')).fetchPhoneSignIn();
  inject(LocaleService).addTranslationPath(loginTexts);
  const words = inject(TranslationService).translate('login.again.title' satisfies LoginKey);
  const [{ SignInAgain }] = await Promise.all([import('../login/sign-in-again'), words]);
  return SignInAgain;
}

/**
 * Keeps the page when its session ends: asks for the sign-in over it, and then repeats what was refused. It looks at answers, not
 * at a clock, so it also notices a session that was ended elsewhere.
 */
export class SessionRenewal {
  static readonly registeredName = 'SessionRenewal';
  private readonly logout = inject(LogoutService);
  private readonly tabs = inject(OtherTabs);
  /** Since when there is this session, or the user has declined to sign in: the answer to whatever was sent before. */
  private latest = { at: Date.now(), isSignedIn: true };
  private finding?: Promise<void>;
  /** Nothing is sent while a new session comes: it may be another user's. */
  private renewing?: Promise<void>;
  private isUrgent = false;
  /** What the user reads who would rather not sign in. */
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

  /** One of our services has refused the user. Gives whether there is a newer session than the one that it was asked in. */
  async check(sentAt = Date.now(), isPressing = false): Promise<boolean> {
    // Before the sign-in help asks, too: what it cannot read without a session is no reason to load the page anew.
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

  /** What a page goes on to ask for by itself, after a sign-in was declined, is no reason to ask for it once more. */
  private isAnswered(sentAt: number) {
    const { at, isSignedIn } = this.latest;
    return sentAt < at || (!isSignedIn && sentAt < at + noticeTime && !hasPressedSince(at));
  }

  private get isOver() {
    return this.logout.isLoggingOut || criticalError.showing;
  }

  /** Somebody has signed in in another tab. */
  handleSignIn(guid = ''): void {
    if (this.hearSignIn) this.hearSignIn(guid);
    else void this.renew(() => this.take(guid));
  }

  /** A service may have lost the session, or only its own: the shell's address decides. */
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
      // Nobody has done anything here yet.
      if (!UserInfoHelper.helper) return restartAfterLogout();
      // Whoever loads the page anew in place of answering finds the sign-in, too.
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

  /** Settles when the form has gone. Whoever signs in is heard of like one in another tab, also when the form was closed meanwhile. */
  private async showForm(signal: AbortSignal): Promise<void> {
    const [SignInAgain] = await Promise.all([fetchSignInForm(), untilNobodyTypes(() => this.isUrgent)]);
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

  /** There is a session. Where it is a new one, the client that the user works for has to be opened in it before anything is saved. */
  private async take(guid: string | undefined, began = Date.now()) {
    // Until their record is there, the page is for whom the start-up reply has named.
    const user = UserInfoHelper.helper?.getUserInfo().guid ?? requestingUser().guid;
    if (guid !== undefined && user && guid !== user) return restartForOtherUser();
    if (began <= this.latest.at) return;
    await inject(ClientSessionManager).resume();
    this.latest = { at: began, isSignedIn: true };
    void this.notice?.then((takeAway) => takeAway());
    broadcast('VANDREL_SESSION_RENEWED');
  }
}
