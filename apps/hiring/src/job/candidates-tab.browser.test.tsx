import { Tracker } from '@vandrel/framework/tracking';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('Each user action in a long candidate list is reported to analytics, but not its side effects', async () => {
  const fireEvent = vi.spyOn(Tracker.events, 'fire');
  const reportsAboutList = () =>
    fireEvent.mock.calls
      .map(([action, record]) => ({ action, label: record!['label'] }))
      .filter(({ action }) => /Page|Pagination|Candidates/.test(action));
  const { world } = await openApplication(manifest, 'HIRING', 'group', { caid: 'A10120' });
  const [{ posting }] = world.book('postings', 'A10120').applications as [any];
  await page.getByText(posting.details.title, { exact: true }).first().click();
  await expect.element(page.getByRole('columnheader', { name: 'Resume' })).toBeVisible();
  const nextPage = button(/next page/i);
  await nextPage.click();
  await nextPage.click();
  await page.getByRole('columnheader', { name: 'Candidate' }).getByRole('button').click();
  await page.getByLabelText('Per page').selectOptions('100');
  await button(/Phone call/).click();
  await page.getByRole('searchbox').fill('xyz');
  await expect
    .poll(reportsAboutList, { timeout: 3000 })
    .toContainEqual({ action: 'Search Candidates List', label: 'Alpha' });
  expect(reportsAboutList()).toEqual([
    { action: 'Next Page', label: expect.stringMatching(/^Page 2 of /) },
    { action: 'Next Page', label: expect.stringMatching(/^Page 3 of /) },
    { action: 'Sort Candidates', label: 'name: Ascending' },
    { action: 'Change Pagination Limit', label: 'Display 100 Candidates Per Page' },
    { action: 'Filter Candidates', label: 'Show Phone call' },
    { action: 'Search Candidates List', label: 'Alpha' },
  ]);
});
