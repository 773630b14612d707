import { addDays, today } from '@vandrel/core/day';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { retirementApps } from '../shared/codes';
import type { Draft } from './import/payroll-import';
import { PAYROLLS_CHANGED } from './payrolls';
import { TOTALS_CHANGED } from './totals-dialog';

const open = (app: string, username?: string) => openApplication(manifest, app, username);
const expectText = (text: string | RegExp) =>
  expect.element(page.getByText(text).first(), { timeout: 8000 }).toBeVisible();

const storeDraft = (draft: Partial<Draft>) =>
  sessionStorage.setItem(
    'vandrel.retirement.payrollImport.411871.10071',
    JSON.stringify({ checkDate: today(), ...draft }),
  );
/** Opens the wizard for a new payroll. */
async function openImport(submissionType: 'file' | 'people') {
  storeDraft({ submissionType });
  return open(retirementApps.importPayroll);
}
const columnTitles =
  'Employee ID,Salary,Hours,Social Security wages,Pre-tax,Employer match,Loan 1 number,Loan 1 payment';
const file = (...rows: string[]) =>
  new File([[columnTitles, ...rows].join('\n')], 'payroll.csv', { type: 'text/csv' });
const chooseFile = (chosen: File) => userEvent.upload(button('Your spreadsheet'), chosen);
async function continueToEntries() {
  await expectText(/^We’ve read your file/);
  await button('Continue').click();
}
/** Opens the dialog for an employee's entry. */
async function openEntry(name: string) {
  await button(`Actions for ${name}`).click();
  await menuitem('Edit').click();
}

test('A payroll file is read, completed and sent once, despite double clicks and lost responses', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openImport('file');
  await expectText('Choose the payroll’s file');
  await chooseFile(
    file(
      '101,1960,80,1960,100.10,50.05,,81.68',
      '102,2884.62,80,2884.62,0.1,0.2,,',
      '999,1,1,1,1,1,,',
    ),
  );
  await expectText('Some rows are left out');
  await expect.element(page.getByTestId('retirement.sum')).toHaveTextContent('$232.13');
  await button('Continue').click();

  await expect.element(button('Continue')).toBeDisabled();
  await button('Show only them').click();
  await openEntry('Alvarez, Marisol');
  await button('Save').click();
  await expectText('Enter the loan’s number.');
  await page.getByLabelText('Loan A number').fill('2');
  await button('Save').click();
  await expect.element(page.getByRole('row', { name: /Bennett, Cole/ })).toBeVisible();
  expect(bodiesSentTo('/employees/')).toEqual([{ loans: [{ loanColumn: 'A', loanNumber: 2 }] }]);
  await button('Continue').click();

  await expectText('Totals of this payroll');
  await expect.element(page.getByTestId('retirement.sum')).toHaveTextContent('$232.13');
  loseNextAnswer('/submission');
  await button('Send contributions').dblClick();
  await expectText(/^Your confirmation number is/);
}, 60_000);

test('A contribution that was changed without a response can be changed back', async () => {
  const { loseNextAnswer } = await openImport('file');
  await chooseFile(file('101,1960,80,1960,100.10,50.05,2,81.68'));
  await continueToEntries();
  await openEntry('Alvarez, Marisol');
  const preTax = page.getByLabelText('Pre-tax');
  await preTax.fill('200');
  loseNextAnswer('/employees/', 502);
  await button('Save').click();
  await expectText('Something went wrong');
  await preTax.fill('100.10');
  await button('Save').click();
  await expect.element(preTax).not.toBeInTheDocument();
  await expect.element(page.getByTestId('retirement.sum')).toHaveTextContent('$231.83');
}, 30_000);

test('A negative salary stays unchanged when the employee’s contribution is edited', async () => {
  const { bodiesSentTo, alter } = await openImport('file');
  alter('/status', ({ content, ...bare }) => {
    for (const one of (content ?? bare).employees ?? []) one.salary = -120;
  });
  await chooseFile(file('101,1960,80,1960,100.10,50.05,2,81.68'));
  await continueToEntries();
  await openEntry('Alvarez, Marisol');
  await expect.element(page.getByLabelText('Salary')).toHaveValue('-120.00');
  await page.getByLabelText('Pre-tax').fill('200');
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('/employees/'))
    .toEqual([{ contributions: [{ contributionCode: expect.anything(), amount: 200 }] }]);
});

