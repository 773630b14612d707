import { Tracker } from '@vandrel/framework/tracking';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { openDrawer } from '../events/open-drawer';
import { manifest } from '../manifest';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const jobs = { viewId: 'pjPostedJobsView' };

async function writeJob(title: string) {
  await button('Post a job').last().click();
  await page.getByLabelText('Job title').fill(title);
  await page.getByLabelText('Where it is').fill('Columbus, OH');
  await page.getByLabelText('Description').fill('Bakes.');
  await page.getByLabelText('Email address').fill('jobs@larkspur.example');
}

test.each([false, true])(
  'a job whose answer is lost is posted once, also by a service that knows no ids of ours: %s',
  async (isWithoutOurs) => {
    const { conditions, loseNextAnswer, sent } = await openApplication(manifest, 'HRO_ADM', 'group', 'A10124', jobs);
    if (isWithoutOurs) conditions.add({ withoutOurs: true });
    await writeJob('Night baker');
    loseNextAnswer('/rest_hiring/jobs/account/A10124');
    await button('Post job').dblClick();
    await expect.element(page.getByText('“Night baker” is posted')).toBeVisible();
    expect(sent('/rest_hiring/jobs')).toHaveLength(1);
  },
);

test('whoever has gone on before the connection was checked is not asked to post a job there', async () => {
  const { conditions, fetch } = await openApplication(manifest, 'HRO_ADM', 'group', 'A10124');
  await expect.element(button('Post a job')).toBeVisible();
  const asked = () => fetch.mock.calls.filter(([address]) => `${address}`.endsWith('/token')).length;
  const before = asked();
  conditions.add({ address: '/token', delay: 500 });
  await button('Post a job').click();
  await button('Posted jobs').click();
  await expect.element(page.getByRole('heading', { name: 'Posted jobs' })).toBeVisible();
  expect(asked()).toBe(before + 1);
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(page.getByLabelText('Job title').query()).toBe(null);
});

test('who comes back from the candidates finds the jobs as they were, without asking for them again', async () => {
  const { fetch } = await openApplication(manifest, 'HRO_ADM', 'group', 'A10120', jobs);
  const asked = () => fetch.mock.calls.filter(([address]) => `${address}`.endsWith('/rest_hiring/jobs/account/A10120')).length;
  await page.getByRole('searchbox').fill('shop manager');
  await page.getByRole('button', { name: 'Shop manager', exact: true }).click();
  await expect.element(page.getByRole('heading', { name: 'Shop manager' })).toBeVisible();
  await page.getByText('Posted jobs').first().click();
  await expect.element(page.getByRole('searchbox')).toHaveValue('shop manager');
  await expect.element(page.getByRole('button', { name: 'Shop manager', exact: true })).toBeVisible();
  expect(asked()).toBe(1);
});

test('a job that is posted over the drawer with all jobs is among them, also after a look at who applies for another', async () => {
  await openApplication(manifest, 'HRO_ADM', 'group', 'A10120');
  openDrawer('vandrel.app.humanresources.drawers.pjPostedJobsDrawer', undefined);
  await page.getByRole('button', { name: 'Shop manager', exact: true }).first().click();
  await expect.element(page.getByRole('heading', { name: 'Shop manager' })).toBeVisible();
  await button('Back').click();
  await writeJob('Night baker');
  await button('Post job').click();
  await button('Done').click();
  await expect.element(page.getByRole('button', { name: 'Night baker', exact: true })).toBeVisible();
});

test('what somebody looks for is reported once they pause, and that it is over', async () => {
  const fired = vi.spyOn(Tracker.events, 'fire').mockClear();
  const reports = () => fired.mock.calls.map(([action]) => action).filter((action) => /Search|Filter|Sort/.test(action));
  await openApplication(manifest, 'HRO_ADM', 'group', 'A10120', jobs);
  await page.getByRole('searchbox').fill('shop');
  await page.getByRole('searchbox').fill('shop manager');
  await vi.waitFor(() => expect(reports()).toEqual(['Search Job Postings List']), 3000);
  await page.getByRole('searchbox').fill('');
  await button('Status').first().click();
  await page.getByText('Paused').first().click();
  await button('Apply').click();
  // Whoever opens one meanwhile hasn’t paused.
  await page.getByRole('row').nth(1).getByRole('button').click();
  await expect.element(page.getByRole('heading', { name: 'Posted jobs' })).not.toBeInTheDocument();
  expect(reports()).toEqual([
    'Search Job Postings List',
    'Filter Job Postings: Selections',
    'Filter Job Postings: Apply',
    'Clear Job Postings List Search',
  ]);
});

test('without the benchmark service its window works, and says what is missing', async () => {
  vi.stubGlobal('vandrelDynamic', { landing: { featureSwitches: { COMPENSATION_BENCHMARKING_PPU_TOGGLE: true } } });
  const { sent } = await openApplication(manifest, 'HRO_ADM', 'group', 'A10150');
  await button('Compare pay').click();
  await page.getByRole('checkbox').click();
  await button('Accept').click();
  await expect.element(page.getByText('The pay figures didn’t load')).toBeVisible();
  await expect.element(page.getByText('3 credits left')).toBeVisible();
  await vi.waitFor(() => expect(document.getElementById('/jobs/assets/sdk.js')).toBeNull());
  expect(sent('/purchase')).toEqual([]);
});
