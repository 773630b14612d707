import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { type MachineState, StateMachine } from '@vandrel/framework/state-machine';
import { Tracker } from '@vandrel/framework/tracking';
import { action } from 'mobx';
import type { SignedInUser } from '../../login/sign-in';
import { PhoneLifecycle } from '../phone-lifecycle';
import { portalUrl } from '../phone-server';
import { abortEarlierLogout } from '../phone-start';
import {
  type BiometricType,
  biometricsAnalyticsName,
  biometricsNameText,
  biometricType,
  type Credentials,
  keychain,
  showDialog,
} from './fingerprint';
import { loginAnalytics } from './login-analytics';
import { type LoginAnswer, LoginFailure, openSession } from './login-library';
import { declineTouchId, loginPreferences } from './login-preferences';
import {
  noCode,
  type PhoneLoginRefusal,
  refusalOf,
  resetRequiredRefusal,
  unknownRefusal,
} from './refusals';
import { checkCredentials } from './risk-check';
import { isSection, SecondFactor, type SecondFactorOutcome } from './second-factor';
import type { PhoneLoginKey } from './texts/en';

const textOf = translator<PhoneLoginKey>();

const logger = Logger.get('vandrel.app.native.login');

type Reason =
  | 'loginRequested'
  | 'touchLoginRequested'
  | 'cancelled'
  | 'needsOTP'
  | 'authOk'
  | 'refused'
  | 'isResetRequired'
  | 'isReset'
  | 'offersTouchId'
  | 'accepted'
  | 'skipped'
  | 'keepsCredentials'
  | 'done';

export interface PhoneLoginOptions {
  /**
   * The user whose session has ended. Then only their own fingerprint is accepted, and optional
   * questions are skipped.
   */
  userToRenew?: { guid: string; username: string };
  /** Called as soon as the session is open. The user may still be asked about the fingerprint. */
  onSession?(user: SignedInUser): void;
  onDone?(user: SignedInUser): void;
}

/**
 * Controls the sign-in on phones. After each error, the form is shown again for the next attempt.
 */
export class PhoneLogin {
  username: string;
  password = '';
  rememberMe: boolean;
  /** The kind of recognition that the phone supports. "NONE" until the phone has answered. */
  biometrics: BiometricType = 'NONE';
  state = '';
  refusal: { kind: PhoneLoginRefusal; code: string } | undefined = undefined;
  secondFactor: SecondFactor | undefined = undefined;
  /** True while the user is asked whether to use the fingerprint from now on. */
  isOffering = false;

  /** True if this attempt uses the fingerprint or face instead of the password. */
  usesBiometrics = false;

  /** The credentials of the current attempt. They are stored nowhere else. */
  private credentials: Credentials | undefined = undefined;
  private user: SignedInUser | undefined = undefined;
  /**
   * True if the user has opened a page in the browser. When they return, they probably want to
   * type.
   */
  private hasLeftForPage = false;
  private reason: Reason = 'done';
  private readonly machine: StateMachine<Reason>;

  constructor(private readonly options: PhoneLoginOptions) {
    const { rememberMe, userId } = loginPreferences.load();
    this.rememberMe = rememberMe;
    this.username = options.userToRenew?.username ?? (rememberMe ? userId : '');
    observed(this);
    this.machine = new StateMachine<Reason>(this.states(), 'displaying');
  }

  /** Starts with a usable form. The phone's answer only adds a button for the fingerprint. */
  connect() {
    void biometricType().then(this.setBiometrics);
    // If the app was in the background before, the callback runs immediately. The user isn't asked
    // for the fingerprint then, because the phone hasn't reported yet whether it supports it.
    const stopListening = inject(PhoneLifecycle).onResume(this.onResume);
    return () => {
      stopListening();
      // Stops the state machine, so that late responses have no effect.
      this.machine.stop();
    };
  }

