import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { sendNotice } from '@vandrel/time/notices';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';

/** The clock has a button with the same name. */
const fillIn = page
  .getByRole('tabpanel', { name: 'Pay period' })
  .getByRole('button', { name: 'Fill in timesheet' });

/** Opens the bookkeeper's timesheet and enters eight hours for the last open day. */
async function openTimesheet() {
  const visitor = await openApplication(manifest, 'TAHTML_EMP', 'bookkeeper');
  await fillIn.click();
  const day = page
    .getByRole('group')
    .filter({ has: page.getByLabelText('Type') })
    .last();
  await day.getByLabelText('Start').fill('9');
  await day.getByLabelText('End').fill('5p');
  await userEvent.keyboard('{Tab}');
  return { ...visitor, day, submit: () => button('Submit').click() };
}

test('Timesheet entries that are changed after a lost response are updated, not added again', async () => {
  const { bodiesSentTo, loseConnection, day, submit } = await openTimesheet();
  const reconnect = loseConnection('SUBMIT_TIMESHEET');
  await submit();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  reconnect();
  await day.getByLabelText('End').fill('6p');
  await submit();
  await expect.element(fillIn).toBeVisible();
  expect(bodiesSentTo('SUBMIT_TIMESHEET')).toHaveLength(2);
  await fillIn.click();
  await expect.element(day.getByLabelText('End')).toHaveValue('6:00 PM');
});

test('A timesheet isn’t sent while the stored hours can’t be loaded, and the next try works', async () => {
  const { bodiesSentTo, conditions, submit } = await openTimesheet();
  conditions.add({ address: 'GET_TIMECARDS', status: 503, times: 1 });
  await submit();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('SUBMIT_TIMESHEET')).toEqual([]);
  await submit();
  await expect.element(fillIn).toBeVisible();
  expect(bodiesSentTo('SUBMIT_TIMESHEET')).toHaveLength(1);
});

test('Unsaved timesheet entries stay when hours change elsewhere, and are discarded only after a question', async () => {
  const { day } = await openTimesheet();
  sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  await expect.element(day.getByLabelText('End')).toHaveValue('5:00 PM');
  await button('Cancel').click();
  await button('Stay').click();
  await expect.element(day.getByLabelText('End')).toHaveValue('5:00 PM');
  await button('Cancel').click();
  await button('Leave without saving').click();
  await expect.element(fillIn).toBeVisible();
});
