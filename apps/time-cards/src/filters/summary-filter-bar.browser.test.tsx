import { Filters } from '@vandrel/framework/filters';
import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { SummaryFilterBar } from './summary-filter-bar';
import { summaryFilters } from './summary-filters';
import { TimeFilter } from './time-filter';
import { daysFilter, timeFilters } from './time-filters';

const week = { from: '2026-03-01', to: '2026-03-07' };
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByLabelText(name, { exact: true }).first();

async function openBar() {
  const filters = new Filters(summaryFilters(() => week));
  const Bar = () => <SummaryFilterBar filters={filters} />;
  const visitor = await openApplication({ ...manifest, applications: { BAR: screen(async () => Bar) } }, 'BAR');
  visitor.world.company('A10071')!.features.set('ADMINUNIFICATIONTIMECARDDETAILEDIT', true);
  return { ...visitor, filters };
}

test('what is chosen counts once it is applied; a cancel forgets it, and pills stay as they are', async () => {
  const { filters } = await openBar();
  await button('Missing punches').click();
  await button(/^Filter.*1.*applied/).click();
  await field('Organization').click();
  await userEvent.keyboard('market shop{Enter}');
  await button('Cancel').click();
  await button(/^Filter.*1.*applied/).click();
  await expect.element(page.getByText('Harbor Market / Shop')).not.toBeInTheDocument();
  await field('Organization').click();
  await userEvent.keyboard('market shop{Enter}');
  await field('Saved filter').click();
  await page.getByRole('option', { name: 'Early shift' }).click();
  await button('Apply').click();
  await expect.element(button(/^Filter.*3.*applied/)).toHaveFocus();
  expect(filters.applied).toEqual({
    status: ['1'],
    unit: [{ id: '122', name: 'Harbor Market / Shop' }],
    custom: [{ id: '1', name: 'Early shift' }],
    employee: [],
    pills: ['missing'],
  });
  await button(/^Filter.*3.*applied/).click();
  await button('Reset').click();
  await button('Apply').click();
  await expect.element(button(/^Filter.*1.*applied/)).toBeVisible();
  await expect.element(button('Missing punches')).toHaveAttribute('aria-pressed', 'true');
});

test('choices that do not come can be asked for again, and the others are there meanwhile', async () => {
  const { conditions } = await openBar();
  conditions.add({ address: 'GET_CUSTOM_FILTERS', status: 500, times: 1 });
  await button(/^Filter.*1.*applied/).click();
  await button('Try again').click();
  await field('Saved filter').click();
  await expect.element(page.getByRole('option', { name: 'Early shift' })).toBeVisible();
});

test('units are ticked with all that belongs to them, what excludes each other is not chosen together, and days have to fit', async () => {
  const filters = new Filters({ units: timeFilters.NESTED_ORG, schedule: timeFilters.SCHEDULE_DATA, days: daysFilter(week) });
  const Other = () => <TimeFilter filters={filters} names={['units', 'schedule', 'days']} />;
  await openApplication({ ...manifest, applications: { OTHER: screen(async () => Other) } }, 'OTHER');
  await button('Filter').click();
  await field('Harbor Market').click();
  await field('Select Scheduled').click();
  await field('Select Unscheduled').click();
  await field('End date').fill('2026-05-01');
  await button('Apply').click();
  await expect.element(page.getByText('Choose no more than 32 days.')).toBeVisible();
  await field('End date').fill('2026-03-31');
  await button('Apply').click();
  await expect.element(button(/^Filter.*2.*applied/)).toBeVisible();
  const { units, ...others } = filters.applied;
  expect(units.map(({ name }) => name)).toEqual(['Harbor Market', 'Harbor Market / Bakery', 'Harbor Market / Shop']);
  expect(others).toEqual({ schedule: ['1'], days: { from: '2026-03-01', to: '2026-03-31' } });
});
