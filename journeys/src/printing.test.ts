import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { chooseClient, countLoading, row, signedInPage, tab, waitForText } from './walk';

/** Returns the text of the pages that the browser would print. */
async function printedText(page: Page): Promise<string> {
  await expect.poll(() => countLoading(page)).toBe(0);
  const document = await getDocument({ data: new Uint8Array(await page.pdf()) }).promise;
  const texts: string[] = [];
  for (let number = 1; number <= document.numPages; number += 1) {
    const printedPage = await document.getPage(number);
    const { items } = await printedPage.getTextContent();
    texts.push(...items.map((item) => ('str' in item ? item.str : '')));
  }
  return texts.join(' ');
}

test('Printouts show all employees and the whole week without the menus', async () => {
  const page = await signedInPage('admin', { path: '/#?app=COMPANY_DIR_ADM&clients=A10071' });
  await row(page, 'Alvarez').waitFor();
  const people = await printedText(page);
  expect(people).toMatch(/Alvarez, Marisol.*Zhang, Xiu/s);
  expect(people).not.toContain('Company settings');

  await page.goto('/#?app=TAA_ADMIN&clients=A10071');
  await tab(page, 'Schedules').click();
  await row(page, 'Alvarez').waitFor();
  const week = await printedText(page);
  expect(week).toMatch(/Alvarez, Marisol.*Zhang, Xiu/s);
  expect(week).toMatch(/Mon \d+\s+Tue \d+/);

  await page.goto('/#?app=PAYROLL_HTML&clients=A10071');
  await page
    .getByRole('button', { name: /^Start payroll/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Enter pay', exact: true }).click();
  await page.getByRole('group', { name: 'Alvarez, Marisol' }).waitFor();
  expect(await printedText(page)).toMatch(
    /Alvarez, Marisol.*Zhang, Xiu.*State Disbursement Office/s,
  );
});

test('A printout made by staff names the client', async () => {
  const page = await signedInPage('staff', { path: '/#?app=PAYROLL_HTML' });
  await chooseClient(page, 'Juniper');
  await waitForText(page, 'Not started');
  const sheets = await printedText(page);
  expect(sheets).toContain('Juniper & Finch Bakery');
  expect(sheets).not.toContain('Company settings');
});
