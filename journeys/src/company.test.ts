import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  expectFitsWidth,
  heading,
  hoursField,
  menuitem,
  openPayEntry,
  phoneSize,
  row,
  signedInPage,
  startPayroll,
  tab,
  type VisitOptions,
  waitForText,
} from './walk';

const openPage = (username: string, path: string, options?: VisitOptions) =>
  signedInPage(username, { path: `/#?${path}`, ...options });
const openSettings = (username: string, caid: string, options?: VisitOptions) =>
  openPage(username, `app=COMPANY_HTML&clients=${caid}`, options);

test('A delivery change made while reviewing a payroll appears in that review', async () => {
  const page = await openPage('admin', 'app=PAYROLL_HTML&clients=A10071');
  await startPayroll(page);
  await button(page, 'Enter pay').click();
  await button(page, 'Actions').click();
  await button(page, 'More options').click();
  await button(page, /^Packages and delivery/).click();
  await waitForText(page, 'Quarterly returns');
  await button(page, 'Close').last().click();

  await button(page, 'Review and submit').click();
  const delivery = page.getByRole('region', { name: 'Delivery of printed checks' });
  await delivery.getByText('To Nora Okafor').waitFor();
  await delivery.getByRole('button', { name: 'Change' }).click();
  await waitForText(page, 'Contains the checks for this payroll');
  await expectAccessible(page);
  await button(page, 'Add one-time change').first().click();
  await page.getByRole('checkbox').first().check();
  await page.getByLabel('Attention').fill('The shop');
  await button(page, 'Add address').click();
  await page.getByLabel('Street and number').fill('4 Elm Court');
  await page.getByLabel('City').fill('New Albany');
  await page.getByLabel('State').selectOption('Ohio');
  await page.getByLabel('ZIP or postal code').fill('43054');
  await expectAccessible(page);
  await button(page, 'Use this address').click();
  // The new address doesn't clear the other fields.
  await expect.poll(() => page.getByLabel('Attention').inputValue()).toBe('The shop');
  await waitForText(page, '4 Elm Court, New Albany, OH 43054');
  await expectAccessible(page);
  await button(page, 'Save').last().click();
  await waitForText(page, 'The shop · 4 Elm Court, New Albany, OH 43054');
  await button(page, 'Close').last().click();
  await delivery.getByText('To The shop').waitFor();
  await page.reload();
  await delivery.getByText('To The shop').waitFor();
});

test('Leaving two drawers with unsaved changes asks for confirmation only once', async () => {
  const page = await openSettings('admin', 'A10071');
  await button(page, 'Add one-time change').first().click();
  await page.getByLabel('Attention').fill('The shop');
  await button(page, 'Add address').click();
  await page.getByLabel('City').fill('Dublin');
  await button(page, 'Close').last().click();
  await button(page, 'Leave without saving').click();
  await page.getByRole('dialog').first().waitFor({ state: 'detached' });
  await heading(page, 'Company settings').waitFor();
});

test('A user adds a job while entering pay without losing hours, then duplicates, ends and imports jobs', async () => {
  const page = await openPage('group', 'app=PAYROLL_HTML&clients=A10140');
  await openPayEntry(page, 'Ashby');
  const hours = hoursField(page, 'Ashby');
  await hours.fill('7');
  await button(page, /^All earnings/)
    .nth(2)
    .click();
  await button(page, 'Assignments').click();
  const openNewJob = async () => {
    await page.getByRole('button', { name: /^Job/ }).first().click();
    await page.getByRole('option', { name: 'Add a job…' }).click();
  };
  // Cancelling the new job must not affect the hours.
  await openNewJob();
  await page.getByLabel('Job number').fill('77');
  await button(page, 'Cancel').last().click();
  await button(page, 'Leave without saving').click();
  await page.getByRole('option', { name: 'Add a job…' }).click();
  await page.getByLabel('Job number').fill('7700');
  await page.getByLabel('Job name').fill('Quay House');
  await expectAccessible(page);
  await button(page, 'Save').last().click();
  await page.getByRole('option', { name: '7700 Quay House' }).click();
  await page.keyboard.press('Escape');
  await expect.poll(() => hours.inputValue()).toBe('7.00');

  await page.goto('/#?app=COMPANY_HTML&clients=A10140');
  await button(page, 'Continue without saving').click();
  await tab(page, 'Jobs').click();
  const search = page.getByRole('searchbox');
  await search.fill('quay house');
  await button(page, '7700 Quay House').click();
  await button(page, 'Duplicate').click();
  await page.getByLabel('Change order').fill('Attic');
  await button(page, 'Save').click();
  await button(page, '7700 Quay House Attic').click();
  await button(page, 'End').click();
  await waitForText(page, 'End this job?');
  await button(page, 'End').last().click();
  await row(page, /Attic/).waitFor({ state: 'detached' });

  await button(page, 'Import jobs').click();
  const lines = Array.from(
    { length: 300 },
    (_, index) => `Pier ${index},Pilón,${index === 7 ? '13/45/2026' : '1/4/2027'}`,
  );
  const buffer = Buffer.from(['Segment 1,Segment 2,Start date', ...lines].join('\r\n'), 'latin1');
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'piers.csv', mimeType: 'text/csv', buffer });
  await button(page, /^Row 9: Pier 7 Pilón/).click();
  await page.getByLabel('Starts').fill('2027-01-05');
  await expectAccessible(page);
  await button(page, 'Use this').click();
  await expectAccessible(page);
  await button(page, 'Add jobs (300)').click();
  await waitForText(page, 'The jobs are added.');
  await page.reload();
  await search.fill('pilón');
  await waitForText(page, 'of 6');
  await search.fill('pier 7 pilón');
  await row(page, /^Pier 7 Pilón Jan 5, 2027/).waitFor();
  await search.fill('quay');
  await row(page, /Quay House/).waitFor();
  await expect.poll(() => page.getByRole('rowheader').allInnerTexts()).toEqual(['7700 Quay House']);
});

