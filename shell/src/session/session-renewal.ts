import type { DataError, DataRequest } from '@vandrel/core/data';
import { criticalError } from '@vandrel/framework/critical-error';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, TranslationService } from '@vandrel/framework/locale';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { ToastFactory } from '@vandrel/framework/toasts';
import { tracked } from '@vandrel/framework/tracking';
import type { AroundRequest } from '@vandrel/framework/transfer';
import { UserInfoHelper } from '@vandrel/framework/user';
import { ClientAccessHandlers } from '../client-access/client-access-handlers';
import type { LoginKey } from '../login/texts/en';
import { loginTexts } from '../login/texts/texts';
import { forgetSignIn } from '../login/web-login';
import type { Key } from '../texts/en';
import { askSession } from './ask-session';
import { LogoutService } from './logout';
import { OtherTabs } from './other-tabs';
import { leaveUser, startForAnother } from './start-again';
import { untilNobodyTypes } from './typing';

const noticeTime = 10_000;
const isChange = ({ method = 'GET' }: DataRequest) => !['GET', 'HEAD'].includes(method.toUpperCase());

/**
 * Keeps the page when its session ends: asks for the sign-in over it, and then repeats what was refused. It looks at answers, not
 * at a clock, so it also notices a session that was ended elsewhere.
 */
export class SessionRenewal {
  static readonly registeredName = 'SessionRenewal';
  /** Since when there is this session, or the user has declined to sign in: the answer to whatever was sent before. */
  private latest = { at: Date.now(), isSignedIn: true };
  private finding?: Promise<void>;
  /** Nothing is sent while a new session comes: it may be another user's. */
  private renewing?: Promise<void>;
  private isUrgent = false;
  private hearSignIn?: (guid: string) => void;

  constructor(
    private readonly logout = inject(LogoutService),
    private readonly tabs = inject(OtherTabs),
  ) {}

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
      if (!waits || !(await mayGoAgain)) throw failure;
      return send();
    }
  };

  /** One of our services has refused the user. Gives whether there is a newer session than the one that it was asked in. */
  async check(sentAt = Date.now(), isPressing = false): Promise<boolean> {
    if (this.isOver) return false;
    if (sentAt >= this.latest.at) {
      this.isUrgent ||= isPressing;
      this.finding ??= tracked(() => this.findSession()).finally(() => {
        this.finding = undefined;
        this.isUrgent = false;
      });
      await this.finding;
    }
    return sentAt < this.latest.at && this.latest.isSignedIn;
  }

  private get isOver() {
    return this.logout.isLoggingOut || criticalError.showing;
  }

  /** Somebody has signed in in another tab. */
  hear(guid = ''): void {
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
      const session = await askSession();
      if (session) return await this.renew(() => this.take(session.guid, Date.now() - session.age));
      if (this.isOver) return;
      // Nobody has done anything here yet.
      if (!UserInfoHelper.helper) return leaveUser();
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
    if (!this.isOver) void inject(ToastFactory).showSimpleToast('qel.landing.session.notSignedIn' satisfies Key, undefined, noticeTime);
  }

  /** Gives the guid of whoever has signed in; nothing when the user would rather not. */
  private async showForm(signal: AbortSignal): Promise<string | undefined> {
    inject(LocaleService).addTranslationPath(loginTexts);
    const [{ SignInAgain }] = await Promise.all([
      import('../login/sign-in-again'),
      inject(TranslationService).translate('login.again.title' satisfies LoginKey),
      untilNobodyTypes(() => this.isUrgent),
    ]);
    if (signal.aborted || this.isOver) return undefined;
    const { username, guid } = UserInfoHelper.helper.getUserInfo();
    const { close, closePromise } = inject(IVandrelDialogService).open<{ guid?: string }>({
      view: SignInAgain,
      data: { username, isStaff: inject(RuntimeConfigService).isInternalUser() },
      isForPage: true,
      showClose: true,
      closeByEscape: true,
      width: 440,
    });
    signal.addEventListener('abort', () => close());
    const { value } = await closePromise;
    if (typeof value !== 'object') return undefined;
    const signedIn = value.guid ?? guid;
    this.tabs.tell('signedIn', signedIn);
    return signedIn;
  }

  /** There is a session. Where it is a new one, the client that the user works for has to be opened in it before anything is saved. */
  private async take(guid: string | undefined, began = Date.now()) {
    if (guid !== undefined && guid !== UserInfoHelper.helper?.getUserInfo().guid) return startForAnother();
    if (began <= this.latest.at) return;
    await inject(ClientAccessHandlers).resume();
    this.latest = { at: began, isSignedIn: true };
    broadcast('VANDREL_SESSION_RENEWED');
  }
}
