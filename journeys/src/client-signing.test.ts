import { expect, test } from 'vitest';
import {
  button,
  chooseClient,
  expectAccessible,
  heading,
  openFromNavigation,
  sentMessages,
  signedInPage,
  visitorPage,
  waitForText,
} from './walk';

const home = '/#?app=CsoDashHomeApp&clients=A10172';

test('A new client accepts the terms, signs, has a partner sign by email, and submits', async () => {
  const page = await signedInPage('owner', { path: home });
  await button(page, 'Continue').click();
  await heading(page, 'Service agreement').waitFor();
  await expectAccessible(page);
  await button(page, 'Accept and continue').click();
  await page.getByLabel('Legal name').waitFor();
  await page.reload();
  await button(page, 'Continue').click();
  await page.getByText('Signs here, in the portal').click();
  await page.getByLabel('Title').selectOption({ index: 1 });
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await button(page, /^Sign /).click();
  await button(page, 'Sign').click();
  await waitForText(page, /^(Confirming|Signed)$/);
  await expectAccessible(page);
  await waitForText(page, 'Everything is signed');
  await button(page, 'Continue').click();
  await heading(page, /./).waitFor();

  await button(page, 'Start Sign and submit').click();
  await button(page, 'Start Sign documents').click();
  await page.getByText('Ilse Vandermeer').click();
  await page.getByLabel('Title').selectOption({ index: 1 });
  await button(page, 'Continue').click();
  await waitForText(page, 'What do you want to sign now?');
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await waitForText(page, /^Ilse Vandermeer \(.+\) needs to sign\./);

  // The first signer is away, so another one is invited.
  await button(page, 'Send the invitation again').click();
  await button(page, 'Invite someone else').click();
  await page.getByText('Someone else').click();
  await page.getByLabel('First name').fill('Sam');
  await page.getByLabel('Last name').fill('Rye');
  await page.getByLabel('Email address', { exact: true }).fill('sam@example.com');
  await page.getByLabel('Confirm email address').fill('sam@example.com');
  await page.getByLabel('Phone').fill('6145550100');
  await page.getByLabel('Title').selectOption({ index: 1 });
  await button(page, 'Continue').click();
  await waitForText(page, 'Change who signs?');
  await button(page, 'Continue').click();
  await waitForText(page, 'What do you want to sign now?');
  await button(page, 'Continue').click();
  await waitForText(page, 'Sam Rye (sam@example.com) needs to sign.');
  expect(await button(page, /^Sign /).count()).toBe(0);

  // Sam isn't a user of the portal, so he signs through the links in his emails.
  const messages = await sentMessages(page);
  const links = messages
    .filter(({ to }) => to === 'sam@example.com')
    .flatMap(({ text }) => text!.match(/\/sandbox\/outside\/\S+/g) ?? []);
  expect(links.length).toBeGreaterThan(0);
  for (const link of links) {
    const signer = await visitorPage({ path: link, sameSandboxAs: page });
    await button(signer, 'Sign').click();
  }
  await waitForText(page, 'Everything is signed');
  await button(page, 'Continue').click();
  await button(page, 'Start Submit').click();
  await button(page, 'Continue').click();
  await button(page, 'Submit').dblclick();
  await waitForText(page, 'Hang tight');
  await expectAccessible(page);

  const staff = await signedInPage('staff', { sameSandboxAs: page });
  await button(staff, 'Find a client').last().click();
  await chooseClient(staff, 'Copperleaf');
  await openFromNavigation(staff, 'Getting started');
  await button(staff, 'Continue Sign and submit').click();
  await button(staff, 'Continue Submit').click();
  await button(staff, 'Submit again').click();
  await waitForText(staff, 'Submitted');
  await waitForText(page, 'Submitted');
  await button(page, 'Back to getting started').click();
  await heading(page, 'Congratulations, you’re all set').waitFor();
}, 180_000);
