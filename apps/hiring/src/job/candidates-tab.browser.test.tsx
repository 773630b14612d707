import { Tracker } from '@vandrel/framework/tracking';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('Each user action in a long candidate list is reported to analytics, but not its side effects', async () => {
  const fired = vi.spyOn(Tracker.events, 'fire');
  const { world } = await openApplication(manifest, 'HIRING', 'group', { caid: 'A10120' });
  const [{ posting }] = world.book('postings', 'A10120').applications as [any];
  await page.getByText(posting.details.title, { exact: true }).first().click();
  await expect.element(page.getByRole('columnheader', { name: 'Resume' })).toBeVisible();
  const next = button(/next page/i);
  await next.click();
  await next.click();
  await page.getByRole('columnheader', { name: 'Candidate' }).getByRole('button').click();
  await page.getByLabelText('Per page').selectOptions('100');
  await button(/Phone call/).click();
  await page.getByRole('searchbox').fill('xyz');
  await expect
    .poll(() => fired.mock.calls.map(([name]) => name), { timeout: 3000 })
    .toContain('Search Candidates List');
  const steps = /Page|Pagination|Candidates/;
  const told = fired.mock.calls
    .filter(([name]) => steps.test(name))
    .map(([name, record]) => [name, record!['label']]);
  expect(told).toEqual([
    ['Next Page', expect.stringMatching(/^Page 2 of /)],
    ['Next Page', expect.stringMatching(/^Page 3 of /)],
    ['Sort Candidates', 'name: Ascending'],
    ['Change Pagination Limit', 'Display 100 Candidates Per Page'],
    ['Filter Candidates', 'Show Phone call'],
    ['Search Candidates List', 'Alpha'],
  ]);
});