  private states(): Record<string, MachineState<Reason>> {
    const state = (
      execute: () => unknown,
      nextStates: Partial<Record<Reason, string>>,
    ): MachineState<Reason> => ({
      execute: (machine) => {
        this.enterState(machine.state);
        execute();
      },
      transitions: Object.entries(nextStates).map(([reason, to]) => ({
        when: { [reason]: true },
        to,
      })),
    });
    const refusalTransitions = { refused: 'displaying', isResetRequired: 'resettingUserPrefs' };
    return {
      displaying: state(this.resetAttempt, {
        loginRequested: 'riskCheck',
        touchLoginRequested: 'touchPrompting',
      }),
      touchPrompting: state(this.readKeychain, { accepted: 'riskCheck', cancelled: 'displaying' }),
      riskCheck: state(this.checkCredentials, {
        ...refusalTransitions,
        needsOTP: 'mfa',
        authOk: 'openingSession',
      }),
      mfa: state(() => undefined, {
        ...refusalTransitions,
        cancelled: 'displaying',
        authOk: 'openingSession',
      }),
      openingSession: state(this.openSession, {
        ...refusalTransitions,
        offersTouchId: 'activatingTouchId',
        keepsCredentials: 'updatingKeychain',
        done: 'stop',
      }),
      activatingTouchId: state(this.offerTouchId, {
        accepted: 'updatingKeychain',
        skipped: 'disablingTouchId',
        done: 'stop',
      }),
      updatingKeychain: state(this.updateKeychain, { done: 'stop' }),
      disablingTouchId: state(this.disableTouchId, { done: 'stop' }),
      resettingUserPrefs: state(this.resetPreferences, { isReset: 'displaying' }),
      stop: state(this.stop, {}),
    };
  }

  get isBusy() {
    return this.state !== 'displaying';
  }
  get canLogIn() {
    return this.username !== '' && this.password !== '' && !this.isBusy;
  }
  get offersBiometrics() {
    const { userToRenew } = this.options;
    return this.biometrics !== 'NONE' && (!userToRenew || this.isTouchIdOf(userToRenew.guid));
  }
  /**
   * True if another user has set up the fingerprint on this phone. Only valid during the offer,
   * which the user who has set it up doesn't get.
   */
  get isUsedBySomebodyElse() {
    return loginPreferences.current.touchIdActivated;
  }

  changeFields(changes: Partial<Pick<PhoneLogin, 'username' | 'password' | 'rememberMe'>>) {
    Object.assign(this, changes);
  }

  logIn() {
    if (this.canLogIn) this.leaveState('loginRequested');
  }

  useBiometrics() {
    if (this.isBusy) return;
    loginAnalytics.turnOn(biometricsAnalyticsName(this.biometrics));
    loginPreferences.current.preferTouchId = true;
    if (loginPreferences.current.touchIdActivated) return this.leaveState('touchLoginRequested');
    this.askToType();
  }
  /** Asks the user to type the password once. The phone then stores it. */
  private askToType() {
    const title = textOf('login.phone.setupTitle', biometricsNameText(this.biometrics));
    const onClose = () => loginAnalytics.closeSetup(biometricsAnalyticsName(this.biometrics));
    showDialog(title, textOf('login.phone.setupFirst'), undefined, onClose).catch(() => undefined);
  }

  /** Returns to the form, where another user can sign in. */
  cancelSecondFactor() {
    if (this.state !== 'mfa') return;
    this.secondFactor?.end();
    this.leaveState('cancelled');
  }

  setUpTouchId() {
    this.leaveState('accepted');
  }
  skipTouchId() {
    // The fingerprint of another user stays set up.
    if (this.isUsedBySomebodyElse) return this.leaveState('done');
    const message = textOf('login.phone.changedMindText', biometricsNameText(this.biometrics));
    showDialog(textOf('login.phone.changedMind'), message, textOf('login.phone.gotIt')).catch(
      () => undefined,
    );
    this.leaveState('skipped');
  }

  leaveForPage() {
    this.hasLeftForPage = true;
  }

  private onResume() {
    // Doesn't ask while a sign-in is running: the user may have left the app to look up the code.
    const shouldAsk =
      !this.isBusy &&
      !this.hasLeftForPage &&
      this.offersBiometrics &&
      loginPreferences.current.touchIdActivated;
    this.hasLeftForPage = false;
    if (shouldAsk) setTimeout(this.useBiometrics);
  }

  private setBiometrics(type: BiometricType) {
    this.biometrics = type;
    loginPreferences.current.biometricAvailableOnPhone = type !== 'NONE';
  }

  private isTouchIdOf(guid: string) {
    const { touchIdActivated, touchIdOwner } = loginPreferences.current;
    return touchIdActivated && touchIdOwner === guid;
  }

  private resetAttempt() {
    this.credentials = undefined;
    this.usesBiometrics = false;
    this.secondFactor = undefined;
  }

  private async readKeychain() {
    this.usesBiometrics = true;
    this.credentials = await keychain.read(textOf('login.phone.verifyPrompt'));
    if (this.credentials) return this.leaveState('accepted');
    const isEmpty = await keychain.isEmpty();
    if (isEmpty) this.askToType();
    this.leaveState('cancelled');
  }

