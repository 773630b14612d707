import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { fillRegistry } from '@vandrel/framework/page';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import type { ExpenseSummary } from '../records/tiles';
import { manifest } from './manifest';
import { marketingService } from './services';

const { ExpUserSummaryTile } = manifest.tiles!;
const dashboard = {
  ...manifest,
  tiles: { ExpUserSummaryTile: { ...ExpUserSummaryTile!, pages: ['TILES'] } },
  applications: { TILES: screen(async () => () => <DashboardTiles empty="Nothing here" />) },
};

test.each<{
  reports: string;
  summaryChange: Partial<NonNullable<ExpenseSummary['data']>>;
  linkText: string;
  isWarned: boolean;
}>([
  {
    reports: 'overdue ones',
    summaryChange: {},
    linkText: 'Overdue reports to approve: 2',
    isWarned: true,
  },
  {
    reports: 'overdue ones that nobody is warned of',
    summaryChange: { delinquentApproverEnabled: false },
    linkText: 'Reports to approve: 4',
    isWarned: false,
  },
  {
    reports: 'none',
    summaryChange: { delinquentForApproval: 0, awaitingMyApproval: 0 },
    linkText: 'No expense reports to approve.',
    isWarned: false,
  },
])(
  'The expense tile shows the reports waiting for approval: $reports',
  async ({ summaryChange, linkText, isWarned }) => {
    const { alter } = await openApplication(dashboard, 'TILES');
    alter('/user-summary', (summary) => Object.assign(summary.data, summaryChange));
    const link = page.getByRole('link', { name: linkText });
    await expect.element(link).toBeVisible();
    if (summaryChange.awaitingMyApproval === 0)
      await expect.element(link).toHaveAttribute('aria-disabled', 'true');
    const warning = page.getByText('Employees are waiting to be reimbursed.');
    expect(warning.elements()).toHaveLength(isWarned ? 1 : 0);
  },
);

test.each([
  ['who approves no expenses', 'bookkeeper', {}],
  ['a firm without such a service', 'admin', { address: '/expenses-rem/', status: 404 }],
])('The expense tile is hidden in this case: %s', async (_, username, condition) => {
  const { conditions } = await openApplication(dashboard, 'TILES', username);
  conditions.add(condition);
  await expect.element(page.getByText('Nothing here')).toBeVisible();
});

test('The request for marketing news sends no user data or security token', async () => {
  const { fetch } = signInToSandbox('advisor');
  await cookieStore.set('XSRF-TOKEN', 'secret');
  onTestFinished(() => cookieStore.delete('XSRF-TOKEN'));
  fillRegistry({
    urlPrefix: { nonCdn: { 'tovlik.marketing.tile.url': 'https://news.example.com' } },
  });
  await marketingService.news().catch(() => undefined);
  const [address, { headers, credentials } = {}] = fetch.mock.calls[0]!;
  expect(address).toBe('https://news.example.com/assets/json/marketing-tile.json');
  expect([...new Headers(headers).keys()]).toEqual(['accept']);
  expect(credentials).toBe('same-origin');
});
