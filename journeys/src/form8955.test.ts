import { expect, test } from 'vitest';
import { button, expectAccessible, heading, phoneSize, signedInPage } from './walk';

test('On a phone, an administrator completes Form 8955-SSA, lists former employees and saves the PDF', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=RetirementComplianceApp',
    ...phoneSize,
    hasTouch: true,
    isMobile: true,
  });
  await heading(page, 'Compliance').waitFor();
  await expectAccessible(page);
  await button(page, /^Form 8955-SSA/)
    .first()
    .click();
  await page
    .getByRole('radiogroup', { name: 'More time to file' })
    .getByLabel('Special extension')
    .check();
  await page.getByLabel('Which special extension?').fill('Storm of July');
  await page
    .getByRole('radiogroup', { name: /^Has everyone below/ })
    .getByLabel('Yes')
    .check();
  await button(page, 'Save').click();
  await page.getByText('The form is saved').waitFor();
  await expectAccessible(page);
  await button(page, 'Add person').click();
  await page.getByLabel('Name', { exact: true }).last().fill('Ada Holt');
  await page.getByLabel('Social Security number').fill('611200009');
  await page.getByLabel('What is reported').selectOption('Reported for the first time');
  await page.getByLabel('Vested amount').fill('1,250');
  await expectAccessible(page);
  await button(page, 'Save').last().click();
  await page.getByText('Ada Holt').waitFor();
  await page.getByText('***-**-0009').waitFor();
  await expectAccessible(page);
  const download = page.waitForEvent('download');
  await button(page, 'Download').click();
  expect((await download).suggestedFilename()).toMatch(/^vndl-\d{4}-\d+-8955-ssa\.pdf$/);
});
