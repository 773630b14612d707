import { expect, test } from 'vitest';
import { sandboxWithCookies } from '../sandbox-with-cookies-for-tests';

/** Simulates a phone that sends the same requests to the sign-in service as the app's page. */
async function phone() {
  const { sandbox, ask } = sandboxWithCookies();
  await ask('/landing_remote/json');
  const login = async (request: object) => (await ask('/loginLite-rem/login', request)).json();
  const name = (username: string, password = 'sandbox') =>
    login({ action: 'INIT_AUTH0', username, password });
  /**
   * Opens the page that checks the phone, and sends its result. The result may be on a second page.
   */
  const judged = async () => {
    const { riskCheckUrl } = await login({ action: 'RISK_EVAL_AUTH0' });
    const pages = await Promise.all(
      ['', '?done'].map(async (query) =>
        (await ask(`/loginLite-rem/v1${riskCheckUrl}${query}`)).text(),
      ),
    );
    return login({
      action: 'RISK_RESULT_AUTH0',
      tokenId: pages[1]!.match(/message = "(.+?)"/)?.[1],
    });
  };
  const sendCode = async (delPhone = 'PRIMARY') => {
    await login({ action: 'CHOOSE_DEL', userPhone: { delPhone, delMechanism: 'SMS' } });
    const { to, text } = sandbox.world.outbox.at(-1)!;
    return { to, otp: text!.match(/\d{6}/)![0] };
  };
  const enter = async (user: string, passwd = 'sandbox') => {
    const form = new URLSearchParams({ user, passwd, target: '/loginLite-rem/postLogin.do' });
    return (await ask('/smlogin/login.fcc', form, { 'x-xsrf-token': '' })).status;
  };
  return { sandbox, ask, login, name, judged, sendCode, enter };
}

test('A session opens only once, after the user has passed every check', async () => {
  const { ask, name, judged, enter } = await phone();
  expect(await enter('employee')).toBe(401);
  await name('employee');
  expect(await enter('employee')).toBe(401);
  expect(await judged()).toEqual({ action: 'SUCCESS' });
  expect(await enter('admin')).toBe(401);
  expect(await enter('employee', 'guess')).toBe(401);
  expect(await enter('employee')).toBe(200);
  expect(await enter('employee')).toBe(401);
  expect((await ask('/landing_remote/session')).status).toBe(200);
});

test('A passcode expires after five minutes, and a remembered phone doesn’t need one', async () => {
  const { sandbox, login, name, judged, sendCode, enter } = await phone();
  const verify = (otp: string) => login({ action: 'VERIFY_OTP', otp, rememberDevice: true });
  await name('phone-two');
  expect(await judged()).toEqual({
    action: 'CHOOSE_DEL',
    phones: { primaryPhone: '0142', secondaryPhone: '0187' },
  });
  const late = await sendCode('SECONDARY');
  expect(late.to).toBe('555-0187');
  sandbox.world.setClock(new Date(Date.now() + 5 * 60_000 + 1000));
  expect(await verify(late.otp)).toEqual({ errorCode: 4003 });
  expect(await enter('phone-two')).toBe(401);
  expect(await verify((await sendCode()).otp)).toEqual({ action: 'SUCCESS' });
  expect(await enter('phone-two')).toBe(200);
  await name('phone-two');
  expect(await judged()).toEqual({ action: 'SUCCESS' });
});

test.each([
  {
    username: 'phone-question',
    asked: 'VERIFY_SECQ',
    answer: { answer: ' biscuit' },
    verdict: { action: 'SUCCESS' },
  },
  {
    username: 'phone-question',
    asked: 'VERIFY_SECQ',
    answer: { answer: 'Rex' },
    verdict: { errorCode: 4003 },
  },
  {
    username: 'phone-reset',
    asked: 'CHOOSE_DEL',
    answer: undefined,
    verdict: { action: 'SUCCESS', userHasResetFlag: true },
  },
  {
    username: 'phone-silent',
    asked: 'CHOOSE_DEL',
    answer: undefined,
    verdict: { action: 'SUCCESS' },
  },
])(
  'User $username needs a second factor: $asked $answer',
  async ({ username, asked, answer, verdict }) => {
    const { login, name, judged, sendCode, enter } = await phone();
    await name(username);
    expect((await judged()).action).toBe(asked);
    expect(
      await login(
        answer ? { action: asked, ...answer } : { action: 'VERIFY_OTP', ...(await sendCode()) },
      ),
    ).toEqual(verdict);
    expect(await enter(username)).toBe(
      'userHasResetFlag' in verdict || 'errorCode' in verdict ? 401 : 200,
    );
  },
);

test('A user whose account is being reset is told so after passing every check', async () => {
  const { name, judged, enter } = await phone();
  await name('phone-flagged');
  expect(await judged()).toEqual({ action: 'SUCCESS', userHasResetFlag: true });
  expect(await enter('phone-flagged')).toBe(401);
});

test('A password changed elsewhere applies at once, and repeated wrong passwords lock the user', async () => {
  const { ask, name } = await phone();
  const codeOf = async (username: string, password?: string) =>
    (await name(username, password)).errorResponse?.errorCode;
  await ask('/sandbox/password', { username: 'employee', password: 'changed' });
  expect(await codeOf('employee')).toBe(2000);
  expect(await codeOf('employee', 'changed')).toBe(undefined);
  expect(await codeOf('phone-2014')).toBe(2014);
  for (let attempt = 0; attempt < 4; attempt += 1) await codeOf('employee');
  expect(await codeOf('employee', 'changed')).toBe(2002);
});
