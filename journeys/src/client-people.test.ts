import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  headersForChanges,
  heading,
  menuitem,
  openFromNavigation,
  postToService,
  row,
  setServiceTime,
  signedInPage,
  startPayroll,
  waitForText,
} from './walk';

const addressOf = (app: string) => `/#?app=${app}&clients=A10170`;

const now = '2027-01-12T17:00:00Z';
const tenMinutesLater = '2027-01-12T17:10:00Z';
const client = '/onboarding-rem/copl/onboarding-clients/A10170';

/** Marks tasks as done. `taskNames` are grouped by template. */
async function complete(page: Page, taskNames: Record<string, readonly string[]>) {
  const progress = await page.request.get(`${client}/progress`);
  const { content } = await progress.json();
  const headers = await headersForChanges(page);
  const patches = [{ op: 'replace', path: '/status', value: 'COMPLETED' }];
  for (const { name, activities } of content.templates) {
    const tasks = activities.flatMap((activity: any) => activity.tasks);
    for (const task of tasks.filter((one: any) => taskNames[name]?.includes(one.name))) {
      const data = [{ companyTaskId: task.companyTaskId, patches }];
      const answer = await page.request.patch(`${client}/company-tasks`, { data, headers });
      expect(answer.ok()).toBe(true);
    }
  }
}

/**
 * Finishes the setup: staff have reviewed everything, and the client has signed and submitted it.
 */
async function finishSetup(page: Page) {
  const staff = await signedInPage('staff', { sameSandboxAs: page });
  await button(staff, 'Find a client').last().waitFor();
  await complete(staff, { CSO_Vandrel_Setup: ['PAY_SCHEDULE', 'COMPANY_REVIEW'] });
  await postToService(page, `${client}/signatory`, {
    caid: 'A10170',
    authorizedSignatory: true,
    title: 'Owner',
    contactId: '10170-P1',
  });
  await complete(page, {
    CSO_Document_Signing: [
      'AUTHORIZED_SIGNATORY',
      'SELECT_DOCUMENTS',
      'DOCUMENT_ESIG_SERVICE_AGREEMENTS',
      'RECOMMENDED_ITEMS',
    ],
  });
  const submission = '/onboarding-rem/submission/A10170?cltAcctNbr=0170%206013';
  const submitted = await postToService(page, submission, {});
  expect(submitted.ok()).toBe(true);
  await setServiceTime(page, tenMinutesLater);
}

test('A new client sets up its pay schedule, people, earlier payrolls and taxes, and pays on that schedule', async () => {
  const page = await signedInPage('owner', { now, path: addressOf('CsoDashHomeApp') });
  await button(page, 'Start Company setup').waitFor();
  await complete(page, {
    CSO_Company_Setup: [
      'FIRST_STEPS_V2',
      'GENERAL_INFORMATION',
      'LEGAL_INFORMATION',
      'BANK_ACCOUNT',
      'MAIN_CONTACT',
    ],
    CSO_People_Setup: ['PEOPLE_FIRST_STEPS'],
    CSO_Payroll_Setup: ['PAYROLL_FIRST_STEPS'],
    CSO_Tax_Setup: ['TAX_FIRST_STEPS'],
  });

  await page.reload();
  await button(page, 'Continue People setup').click();
  await button(page, 'Start Pay schedule').click();
  await page.getByText('Every other week').click();
  await page.getByLabel('First day of the first pay period').fill('2027-01-18');
  await page.getByLabel('First payday').fill('2027-02-05');
  await button(page, 'Show the dates').click();
  await row(page, /Feb 1 - Sun, Feb 14.*Feb 19/).waitFor();
  await expectAccessible(page);
  await button(page, 'Continue').click();

  await button(page, 'Start Your people').click();
  await button(page, 'Add').click();
  await menuitem(page, 'Individual contractor (1099)').click();
  await page.getByLabel('Legal first name').fill('Søren');
  await page.getByLabel('Legal last name').fill('Aas');
  await page.getByLabel('Job title').fill('Cook');
  await button(page, 'Add').last().click();
  await button(page, 'Aas, Søren').waitFor();
  await expectAccessible(page);

  await button(page, 'Import').click();
  // One of the fifty people has no last name.
  const lines = Array.from({ length: 50 }, (_, index) => {
    const lastName = index === 7 ? '' : `Peña ${index}`;
    return `Inés,${lastName},1/4/2027,Baker,"$41,0${index + 10}.50",Year`;
  });
  const columns = 'First name,Last name,First day,Job title,Pay,Pay per';
  const buffer = Buffer.from([columns, ...lines].join('\r\n'), 'latin1');
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'people.csv', mimeType: 'text/csv', buffer });
  await button(page, /^Row 9: Inés/).click();
  await page.getByLabel('Legal last name').fill('Zorn');
  await expectAccessible(page);
  await button(page, 'Use this').click();
  await expectAccessible(page);
  await button(page, 'Add people (50)').click();
  await waitForText(page, 'The people have been added.');
  await page.getByRole('searchbox').fill('zorn');
  await button(page, 'Zorn, Inés').waitFor();
  await button(page, 'Continue').click();

  await button(page, 'Start State and local taxes').click();
  await button(page, 'Finish').click();
  await waitForText(page, 'You’ve finished this part');

  await page.goto(addressOf('CsoTaxesApp'));
  await button(page, 'Start Federal taxes').click();
  for (const answer of [
    'No, it pays people all year',
    'No',
    'More than $1,000: Form 941, each quarter',
    'No, like most companies',
  ])
    await page.getByRole('radio', { name: answer, exact: true }).check();
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await heading(page, 'Tax setup').waitFor();
  await button(page, 'Start Options').click();
  await page
    .getByRole('group', { name: 'Do you want us to look for tax credits?' })
    .getByLabel('Yes')
    .check();
  await page
    .getByRole('group', { name: 'Do you want to offer pay cards?' })
    .getByLabel('No')
    .check();
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await page.getByLabel('Street and number').fill('8 King Street');
  await page.getByLabel('City').fill('Columbus');
  await page.getByLabel('State').selectOption('Ohio');
  await page.getByLabel('ZIP code').fill('43215');
  await expectAccessible(page);
  await button(page, 'Continue').click();

  await page.goto(addressOf('CsoPayrollApp'));
  await button(page, 'Start Earlier payrolls').click();
  await page.getByText('I have paid people in 2027').click();
  await button(page, 'Continue').click();
  await button(page, 'Yes, continue').click();
  for (const name of [/^Payroll registers/, /^Year-to-date wages/])
    await page.getByRole('checkbox', { name }).check();
  const files = ['Wages.csv', 'infected.pdf'].map((name) => ({
    name,
    mimeType: 'text/plain',
    buffer: Buffer.from(name),
  }));
  await page.locator('input[type=file]').setInputFiles(files);
  await button(page, 'Send').click();
  await waitForText(page, 'Some files weren’t sent: 1.');
  await expectAccessible(page);

  await finishSetup(page);
  await page.goto(addressOf('CsoDashHomeApp'));
  await page.reload();
  await button(page, 'Go to payroll').click();
  await waitForText(page, 'Check date Friday, February 5');
  await page.reload();
  await openFromNavigation(page, 'Payroll');
  await waitForText(page, 'Jan 18 – 31');
  await waitForText(page, 'Check date Friday, February 5');
  await startPayroll(page);
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();
  await page
    .getByRole('group', { name: /Peña 0/ })
    .first()
    .waitFor();
}, 120_000);