test('Contributions above the salary or the rest of a loan have to be corrected before continuing', async () => {
  await openImport('file');
  await chooseFile(file('101,1960,80,1960,1960.01,50.05,2,99999', '102,2884.62,80,2884.62,4%,0,,'));
  await continueToEntries();
  for (const { name, hasLoan } of [
    { name: 'Alvarez, Marisol', hasLoan: true },
    { name: 'Bennett, Cole', hasLoan: false },
  ]) {
    await expect.element(button('Continue')).toBeDisabled();
    await openEntry(name);
    await expectText(/can’t contribute more than the salary/);
    if (hasLoan) {
      await expectText(/more than what’s left of the loan/);
      await page.getByLabelText('Loan A payment').fill('81.68');
    }
    await page.getByLabelText('Pre-tax').fill('115.38');
    await button('Save').click();
    await expect.element(page.getByLabelText('Pre-tax')).not.toBeInTheDocument();
  }
  await expect.element(button('Continue')).toBeEnabled();
}, 30_000);

test('An empty loan payment is filled with the usual amount, which typing replaces', async () => {
  await openImport('file');
  await chooseFile(file('101,1960,80,1960,100.10,50.05,,81.68'));
  await continueToEntries();
  await openEntry('Alvarez, Marisol');
  const payment = page.getByLabelText('Loan A payment');
  const moveFocusToPayment = [() => payment.click(), () => userEvent.tab()];
  for (const moveFocus of moveFocusToPayment) {
    await payment.clear();
    await page.getByLabelText('Loan A number').click();
    await moveFocus();
    await expect.element(payment).toHaveValue('106.18');
    await userEvent.keyboard('90');
    await expect.element(payment).toHaveValue('90');
  }
}, 30_000);

test('A payroll file that can’t be used shows the reason, and can be replaced', async () => {
  await openImport('file');
  await chooseFile(new File(['Name\nAna'], 'names.csv', { type: 'text/csv' }));
  await expectText('Columns are missing');
  await expect.element(button('Continue')).toBeDisabled();
  await button('Remove names.csv').click();
  await chooseFile(new File(['x'], 'infected.csv', { type: 'text/csv' }));
  await expectText('We can’t open this file safely.');
  await expect.element(button('Your spreadsheet')).toBeInTheDocument();
}, 30_000);

test('Selected employees are sent by their numbers, and a missing bank account is reported', async () => {
  const setState = vi.spyOn(GlobalStateService.prototype, 'setState');
  const { fetch, conditions } = await openImport('people');
  await expectText('Choose who was paid');
  await button('Deselect all').click();
  for (const name of ['Dubois, Mathieu', 'Bennett, Cole'])
    await page.getByRole('checkbox', { name }).click();
  await button('Continue').click();
  await expectText('Complete the contributions');
  const [address, call] = fetch.mock.calls.find(
    ([url, init]) => `${url}`.includes('/employees') && init?.method === 'POST',
  )!;
  expect(`${address}`).toContain(`checkDate=${today()}`);
  expect(JSON.parse(call!.body as string)).toEqual({ employeeNumbers: [1001001, 1001003] });

  conditions.add({ address: '/review/', status: 422 });
  await button('Continue').click();
  await expectText('There’s no bank account to debit');
  setState.mockResolvedValue(undefined as never);
  await button('Back to payroll contributions').click();
  expect(setState).toHaveBeenLastCalledWith({ app: retirementApps.payroll }, undefined);
}, 30_000);

test('A payroll that a colleague has already sent isn’t sent again without confirmation', async () => {
  const { alter, requestsTo } = await openImport('people');
  const isSent = () => requestsTo('/submission').length > 0;
  await button('Deselect all').click();
  await page.getByRole('checkbox', { name: 'Bennett, Cole' }).click();
  await button('Continue').click();
  await expectText('Complete the contributions');
  await button('Continue').click();
  await expectText('Totals of this payroll');
  alter('/payrolls/new', ({ content }) => Object.assign(content, { priorCheckDates: [today()] }));
  const sendUntilWarning = async () => {
    await button('Send contributions').click();
    await expectText(/^The plan already has a payroll with the check date/);
  };
  await sendUntilWarning();
  await button('Cancel').click();
  await expect
    .element(page.getByText('Send another payroll for this date?'))
    .not.toBeInTheDocument();
  expect(isSent()).toBe(false);
  await sendUntilWarning();
  await button('Send contributions').last().click();
  await expectText(/^Your confirmation number is/);
  expect(isSent()).toBe(true);
}, 30_000);

