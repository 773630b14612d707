import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  expectFitsWidth,
  heading,
  hoursField,
  payEntryPage,
  payee,
  phoneSize,
  row,
  signedInPage,
  tab,
  type VisitOptions,
  waitForTile,
} from './walk';

async function openPeople(user: string, options?: VisitOptions, clients = 'A10071') {
  const page = await signedInPage(user, {
    path: `/#?app=COMPANY_DIR_ADM&clients=${clients}`,
    ...options,
  });
  await heading(page, /^(People|New hires)/).waitFor();
  return page;
}
const search = (page: Page, name: string) => page.getByRole('searchbox').first().fill(name);
const person = (page: Page, name: RegExp) => row(page, name).getByRole('button');
const recordHeading = (page: Page, name: string) =>
  page.getByRole('heading', { name, level: 2, exact: true });

test('An administrator finds an employee, edits the name, assigns a training and returns to the same search', async () => {
  const page = await openPeople('admin');
  await search(page, 'baker mari');
  await expect.poll(() => page.getByRole('rowheader').count()).toBe(1);
  await person(page, /Alvarez/).click();
  await recordHeading(page, 'Marisol Alvarez').waitFor();
  await page.getByText('Social Security number').waitFor();
  await expectAccessible(page);

  const dateField = page.getByLabel('Show', { exact: true }).last();
  await dateField.selectOption({ index: 1 });
  await page.locator('del', { hasText: 'Marisol Ibarra' }).waitFor();
  expect(await page.getByText('Social Security number').count()).toBe(0);
  await dateField.selectOption('The record as of today');

  const dateOptions = dateField.locator('option');
  const dateCount = await dateOptions.count();
  await button(page, 'Edit').click();
  await page.getByLabel('Legal last name').fill('Alvarez Ruiz');
  const effectiveDate = page.getByLabel('Effective date of the legal name');
  const [year, month] = (await effectiveDate.inputValue()).split('-');
  await effectiveDate.fill(`${Number(year) + 1}-${month}-01`);
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('Your changes are saved. To see them').waitFor();
  await expect.poll(() => dateOptions.count()).toBe(dateCount + 1);
  await dateField.selectOption({ index: dateCount });
  await page.getByText('Marisol Alvarez Ruiz').waitFor();

  await tab(page, 'Trainings').click();
  await button(page, 'Assign training').click();
  await page.getByLabel('What are you assigning?').selectOption('Program');
  await page.getByRole('searchbox', { name: 'Search training by name' }).pressSequentially('shift');
  await page.getByRole('option', { name: /Leading a shift/ }).click();
  await expectAccessible(page);
  await button(page, 'Assign training').last().click();
  await page.getByText('Success! Training assigned to Marisol.').waitFor();
  await page.getByRole('listitem').filter({ hasText: 'Leading a shift' }).waitFor();
  await button(page, 'Close').last().click();
  await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('baker mari');

  await search(page, 'O’Keeffe, siobhan');
  await person(page, /O'Keeffe/).click();
  await button(page, 'View the request').click();
  await button(page, 'Approve').click();
  await recordHeading(page, 'Siobhán O’Keeffe Byrne').waitFor();
  await button(page, 'Close').last().click();
  await page.getByRole('rowheader', { name: /O’Keeffe Byrne/ }).waitFor();

  const employee = await signedInPage('employee', { sameSandboxAs: page });
  await employee.getByRole('listitem').filter({ hasText: 'Food safety' }).first().waitFor();
  await button(employee, 'Open my profile').click();
  await employee.getByText('987-65-2300').waitFor();
  await expectAccessible(employee);
});

test('Payroll opens the employee’s record with the payroll notes, and closing it returns to payroll', async () => {
  const page = await payEntryPage();
  await payee(page, 'Alvarez')
    .getByRole('link', { name: /Alvarez/ })
    .click();
  await recordHeading(page, 'Marisol Alvarez').waitFor();
  await tab(page, 'Notes').click();
  await button(page, 'Add note').click();
  await page.getByRole('textbox', { name: 'Note' }).fill('Paid by check in May.');
  await button(page, 'Save').last().click();
  await page.getByText('Paid by check in May.').waitFor();
  await button(page, 'Close').last().click();
  await page.getByRole('link', { name: 'Notes: 3' }).waitFor();

  // If the employee has no notes, a new one opens at once.
  await hoursField(page, 'Haas').press('Alt+ArrowDown');
  await page.getByRole('link', { name: 'Add note' }).click();
  await page.getByRole('textbox', { name: 'Note' }).fill('Works in two shops.');
  await button(page, 'Save').last().click();
  await page.getByText('Works in two shops.').waitFor();
  await button(page, 'Close').last().click();
  await page.getByRole('link', { name: 'Notes: 1' }).waitFor();
});

test('New hires of several companies share one list, which follows the chosen companies and completed tasks', async () => {
  const page = await openPeople('group', {}, 'A10121&clients=A10150&clients=A10140');
  await button(page, 'Review onboarding').click();
  await heading(page, /^New hires \(\d+\)$/).waitFor();
  const companies = async () => {
    const names = await page.getByRole('rowheader').allInnerTexts();
    return ['Larkspur Ashland', 'Heron Bay Dental', 'Larkspur Berea'].filter((company) =>
      names.some((name) => name.includes(company)),
    );
  };
  await expect.poll(companies).toEqual(['Larkspur Ashland', 'Heron Bay Dental']);
  await expectAccessible(page);

  const newHire = page
    .getByRole('row')
    .filter({ hasText: /\d+\/\d+ tasks/ })
    .first();
  const name = await newHire.getByRole('rowheader').innerText();
  const doneCount = Number(/(\d+)\/\d+ tasks/.exec(await newHire.innerText())![1]);
  await newHire.getByRole('button', { name: /^Review/ }).click();
  await button(page, 'Mark as done').first().click();
  await page.getByText(new RegExp(`^${doneCount + 1} of \\d+ done$`)).waitFor();
  expect(await page.getByRole('tab').count()).toBe(0);
  await button(page, 'Close').last().click();
  await page
    .getByRole('row')
    .filter({ hasText: name.split('\n')[0] })
    .getByText(new RegExp(`${doneCount + 1}/|Completed`))
    .waitFor();

  await page.getByRole('button', { name: /^Company:/ }).click();
  await page.getByRole('checkbox', { name: /Larkspur Berea/ }).check();
  await page.getByRole('checkbox', { name: /Heron Bay/ }).uncheck();
  await button(page, 'Choose').click();
  await expect.poll(companies).toEqual(['Larkspur Ashland', 'Larkspur Berea']);
});

test('On a phone, the directory, employee records and new hires appear as lists with all actions', async () => {
  const page = await openPeople('admin', phoneSize);

  await page.getByRole('listitem').filter({ hasText: 'Alvarez' }).getByRole('button').click();
  await button(page, 'Edit').waitFor();
  await expectAccessible(page);
  await tab(page, 'Trainings').click();
  await button(page, 'Assign training').waitFor();
  await button(page, 'Close').last().click();
  await button(page, 'Onboarding').click();
  await button(page, 'Review onboarding').click();
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Grabowski' })
    .getByRole('button', { name: /^Review/ })
    .click();
  await button(page, 'Mark as done').first().waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);

  const employee = await signedInPage('employee', { ...phoneSize, path: '/?lang=es' });
  const profileButton = await waitForTile(button(employee, 'Abrir mi perfil'));
  await profileButton.click();
  await employee.getByText('Número de Seguro Social').waitFor();
  await expectAccessible(employee);
});
