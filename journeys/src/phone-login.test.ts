import { today } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from './phone';
import { button, expectAccessible, heading, openAddEventDrawer, signIn, signOut } from './walk';

const waitForGreeting = (phone: Phone, name: string) =>
  heading(phone.portal, new RegExp(name)).waitFor();
const click = (phone: Phone, name: string) => button(phone.portal, name).click();
const question = (phone: Phone) =>
  phone.portal.getByRole('dialog', { name: 'Sign in to continue' });

async function enterCode(phone: Phone) {
  await click(phone, 'Continue');
  const code = phone.portal.getByLabel('Verification code');
  await code.waitFor();
  await code.fill(await phone.code());
  await code.press('Enter');
}

async function setUpBiometrics(phone: Phone, name: string) {
  await click(phone, 'Next');
  await phone.portal.getByLabel('I understand and agree').check();
  await expectAccessible(phone.portal);
  await click(phone, `Use ${name}`);
}

test.each([
  ['ios', 'FACE', 'Face ID'],
  ['android', 'TOUCH', 'Fingerprint'],
] as const)(
  'On a phone with %s, a user signs in with a code, later with %s, and again with a changed password',
  async (system, biometrics, name) => {
    const phone = await openPhone(system, { biometrics });
    await click(phone, 'OK');
    await expectAccessible(phone.portal);
    await signIn(phone.portal, 'phone-code', 'wrong');
    await phone.portal.getByRole('alert').getByText('Invalid Username or Password').waitFor();
    await signIn(phone.portal, 'phone-code');
    await button(phone.portal, 'Continue').waitFor();
    await expectAccessible(phone.portal);
    await enterCode(phone);
    await setUpBiometrics(phone, name);
    if (system === 'android') await phone.accept();
    await waitForGreeting(phone, 'Marisol');

    await phone.do('restart');
    await button(phone.portal, `Use ${name}`).waitFor();
    await phone.leaveAndComeBack();
    await phone.cancel();
    await click(phone, `Use ${name}`);
    await phone.accept();
    await enterCode(phone);
    await waitForGreeting(phone, 'Marisol');

    await phone.changePassword('phone-code', 'changed');
    await phone.do('restart');
    await click(phone, `Use ${name}`);
    await phone.accept();
    await phone.portal.getByRole('alert').getByText('Invalid Username or Password').waitFor();
    expect(await phone.read('storedData')).toEqual({});
    await signIn(phone.portal, 'phone-code', 'changed');
    await enterCode(phone);
    await click(phone, 'Skip');
    await phone.press('Got it!');
    await waitForGreeting(phone, 'Marisol');
    await signOut(phone.portal);
    await heading(phone.portal, 'Sign in').waitFor();
  },
);

test('After a session ends, the phone app asks to sign in over the page, and another user signs in only once', async () => {
  const phone = await openPhone('ios', { link: 'https://portal.tovlik.example/#?app=HRO_ADM' });
  await click(phone, 'OK');
  await signIn(phone.portal, 'admin');
  await setUpBiometrics(phone, 'Touch ID');
  await openAddEventDrawer(phone.portal);
  const title = phone.portal.getByLabel('Title');
  const day = phone.portal.getByLabel('Day', { exact: true });
  await title.fill('Winter party');
  await day.fill(today());
  await phone.endSession();
  await click(phone, 'Save');
  await question(phone).waitFor();
  await expectAccessible(phone.portal);
  await click(phone, 'Use Touch ID');
  await phone.accept();
  await phone.portal.getByText('The event is added to the calendar.').waitFor();

  await phone.endSession();
  await click(phone, 'Add event');
  await title.fill('Bread tasting');
  await day.fill(today());
  await click(phone, 'Save');
  await question(phone).waitFor();
  await signIn(phone.portal, 'employee');
  await waitForGreeting(phone, 'Marisol');
  // The stored fingerprint still belongs to the first user.
  expect(Object.values(await phone.read('storedData'))).toEqual([expect.stringMatching(/^admin/)]);
});

test('An administrator who starts in Spanish signs in only once, although the page restarts in English', async () => {
  const phone = await openPhone('android', { biometrics: 'NONE', query: '?lang=es' });
  await click(phone, 'Aceptar');
  await heading(phone.portal, 'Iniciar sesión').waitFor();
  await expectAccessible(phone.portal);
  await signIn(phone.portal, 'admin');
  await heading(phone.portal, /Good to see you, Nora/).waitFor();
});

test('A user who skipped the fingerprint sign-in can turn it on later in the preferences', async () => {
  const phone = await openPhone('android');
  await click(phone, 'OK');
  await signIn(phone.portal, 'admin');
  await click(phone, 'Skip');
  await phone.press('Got it!');
  await waitForGreeting(phone, 'Nora');
  await button(phone.portal, /^Your account/).click();
  await phone.portal.getByRole('menuitem', { name: 'Preferences' }).click();
  await phone.portal.getByLabel('Sign in with Fingerprint').check();
  await phone.portal.getByText('You can set up Fingerprint the next time').waitFor();
  await expectAccessible(phone.portal);
  await click(phone, 'Save');
  await phone.do('restart');
  await signIn(phone.portal, 'admin');
  await button(phone.portal, 'Next').waitFor();
  await phone.endSession();
  await click(phone, 'Skip');
  await heading(phone.portal, /^Sign in$/).waitFor();
});

test('The phone’s Back key returns to the previous step of the sign-in', async () => {
  const phone = await openPhone('android', { biometrics: 'NONE' });
  await click(phone, 'OK');
  const goesBackTo = async (title: string) => {
    await phone.do('pressBackKey');
    await heading(phone.portal, title).waitFor();
  };
  await click(phone, 'More');
  await click(phone, 'Keep your identity safe');
  await heading(phone.portal, 'Keep your identity safe').waitFor();
  await goesBackTo('More');
  await goesBackTo('Sign in');
  await signIn(phone.portal, 'phone-question');
  await heading(phone.portal, 'Verify that it’s you').waitFor();
  await goesBackTo('Sign in');
});

test('The phone’s Back key closes the assistant over the sign-in page', async () => {
  const phone = await openPhone('android', { biometrics: 'NONE' });
  await signIn(phone.portal, 'phone-2002');
  await phone.portal.getByText('try out chatbot').click();
  const assistant = phone.portal.getByRole('complementary', { name: 'Help' });
  // The cookie notice is still open, but doesn't cover the field.
  await assistant.getByRole('textbox').click();
  await phone.do('pressBackKey');
  await assistant.waitFor({ state: 'hidden' });
  await phone.portal.locator('#username').fill('admin');
});
