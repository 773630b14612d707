import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '@vandrel/framework/observed';
import { loginAnalytics } from './login-analytics';
import { askLogin, type DeliveryMethod, type LoginAnswer, LoginFailure, type PhoneChoice } from './login-library';
import { noCode, refusalOf } from './refusals';
import type { PhoneLoginKey } from './texts/en';

/** In milliseconds. */
const codeLasts = 5 * 60_000;

type Section = 'VERIFY_SECQ' | 'CHOOSE_DEL' | 'VERIFY_OTP';
export const isSection = (action: string): action is Section => ['VERIFY_SECQ', 'CHOOSE_DEL', 'VERIFY_OTP'].includes(action);

/** How it ends: the user is who they say, has to reset their account first, or is refused. */
export type SecondFactorOutcome = 'proven' | 'resetFirst' | LoginFailure;

/** What the service asks for beside a password: a security question, or a code that it sends. */
export class SecondFactor {
  section: Section;
  /** The answer or the code. */
  entered = '';
  method: DeliveryMethod;
  phone: PhoneChoice = 'PRIMARY';
  remembersDevice = false;
  isBusy = false;
  failure: PhoneLoginKey | undefined = undefined;
  /** Until when the code can be used, in milliseconds since the epoch. */
  expiresAt = 0;
  private readonly answers = latestCallGuard();
  /** A code of which nobody knows whether it has arrived. */
  private unanswered: string | undefined = undefined;

  constructor(
    public loginAnswer: LoginAnswer,
    private readonly username: string,
    private readonly settle: (proof: SecondFactorOutcome) => void,
  ) {
    this.section = isSection(loginAnswer.action) ? loginAnswer.action : 'CHOOSE_DEL';
    this.method = loginAnswer.deliveryMethod ?? 'SMS';
    if (this.section === 'VERIFY_OTP') this.expiresAt = Date.now() + codeLasts;
    observed(this);
  }

  /** As the service gives it, such as its last digits. It never breaks across lines: after a plain hyphen it would. */
  numberOf(phone = this.phone): string {
    const { primaryPhone = '', secondaryPhone = '' } = this.loginAnswer.phones ?? {};
    return `(•••)\u00a0\u2011\u00a0•••\u00a0\u2011\u00a0${phone === 'PRIMARY' ? primaryPhone : secondaryPhone}`;
  }

  enter(text: string) {
    this.entered = text;
  }
  choose(chosen: Partial<Pick<SecondFactor, 'method' | 'phone' | 'remembersDevice'>>) {
    Object.assign(this, chosen);
  }

  answer(): Promise<void> {
    const answer = this.entered.trim();
    const rememberDevice = this.remembersDevice;
    loginAnalytics.verify('Submit Security Question Answer', rememberDevice);
    return this.ask('login.phone.wrongAnswer', () =>
      askLogin({ type: 'createVerifySecQRequest', action: 'VERIFY_SECQ', answer, rememberDevice }),
    );
  }

  sendCode(): Promise<void> {
    loginAnalytics.verify('Choose Delivery Method', false);
    return this.requestCode();
  }

  /** The new code's time begins with the press. */
  async resend(): Promise<void> {
    if (this.isBusy) return;
    loginAnalytics.resend();
    this.expiresAt = Date.now() + codeLasts;
    await this.requestCode();
  }

  async checkCode(): Promise<void> {
    // Messages write it in groups, and so it is pasted.
    const otp = this.entered.replace(/\s/g, '');
    const rememberDevice = this.remembersDevice;
    loginAnalytics.verify('Submit One Time Password Code', rememberDevice);
    await this.ask('login.phone.wrongCode', () =>
      askLogin({ type: 'createVerifyOTPRequest', action: 'VERIFY_OTP', username: this.username, otp, rememberDevice }),
    );
    this.doubt(otp);
  }

  /** A code counts once: refused after a lost answer, it may have been the right one. */
  private doubt(otp: string) {
    if (this.failure === 'login.phone.unreachable') this.unanswered = otp;
    if (this.failure !== 'login.phone.wrongCode' || this.unanswered !== otp) return;
    this.failure = 'login.phone.usedCode';
    this.expiresAt = 0;
  }

  chooseOtherWay() {
    this.show('CHOOSE_DEL');
  }

  /** Whoever goes back to the form hears nothing more of this. */
  end() {
    this.answers.end();
  }

  private async requestCode() {
    this.entered = '';
    const userPhone = { delPhone: this.phone, delMechanism: this.method };
    await this.ask('login.phone.notSent', () => askLogin({ type: 'createRequestOTPRequest', action: 'CHOOSE_DEL', userPhone }));
    // Without a code on its way there is nothing to wait for.
    if (this.failure) this.expiresAt = 0;
  }

  /** One at a time: a second press adds nothing. */
  private async ask(refused: PhoneLoginKey, send: () => Promise<LoginAnswer>) {
    if (this.isBusy) return;
    this.isBusy = true;
    this.failure = undefined;
    const answer = await this.answers.take(send().catch((failure: LoginFailure) => failure));
    if (answer === OVERTAKEN) return;
    this.take(answer, refused);
  }

  private take(answer: LoginAnswer | LoginFailure, refused: PhoneLoginKey) {
    const isProven = !(answer instanceof LoginFailure) && answer.action === 'SUCCESS' && !answer.userHasResetFlag;
    // Until the session is open.
    this.isBusy = isProven;
    if (isProven) return this.settle('proven');
    if (answer instanceof LoginFailure) {
      const { code = noCode } = answer;
      // Too many wrong ones lock the account, say.
      if (refusalOf(code).keepsUsername) this.failure = code === noCode ? 'login.phone.unreachable' : refused;
      else this.settle(answer);
    } else if (answer.action === 'SUCCESS') this.settle('resetFirst');
    // Asked for again, a code was wrong.
    else if (answer.action === 'VERIFY_OTP' && refused !== 'login.phone.wrongCode') {
      if (this.section !== 'VERIFY_OTP') this.expiresAt = Date.now() + codeLasts;
      this.method = answer.deliveryMethod ?? this.method;
      this.show('VERIFY_OTP');
    } else if (answer.action === 'CHOOSE_DEL' && this.section === 'VERIFY_SECQ') {
      // The answer was right, and a code is wanted besides.
      this.loginAnswer = { ...this.loginAnswer, ...answer };
      this.show('CHOOSE_DEL');
    } else this.failure = refused;
  }

  private show(section: Section) {
    this.section = section;
    this.entered = '';
    this.failure = undefined;
    // Each section begins without.
    this.remembersDevice = false;
  }
}
