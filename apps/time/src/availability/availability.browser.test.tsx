import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { loadAvailability } from '@vandrel/time/availability';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { openAvailability } from './open-availability';

test('hours that overlap are mended before they are saved, and a day may last until midnight', async () => {
  await openApplication(manifest, 'TAHTML_EMP', 'employee');
  openAvailability(timeAccount());
  // She has been free from 4 AM to 4 PM.
  const wednesday = page.getByRole('group', { name: 'Wednesday' });
  const save = page.getByRole('button', { name: 'Save' });
  await wednesday.getByRole('button', { name: 'Add hours' }).click();
  await save.click();
  await expect.element(wednesday.getByText('This time overlaps with another.').first()).toBeVisible();
  await wednesday.getByLabelText('From').nth(1).fill('6p');
  await wednesday.getByLabelText('Until').nth(1).fill('12 am');
  await save.click();
  await expect.element(page.getByText('Your availability is saved.')).toBeVisible();
  const { days } = await loadAvailability(timeAccount());
  expect(days[2]!.ranges).toMatchObject([
    { start: '04:00', end: '16:00' },
    { start: '18:00', end: '00:00' },
  ]);
});
