import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { type AppManifest, lazyScreen as screen, tile } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { sendNotice } from '@vandrel/time/notices';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { StatusBoard } from './status-board';
import { StatusBoardTile } from './status-board-tile';

const thursday = new Date('2026-03-05T10:00:00-05:00');

const board = {
  ...manifest,
  applications: { ...manifest.applications, BOARD: screen(async () => StatusBoard) },
};

async function openBoard(opened: AppManifest = board, id = 'BOARD', context?: object) {
  vi.useFakeTimers({ toFake: ['Date'], now: thursday });
  const visitor = await openApplication(opened, id, 'admin', { context });
  visitor.world.setClock(thursday);
  return visitor;
}
const heading = (name: string | RegExp) => page.getByRole('heading', { name, exact: true });
/**
 * Sets filters in the filter dialog: clicks the boxes, and searches for other options by the name of
 * their filter.
 */
const userFilters = async ({
  boxes = [],
  searches = {},
}: {
  boxes?: string[];
  searches?: Record<string, string>;
}) => {
  await button(/^Filter/).click();
  for (const box of boxes) await page.getByLabelText(`Select ${box}`).click();
  for (const [filter, option] of Object.entries(searches)) {
    await page.getByRole('searchbox', { name: filter }).fill(option);
    await userEvent.keyboard('{Enter}');
  }
  await button('Apply').click();
};
const rows = (text: string | RegExp) => page.getByRole('row').filter({ hasText: text });

test('The status board reloads by itself after a failed request', async () => {
  const { conditions } = await openBoard();
  await expect.element(rows('Bennett')).toBeVisible();
  conditions.add({ address: 'GET_EMPLOYEE_STATUS_LIST', status: 500, times: 1 });
  await button('Refresh').click();
  await expect.element(button('Try again')).toBeVisible();
  vi.setSystemTime(thursday.getTime() + 2 * 60_000);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(button('Try again')).not.toBeInTheDocument();
});

test('The status board hides hours and percentages that the service doesn’t provide', async () => {
  const { conditions } = await openBoard();
  const hours = page.getByRole('columnheader', { name: 'Hours this week' });
  const percentages = page.getByLabelText('Percentages');
  await expect.element(hours).toBeVisible();
  await expect.element(percentages).toBeVisible();
  conditions.add({ address: 'ADMIN.HUB', withoutSandboxOnly: true });
  sendNotice('REFRESH_ADMIN_HUB_EMPLOYEE_STATUS_BOARD_TOTALS', undefined);
  await button('Refresh').click();
  await expect.element(hours).not.toBeInTheDocument();
  await expect.element(percentages).not.toBeInTheDocument();
  await expect.element(rows('Bennett')).toBeVisible();
});

test('Employee filters can be combined, and a reset shows active employees again', async () => {
  await openBoard();
  await expect.element(heading('Employee status: Active 20')).toBeVisible();
  // The filter starts with active employees, so the first click deselects them.
  await userFilters({ boxes: ['Active', 'On leave'] });
  await expect.element(heading('Employee status: On leave 2')).toBeVisible();
  await expect.element(rows('Jankowski')).toBeVisible();
  await userFilters({ searches: { Organization: 'main bakery' } });
  await expect.element(heading(/^Results/)).toBeVisible();
  await button('Reset filters').click();
  await expect.element(heading('Employee status: Active 20')).toBeVisible();
});

test('A click on a total shows the employees with this status, and a second click shows all', async () => {
  await openBoard();
  await page.getByRole('tab', { name: 'Punches' }).click();
  await button(/^At work:/).click();
  await expect.element(heading(/^Results/)).toBeVisible();
  await expect.element(rows('Clocked out')).not.toBeInTheDocument();
  await expect.element(rows('At work').first()).toBeVisible();
  await button(/^At work:/).click();
  await expect.element(heading('Employee status: Active 20')).toBeVisible();
});

test('The dashboard tile lists late or absent employees with the time they were due', async () => {
  const tiles = {
    BOARD_TILE: tile(
      screen(async () => StatusBoardTile),
      { title: '', pages: ['DASHBOARD'] },
    ),
  };
  await openBoard(
    { ...manifest, tiles, applications: { DASHBOARD: screen(async () => DashboardTiles) } },
    'DASHBOARD',
  );
  await expect.element(button('Late or absent: 4')).toBeVisible();
  await expect
    .element(page.getByRole('list', { name: 'Late or absent' }))
    .toHaveTextContent(/Marisol Alvarez ?101 · Due at 4:00 AM/);
});

test('Another screen can open the status board filtered by late or absent employees', async () => {
  await openBoard(board, 'TAA_ADMIN', { activeTab: 'STATUS_BOARD', status: 'absent' });
  await expect.element(heading('Results 4')).toBeVisible();
  await expect.element(button('Late or absent: 4')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(rows('Alvarez, Marisol')).toBeVisible();
});

test('Punches can be filtered by type and terminal, and too many results keep the search available', async () => {
  const { alter, conditions, bodiesSentTo } = await openBoard();
  await page.getByRole('tab', { name: 'Punches' }).click();
  await userFilters({
    boxes: ['Clock in'],
    searches: { Source: 'Kiosk - Harbor Market, Shop' },
  });
  await expect.element(rows('Kiosk – Harbor Market, Shop').first()).toBeVisible();
  await expect.element(rows(/Clock out|Time clock/)).not.toBeInTheDocument();

  conditions.add({ address: 'GET_PUNCH_LOG', status: 500, times: 1 });
  await button('Refresh').click();
  await button('Try again').click();
  await expect.element(button('Try again')).not.toBeInTheDocument();
  expect(bodiesSentTo('GET_PUNCH_LOG').at(-1)).toMatchObject({ WebKioskTerminalIDs: [122] });

  alter(
    'GET_PUNCH_LOG',
    ({ value }) => value[0] && Object.assign(value[0], { ExceedsThreshold: true }),
  );
  await button('Refresh').click();
  await expect.element(page.getByText('There are too many punches to list')).toBeVisible();
  await expect.element(page.getByRole('searchbox')).toBeVisible();
  await expect.element(button(/^Filter/)).toBeVisible();
});

test('The last of two quick changes to the percentages option is saved, and a failed change is undone', async () => {
  const { conditions, bodiesSentTo } = await openBoard();
  const choice = page.getByLabelText('Percentages');
  const savedChoices = () =>
    bodiesSentTo('UPDATE_USER_PREFERENCE').map(
      ({ UserPreference }) => UserPreference.QuonTimeAdminShowPercentages,
    );
  conditions.add({ address: 'UPDATE_USER_PREFERENCE', delay: 300, times: 1 });
  await choice.click();
  await choice.click();
  await expect.poll(savedChoices).toEqual([true, false]);
  conditions.add({ address: 'UPDATE_USER_PREFERENCE', status: 500, times: 1 });
  await choice.click();
  await expect.element(page.getByText('Your choice couldn’t be saved.')).toBeVisible();
  await expect.element(choice).not.toBeChecked();
});
