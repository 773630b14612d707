import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { PluginManager } from '@vandrel/framework/plugins';
import { delay } from 'es-toolkit';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PhoneLifecycle } from '../phone-lifecycle';
import { loginPreferences } from './login-preferences';
import { PhoneLogin, type PhoneLoginOptions } from './phone-login';
import { phoneLoginTexts } from './texts/texts';

/** The responses of the service by action. A number is an error code. */
let answers: Record<string, object | number | string>;
const requests: Record<string, any>[] = [];
/** The content of the phone's keychain. */
let storedCredentials: string | undefined;
let hasFinger: boolean;
let dialogs: string[];
let prompts: number;
const ends: (() => void)[] = [];

const proven = { action: 'SUCCESS' };
const code = { action: 'CHOOSE_DEL', phones: { primaryPhone: '0142' } };

beforeEach(async () => {
  await inject(LocaleService).ready([phoneLoginTexts]);
  localStorage.clear();
  requests.length = 0;
  answers = {
    INIT_AUTH0: { action: 'RISK_EVAL_AUTH0' },
    RISK_EVAL_AUTH0: {},
    RISK_RESULT_AUTH0: proven,
  };
  storedCredentials = undefined;
  hasFinger = true;
  dialogs = [];
  prompts = 0;
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: string | URLSearchParams }) => {
    const request =
      typeof body === 'string'
        ? JSON.parse(body)
        : { action: 'session', ...Object.fromEntries(body) };
    requests.push(request);
    const answer = answers[request.action] ?? {
      guid: `guid of ${request.user}`,
      username: request.user,
    };
    return typeof answer === 'number'
      ? Response.json({ errorCode: String(answer) }, { status: 400 })
      : Response.json(answer);
  });
  inject(PluginManager).registerPlugin({
    id: 'phone',
    init: () => undefined,
    events: {
      'touchId.biometricType': (payload) => Object.assign(payload, { type: 'TOUCH' }),
      'touchId.verify'(payload) {
        prompts += 1;
        Object.assign(
          payload,
          hasFinger && storedCredentials
            ? { value: storedCredentials }
            : { cancelled: true, value: 13 },
        );
      },
      'keychain.hasKey': (payload) =>
        Object.assign(payload, { exists: storedCredentials !== undefined }),
      'keychain.save'(payload) {
        if (hasFinger) storedCredentials = payload.value;
        payload.success = hasFinger;
      },
      'keychain.delete'() {
        storedCredentials = undefined;
      },
      'show-native-dialog': ({ title }) => dialogs.push(title),
    },
  });
});
afterEach(() => {
  for (const end of ends.splice(0)) end();
});

async function start(options: Partial<PhoneLoginOptions> = {}) {
  const openedSessions: string[] = [];
  const onDone = vi.fn();
  const login = new PhoneLogin({
    onSession: ({ username }) => openedSessions.push(username),
    onDone,
    ...options,
  });
  ends.push(login.connect());
  await expect.poll(() => login.biometrics).toBe('TOUCH');
  const typeIn = (username: string, password = 'secret') => {
    login.changeFields({ username, password });
    login.logIn();
  };
  const reach = (state: string) => expect.poll(() => login.state).toBe(state);
  return { login, openedSessions, onDone, typeIn, reach };
}

/** Signs in by typing, and accepts to use the fingerprint from now on. */
async function signInAndSetUpTouchId(username: string) {
  const { login, typeIn, reach } = await start();
  typeIn(username);
  await reach('activatingTouchId');
  login.setUpTouchId();
  await reach('stop');
}

/** Signs in by typing, and declines to use the fingerprint. */
async function signInAndSkipTouchId(username: string) {
  const { login, typeIn, reach } = await start();
  typeIn(username);
  await reach('activatingTouchId');
  login.skipTouchId();
  await reach('stop');
}

