import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';

const row = (name: string | RegExp) => page.getByRole('row', { name });
/** The number of rows on all pages. */
const resultCount = () => Number(page.getByRole('table').element().ariaRowCount) - 1;

async function openSearch() {
  const openDrawer = vi.spyOn(inject(DrawerManager), 'openDrawer').mockReset().mockResolvedValue();
  const visitor = await openApplication(manifest, 'HIRING', 'admin', {
    caid: 'A10071',
    context: { view: 'search' },
  });
  await expect.element(row(/Claywell, Abel.*Baker/)).toBeVisible();
  return { ...visitor, openDrawer };
}

test('Search finds words in resumes, and filters narrow the results', async () => {
  const { fetch } = await openSearch();
  await page.getByRole('searchbox').fill('sourdough');
  await expect.poll(resultCount).toBeLessThan(20);
  const countBeforeFilter = resultCount();
  expect(row(/Claywell, Abel/).elements()).toHaveLength(2);
  const requestsBefore = fetch.mock.calls.length;

  await button(/^Filter/).click();
  await page.getByLabelText('From').fill('2100-01-01');
  await button('Apply').click();
  await expect.element(page.getByText('No applications match your filters')).toBeVisible();
  await button(/^Filter/).click();
  await page.getByLabelText('Until').fill('2099-01-01');
  await button('Apply').click();
  await expect
    .element(page.getByText('The last day is before the first one.').first())
    .toBeVisible();
  // A part of the filter with an error can't be collapsed.
  await button('Applied').last().click();
  await page.getByLabelText('From').fill('');
  await button('Apply').click();
  await expect.poll(resultCount).toBe(countBeforeFilter);
  expect(fetch.mock.calls).toHaveLength(requestsBefore);

  await button(/^Filter/).click();
  await page.getByText('Name and email').click();
  await button('Apply').click();
  await expect.element(page.getByText('No matching applications')).toBeVisible();
  await button('Show all').click();
  await expect.element(row(/Driver/).first()).toBeVisible();
});

test('The selected stage stays in the filter even if no search result is in that stage', async () => {
  await openSearch();
  const stage = () => page.getByRole('checkbox', { name: 'Phone call' });
  await button(/^Filter/).click();
  await stage().click();
  await button('Apply').click();
  await page.getByRole('searchbox').fill('Grabowski, Łukasz');
  await expect.element(page.getByText('No applications match your filters')).toBeVisible();
  await button(/^Filter/).click();
  await expect.element(stage()).toBeChecked();
});

test('A candidate who fails to open shows an error, and opens on the next click', async () => {
  const { openDrawer } = await openSearch();
  openDrawer.mockRejectedValueOnce(new Error('Refused'));
  const candidate = button(/Stanbourne, Maya/);
  await candidate.click();
  const failure = page.getByText('We couldn’t open this candidate');
  await expect.element(failure).toBeVisible();
  openDrawer.mockClear();
  await candidate.click();
  expect(openDrawer).toHaveBeenCalledExactlyOnceWith(
    'vandrel.app.candidatemanagement.drawers.candidate',
    'appDrawer',
    expect.objectContaining({
      source: 'CandidateSearch',
      applicantName: 'Maya Stanbourne',
      job: { id: 'P10071-4' },
    }),
  );
  await expect.element(failure).not.toBeInTheDocument();
});

test('Too many results and a failed search each show a message, and the next search works', async () => {
  const { conditions } = await openSearch();
  conditions.add({
    address: '/application/search',
    body: '{ "applications": [], "total": 9000, "tooMany": true }',
    times: 1,
  });
  await page.getByRole('searchbox').fill('a');
  await expect.element(page.getByText('Too many applications to show')).toBeVisible();
  await expect.element(button(/^Filter/)).toBeDisabled();
  conditions.add({ address: '/application/search', status: 500, times: 1 });
  await page.getByRole('searchbox').fill('rye');
  await expect.element(button('Try again')).toBeVisible();
  // The old message must not be shown for the new search words.
  expect(page.getByText('Too many applications to show').elements()).toHaveLength(0);
  await button('Try again').click();
  await expect.element(row(/Baker/).first()).toBeVisible();
});
