import { today } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from './phone';
import { button, expectAccessible, heading, openAddEventDrawer, signIn, signOut } from './walk';

const greets = (on: Phone, name: string) => heading(on.portal, new RegExp(name)).waitFor();
const presses = (on: Phone, name: string) => button(on.portal, name).click();
const question = (on: Phone) => on.portal.getByRole('dialog', { name: 'Sign in to continue' });

async function enterCode(on: Phone) {
  await presses(on, 'Continue');
  const code = on.portal.getByLabel('Verification code');
  await code.waitFor();
  await code.fill(await on.code());
  await code.press('Enter');
}

async function setUp(on: Phone, name: string) {
  await presses(on, 'Next');
  await on.portal.getByLabel('I understand and agree').check();
  await expectAccessible(on.portal);
  await presses(on, `Use ${name}`);
}

test.each([
  ['ios', 'FACE', 'Face ID'],
  ['android', 'TOUCH', 'Fingerprint'],
] as const)(
  'on %s somebody signs in with a code, from then on by %s, and with a new password once that has changed',
  async (system, biometrics, name) => {
    const mine = await openPhone(system, { biometrics });
    await presses(mine, 'OK');
    await expectAccessible(mine.portal);
    await signIn(mine.portal, 'phone-code', 'wrong');
    await mine.portal.getByRole('alert').getByText('Invalid Username or Password').waitFor();
    await signIn(mine.portal, 'phone-code');
    await button(mine.portal, 'Continue').waitFor();
    await expectAccessible(mine.portal);
    await enterCode(mine);
    await setUp(mine, name);
    if (system === 'android') await mine.accept();
    await greets(mine, 'Marisol');

    await mine.do('restart');
    await button(mine.portal, `Use ${name}`).waitFor();
    await mine.leaveAndComeBack();
    await mine.cancel();
    await presses(mine, `Use ${name}`);
    await mine.accept();
    await enterCode(mine);
    await greets(mine, 'Marisol');

    await mine.changePassword('phone-code', 'changed');
    await mine.do('restart');
    await presses(mine, `Use ${name}`);
    await mine.accept();
    await mine.portal.getByRole('alert').getByText('Invalid Username or Password').waitFor();
    expect(await mine.read('stored')).toEqual({});
    await signIn(mine.portal, 'phone-code', 'changed');
    await enterCode(mine);
    await presses(mine, 'Skip');
    await mine.press('Got it!');
    await greets(mine, 'Marisol');
    await signOut(mine.portal);
    await heading(mine.portal, 'Sign in').waitFor();
  },
);

test('After a session ends, the phone app asks to sign in over the page, and another user signs in only once', async () => {
  const mine = await openPhone('ios', { link: 'https://portal.tovlik.example/#?app=HRO_ADM' });
  await presses(mine, 'OK');
  await signIn(mine.portal, 'admin');
  await setUp(mine, 'Touch ID');
  await openAddEventDrawer(mine.portal);
  const title = mine.portal.getByLabel('Title');
  const day = mine.portal.getByLabel('Day', { exact: true });
  await title.fill('Winter party');
  await day.fill(today());
  await mine.endSession();
  await presses(mine, 'Save');
  await question(mine).waitFor();
  await expectAccessible(mine.portal);
  await presses(mine, 'Use Touch ID');
  await mine.accept();
  await mine.portal.getByText('The event is added to the calendar.').waitFor();

  await mine.endSession();
  await presses(mine, 'Add event');
  await title.fill('Bread tasting');
  await day.fill(today());
  await presses(mine, 'Save');
  await question(mine).waitFor();
  await signIn(mine.portal, 'employee');
  await greets(mine, 'Marisol');
  // The stored fingerprint still belongs to the first user.
  expect(Object.values(await mine.read('stored'))).toEqual([expect.stringMatching(/^admin/)]);
});

test('An administrator who starts in Spanish signs in only once, although the page restarts in English', async () => {
  const mine = await openPhone('android', { biometrics: 'NONE', query: '?lang=es' });
  await presses(mine, 'Aceptar');
  await heading(mine.portal, 'Iniciar sesión').waitFor();
  await expectAccessible(mine.portal);
  await signIn(mine.portal, 'admin');
  await heading(mine.portal, /Good to see you, Nora/).waitFor();
});

test('A user who skipped the fingerprint sign-in can turn it on later in the preferences', async () => {
  const mine = await openPhone('android');
  await presses(mine, 'OK');
  await signIn(mine.portal, 'admin');
  await presses(mine, 'Skip');
  await mine.press('Got it!');
  await greets(mine, 'Nora');
  await button(mine.portal, /^Your account/).click();
  await mine.portal.getByRole('menuitem', { name: 'Preferences' }).click();
  await mine.portal.getByLabel('Sign in with Fingerprint').check();
  await mine.portal.getByText('You can set up Fingerprint the next time').waitFor();
  await expectAccessible(mine.portal);
  await presses(mine, 'Save');
  await mine.do('restart');
  await signIn(mine.portal, 'admin');
  await button(mine.portal, 'Next').waitFor();
  await mine.endSession();
  await presses(mine, 'Skip');
  await heading(mine.portal, /^Sign in$/).waitFor();
});

test('The phone’s Back key returns to the previous step of the sign-in', async () => {
  const mine = await openPhone('android', { biometrics: 'NONE' });
  await presses(mine, 'OK');
  const goesBackTo = async (title: string) => {
    await mine.do('pressBackKey');
    await heading(mine.portal, title).waitFor();
  };
  await presses(mine, 'More');
  await presses(mine, 'Keep your identity safe');
  await heading(mine.portal, 'Keep your identity safe').waitFor();
  await goesBackTo('More');
  await goesBackTo('Sign in');
  await signIn(mine.portal, 'phone-question');
  await heading(mine.portal, 'Verify that it’s you').waitFor();
  await goesBackTo('Sign in');
});

test('The phone’s Back key closes the assistant over the sign-in page', async () => {
  const mine = await openPhone('android', { biometrics: 'NONE' });
  await signIn(mine.portal, 'phone-2002');
  await mine.portal.getByText('try out chatbot').click();
  const assistant = mine.portal.getByRole('complementary', { name: 'Help' });
  // The cookie notice is still open, but doesn't cover the field.
  await assistant.getByRole('textbox').click();
  await mine.do('pressBackKey');
  await assistant.waitFor({ state: 'hidden' });
  await mine.portal.locator('#username').fill('admin');
});
