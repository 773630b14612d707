import { expect, test } from 'vitest';
import { button, expectAccessible, heading, signedInPage, waitForText } from './walk';

test('An administrator completes Form 5500, corrects errors, attaches a report, signs it and saves the PDF', async () => {
  // The return can only be signed after the plan year has ended.
  const page = await signedInPage('admin', {
    now: '2027-01-04T10:00:00-05:00',
    path: '/#?app=RetirementComplianceApp',
  });
  await heading(page, 'Compliance').waitFor();
  await page.getByRole('button', { name: /^Open/ }).first().click();
  const field = (name: string | RegExp) => page.getByRole('textbox', { name });
  const toPage = (name: string) =>
    page.getByRole('button', { name: new RegExp(`^${name}`) }).click();

  // Errors on a page are links to their section.
  await toPage('Plan information');
  await waitForText(page, '“Plan sponsor” isn’t complete');
  await expectAccessible(page);
  await page.getByRole('link', { name: 'Plan sponsor', exact: true }).click();
  await field('Business code').fill('311811');
  await field('Business code').press('Enter');
  await page.getByText('“Plan sponsor” isn’t complete').waitFor({ state: 'detached' });

  await button(page, 'Next: Schedule A').click();
  await button(page, 'Next: Schedule C').click();
  await button(page, 'Add').click();
  await field('Name').fill('Harbor Advisors');
  await field('Paid by the plan').fill('6200');
  await button(page, 'Save').click();
  await button(page, 'Remove Harbor Advisors').click();
  await page.getByRole('button', { name: 'Remove', exact: true }).last().click();
  await waitForText(page, 'Removed');
  expect(await page.getByRole('heading', { name: 'Harbor Advisors' }).count()).toBe(0);

  await button(page, 'Next: Plan finances').click();
  await button(page, 'Edit Expenses').click();
  await field('Refunded contributions').fill('180');
  await button(page, 'Review').click();
  await button(page, 'Stay').click();
  await button(page, 'Save').click();
  await button(page, 'Edit Expenses').waitFor();

  await page.reload();
  await toPage('Plan finances');
  await waitForText(page, '$180.00');
  await button(page, 'Next: Benefits and coverage').click();
  await button(page, 'Edit Who is covered').click();
  await page.getByRole('radio', { name: 'Yes' }).last().check();
  await button(page, 'Save').click();
  await button(page, 'All pages').click();

  await toPage('Attachments');
  await button(page, 'Choose document type').click();
  await page.getByRole('checkbox', { name: /audit/i }).check();
  await button(page, 'Continue').last().click();
  await page.locator('input[type=file]').setInputFiles({
    name: 'audit.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4 audit'),
  });
  await waitForText(page, 'audit.pdf');
  await expectAccessible(page);
  await button(page, 'Review').click();

  await button(page, 'Continue').click();
  await field(/administrator.s name/).fill('Nora Okafor');
  await field('Signer ID').fill('NOKAFOR1');
  await page.getByLabel('PIN').fill('1111');
  await page.getByRole('radio', { name: 'No' }).check();
  await button(page, 'Sign and file').click();
  await waitForText(page, 'We can’t find a signer with');
  await page.getByLabel('PIN').fill('4417');
  await expectAccessible(page);
  await button(page, 'Sign and file').click();
  await waitForText(page, /^Your return for \d+ was filed on/);
  expect(await page.content()).not.toContain('4417"');
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: /Download/ }).click();
  expect((await download).suggestedFilename()).toMatch(/^vndl-\d{4}-\d+-5500\.pdf$/);
});
