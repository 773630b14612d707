import { broadcast } from '@vandrel/framework/eventing';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { sortBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { BankChangesController } from './bank-changes/bank-changes-controller';
import { HealthFlow } from './flow';
import { missingPayRatesController } from './pay-rates/missing-pay-rates-issue';

const openPayRates = (options?: { caid: string }) =>
  openApplication(manifest, 'MissingPayrateRemediationApp', 'group', options);
const openBankChanges = (options?: { caid?: string; context?: object }) =>
  openApplication(manifest, 'OutstandingApprovalsRemediationApp', 'group', options);

const rate = page.getByRole('textbox', { name: 'Pay rate in dollars' });
const save = button('Save pay rate');

test('Saving a pay rate moves on to the next employee, and a rejected rate shows its error', async () => {
  const { holdNextAnswer, bodiesSentTo } = await openPayRates();
  await rate.fill('4');
  await save.click();
  await expect
    .element(page.getByText(/^\$4.00 an hour is below the minimum wage of/))
    .toBeVisible();
  await rate.fill('21.50');
  const releaseAnswer = holdNextAnswer('savePayRate');
  await save.click();
  await save.click({ force: true });
  releaseAnswer();
  await expect.element(page.getByText('1 of 3 pay rates entered')).toBeVisible();
  expect(bodiesSentTo('savePayRate')).toHaveLength(2);
  // The focus moves to the next employee's field, so the user can continue typing.
  await expect.element(rate).toHaveFocus();
  await expect.element(rate).toHaveValue('');
  await expect.element(page.getByText('4.00 an hour')).not.toBeInTheDocument();
});

test('An employee without a pay type needs one chosen, so a salary isn’t saved as an hourly rate', async () => {
  const { alter, bodiesSentTo } = await openPayRates({ caid: 'A10122' });
  alter('/workers', ({ content }) => {
    for (const worker of [content.workers ?? content].flat()) delete worker.payType;
  });
  broadcast('PAYROLL_HEALTH_CHANGED');
  const payType = page.getByRole('combobox', { name: 'Pay type' });
  await expect.element(payType).toHaveValue('');
  await rate.fill('2500');
  await save.click();
  await expect.element(page.getByText('Choose a pay type.')).toBeVisible();
  await payType.selectOptions('A salary each pay period');
  await save.click();
  await expect.poll(() => JSON.stringify(bodiesSentTo('savePayRate'))).toContain('PAY_PERIOD');
});

test('Users without the right to change pay rates can’t enter one', async () => {
  const { withdrawRights } = await openPayRates();
  await expect.element(save).toBeVisible();
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await expect.element(page.getByText('Only people who can change pay rates')).toBeVisible();
  expect(save.query()).toBeNull();
});

test('A pay rate that a colleague has entered in the meantime isn’t overwritten', async () => {
  const { world, bodiesSentTo } = await openPayRates({ caid: 'A10122' });
  await expect.element(rate).toBeVisible();
  const { health } = world.book('payroll', 'A10122');
  const [missing] = health.insights();
  health.enterRate(missing!.weid!, 'HOURLY', 19);
  await rate.fill('21.50');
  await save.click();
  await expect.element(page.getByText('Someone else entered a rate')).toBeVisible();
  // The page has to check this itself, as not every service refuses a second rate.
  expect(bodiesSentTo('savePayRate')).toEqual([]);
});

test('A bank change that a colleague has already approved can’t be denied', async () => {
  const { world, bodiesSentTo } = await openBankChanges({ caid: 'A10122' });
  const decline = button('Deny');
  await expect.element(decline).toBeVisible();
  const { health } = world.book('payroll', 'A10122');
  health.decide(
    health.bankChanges[0]!.changeRequestId,
    'APPROVE',
    world.users.find(({ username }) => username === 'group')!,
  );
  await decline.click();
  await expect.element(page.getByText('Already decided')).toBeVisible();
  expect(bodiesSentTo('declineDirectDeposit')).toEqual([]);
});

test('A bank change isn’t approved if the employee has named another account meanwhile', async () => {
  const { world, bodiesSentTo } = await openBankChanges({ caid: 'A10122' });
  await expect.element(button('Approve')).toBeVisible();
  const [change] = world.book('payroll', 'A10122').health.bankChanges;
  change!.wished = [{ ...change!.wished![0]!, accountNumber: '•••• 6666' }];
  await button('Approve').click();
  await expect.element(page.getByText(/^This request has changed\./)).toBeVisible();
  await expect.element(page.getByText('•••• 6666')).toBeVisible();
  expect(bodiesSentTo('approveDirectDeposit')).toEqual([]);
  await button('Approve').click();
  await expect.element(page.getByText('All bank changes are reviewed')).toBeVisible();
});

test('A user who loses the right to bank changes can’t approve them and no longer sees the account', async () => {
  const { world } = await openBankChanges({ caid: 'A10122' });
  const { wished } = world.book('payroll', 'A10122').health.bankChanges[0]!;
  const account = page.getByText(wished![0]!.accountNumber!);
  await expect.element(account).toBeVisible();
  world.users.find(({ username }) => username === 'group')!.kind = 'employee';
  await button('Approve').click();
  await expect.element(page.getByText('Your role doesn’t include this')).toBeVisible();
  await expect.element(account).not.toBeInTheDocument();
});

test('Double-clicking Approve doesn’t approve the next employee’s bank change', async () => {
  const { bodiesSentTo } = await openBankChanges();
  const approve = button('Approve');
  await approve.click();
  await expect.element(page.getByText('1 of 3 bank changes reviewed')).toBeVisible();
  approve.element().dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }));
  await approve.click();
  await expect.element(page.getByText('2 of 3 bank changes reviewed')).toBeVisible();
  expect(bodiesSentTo('approveDirectDeposit')).toHaveLength(2);
});

