import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test.each([
  ['bookkeeper', 'A10071', 'You don’t have access to hiring'],
  ['admin', 'A10088', 'This company doesn’t have Hiring'],
])('The %s of company %s sees the message “%s”', async (username, caid, message) => {
  const { fetch } = await openApplication(manifest, 'HIRING', username, { caid });
  await expect.element(page.getByText(message)).toBeVisible();
  const jobRequests = fetch.mock.calls.filter(([url]) => `${url}`.includes('/jobPosting'));
  expect(jobRequests).toEqual([]);
});

test('The job list updates by itself when a job is published', async () => {
  const { world } = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const row = page.getByRole('row', { name: /Shift lead/ });
  await expect.element(row.getByText('Publishing')).toBeVisible();
  world.advanceClock(120_000);
  await expect.element(row.getByText('Published'), { timeout: 6000 }).toBeVisible();
});

test('A job list that fails to load shows an error and can be loaded again', async () => {
  const { conditions } = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  await page.getByText('Driver', { exact: true }).click();
  conditions.add({ address: '/jobPosting', status: 500 });
  await page.getByRole('link', { name: 'Jobs' }).click();
  await expect.element(button('Try again')).toBeVisible();
  conditions.clear();
  await button('Try again').click();
  await expect.element(page.getByText('Bookkeeper')).toBeVisible();
});
