import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseClient,
  expectAccessible,
  heading,
  openFromNavigation,
  signedInPage,
  signIn,
  visitorPage,
  waitForText,
  waitForTile,
} from './walk';

const home = '/#?app=CsoDashHomeApp&clients=A10170';

test('A new client resumes its company setup where it left off, and a second window shows the progress', async () => {
  const page = await signedInPage('owner');
  await (await waitForTile(button(page, 'Start'))).click();
  await heading(page, 'Welcome, Odile').waitFor();
  await expectAccessible(page);
  const second = await page.context().newPage();
  await second.goto(home);
  await waitForText(second, '0 of 4 done');

  await button(page, 'Start Company setup').click();
  await button(page, 'Start What to have ready').click();
  await button(page, 'I have everything').click();
  await second.getByText('1 of 4 done').waitFor();
  await expectAccessible(page);

  await button(page, 'Start Your company').click();
  await button(page, 'Industry: Select').click();
  await page.getByText('Other services').click();
  await page.getByLabel('Company type').selectOption({ index: 1 });
  await page.getByLabel('Display name').fill('Quince');
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await page.getByLabel('Legal name').waitFor();
  await page.reload();
  await page.getByLabel('Legal name').fill('Quince & Rye LLC');
  await expectAccessible(page);
  await button(page, 'Continue').click();

  await button(page, 'Start Bank account').click();
  await page.getByLabel('Routing number').fill('021000021');
  await page.getByLabel('Account number').fill('44001234');
  await page.getByLabel('Next check number').fill('100');
  await page.getByLabel(/another country/).selectOption('No');
  await expectAccessible(page);
  await button(page, 'Continue').click();

  await button(page, 'Start Main contact').click();
  await page.getByText('Me, Odile Quince').waitFor();
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await page.getByText('You’ve finished this part').waitFor();
  await second.getByText('4 of 4 done').waitFor();
  await button(page, 'Back to getting started').click();
  await heading(page, 'Welcome back, Odile').waitFor();
}, 120_000);

test('A user setting up a company can invite administrators, and can retry if the progress fails to load', async () => {
  const page = await visitorPage({ path: home });
  await addServiceCondition(page, { address: '/progress', status: 500, times: 1 });
  await signIn(page, 'owner');
  await button(page, 'Try again').click();
  await button(page, 'Invite administrator').click();
  await heading(page, 'Administrators').waitFor();
  await button(page, 'Invite administrator').click();
  await page.getByLabel('First name').fill('Wilma');
  await page.getByLabel('Last name').fill('Storch');
  await page.getByLabel('Email address').fill('wilma@example.com');
  await page.getByLabel('Role').selectOption('HR administrator');
  await button(page, 'Invite').click();
  await page.getByText('Wilma Storch').waitFor();
  await expectAccessible(page);

  // She doesn't see the tasks of other people.
  const wilma = await signedInPage('wilma', {
    sameSandboxAs: page,
    path: '/#?app=CsoInviteAdminApp&clients=A10170',
  });
  await waitForText(wilma, 'People setup');
  expect(await wilma.getByText('Company setup').count()).toBe(0);
  await expectAccessible(wilma);
});

test('An administrator who gives up their own role sees at once what they still have access to', async () => {
  const page = await signedInPage('owner', { path: '/#?app=CsoInviteAdminApp&clients=A10170' });
  const giveRole = async (name: string, role: string) => {
    await button(page, name).click();
    await page.getByLabel('Role').selectOption(role);
    await button(page, 'Save').click();
  };
  await giveRole('Sam Rye', 'Super administrator');
  await page.getByLabel('Role').waitFor({ state: 'detached' });
  await giveRole('Odile Quince', 'HR administrator');
  await button(page, 'Give up role').click();
  await waitForText(page, 'People setup');
  expect(await page.getByText('Company setup').count()).toBe(0);
  expect(await button(page, 'Invite administrator').count()).toBe(0);
});

test('Staff in a restricted role can’t open the client’s bank account', async () => {
  const page = await signedInPage('limited');
  await button(page, 'Find a client').last().click();
  await chooseClient(page, 'Saltmarsh');
  await openFromNavigation(page, 'Getting started');
  await button(page, 'Continue Company setup').click();
  await button(page, 'Review Your company').waitFor();
  await page.getByText('Your role doesn’t include this for this client.').waitFor();
  expect(await button(page, /Bank account/).count()).toBe(0);
});
