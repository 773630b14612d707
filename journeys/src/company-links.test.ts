import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  phoneSize,
  sentMessages,
  signedInPage,
  waitForText,
} from './walk';

test('A new user without a company verifies their record by passcode and opens the company', async () => {
  const page = await signedInPage('newcomer', phoneSize);
  await button(page, 'Verify Tern Street Clinic').click();
  await expectAccessible(page);
  await button(page, 'Send passcode').click();
  await page.getByLabel('Passcode').waitFor();
  const messages = await sentMessages(page);
  const passcodes = messages.flatMap(
    ({ text = '' }) => /^\d{6}(?= is your passcode)/.exec(text) ?? [],
  );
  await page.getByLabel('Passcode').fill(passcodes[0]!);
  await button(page, 'Verify').click();
  await button(page, 'Reload').click();
  await waitForText(page, 'Tern Street Clinic');
  await expect.poll(() => page.getByText('Request access to your company').count()).toBe(0);
});
