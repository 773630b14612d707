import { FormManager } from '@vandrel/framework/forms';
import { markAsLinked } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { identity } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { voidManifest } from '../manifest';

const send = button('Void this check');

async function chooseCheck(payee: string, check: string) {
  await page.getByTestId('vandrel.app.voidCheck.payee').click();
  await page.getByRole('searchbox').fill(payee);
  await page.getByRole('radio', { name: payee }).click();
  await page.getByRole('radio', { name: check }).first().click();
}

async function giveReasonAndConfirm() {
  await page.getByLabelText('Why are you voiding it?').selectOptions('Something else');
  await page.getByRole('checkbox').click();
}

test('A void needs a reason and a confirmation, and isn’t sent again after a lost response', async () => {
  const { world, bodiesSentTo, loseConnection } = await openApplication(
    voidManifest,
    'VoidCheckStubApp',
  );
  await chooseCheck('Alvarez', 'Direct deposit');
  await send.click();
  await expect.element(page.getByText('Choose the best match.')).toBeVisible();
  await expect.element(page.getByText('Check this box to void a direct deposit.')).toBeVisible();
  expect(bodiesSentTo('/void')).toEqual([]);

  await giveReasonAndConfirm();
  // The page can't load the check's state either.
  const reconnect = loseConnection('/void');
  await send.click();
  await expect.element(page.getByText('There’s no connection.')).toBeVisible();
  const stays = expect(inject(FormManager).mayLeave()).rejects.toThrow('User chose to stay');
  await expect
    .element(page.getByText('Leave without knowing whether the check is voided?'))
    .toBeVisible();
  await button('Stay').click();
  await stays;
  reconnect();
  await page.getByRole('radio', { name: 'Its own check date' }).click();
  await send.click();
  await expect.element(page.getByText('The direct deposit is voided')).toBeVisible();
  const summary = page.getByText(/^Alvarez, Marisol, check of .* · \$1,425.13$/);
  await expect.element(summary).toBeVisible();
  // The check was subtracted from the next payroll, which was sent first. The later choice doesn't
  // count.
  const [, ownCheckDate] = /check of (.*?) · /.exec(summary.element().textContent)!;
  await expect
    .element(page.getByText(/^It’s subtracted from your payroll for /))
    .not.toHaveTextContent(ownCheckDate!);
  expect(bodiesSentTo('/void')).toHaveLength(1);
  const book = world.book('payroll', 'A10071');
  const alvarez = book.payees.get('1')!;
  const openPayPeriods = book.payPeriods.filter(
    ({ payPeriodStatusType }) => payPeriodStatusType.id !== 'RELEASED',
  );
  const openChecks = openPayPeriods.flatMap((payPeriod) => book.checksOf(payPeriod, alvarez));
  expect(openChecks).toHaveLength(1);
});

test('Searching for another payee disables Choose until one is selected', async () => {
  await openApplication(voidManifest, 'VoidCheckStubApp');
  await chooseCheck('Alvarez', 'Direct deposit');
  await page.getByTestId('vandrel.app.voidCheck.payee').click();
  const choose = button('Choose');
  await expect.element(choose).toBeEnabled();
  await page.getByRole('searchbox').fill('Dubois');
  await expect.element(choose).toBeDisabled();
});

test('A check that a colleague has already voided isn’t voided again', async () => {
  const { world, bodiesSentTo } = await openApplication(voidManifest, 'VoidCheckStubApp');
  await chooseCheck('Alvarez', 'Direct deposit');
  const book = world.book('payroll', 'A10071');
  const [latest] = book.releasedPayPeriods;
  const payee = book.payees.get('1')!;
  book.voidCheck(latest!, payee, book.checksOf(latest!, payee)[0]!);
  await giveReasonAndConfirm();
  await send.click();
  await expect.element(page.getByText('Someone else changed this, too.')).toBeVisible();
  await expect.element(send).not.toBeInTheDocument();
  expect(bodiesSentTo('/void')).toEqual([]);
});

test('A check isn’t voided while it is unknown whether the next payroll is still open', async () => {
  const { conditions, bodiesSentTo } = await openApplication(voidManifest, 'VoidCheckStubApp');
  await chooseCheck('Alvarez', 'Direct deposit');
  await giveReasonAndConfirm();
  conditions.add({ address: '/payperiods', status: 503 });
  await send.click();
  await expect.element(page.getByText('Something went wrong').first()).toBeVisible();
  expect(bodiesSentTo('/void')).toEqual([]);
  conditions.clear();
  await send.click();
  await expect.element(page.getByText('The direct deposit is voided')).toBeVisible();
});

test('If the chosen payroll is submitted in the meantime, the user has to choose another check date', async () => {
  const { world } = await openApplication(voidManifest, 'VoidCheckStubApp');
  await chooseCheck('Alvarez', 'Direct deposit');
  await giveReasonAndConfirm();
  const nextCheckDate = page.getByRole('radio', { name: 'Next check date' });
  await page.getByRole('radio', { name: 'Its own check date' }).click();
  await nextCheckDate.click();
  const [payPeriod, later] = world
    .book('payroll', 'A10071')
    .payPeriods.filter((one) => one.payPeriodStatusType.id === 'INITIAL');
  payPeriod!.payPeriodStatusType.id = 'SUBMITTED';
  await send.click();
  await expect.element(nextCheckDate).toHaveAttribute('value', later!.primaryId.entityKey);
  await send.click();
  await expect.element(page.getByText('Choose a check date.')).toBeVisible();
  await nextCheckDate.click();
  await send.click();
  await expect.element(page.getByText('The direct deposit is voided')).toBeVisible();
});

test('A check from last year is voided with the next payroll only if the user chooses that', async () => {
  const { world, bodiesSentTo } = await openApplication(voidManifest, 'VoidCheckStubApp', 'group', {
    caid: 'A10150',
  });
  const [person] = world.company('A10150')!.people;
  await page.getByTestId('vandrel.app.voidCheck.payee').click();
  await page.getByRole('searchbox').fill(person!.lastName);
  await page.getByRole('radio', { name: person!.lastName }).first().click();
  const checkOfLastYear = page.getByRole('radio', { name: ', 2025' }).first();
  while (checkOfLastYear.elements().length === 0) await button('Show more').click();
  await checkOfLastYear.click();
  await expect
    .element(
      page.getByText('It counts for 2026: pay, taxes and year-end forms of 2025 don’t change.'),
    )
    .toBeVisible();
  await send.click();
  await expect.element(page.getByText('Choose a check date.')).toBeVisible();
  expect(bodiesSentTo('/void')).toEqual([]);
});

test.each([
  ['another application', identity<object>, 'Novák, Pavel'],
  // A link could make a user void one person's check under another person's name, so names in links
  // are ignored.
  ['a link', markAsLinked, 'Choose a person or a vendor'],
])(
  'The payee can be preselected by another application but not by a link: %s',
  async (_, given, shown) => {
    const payee = { id: '1', name: 'Novák, Pavel', isVendor: false };
    await openApplication(voidManifest, 'VoidCheckStubApp', 'admin', { context: given({ payee }) });
    await expect.element(page.getByTestId('vandrel.app.voidCheck.payee')).toHaveTextContent(shown);
  },
);
