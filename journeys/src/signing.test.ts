import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  endSession,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  phoneSize,
  signedInPage,
  signIn,
  visitorPage,
  waitForText,
} from './walk';

const listRow = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name });
const waitForPage = (page: Page) => page.locator('canvas[data-page]').waitFor();

async function openTasks(page: Page, username: string) {
  await signIn(page, username);
  await button(page, 'Go to your tasks').click();
  await heading(page, 'My first tasks').waitFor();
}
async function readToTheEnd(page: Page) {
  await waitForPage(page);
  await button(page, 'Sign').or(button(page, 'Next')).first().waitFor();
  while ((await button(page, 'Next').count()) > 0) await button(page, 'Next').click();
  await button(page, 'Sign').click();
}

/** Draws a line from left to right, and another one back below it. */
async function drawSignature(page: Page) {
  const area = page.getByRole('img', { name: 'Place for your signature' });
  const { x, y, width, height } = (await area.boundingBox())!;
  await page.mouse.move(x + width / 4, y + height / 4);
  await page.mouse.down();
  await page.mouse.move(x + (3 * width) / 4, y + height / 3, { steps: 20 });
  await page.mouse.move(x + width / 4, y + height / 2, { steps: 20 });
  await page.mouse.up();
}

/**
 * Counts the dark pixels in an area of the shown page. The area is given in fractions of the page,
 * from its upper left corner.
 */
const countDarkPixels = (
  page: Page,
  box: { left: number; top: number; right: number; bottom: number },
): Promise<number> =>
  page.evaluate(({ left, top, right, bottom }) => {
    const canvas = document.querySelector<HTMLCanvasElement>('canvas[data-page]')!;
    const width = (right - left) * canvas.width;
    const height = (bottom - top) * canvas.height;
    const { data } = canvas
      .getContext('2d')!
      .getImageData(left * canvas.width, top * canvas.height, width, height);
    // Each pixel has four values. The first one is red.
    const redValues = data.filter((_, index) => index % 4 === 0);
    return redValues.filter((red) => red < 128).length;
  }, box);
/** The area above the signature line at the bottom of the page. */
const signatureArea = { left: 0.12, top: 0.82, right: 0.5, bottom: 0.885 };

test('A new hire acknowledges a document, signs a contract and a tax form, and the tasks are done', async () => {
  const page = await visitorPage();
  await openTasks(page, 'hygienist');
  await expectAccessible(page);

  await button(page, 'Start Documents from your PEO').click();
  await page.getByText('Sign the contract first.').waitFor();
  await expectAccessible(page);
  await button(page, 'Read Employment contract').click();
  await readToTheEnd(page);
  await expectAccessible(page);
  await drawSignature(page);
  await button(page, 'Confirm and save').dblclick();
  await listRow(page, 'Employment contract').getByText('Done').waitFor();
  // Only one of two documents is signed, so the task isn't done.
  await page.keyboard.press('Escape');
  await button(page, 'Start Documents from your PEO').click();

  await button(page, /^Read Notice/).click();
  await waitForPage(page);
  await button(page, 'Acknowledge').click();
  await page.getByRole('checkbox').click();
  await button(page, 'Submit').click();
  await listRow(page, 'Notice of the medical').getByText('Done').waitFor();
  await page.keyboard.press('Escape');
  await listRow(page, 'Documents from your PEO').getByText('Done').waitFor();

  await button(page, 'Start Federal tax form (W-4)').click();
  await button(page, 'Ver el formulario en español').click();
  await button(page, 'See the form in English').waitFor();
  await readToTheEnd(page);
  await button(page, 'Type it instead').click();
  await page.keyboard.type('Ida Castellan');
  expect(await countDarkPixels(page, signatureArea)).toBe(0);
  await button(page, 'Confirm and save').click();
  await page.getByText('This form is signed').waitFor();
  await expect.poll(() => countDarkPixels(page, signatureArea)).toBeGreaterThan(50);
  await expectAccessible(page);
  await button(page, 'Finish').click();

  await page.reload();
  for (const task of ['Documents from your PEO', 'Federal tax form (W-4)'])
    await listRow(page, task).getByText('Done').waitFor();
  // Tasks that only the company can do aren't counted.
  await openFromNavigation(page, 'Dashboard');
  await page.getByText('You have 3 things left to do').waitFor();
});

test('On a phone, leaving while a signature is being saved still signs the document', async () => {
  const page = await signedInPage('employee', {
    ...phoneSize,
    hasTouch: true,
    path: '/#?app=MY_DOCS&clients=A10071',
  });
  const agreement = 'Confidentiality agreement';
  await listRow(page, agreement).getByRole('button').click();
  await readToTheEnd(page);
  await page.getByText('Turn your phone sideways').waitFor();
  await expectAccessible(page);
  await drawSignature(page);
  await addServiceCondition(page, { address: 'esign/confirm', delay: 1500, times: 1 });
  await button(page, 'Confirm and save').click();
  await page.goBack();
  await page.getByRole('searchbox').fill(agreement);
  await page.getByRole('button', { name: new RegExp(`^${agreement}`) }).click();
  await waitForPage(page);
  await button(page, /next page/i).click();
  await expect
    .poll(() => countDarkPixels(page, { left: 0.1, top: 0.1, right: 0.6, bottom: 0.4 }))
    .toBeGreaterThan(50);
});

test('If the session has ended, the user signs in before the signature is sent, and the company sees it', async () => {
  const page = await signedInPage('employee', { path: '/#?app=MY_DOCS&clients=A10071' });
  await listRow(page, 'Confidentiality agreement').getByRole('button').click();
  await readToTheEnd(page);
  await drawSignature(page);
  await endSession(page);
  await button(page, 'Confirm and save').click();
  await page.getByRole('dialog', { name: 'Sign in to continue' }).waitFor();
  await signIn(page, 'employee');
  await waitForText(page, 'The document is signed.');

  const admin = await signedInPage('admin', {
    sameSandboxAs: page,
    path: '/#?app=COMPANY_DIR_ADM&clients=A10071',
  });
  await admin.getByRole('searchbox').first().fill('Marisol');
  await admin
    .getByRole('row', { name: /Marisol/ })
    .getByRole('button')
    .first()
    .click();
  await button(admin, 'Documents').click();
  await button(admin, 'Actions for Confidentiality agreement').click();
  const [report] = await Promise.all([
    admin.waitForEvent('download'),
    menuitem(admin, 'Signature report').click(),
  ]);
  expect(readFileSync(await report.path(), 'latin1').slice(0, 5)).toBe('%PDF-');
});
