import { addDays, today, weekStart } from '@vandrel/core/day';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { ColleaguesShifts } from './colleagues-shifts';

const tuesday = weekStart(addDays(today(), 14), 2);

test('Requesting a colleague’s shift shows its current times, and fails if it is no longer offered', async () => {
  const Day = () => <ColleaguesShifts account={timeAccount()} selectedDate={tuesday} />;
  const alone = { ...manifest, applications: { TAHTML_EMP: screen(async () => Day) } };
  const { alter, bodiesSentTo } = await openApplication(alone, 'TAHTML_EMP', 'employee');
  let currentShift = { IsPostedShift: true, StartDateTime: `${tuesday}T06:05:00` };
  alter('GetOtherEmployeeScheduleDetails', ({ value: [first] }) =>
    Object.assign(first, currentShift),
  );
  await expect.element(page.getByText('6:05 AM')).toBeVisible();
  currentShift = { ...currentShift, StartDateTime: `${tuesday}T07:10:00` };
  await button('Request shift').first().click();
  // Once in the list and once in the question.
  await expect.poll(() => page.getByText('7:10 AM').elements()).toHaveLength(2);
  await button('Cancel').click();
  currentShift.IsPostedShift = false;
  await button('Request shift').first().click();
  await expect.element(page.getByText('You can’t request this shift anymore.')).toBeVisible();
  expect(bodiesSentTo('REQUEST_SHIFT')).toEqual([]);
});
