import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  hoursField,
  payee,
  phoneSize,
  signedInPage,
  type VisitOptions,
} from './walk';

/** Opens the bakery's payroll. The first field has the focus. */
async function openPayEntryByKeyboard(options: VisitOptions = {}) {
  const page = await signedInPage('admin', {
    path: '/#?app=PAYROLL_HTML&clients=A10071',
    ...options,
  });
  await button(page, /^Start payroll/)
    .first()
    .press('Enter');
  await page.getByLabel('Enter everything myself').press('Space');
  await button(page, 'Enter pay').press('Enter');
  return page;
}
/** Returns the name of the element with the focus. In pay entry, the payee's name comes first. */
const focused = (page: Page) =>
  page.evaluate(() => {
    const { activeElement } = document;
    const payee = activeElement?.closest('fieldset')?.querySelector('strong, a, zrt-button');
    const name = activeElement?.ariaLabel ?? activeElement?.textContent;
    return `${payee?.textContent ?? ''} ${name}`.trim();
  });
const expectFocus = (page: Page, name: string | RegExp) =>
  expect.poll(() => focused(page)).toMatch(name);

async function turnOnAutomaticSaving(page: Page) {
  await button(page, 'Actions').press('Enter');
  await button(page, 'More options').press('Enter');
  await page.getByRole('button', { name: /^Preferences/ }).press('Enter');
  await page.getByLabel('Save automatically when I continue').press('Space');
  await button(page, 'Save').last().press('Enter');
  // The setting applies only after it was saved.
  await page.getByText('Preferences saved').waitFor();
  await button(page, 'Close').press('Enter');
}

test.each([false, true])(
  '27 people are paid with the keyboard alone, two of them after a refusal (with automatic saving: %s)',
  async (savesAutomatically) => {
    const page = await openPayEntryByKeyboard();
    await expectFocus(page, /^Alvarez.* Regular: Hours$/);
    if (savesAutomatically) {
      await turnOnAutomaticSaving(page);
      await hoursField(page, 'Alvarez').focus();
    }
    // The first and the third payee get too many hours.
    const amounts = [
      '400',
      '80',
      '400',
      ...Array(16).fill('80'),
      ...Array(3).fill('2500'),
      ...Array(2).fill('3'),
      ...Array(3).fill('100'),
    ];
    for (const amount of amounts) await page.keyboard.type(`${amount}\n`, { delay: 5 });
    // After the save, the first of two refused payees gets the focus. With automatic saving, the
    // user only gets a message and can go on typing.
    await expectFocus(page, savesAutomatically ? /^Review and submit$/ : /^Save$/);
    if (!savesAutomatically) await page.keyboard.press('Enter');
    await page.getByText('Pay for 2 payees wasn’t saved.').waitFor();
    if (savesAutomatically) await button(page, 'Show').press('Enter');
    await expectFocus(page, /^Alvarez.* Regular: Hours$/);
    await expectAccessible(page);
    await page.keyboard.type('80');
    await button(page, 'Show').press('Enter');
    await expectFocus(page, /^Dubois.* Regular: Hours$/);
    await page.keyboard.type('80\t');
    if (!savesAutomatically) {
      await button(page, 'Save').press('Enter');
      await expectFocus(page, /^Review and submit$/);
    }
    await button(page, 'Review and submit').press('Enter');
    await button(page, 'Submit payroll').press('Enter');
    await page.getByText('Submit this payroll?').waitFor();
    await button(page, 'Submit payroll').last().press('Enter');
    await page.getByText('Your payroll is submitted').waitFor();
    expect(await page.getByText(/won’t get a check/).count()).toBe(0);
  },
);

test('On a phone, the Next key moves from one employee’s hours to the next and on to the review', async () => {
  const page = await openPayEntryByKeyboard({ ...phoneSize, hasTouch: true });
  await payee(page, 'Alvarez').getByRole('button').first().tap();
  await expectFocus(page, /Regular: Hours$/);
  for (const hours of ['80', '400', '400', '80']) await page.keyboard.type(`${hours}\n`);
  await button(page, 'Save').tap();
  await page.getByText('Pay for 2 payees wasn’t saved.').waitFor();
  await expectAccessible(page);
  await expectFocus(page, /Regular: Hours$/);
  await page.keyboard.type('80');
  await button(page, 'Show next').tap();
  await hoursField(page, 'Dubois').fill('80');
  await button(page, 'Review and submit').tap();
  await button(page, 'Save and continue').tap();
  await button(page, 'Submit payroll').waitFor();
  await page.getByText('20 people won’t get a check.').waitFor();
  await button(page, 'Haas, Luca').tap();
  await hoursField(page, 'Haas').waitFor();
  await expectAccessible(page);
});
