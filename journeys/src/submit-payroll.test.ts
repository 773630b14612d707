import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  hoursField,
  openFromNavigation,
  openPayEntry,
  phoneSize,
  postToService,
  signedInPage,
  startPayroll,
  type VisitOptions,
  waitForText,
} from './walk';

/** Opens the review of the next payroll. Employees with a salary are already paid automatically. */
async function openReview(options?: VisitOptions) {
  const page = await signedInPage('admin', {
    path: '/#?app=PAYROLL_HTML&clients=A10071',
    ...options,
  });
  await startPayroll(page);
  await button(page, 'Enter pay').click();
  await button(page, 'Review and submit').click();
  await waitForText(page, 'Before you submit');
  return page;
}

/** Double-clicks every button, like an impatient user. */
async function submit(page: Page) {
  await button(page, 'Submit payroll').dblclick();
  await waitForText(page, 'Submit this payroll?');
  await button(page, 'Submit payroll').last().dblclick();
}

async function textOfFirstPage(file: Uint8Array): Promise<string> {
  const document = await getDocument({ data: new Uint8Array(file) }).promise;
  const page = await document.getPage(1);
  const { items } = await page.getTextContent();
  return items.map((item) => ('str' in item ? item.str : '')).join(' ');
}

test('An administrator submits a payroll, and the dashboard, payroll list and a reload show the same status', async () => {
  const page = await signedInPage('admin');
  await button(page, 'All payrolls').click();
  await heading(page, 'Payroll').waitFor();
  await openPayEntry(page);
  const hours = hoursField(page, 'Alvarez');
  await hours.fill('80');
  await hours.press('Enter');
  await button(page, 'Save').click();
  await waitForText(page, 'Saved');
  await button(page, 'Review and submit').click();
  await waitForText(page, '$1,960.00');
  await waitForText(page, '23 people won’t get a check.');

  await button(page, 'Create reports').click();
  const journal = page.waitForEvent('popup');
  await button(page, 'Payroll Journal, PDF').click();
  const journalPage = await journal;
  await journalPage.waitForURL(/preprocreports/);
  const journalFile = await page.request.get(journalPage.url());
  expect(journalFile.headers()['content-type']).toBe('application/pdf');
  expect(await textOfFirstPage(await journalFile.body())).toContain('Alvarez, Marisol');
  await expectAccessible(page);

  const submissions: string[] = [];
  page.on(
    'request',
    (request) =>
      request.method() === 'POST' &&
      request.url().includes('payrollsubmissions') &&
      submissions.push(request.url()),
  );
  await submit(page);
  await waitForText(page, 'Your payroll is submitted');
  expect(submissions.length).toBe(1);
  await expectAccessible(page);

  await page.reload();
  await waitForText(page, 'Your payroll is submitted');
  await waitForText(page, /^Submitted by Nora Okafor/);
  await page.getByRole('link', { name: 'All payrolls' }).click();
  const submitted = page
    .getByRole('listitem')
    .filter({ has: page.getByText('Submitted', { exact: true }) });
  await expect.poll(() => submitted.count()).toBe(1);

  // The payroll isn't on hold, so the dashboard offers nothing to solve.
  await addServiceCondition(page, { address: 'upcoming-dates', status: 503, times: 1 });
  await openFromNavigation(page, 'Dashboard');
  const card = page.getByTestId('vandrel.payroll.dashboard.currentPayroll');
  await card.getByText('Submitted', { exact: true }).waitFor();
  await waitForText(page, /^Your people will be paid on/);
  expect(await card.getByRole('button', { name: /^(?!Show the total)/ }).count()).toBe(0);
  await button(page, 'Try again').click();
  await waitForText(page, 'Federal bank holiday');
  await expectAccessible(page);
  await button(page, 'Upcoming').click();
  await waitForText(page, 'Bonuses');
  await expectAccessible(page);
  await page.getByTestId('vandrel.app.dashboard.upcomingPayrolls.payroll.0.goToPayroll').click();
  await waitForText(page, 'How do you want to start?');
});

test('After a lost response, the page checks whether the payroll was submitted before offering anything', async () => {
  const page = await openReview();
  let isConnectionLost = false;
  const submissions: string[] = [];
  await page.route('**/payrollsubmissions/**', async (route) => {
    if (route.request().method() === 'POST') {
      submissions.push(route.request().postDataJSON().submissionId);
      // The service receives the request, but its response is lost.
      isConnectionLost = true;
      await route.fetch();
    }
    await (isConnectionLost ? route.abort() : route.continue());
  });
  await submit(page);
  await waitForText(page, 'We’re not sure whether your payroll was submitted');
  expect(await page.getByText('Submit payroll', { exact: true }).count()).toBe(0);
  isConnectionLost = false;
  await button(page, 'Check again').click();
  await waitForText(page, 'Your payroll is submitted');
  expect(submissions.length).toBe(1);
});

test('On a phone, a payroll above the limit needs a wire transfer, and a refused submission keeps it open', async () => {
  const page = await openReview(phoneSize);
  const parameters = new URLSearchParams(new URL(page.url()).hash.slice(2));
  const bonus = {
    id: null,
    correlationId: 'line',
    changes: { clientPayCompId: '1006', overrideAmount: 150_000 },
  };
  const checks = [{ id: { correlationId: 'check' }, changes: {}, payComponents: [bonus] }];
  // Another user changes the payroll while this page is open.
  const [, , payPeriod] = parameters.get('route')!.split(':');
  await postToService(
    page,
    `/payroll-rem/checks/${JSON.parse(payPeriod!)}/save?cltacctnbrs=ca:0071%204482`,
    {
      payees: [{ pk: '1', checks }],
    },
  );
  await submit(page);
  await waitForText(page, /^Pay has changed since you reviewed it/);
  await waitForText(page, '$158,597.70');
  await waitForText(page, 'This payroll needs a wire transfer');
  await expectAccessible(page);

  await addServiceCondition(page, { address: 'payrollsubmissions', delay: 900 });
  await submit(page);
  await waitForText(page, 'Your payroll is being submitted');
  await page.getByRole('link', { name: 'All payrolls' }).click();
  await waitForText(page, /^\s*Juniper & Finch Bakery, check date .*: Your payroll is submitted/);
  await page.getByText('On hold', { exact: true }).waitFor();
  await button(page, /^View/).first().click();
  await waitForText(page, 'Your payroll is submitted');
  await button(page, 'Wire instructions').click();
  const steps = page.getByRole('list').filter({ hasText: 'Ask your bank for a wire transfer' });
  // The steps are below one another, even if they are short.
  expect(await steps.evaluate((list) => getComputedStyle(list).display)).toBe('grid');
  await expectAccessible(page);
});

test('A bank change is reviewed in the middle of a payroll, which then continues where it was left', async () => {
  const page = await openReview();
  await button(page, 'Review bank changes').click();
  await button(page, 'Approve').click();
  await waitForText(page, 'All bank changes are reviewed');
  await button(page, 'Continue payroll').click();
  await waitForText(page, 'Before you submit');
  await openFromNavigation(page, 'Payroll');
  await heading(page, 'Payroll').waitFor();
});