test.each([
  { refusalCode: 1301, textKey: 'login.phone.resetInProgress', username: '', isReset: true },
  { refusalCode: 2011, textKey: 'login.phone.badUserPass', username: 'nora', isReset: true },
  { refusalCode: 2002, textKey: 'login.phone.locked', username: '', isReset: true },
  { refusalCode: 2003, textKey: 'login.phone.passwordReset', username: '', isReset: true },
  { refusalCode: 2007, textKey: undefined, username: '', isReset: true },
  { refusalCode: 2014, textKey: 'login.phone.selfHealing', username: '', isReset: true },
  { refusalCode: 4004, textKey: 'login.phone.reissued', username: '', isReset: true },
  { refusalCode: 1234, textKey: 'login.phone.trouble', username: 'nora', isReset: false },
])(
  'After refusal $refusalCode, the sign-in form shows $textKey, and the next attempt sends the new entries',
  async ({ refusalCode, textKey, username, isReset }) => {
    await signInAndSetUpTouchId('nora');
    const { login, openedSessions, typeIn, reach } = await start();
    answers['INIT_AUTH0'] = refusalCode;
    typeIn(' nora ');
    await expect.poll(() => login.isBusy).toBe(false);
    expect(login.refusal?.kind.text).toEqual(textKey);
    expect(login.username.trim()).toEqual(username);
    expect(login.password).toBe('');
    expect(dialogs).toEqual(textKey ? [] : ['Reset your account']);
    expect(storedCredentials === undefined).toBe(isReset);

    answers['INIT_AUTH0'] = { action: 'RISK_EVAL_AUTH0' };
    typeIn(' luca ', 'other');
    await reach('activatingTouchId');
    expect(openedSessions).toEqual(['luca']);
    expect(requests.filter(({ action }) => action === 'INIT_AUTH0').at(-1)).toMatchObject({
      username: 'luca',
      password: 'other',
    });
  },
);

test.each([
  [{ errorCode: { errorCode: '2002' } }],
  [{ errorResponse: { errorCode: 2002 } }],
  ['2002'],
])(
  'A locked account is recognized in every form of the service’s response: %j',
  async (refused) => {
    const { login, typeIn } = await start();
    answers['INIT_AUTH0'] = refused;
    typeIn('nora');
    await expect.poll(() => login.refusal?.kind.text).toBe('login.phone.locked');
  },
);

test('Biometrics sign in only the user who set them up, even if another user signs in by password', async () => {
  await signInAndSetUpTouchId('nora');
  const hers = storedCredentials;
  expect(hers).toMatch(/^nora\0secret$/);
  await signInAndSkipTouchId('marisol');
  expect(storedCredentials).toBe(hers);
  const { login, openedSessions, onDone } = await start();
  login.useBiometrics();
  await expect.poll(() => onDone).toHaveBeenCalledOnce();
  expect(openedSessions).toEqual(['nora']);

  // The new password replaces the stored one without a question.
  const second = await start();
  second.typeIn('nora', 'changed');
  await second.reach('stop');
  expect(storedCredentials).toBe('nora\0changed');

  await signInAndSetUpTouchId('marisol');
  expect(storedCredentials).toBe('marisol\0secret');
  expect(loginPreferences.load().touchIdOwner).toBe('guid of marisol');
});

test.each([
  [null, ''],
  [4711, '4711'],
])('A username stored as %j appears in the sign-in form as “%s”', async (userId, shown) => {
  localStorage.setItem('vndl.loginPrefs', JSON.stringify({ userId, rememberMe: true }));
  const { login, reach } = await start();
  login.changeFields({ password: 'secret' });
  expect(login.username).toEqual(shown);
  expect(login.canLogIn).toEqual(shown !== '');
  login.logIn();
  if (shown) await reach('activatingTouchId');
});

test.each([
  ['dropped', undefined],
  ['kept in another form', 'nora|secret'],
])(
  'A user whose credentials the phone has %s types them once, and they are stored again',
  async (_how, kept) => {
    await signInAndSetUpTouchId('nora');
    storedCredentials = kept;
    const { login, typeIn, reach } = await start();
    login.useBiometrics();
    await expect.poll(() => dialogs).toEqual(['Touch ID Setup']);
    await reach('displaying');
    typeIn('nora');
    await reach('stop');
    expect(storedCredentials).toBe('nora\0secret');
  },
);