  private async checkCredentials() {
    this.refusal = undefined;
    this.credentials ??= { username: this.username.trim(), password: this.password.trim() };
    await checkCredentials(this.credentials).then(this.handleAnswer).catch(this.refuse);
  }
  private handleAnswer(answer: LoginAnswer) {
    if (answer.userHasResetFlag) this.endSecondFactor('resetFirst');
    else if (answer.action === 'SUCCESS') this.endSecondFactor('proven');
    else if (isSection(answer.action)) {
      this.secondFactor = new SecondFactor(
        answer,
        this.credentials!.username,
        this.endSecondFactor,
      );
      this.leaveState('needsOTP');
    } else throw new LoginFailure();
  }
  private endSecondFactor(outcome: SecondFactorOutcome) {
    if (outcome === 'proven') this.leaveState('authOk');
    else if (outcome === 'resetFirst') this.showRefusal(resetRequiredRefusal, '');
    else this.refuse(outcome);
  }

  private refuse(failure: unknown) {
    const isServiceFailure = failure instanceof LoginFailure;
    if (!isServiceFailure) Tracker.errors.log(failure);
    const { code = noCode, transactionId } = isServiceFailure ? failure : new LoginFailure();
    loginAnalytics.refused(code, transactionId);
    this.showRefusal(refusalOf(code), code);
  }
  private showRefusal(kind: PhoneLoginRefusal, code: string) {
    this.password = '';
    if (!kind.keepsUsername) this.username = this.options.userToRenew?.username ?? '';
    const refusal = { kind, code };
    const showInForm = action(() => {
      this.refusal = refusal;
    });
    if (kind.showsNativeDialog) {
      const message = textOf(kind.text, portalUrl().host);
      showDialog(textOf('login.phone.resetFirstTitle'), message).catch(showInForm);
    } else {
      showInForm();
    }
    // After an unknown error, the stored preferences are kept. In all other cases, they may no
    // longer be valid and are reset.
    this.leaveState(kind === unknownRefusal ? 'refused' : 'isResetRequired');
  }

  private async openSession() {
    abortEarlierLogout();
    const { username, password } = this.credentials!;
    await openSession(username, password).then(this.onSessionOpened, this.refuse);
  }
  private onSessionOpened(user: SignedInUser) {
    this.user = user;
    const { rememberMe } = this;
    if (this.usesBiometrics) {
      loginPreferences.change({ touchIdOwner: user.guid });
    } else if (!this.options.userToRenew) {
      const userId = rememberMe ? this.credentials!.username : '';
      loginPreferences.change({ rememberMe, userId });
    }
    this.options.onSession?.(user);
    this.leaveState(this.reasonAfterSession(user));
  }
  private reasonAfterSession({ guid }: SignedInUser): Reason {
    if (this.usesBiometrics || this.biometrics === 'NONE') return 'done';
    // The user may have a new password, so the stored one is updated.
    if (this.isTouchIdOf(guid)) return 'keepsCredentials';
    const canOffer = loginPreferences.current.preferTouchId && !this.options.userToRenew;
    return canOffer ? 'offersTouchId' : 'done';
  }

  private offerTouchId() {
    this.isOffering = true;
  }

  private async updateKeychain() {
    const { guid } = this.user!;
    const previousPreferences = loginPreferences.current;
    // Resets these values first. If the app is closed while saving, another user's fingerprint must
    // not open this account.
    loginPreferences.change({ touchIdActivated: false, touchIdOwner: undefined });
    const isSaved = await keychain.save(this.credentials!);
    if (isSaved) {
      loginPreferences.change({ preferTouchId: true, touchIdActivated: true, touchIdOwner: guid });
    } else {
      logger.error("A problem occurred updating the user's keychain.");
      // If saving failed, the credentials of the previous user are still stored.
      if (previousPreferences.touchIdOwner !== guid) loginPreferences.change(previousPreferences);
      const name = biometricsNameText(this.biometrics);
      showDialog(
        textOf('login.phone.setupTitle', name),
        textOf('login.phone.notSaved', name),
      ).catch(() => undefined);
    }
    this.leaveState('done');
  }

  private disableTouchId() {
    declineTouchId(this.biometrics);
    this.leaveState('done');
  }

  private async resetPreferences() {
    loginPreferences.reset(this.rememberMe);
    await keychain.clear();
    this.leaveState('isReset');
  }

  private stop() {
    this.password = '';
    this.credentials = undefined;
    this.machine.stop();
    this.options.onDone?.(this.user!);
  }

  /** Clears the previous reason, so that an old one can't cause another transition. */
  private leaveState(reason: Reason) {
    this.machine.set({ [this.reason]: false });
    this.reason = reason;
    this.machine.update({ [reason]: true });
  }

  private enterState(state: string) {
    logger.info(`In state ${state}!`);
    this.state = state;
  }
}
