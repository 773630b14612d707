import { xlsx } from '@vandrel/framework/spreadsheet';
import { expect, test } from 'vitest';
import { button, expectAccessible, heading, row, signedInPage, waitForTile } from './walk';

const columns = ['First name', 'Last name', 'Social Security number', 'Birth date', 'Hire date'];
const spreadsheet = (number: string, secondBirthDate: string) => ({
  name: 'summer.xlsx',
  mimeType: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  buffer: Buffer.from(
    xlsx({
      columns,
      rows: [
        ['Nils', 'Sommer', '611-20-0001', '2001-04-05', '2026-06-01'],
        ['Alma', 'Sommer', number, '2002-07-08', '2026-06-01'],
        ['Otto', 'Sommer', '611-20-0003', secondBirthDate, '2026-06-01'],
      ],
    }),
  ),
});

test('An administrator completes missing plan data, adds an employee and imports others from a spreadsheet', async () => {
  const page = await signedInPage('admin');
  await (await waitForTile(button(page, 'Check it out'))).click();
  await heading(page, 'Retirement plans').waitFor();
  await expectAccessible(page);
  await row(page, 'Finch Street Catering').getByText('Finch Street Catering').click();
  await page.getByText(/^Finch Street Catering · Plan/).waitFor();
  // The whole portal has switched to this company.
  await page.getByRole('button', { name: /^Company:\s*Finch Street Catering/ }).waitFor();
  await page.getByText('Change company').click();
  await row(page, 'Juniper & Finch Bakery').getByText('Juniper & Finch Bakery').click();
  await expectAccessible(page);

  await button(page, 'Fill in missing data').click();
  const people = page.getByRole('row').filter({ has: page.getByRole('cell') });
  await expect.poll(() => people.count()).toBe(4);
  await page.getByText('Yuki Ishii').click();
  await button(page, /Personal$/).click();
  await page.getByLabel('Birth date').fill('1988-05-17');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await expect.poll(() => people.count()).toBe(3);
  await button(page, 'Close').first().click();

  await button(page, 'Add employee').click();
  await page.getByLabel('First name').fill('Nadia');
  await page.getByLabel('Last name').fill('Berg');
  await page.getByLabel('Social Security number').fill('611200009');
  await page.getByLabel('Birth date').fill('1990-02-03');
  await button(page, 'Continue').click();
  await page.getByLabel('Hire date').fill('2026-06-01');
  await button(page, 'Continue').click();
  await page.getByRole('radio', { name: 'No' }).first().check();
  await button(page, 'Save').click();
  await page.getByText('The employee has been added to the plan.').waitFor();
  await page.getByText('Still missing: Employee ID.').waitFor();
  await expectAccessible(page);
  await button(page, 'Close').first().click();

  await button(page, 'Add from a spreadsheet').click();
  // The file has two errors: a number that belongs to Marisol, and a text that isn't a date.
  await page.locator('input[type=file]').setInputFiles(spreadsheet('987-65-2300', 'in May'));
  await page.getByText('No one has been added yet').waitFor();
  await expectAccessible(page);
  await button(page, 'Remove summer.xlsx').click();
  await page.locator('input[type=file]').setInputFiles(spreadsheet('611-20-0002', '2003-09-10'));
  await page.getByText('Ready to be added: 3').waitFor();
  await button(page, 'Save').click();
  await page.getByText('Employees added to the plan: 3').waitFor();
  await page.reload();
  await page.getByRole('searchbox').fill('Sommer');
  await expect.poll(() => people.count()).toBe(3);
  await page.getByRole('searchbox').fill('Berg');
  await page.getByText('Nadia Berg').waitFor();
}, 150_000);
