import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';
import { readAdjustments } from './sent-adjustment';

const type = page.getByLabelText('What is it for?');
const day = page.getByLabelText('Day', { exact: true });

test('Changing the type of a pay adjustment clears its amount, and the only type of a day is preselected', async () => {
  // A Friday after work.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  const { alter } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  alter('GET_PAY_ADJUSTMENT_TYPES', ({ value }) => {
    for (const one of value)
      if (one.PayAdjustmentName !== 'Mileage') one.StartDateTime = '2026-03-12T00:00:00';
  });
  await button('Pay adjustments').click();
  await type.selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('120');
  await type.selectOptions('Tool allowance');
  await expect.element(page.getByLabelText('Amount in dollars')).toHaveValue('');

  await page.getByLabelText('Amount in dollars').fill('55');
  await day.fill('2026-03-10');
  await expect.element(type).toHaveDisplayValue('Mileage');
  await expect.element(page.getByLabelText('Number of miles')).toHaveValue('');
});

test('Existing pay adjustments are shown even if the types for new ones fail to load', async () => {
  const { conditions } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  conditions.add({ address: 'GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS', status: 500 });
  await button('Pay adjustments').click();
  await expect.element(page.getByText('No adjustments yet')).toBeVisible();
  conditions.clear();
  await page.getByTestId('payadjustment-adddrawer-oops').getByRole('button').click();
  await page.getByRole('tab', { name: 'Add adjustment' }).click();
  await expect.element(type).toBeVisible();
});

test('Editing a pay adjustment keeps a manager’s new date, and fails if the manager has changed its type', async () => {
  const { bodiesSentTo } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  const save = 'SAVE_PAY_ADJUSTMENT_DATA';
  const drawer = page.getByRole('dialog').last();
  const press = (name: string) => drawer.getByRole('button', { name, exact: true }).click();
  const change = async (to: object) => {
    const [{ PayAdjustmentDataID }] = (await readAdjustments(timeAccount(), {
      start: '2026-12-20',
      end: '2026-12-26',
    })) as [any];
    await timeAccount().value(`EMPLOYEE.PAYADJUSTMENTDATA.${save}`, {
      ...(bodiesSentTo(save).at(-1) as any),
      PayAdjustmentDataID,
      ...to,
    });
  };
  await button('Pay adjustments').click();
  await type.selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('12');
  await press('Save');
  await page.getByRole('tab', { name: 'History' }).click();
  await page.getByTestId(/^payAdjustments\.1\./).click();
  await press('Edit');
  await page.getByLabelText('Number of miles').fill('14');
  const PayAdjustmentDate = '2026-12-22T00:00:00.000';
  await change({ PayAdjustmentDate });
  await press('Save');
  await expect.poll(() => bodiesSentTo(save).at(-1)).toMatchObject({ PayAdjustmentDate, Unit: 14 });

  await page.getByTestId(/^payAdjustments\.1\./).click();
  await press('Edit');
  await page.getByLabelText('Number of miles').fill('15');
  await change({ PayAdjustmentID: 2, Unit: 30 });
  const { length } = bodiesSentTo(save);
  for (let times = 0; times < 2; times += 1) {
    await press('Save');
    await expect.element(drawer.getByText(/changed what this is for/)).toBeVisible();
  }
  expect(bodiesSentTo(save)).toHaveLength(length);
  await press('Cancel');
  await button('Leave without saving').click();
  await expect.element(drawer.getByRole('heading', { name: 'Tool allowance' })).toBeVisible();
});

test('Adding the same pay adjustment again needs a confirmation, even in a new form', async () => {
  const { bodiesSentTo } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  const drawer = page.getByRole('dialog').last();
  await button('Pay adjustments').click();
  const add = async () => {
    await type.selectOptions('Tool allowance');
    await page.getByLabelText('Amount in dollars').fill('50');
    await drawer.getByRole('button', { name: 'Save', exact: true }).click();
  };
  await add();
  await expect.element(type).toHaveDisplayValue('Choose');
  await add();
  await expect.element(page.getByText('That day already has the same adjustment.')).toBeVisible();
  await button('Cancel').last().click();
  await expect.element(page.getByText('Already added')).not.toBeInTheDocument();
  expect(bodiesSentTo('SAVE_PAY_ADJUSTMENT_DATA')).toHaveLength(1);
  await drawer.getByRole('button', { name: 'Save', exact: true }).click();
  await button('Add it again').click();
  await expect.poll(() => bodiesSentTo('SAVE_PAY_ADJUSTMENT_DATA')).toHaveLength(2);
});