test('Suggested labor assignments can be applied to two branches at once', async () => {
  const page = await openSettings('group', 'A10120');
  await tab(page, 'Labor distribution').click();
  await row(page, /Deliveries 1 /).waitFor();
  await expectAccessible(page);
  await button(page, 'Suggest by location').click();
  const branches = page
    .getByRole('option', { name: /^Branch/ })
    .and(page.locator(':not([aria-disabled=true])'));
  await branches.nth(0).click();
  await branches.nth(1).click();
  await button(page, 'Apply').click();
  await waitForText(page, /^Create labor assignments: \d+$/);
  await expectAccessible(page);
  const [first] = await page.locator('.qel-dialog-body li').allInnerTexts();
  await button(page, 'Apply').last().click();
  await waitForText(page, 'The assignments are created.');
  // The user who has created the assignments sees them at the top of the list.
  await expect.poll(() => page.getByRole('rowheader').first().innerText()).toBe(first);
  await page.reload();
  await page.getByRole('searchbox').fill(first!);
  await page.getByRole('rowheader', { name: first!, exact: true }).waitFor();
});

test('A one-time change that fails halfway is undone with a message, and a colleague’s change is kept', async () => {
  const page = await openSettings('admin', 'A10071');
  const oneTimeChanges = page.locator('.company-overrides li');
  await oneTimeChanges.first().waitFor();
  const changesBefore = await oneTimeChanges.allInnerTexts();
  await button(page, 'Add one-time change').first().click();
  await page.getByRole('checkbox').first().check();
  await addServiceCondition(page, {
    address: '/12/overrides',
    status: 500,
    isDone: true,
    times: 1,
  });
  await button(page, 'Save').click();
  await waitForText(page, /^Nothing was changed/);
  await button(page, 'Cancel').click();
  await button(page, 'Leave without saving').click();
  await expect.poll(() => oneTimeChanges.allInnerTexts()).toEqual(changesBefore);

  await addServiceCondition(page, { address: '/overrides/', status: 500, times: 1 });
  await oneTimeChanges.first().getByRole('button').click();
  await menuitem(page, 'Use standard delivery').click();
  await button(page, 'Use standard delivery').last().click();
  await waitForText(page, /Your last change wasn’t saved/);
  await heading(page, 'Company settings').waitFor();
});

test('A user with read-only access sees no buttons to change company settings', async () => {
  const page = await openPage('limited', '');
  await page.locator('#main-content').getByRole('button', { name: 'Find a client' }).click();
  await page.getByLabel('Company name or ID').fill('Alder');
  await page.getByRole('button', { name: /^Alder/ }).click();
  await page.getByRole('link', { name: 'Company settings' }).click();
  await waitForText(page, 'Checks and reports');
  expect(await button(page, /^Edit|one-time change/).count()).toBe(0);
  await tab(page, 'Jobs').click();
  await button(page, /^1001/).first().click();
  await page.getByRole('definition').first().waitFor();
  expect(
    await button(page, /^(Save|End|Duplicate|Add job|Import jobs|End multiple jobs)$/).count(),
  ).toBe(0);
  await expectAccessible(page);
  await button(page, 'Close').click();

  await page.getByRole('link', { name: 'Payroll', exact: true }).click();
  await startPayroll(page);
  await button(page, 'Enter pay').click();
  await button(page, /^All earnings/)
    .nth(2)
    .click();
  await button(page, 'Assignments').click();
  await page.getByRole('button', { name: /^Job/ }).first().click();
  await page.getByRole('option', { name: /^1001/ }).first().waitFor();
  expect(await page.getByRole('option', { name: 'Add a job…' }).count()).toBe(0);
});

test('On a phone, company settings show cards, and every drawer can be used', async () => {
  const page = await openSettings('group', 'A10140', phoneSize);
  await waitForText(page, 'Add one-time change');
  await expectAccessible(page);
  await tab(page, 'Jobs').click();
  await page.getByRole('listitem').filter({ hasText: '1001 Harbor View' }).first().click();
  await button(page, 'Save').waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);
});
