import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, enterPay, expectAccessible, hoursOf, signIn, visitor } from './walk';

const path = '/#?app=PAYROLL_HTML&clients=A10071';

async function atBakery(username: string, beside?: Page) {
  const page = await visitor({ path, beside });
  await signIn(page, username);
  await enterPay(page);
  await hoursOf(page, 'Haas').waitFor();
  // Told that a colleague has the company open, they take over.
  page.on('response', (response) => response.status() === 423 && void button(page, 'Save').click());
  return page;
}
const save = async (page: Page, name: string, hours: string) => {
  await hoursOf(page, name).fill(hours);
  await button(page, 'Save').click();
};
const row = (page: Page, name: string) => page.getByRole('group', { name: new RegExp(name) });

test.each([
  ['a colleague', 'cbennett'],
  ['the same person at another screen', 'admin'],
])('hours that %s has saved meanwhile are replaced by nobody who has not read them', async (_, username) => {
  const nora = await atBakery('admin');
  const other = await atBakery(username, nora);
  await save(nora, 'Haas', '70');
  await button(nora, 'Saved').waitFor();

  // Whoever comes second keeps what they typed, and whoever else they have paid is paid.
  await hoursOf(other, 'Dubois').fill('40');
  await save(other, 'Haas', '60');
  await row(other, 'Haas').getByText('Regular, Hours: 70.00 was saved meanwhile. You have 60.00.').waitFor();
  await row(other, 'Dubois').getByText('Ready').waitFor();
  expect(await hoursOf(other, 'Haas').inputValue()).toBe('60.00');
  await expectAccessible(other);
  await button(other, 'Keep what was saved').click();
  await expect.poll(() => hoursOf(other, 'Haas').inputValue()).toBe('70.00');
  await button(other, 'Saved').waitFor();

  await save(other, 'Haas', '65');
  await button(other, 'Saved').waitFor();
  await save(nora, 'Haas', '72');
  await row(nora, 'Haas').getByText('65.00 was saved meanwhile').waitFor();
  await button(nora, 'Replace it with mine').click();
  await button(nora, 'Saved').waitFor();
  await other.reload();
  await expect.poll(() => hoursOf(other, 'Haas').inputValue()).toBe('72.00');
  expect(await hoursOf(other, 'Dubois').inputValue()).toBe('40.00');
});