test('An employee’s bank changes are reviewed oldest first, so the newest account remains', async () => {
  const { world } = await openBankChanges();
  const { bankChanges } = world.book('payroll', 'A10120').health;
  const oldestFirst = sortBy(bankChanges, ['requestedAt']);
  expect(oldestFirst).not.toEqual(bankChanges);
  for (const { wished } of oldestFirst) {
    const number = wished![0]!.accountNumber!;
    await expect.element(page.getByText(number)).toBeVisible();
    await button('Approve').click();
  }
});

test('The bank changes page shows the title given by the page that opens it', async () => {
  await openBankChanges({ context: { headerTitle: 'New accounts' } });
  await expect.element(page.getByRole('heading', { name: 'New accounts', level: 1 })).toBeVisible();
});

test('A typed pay rate is kept while the user looks at another card', async () => {
  await openPayRates();
  await rate.fill('21.50');
  const cards = page.getByRole('heading', { level: 2 }).getByRole('button');
  await cards.nth(1).click();
  await expect.element(rate).toHaveValue('');
  await cards.first().click();
  await expect.element(rate).toHaveValue('21.50');
});

test('Tab reaches the payroll issues, and repeated load failures ask the user to come back later', async () => {
  const { conditions } = await openApplication(manifest, 'PAYROLL_REMEDIATION', 'group', {
    caid: 'A10122',
  });
  await expect.element(page.getByText('One person has no pay rate', { exact: true })).toBeVisible();
  // The Tab key moves the focus from the back link to the first issue.
  (page.getByRole('link', { name: 'Dashboard' }).element() as HTMLElement).focus();
  await userEvent.tab();
  await expect.element(button(/no pay rate$/)).toHaveFocus();
  conditions.add({ address: '/insights', status: 500 });
  broadcast('PAYROLL_HEALTH_CHANGED');
  const again = button('Try again');
  await again.click();
  await again.click();
  await expect.element(page.getByText('This still isn’t working. Try again later.')).toBeVisible();
  await expect.element(again).not.toBeInTheDocument();
});

test('A response without workers counts as a failure, not as all issues resolved', async () => {
  const { conditions } = signInToSandbox('group');
  conditions.add({ address: '/insights/A10122/workers', body: { content: null } });
  const { queue: rates } = missingPayRatesController(new HealthFlow());
  const { queue: changes } = new BankChangesController(new HealthFlow()).issue;
  await Promise.all([rates.clearAndLoad('A10122'), changes.clearAndLoad('A10122')]);
  expect(rates.state).toBe('failed');
  expect(changes.state).toBe('failed');
});