test('After a session ends, only its own user is offered biometrics, and no setup questions appear', async () => {
  await signInAndSetUpTouchId('nora');
  const startAgainFor = (username: string) =>
    start({ userToRenew: { username, guid: `guid of ${username}` } });
  const nora = await startAgainFor('nora');
  expect(nora.login.offersBiometrics).toBe(true);
  const { login, typeIn, reach } = await startAgainFor('marisol');
  expect(login.offersBiometrics).toBe(false);
  typeIn('marisol');
  await reach('stop');
  expect(storedCredentials).toContain('nora');
});

test('Biometrics that can’t be stored aren’t offered, and skipping them stops further questions', async () => {
  hasFinger = false;
  vi.spyOn(console, 'error').mockImplementationOnce(() => undefined);
  await signInAndSetUpTouchId('nora');
  expect(loginPreferences.load().touchIdActivated).toBe(false);
  expect(dialogs).toEqual(['Touch ID Setup']);
  await signInAndSkipTouchId('nora');
  const { login, typeIn, reach } = await start();
  login.useBiometrics();
  expect(login.state).toBe('displaying');
  expect(dialogs.at(-1)).toBe('Touch ID Setup');
  typeIn('nora');
  await reach('activatingTouchId');
  login.skipTouchId();
  const next = await start();
  next.typeIn('nora');
  await next.reach('stop');
});

test('Returning to the app asks for biometrics, but not while a code is entered or a web page is open', async () => {
  await signInAndSetUpTouchId('nora');
  hasFinger = false;
  const { login, typeIn, reach } = await start();
  const comeBack = async () => {
    inject(PhoneLifecycle).setResumed();
    await delay(5);
    return prompts;
  };
  login.leaveForPage();
  expect(await comeBack()).toBe(0);
  expect(await comeBack()).toBe(1);
  answers['RISK_RESULT_AUTH0'] = code;
  typeIn('nora');
  await reach('mfa');
  expect(await comeBack()).toBe(1);
});

test('Canceling the verification code ignores its late response, and a required reset returns to the form', async () => {
  answers['RISK_RESULT_AUTH0'] = code;
  const { login, openedSessions, typeIn, reach } = await start();
  typeIn('nora');
  await reach('mfa');
  const { secondFactor } = login;
  answers['CHOOSE_DEL'] = proven;
  const late = secondFactor!.sendCode();
  login.cancelSecondFactor();
  await late;
  expect(login.state).toBe('displaying');
  expect(openedSessions).toEqual([]);

  answers['CHOOSE_DEL'] = { action: 'SUCCESS', userHasResetFlag: true };
  login.changeFields({ username: 'adaeze', password: 'secret' });
  login.logIn();
  login.logIn();
  await reach('mfa');
  void login.secondFactor!.sendCode();
  await reach('displaying');
  expect(openedSessions).toEqual([]);
  expect(dialogs).toEqual(['Reset your account']);
  expect(login.username).toBe('');
  expect(requests.filter(({ action }) => action === 'INIT_AUTH0')).toHaveLength(2);
});

test('After the security question, a verification code can be sent to the listed phone numbers', async () => {
  answers['RISK_RESULT_AUTH0'] = { action: 'VERIFY_SECQ', securityQuestion: 'Pet?' };
  answers['VERIFY_SECQ'] = code;
  const { login, typeIn, reach } = await start();
  typeIn('nora');
  await reach('mfa');
  const { secondFactor } = login;
  await secondFactor!.answer();
  expect(secondFactor!.section).toBe('CHOOSE_DEL');
  expect(secondFactor!.failure).toBeUndefined();
  expect(secondFactor!.numberOf()).toEqual(expect.stringContaining('0142'));
});
