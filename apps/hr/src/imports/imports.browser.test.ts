import { recordOf, recordsOf } from '@vandrel/framework/answers';
import { askAs } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { importColumns } from '../data/assessment-codes';
import type { ImportedReview } from '../data/assessments';
import { manifest } from '../manifest';

const openView = (viewId: string) =>
  openApplication(manifest, 'HRO_ADM', 'admin', { caid: 'A10071', context: { viewId } });
const file = (...lines: string[]) => new File([lines.join('\n')], 'reviews.csv');

test('An import is created once even if responses are lost, and a file of the wrong type is refused', async () => {
  const { fetch, loseNextAnswer } = await openView('reviewImportView');
  await page.getByLabelText('Title').fill('Before us');
  await page.getByLabelText('Reviewed from').fill('2024-01-01');
  await page.getByLabelText('Reviewed until').fill('2024-12-31');
  await page.getByRole('checkbox', { name: 'Their managers' }).click();
  // This must not become 15.
  await page.getByLabelText('Highest possible score').fill('1,5');
  await button('Continue').click();
  await expect.element(page.getByText('Enter a whole number above 0.')).toBeVisible();
  await page.getByLabelText('Highest possible score').fill('5');
  loseNextAnswer('/imports');
  await button('Continue').dblClick();

  const picker = page.getByLabelText('Choose a file');
  await userEvent.upload(picker, file('Name,Hours', 'Ana,8'));
  await button('Continue').click();
  await expect.element(page.getByText('doesn’t have the columns')).toBeVisible();
  expect(page.getByText('reviews.csv').query()).toBe(null);
  await userEvent.upload(
    picker,
    file(Object.values(importColumns).join(), '101,2024-03-15,Manager,4,105'),
  );
  await expect.element(page.getByText('doesn’t have the columns')).not.toBeInTheDocument();
  loseNextAnswer('/files');
  await button('Continue').click();
  await expect.element(page.getByText('Checking …')).toBeVisible();

  const load = async (path: string) => {
    const response = await fetch(`/rest_performancemanagement/companies/A10071/${path}`);
    return response.json();
  };
  const closedReviews = recordsOf<ImportedReview>(await load('reviews?reviewState=Closed'));
  const created = closedReviews.filter(({ title }) => title === 'Before us');
  expect(created).toHaveLength(1);
  const stored = recordOf<ImportedReview>(await load(`imports/${created[0]!.reviewId}`));
  expect(stored!.imports).toHaveLength(1);
});

test('Two import files that are waiting are added separately', async () => {
  const { alter } = await openView('prClosedReviewView');
  alter('/imports/', ({ content }: { content: ImportedReview }) => {
    const late = content.imports!.at(-1)!;
    content.imports!.unshift({ ...late, id: 1, name: 'early.csv', status: 'PendingApproval' });
  });
  await button(/^From the former system/).click();
  await button('Manage data').click();
  await button('Add the reviews').click();
  await expect
    .element(
      page.getByText(/All rows of “late-reviews\.csv” .*: \d+\. Each employee can read their own/),
    )
    .toBeVisible();
  await button('Add the reviews').last().click();
  await expect.element(page.getByText('Added').nth(1), { timeout: 12_000 }).toBeVisible();
  await expect.element(button('Add the reviews')).not.toHaveAttribute('aria-busy');
  await button('Add the reviews').click();
  await expect.element(page.getByText('All rows of “early.csv”')).toBeVisible();
});

test('An import file that a colleague has already added isn’t added again', async () => {
  const visitor = await openView('prClosedReviewView');
  await button(/^From the former system/).click();
  await button('Manage data').click();
  await button('Add the reviews').click();
  await expect.element(page.getByText(/All rows of “late-reviews\.csv”/)).toBeVisible();
  const sendAsColleague = async (method: string, path: string) => {
    const address = `/rest_performancemanagement/companies/A10071/${path}`;
    const response = await askAs(visitor, 'cbennett', `${method} ${address}`);
    return response.json();
  };
  const closedReviews = recordsOf<ImportedReview>(
    await sendAsColleague('GET', 'reviews?reviewState=Closed'),
  );
  const { reviewId } = closedReviews.find(({ title }) => /former system/i.test(title))!;
  const { imports } = recordOf<ImportedReview>(
    await sendAsColleague('GET', `imports/${reviewId}`),
  )!;
  await sendAsColleague('PUT', `import-files/${imports!.at(-1)!.id}/post`);
  await button('Add the reviews').last().click();
  await expect.element(page.getByText('Added').first(), { timeout: 12_000 }).toBeVisible();
  const sentByColleague = 1;
  expect(visitor.requestsTo('/post')).toHaveLength(sentByColleague);
});

test('An import file isn’t added while its status can’t be loaded, but the next attempt works', async () => {
  const { conditions, requestsTo } = await openView('prClosedReviewView');
  await button(/^From the former system/).click();
  await button('Manage data').click();
  const add = async () => {
    await button('Add the reviews').click();
    await expect.element(page.getByText(/All rows of “late-reviews\.csv”/)).toBeVisible();
    await button('Add the reviews').last().click();
  };
  conditions.add({ address: '/import-files/', method: 'GET', status: 500 });
  await add();
  await expect.element(page.getByText('Something went wrong'), { timeout: 12_000 }).toBeVisible();
  expect(requestsTo('/post')).toEqual([]);
  conditions.clear();
  await add();
  await expect.element(page.getByText('Added').first(), { timeout: 12_000 }).toBeVisible();
});
