import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '@vandrel/framework/observed';
import { loginAnalytics } from './login-analytics';
import {
  askLogin,
  type DeliveryMethod,
  type LoginAnswer,
  LoginFailure,
  type PhoneChoice,
} from './login-library';
import { noCode, refusalOf } from './refusals';
import type { PhoneLoginKey } from './texts/en';

/** How long a code is valid, in milliseconds. */
const codeLifetime = 5 * 60_000;

type Section = 'VERIFY_SECQ' | 'CHOOSE_DEL' | 'VERIFY_OTP';
export const isSection = (action: string): action is Section =>
  ['VERIFY_SECQ', 'CHOOSE_DEL', 'VERIFY_OTP'].includes(action);

/** The result: the user is verified, the account must be reset first, or the sign-in failed. */
export type SecondFactorOutcome = 'proven' | 'resetFirst' | LoginFailure;

/**
 * Controls the two-factor authentication: a security question, or a code that the service sends.
 */
export class SecondFactor {
  section: Section;
  input = '';
  method: DeliveryMethod;
  phone: PhoneChoice = 'PRIMARY';
  remembersDevice = false;
  isBusy = false;
  failure: PhoneLoginKey | undefined = undefined;
  /** The time at which the code expires, in milliseconds since 1970. */
  expiresAt = 0;
  private readonly requests = latestCallGuard();
  /** A code that was sent to the service without getting a response. */
  private unansweredCode: string | undefined = undefined;

  constructor(
    public loginAnswer: LoginAnswer,
    private readonly username: string,
    private readonly settle: (outcome: SecondFactorOutcome) => void,
  ) {
    this.section = isSection(loginAnswer.action) ? loginAnswer.action : 'CHOOSE_DEL';
    this.method = loginAnswer.deliveryMethod ?? 'SMS';
    if (this.section === 'VERIFY_OTP') this.expiresAt = Date.now() + codeLifetime;
    observed(this);
  }

  /**
   * Returns a phone number that shows only its last digits. It uses non-breaking hyphens and
   * spaces, so that it stays on one line.
   */
  numberOf(phone = this.phone): string {
    const { primaryPhone = '', secondaryPhone = '' } = this.loginAnswer.phones ?? {};
    const visibleDigits = phone === 'PRIMARY' ? primaryPhone : secondaryPhone;
    return `(•••)\u00a0\u2011\u00a0•••\u00a0\u2011\u00a0${visibleDigits}`;
  }

  enter(text: string) {
    this.input = text;
  }
  choose(changes: Partial<Pick<SecondFactor, 'method' | 'phone' | 'remembersDevice'>>) {
    Object.assign(this, changes);
  }

  answer(): Promise<void> {
    const answer = this.input.trim();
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

  /** Requests a new code. Its time starts when the user clicks the button. */
  async resend(): Promise<void> {
    if (this.isBusy) return;
    loginAnalytics.resend();
    this.expiresAt = Date.now() + codeLifetime;
    await this.requestCode();
  }

  async checkCode(): Promise<void> {
    // Removes spaces, because text messages show the code in groups, and users copy it like that.
    const otp = this.input.replace(/\s/g, '');
    const rememberDevice = this.remembersDevice;
    loginAnalytics.verify('Submit One Time Password Code', rememberDevice);
    await this.ask('login.phone.wrongCode', () =>
      askLogin({
        type: 'createVerifyOTPRequest',
        action: 'VERIFY_OTP',
        username: this.username,
        otp,
        rememberDevice,
      }),
    );
    this.explainUsedCode(otp);
  }

  /**
   * Shows another message if a code is rejected after its first response was lost. It may have been
   * correct, but a code can be used only once.
   */
  private explainUsedCode(otp: string) {
    if (this.failure === 'login.phone.unreachable') this.unansweredCode = otp;
    if (this.failure !== 'login.phone.wrongCode' || this.unansweredCode !== otp) return;
    this.failure = 'login.phone.usedCode';
    this.expiresAt = 0;
  }

  chooseOtherWay() {
    this.show('CHOOSE_DEL');
  }

  /** Ignores all later responses, because the user went back to the form. */
  end() {
    this.requests.end();
  }

  private async requestCode() {
    this.input = '';
    const userPhone = { delPhone: this.phone, delMechanism: this.method };
    await this.ask('login.phone.notSent', () =>
      askLogin({ type: 'createRequestOTPRequest', action: 'CHOOSE_DEL', userPhone }),
    );
    // Without a code, the countdown stops.
    if (this.failure) this.expiresAt = 0;
  }

  /** Sends a request. Other clicks are ignored while it is running. */
  private async ask(refusedText: PhoneLoginKey, send: () => Promise<LoginAnswer>) {
    if (this.isBusy) return;
    this.isBusy = true;
    this.failure = undefined;
    const answer = await this.requests.take(send().catch((failure: LoginFailure) => failure));
    if (answer === OVERTAKEN) return;
    if (answer instanceof LoginFailure) this.handleFailure(answer, refusedText);
    else this.handleAnswer(answer, refusedText);
  }

  private handleFailure(failure: LoginFailure, refusedText: PhoneLoginKey) {
    this.isBusy = false;
    const { code = noCode } = failure;
    const canTryAgain = refusalOf(code).keepsUsername;
    if (canTryAgain) this.failure = code === noCode ? 'login.phone.unreachable' : refusedText;
    // Other errors end the sign-in, for example when too many wrong codes have locked the account.
    else this.settle(failure);
  }

  private handleAnswer(answer: LoginAnswer, refusedText: PhoneLoginKey) {
    const isProven = answer.action === 'SUCCESS' && !answer.userHasResetFlag;
    // Stays busy until the session is open.
    this.isBusy = isProven;
    if (answer.action === 'SUCCESS') return this.settle(isProven ? 'proven' : 'resetFirst');
    // If the service asks for the code again after one was entered, that code was wrong.
    const isCodeSent = answer.action === 'VERIFY_OTP' && refusedText !== 'login.phone.wrongCode';
    // The answer to the question was correct, but the service also wants a code.
    const needsCode = answer.action === 'CHOOSE_DEL' && this.section === 'VERIFY_SECQ';
    if (isCodeSent) {
      if (this.section !== 'VERIFY_OTP') this.expiresAt = Date.now() + codeLifetime;
      this.method = answer.deliveryMethod ?? this.method;
      this.show('VERIFY_OTP');
    } else if (needsCode) {
      this.loginAnswer = { ...this.loginAnswer, ...answer };
      this.show('CHOOSE_DEL');
    } else {
      this.failure = refusedText;
    }
  }

  private show(section: Section) {
    this.section = section;
    this.input = '';
    this.failure = undefined;
    // The check box starts unchecked in each step.
    this.remembersDevice = false;
  }
}
