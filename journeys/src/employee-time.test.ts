import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  enabledButton,
  expectAccessible,
  heading,
  phoneSize,
  signedInPage,
} from './walk';

const summaryCount = (page: Page, status: string) =>
  page.locator(`[data-vndlautoid="vandrel.app.time.statusBoard.summary.${status}.value"]`).last();

test('An employee clocks in on a phone and is then listed as at work', async () => {
  const page = await signedInPage('employee', { ...phoneSize, path: '/#?app=TAHTML_EMP' });
  await enabledButton(page, 'Clock in').waitFor();
  const countBefore = Number(await summaryCount(page, 'clockedIn').textContent());
  await enabledButton(page, 'Clock in').click();
  await enabledButton(page, 'Clock out').waitFor();
  await expect.poll(() => summaryCount(page, 'clockedIn').textContent()).toBe(`${countBefore + 1}`);
  await expectAccessible(page);
  await button(page, 'Show everyone').click();
  await page.getByRole('searchbox').fill('marisol');
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Marisol Alvarez' })
    .getByText('At work', { exact: true })
    .waitFor();
  await expectAccessible(page);
});

test('Staff clock in for an employee, and nothing of the previously helped employee appears later', async () => {
  const page = await signedInPage('staff', { path: '/#?app=TAA_INTERNAL' });
  const chooseCompany = async (name: string) => {
    await page.getByLabel('Company name or ID').fill(name);
    await page.keyboard.press('Enter');
  };
  const chooseEmployee = async (name: string) => {
    await page.getByLabel('Search').fill(name);
    await button(page, new RegExp(name)).click();
    await page.getByText(`You’re helping ${name}`).waitFor();
  };
  await chooseCompany('juniper');
  await heading(page, 'Employee time').waitFor();
  await page.getByText('Who do you want to help?').waitFor();
  await expectAccessible(page);

  await chooseEmployee('Marisol Alvarez');
  await addServiceCondition(page, { address: 'ADD_PUNCH', delay: 3000, times: 1 });
  await enabledButton(page, 'Clock in').click();
  // The request for her punch is still running when the user returns to her. The button "Clock in"
  // must not appear again.
  for (const name of ['Luca Haas', 'Marisol Alvarez']) {
    await button(page, 'Change employee').click();
    await chooseEmployee(name);
  }
  expect(await enabledButton(page, /^Clock/).textContent()).toBe('Clock out');
  // The responses for her are still loading when the user switches to him.
  await addServiceCondition(page, { address: 'GET_PUNCH_PROMPTS', delay: 3000, times: 1 });
  await enabledButton(page, 'Clock out').click();
  await addServiceCondition(page, { address: 'GET_EMPLOYEE_STATUS', delay: 3000, times: 1 });
  await button(page, 'Change employee').click();
  await chooseEmployee('Luca Haas');
  await page.getByRole('dialog', { name: 'Marisol Alvarez' }).waitFor();
  await button(page, 'OK').click();
  await enabledButton(page, 'Clock in').waitFor();
  expect(await page.getByRole('main').getByText('Marisol').count()).toBe(0);

  await page.getByRole('button', { name: /^Company:/ }).click();
  await chooseCompany('catering');
  await page.getByText('doesn’t track time here').waitFor();
  expect(await page.getByText('Luca').count()).toBe(0);
});
