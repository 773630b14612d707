import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { loadAvailability, saveAvailability } from '@vandrel/time/availability';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { openAvailability } from './open-availability';

test('Overlapping hours must be corrected before saving, and a day can last until midnight', async () => {
  await openApplication(manifest, 'TAHTML_EMP', 'employee');
  openAvailability(timeAccount());
  // Her availability was from 4 AM to 4 PM.
  const wednesday = page.getByRole('group', { name: 'Wednesday' });
  const save = button('Save');
  await wednesday.getByRole('button', { name: 'Add hours' }).click();
  await save.click();
  await expect
    .element(wednesday.getByText('This time overlaps with another.').first())
    .toBeVisible();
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

test('Saving availability keeps the day that a manager has changed meanwhile', async () => {
  await openApplication(manifest, 'TAHTML_EMP', 'employee');
  openAvailability(timeAccount());
  const wednesday = page.getByRole('group', { name: 'Wednesday' });
  await wednesday.getByLabelText('From').fill('5 am');
  const { days, ...rest } = await loadAvailability(timeAccount());
  await saveAvailability(timeAccount(), {
    ...rest,
    days: days.with(3, { ...days[3]!, ranges: [{ id: 0, start: '12:00', end: '20:00' }] }),
  });
  await button('Save').click();
  await expect.element(page.getByText('Your availability is saved.')).toBeVisible();
  const saved = await loadAvailability(timeAccount());
  const startOn = (weekday: number) => saved.days[weekday]!.ranges[0]!.start;
  expect(startOn(2)).toBe('05:00');
  expect(startOn(3)).toBe('12:00');
});
