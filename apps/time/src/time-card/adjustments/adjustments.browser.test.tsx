import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';

const type = page.getByLabelText('What is it for?');
const day = page.getByLabelText('Day', { exact: true });

test('a figure belongs to its type, and where a day has only one, that is chosen', async () => {
  // On a Friday, after work.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  const { alter } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  alter('GET_PAY_ADJUSTMENT_TYPES', ({ value }) => {
    for (const one of value) if (one.PayAdjustmentName !== 'Mileage') one.StartDateTime = '2026-03-12T00:00:00';
  });
  await page.getByRole('button', { name: 'Pay adjustments' }).click();
  await type.selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('120');
  await type.selectOptions('Tool allowance');
  await expect.element(page.getByLabelText('Amount in dollars')).toHaveValue('');

  await page.getByLabelText('Amount in dollars').fill('55');
  await day.fill('2026-03-10');
  await expect.element(type).toHaveDisplayValue('Mileage');
  await expect.element(page.getByLabelText('Number of miles')).toHaveValue('');
});

test('what there is can be seen while nobody knows what may be added, until another try', async () => {
  const { conditions } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  conditions.add({ address: 'GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS', status: 500 });
  await page.getByRole('button', { name: 'Pay adjustments' }).click();
  await expect.element(page.getByText('No adjustments yet')).toBeVisible();
  conditions.clear();
  await page.getByTestId('payadjustment-adddrawer-oops').getByRole('button').click();
  await page.getByRole('tab', { name: 'Add adjustment' }).click();
  await expect.element(type).toBeVisible();
});

test('of what a manager has made something else meanwhile, the new type and its figure show before anything is saved', async () => {
  const { alter, sent } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  const drawer = page.getByRole('dialog').last();
  const press = (name: string) => drawer.getByRole('button', { name, exact: true }).click();
  await page.getByRole('button', { name: 'Pay adjustments' }).click();
  await type.selectOptions('Mileage');
  await page.getByLabelText('Number of miles').fill('12');
  await press('Save');
  await page.getByRole('tab', { name: 'History' }).click();
  await page.getByTestId(/^payAdjustments\.1\./).click();
  await press('Edit');
  await page.getByLabelText('Number of miles').fill('14');
  alter('GET_PAY_ADJUSTMENT_DATA', ({ value }) => {
    for (const one of value) Object.assign(one, { PayAdjustmentID: 2, Unit: 30, Amount: 30 });
  });
  const count = sent('SAVE_PAY_ADJUSTMENT_DATA').length;
  await press('Save');
  await expect.element(drawer.getByText('Tool allowance')).toBeVisible();
  await expect.element(drawer.getByLabelText('Amount in dollars')).toHaveValue('30');
  expect(sent('SAVE_PAY_ADJUSTMENT_DATA')).toHaveLength(count);
  await drawer.getByLabelText('Amount in dollars').fill('35');
  await press('Save');
  await vi.waitFor(() => expect(sent('SAVE_PAY_ADJUSTMENT_DATA').at(-1)).toMatchObject({ PayAdjustmentID: 2, Unit: 35 }));
});