test('A draft shows a warning if a colleague has already sent a payroll with its check date', async () => {
  storeDraft({ submissionType: 'people', importId: '1' });
  const { alter } = await open(retirementApps.payroll);
  await expectText(/^Your draft for .+ hasn’t been sent yet/);
  await expectText(/^Pick up where you left off/);
  alter('/payrolls/new', ({ content }) => Object.assign(content, { priorCheckDates: [today()] }));
  tellChange(PAYROLLS_CHANGED);
  await expectText(/^The plan already has a payroll with this check date/);
});

test('A check date is checked once it is complete, even if the user clicks Continue first', async () => {
  const setState = vi.spyOn(GlobalStateService.prototype, 'setState');
  const { fetch, requestsTo } = await open(retirementApps.newPayroll);
  await expect.element(page.getByLabelText('Check date')).toBeVisible();
  const [factsAddress] = requestsTo('/payrolls/new');
  const facts = await fetch(factsAddress!);
  const { content } = await facts.json();
  const [sentDate] = content.priorCheckDates;
  const date = page.getByLabelText('Check date');
  await date.fill('2020-12-18');
  await expectText(/^Enter a day from/);
  await date.fill('');
  await expectText('Enter the check date.');
  await date.fill(sentDate);
  await button('Continue').click();
  await expectText(/^The plan already has a payroll with this check date/);
  setState.mockResolvedValue(undefined as never);
  await date.fill(addDays(sentDate, 1));
  await button('Continue').click();
  await expect
    .poll(() => setState.mock.lastCall?.[0])
    .toEqual({ app: retirementApps.importPayroll });
});

test('Totals of this year can be corrected, and those of other years are read-only', async () => {
  const year = new Date().getFullYear();
  const { bodiesSentTo, fetch, requestsTo, conditions } = await open(retirementApps.payrollTotals);
  await button('Actions for Alvarez, Marisol').click();
  await menuitem('Correct').click();
  await page.getByLabelText('Hours').fill('20,000');
  await button('Save').click();
  await expectText(/^Enter the hours of the year/);
  await page.getByLabelText('Hours').fill('2,000');
  // A colleague has corrected salaries in the meantime.
  const [totalsAddress] = requestsTo('/totals?');
  const totals = await fetch(totalsAddress!);
  const { content } = await totals.json();
  const corrected = content.map((one: object) => ({ ...one, salary: 61_000 }));
  conditions.add({ address: '/payrolls/totals', body: { content: corrected }, times: 1 });
  await button('Save').click();
  await expect
    .element(page.getByRole('row', { name: /Alvarez, Marisol.*2,000\.00/ }))
    .toBeVisible();
  expect(bodiesSentTo('/totals/')).toMatchObject([{ planYear: year, hours: 2000, salary: 61_000 }]);
  await page.getByLabelText('Plan year').selectOptions(`${year - 2}`);
  await expect.element(button('Actions for Alvarez, Marisol')).not.toBeInTheDocument();
  await expect.element(page.getByRole('row', { name: /Alvarez, Marisol/ })).toBeVisible();
});

test('A salary can be corrected even if wages are missing and the saved hours exceed a year', async () => {
  const { bodiesSentTo, alter } = await open(retirementApps.payrollTotals);
  alter('/payrolls/totals', ({ content }) => {
    for (const one of [content].flat()) Object.assign(one, { hours: 9999, socSecWages: undefined });
  });
  tellChange(TOTALS_CHANGED);
  await expect.element(page.getByRole('row', { name: /Alvarez, Marisol.*9,999/ })).toBeVisible();
  await button('Actions for Alvarez, Marisol').click();
  await menuitem('Correct').click();
  await page.getByLabelText('Salary').fill('61,000');
  await button('Save').click();
  await expect
    .element(page.getByRole('row', { name: /Alvarez, Marisol.*61,000\.00/ }))
    .toBeVisible();
  expect(bodiesSentTo('/totals/')).toEqual([{ planYear: 2026, salary: 61_000, hours: 9999 }]);
});

test('Users with read-only access can’t add a payroll, and see an error if a download fails', async () => {
  const { conditions } = await open(retirementApps.payroll, 'bookkeeper');
  await expect.element(button('View annual totals')).toBeVisible();
  await expect.element(button('Send contributions')).not.toBeInTheDocument();
  conditions.add({ address: '/file', status: 500 });
  await button(/^Actions for the .* payroll/)
    .first()
    .click();
  await menuitem('Download as a spreadsheet').click();
  await expect.poll(() => document.querySelector('zrt-toast')).not.toBe(null);
});
