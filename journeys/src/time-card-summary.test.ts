import { expect, test } from 'vitest';
import { button, expectAccessible, open, signIn, visitor } from './walk';

test('on payday an administrator finds who needs a look, approves ten time cards at once, and finds all that so after a reload', async () => {
  const page = await visitor();
  const approvals: string[][] = [];
  page.on('request', (request) => {
    if (request.url().includes('TIMECARD.APPROVE')) approvals.push(Object.keys(request.postDataJSON().empIdAndHashDict));
  });
  const row = (name: string | RegExp) => page.getByRole('row', { name });
  const pill = (name: string) => button(page, name);
  await signIn(page, 'admin');
  await open(page, 'Time & attendance');
  await page.getByRole('tab', { name: 'Time cards' }).click();
  await row(/Alvarez, Marisol/).waitFor();
  const present = await page.getByRole('heading', { name: /\d – /, level: 2 }).innerText();
  await button(page, 'Previous period').click();
  await page.getByRole('heading', { name: present, exact: true }).waitFor({ state: 'detached' });

  await pill('Missing punches').click();
  await row(/Alvarez, Marisol/).waitFor({ state: 'detached' });
  await row(/Khalil, Omar.*Missing punches/).waitFor();
  await row(/Usmani, Noor/).waitFor();
  await button(page, /^Filter/).click();
  await page.getByRole('searchbox', { name: 'Organization' }).fill('deliveries');
  await page.getByRole('option', { name: 'Deliveries Main Street' }).click();
  await button(page, 'Apply').click();
  await row(/Usmani, Noor/).waitFor({ state: 'detached' });
  await row(/Khalil, Omar/).waitFor();
  await expectAccessible(page);
  await button(page, /^Filter/).click();
  await button(page, 'Reset').click();
  await button(page, 'Apply').click();
  await pill('Missing punches').click();

  await button(page, /^Columns/).click();
  await button(page, 'Payday check').click();
  await page.getByRole('columnheader', { name: 'Sick time' }).waitFor();
  await button(page, /^Columns/).click();
  await button(page, 'Make this my default').click();

  await button(page, 'Approve time cards').click();
  await page.getByRole('checkbox', { name: 'Select Alvarez, Marisol' }).waitFor();
  for (let at = 1; at <= 10; at++) await page.getByRole('table').getByRole('checkbox').nth(at).check();
  await button(page, 'Approve 10').click();
  await page.getByText('Time cards approved: 10').waitFor();
  await row(/Alvarez, Marisol/).waitFor({ state: 'detached' });
  expect(approvals.map((people) => people.length)).toEqual([10]);

  await page.reload();
  await page.getByRole('columnheader', { name: 'Sick time' }).waitFor();
  await pill('Unapproved').click();
  await row(/Alvarez, Marisol.*Approved/).waitFor();
});
