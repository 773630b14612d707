import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import {
  type Choice,
  dayRangeFilter,
  Filters,
  type FilterTable,
  loadedOptionsFilter,
  optionsFilter,
} from '../filters/filters';
import { button, draw } from '../fixtures/fixtures';
import type { ClientSelectionItem } from '../global-state/types';
import { PlaceContext } from '../place/place';
import { QelFilterDialog, type QelFilterDialogProps } from './filter-dialog';

const field = (name: string) =>
  page
    .getByLabelText(name, { exact: true })
    .and(page.getByRole('searchbox').or(page.getByRole('checkbox')));
const choicesOf = (...names: string[]): Choice[] =>
  names.map((name, index) => ({ id: `${index}`, name }));

function drawFilters<F extends FilterTable>(
  table: F,
  props: Partial<QelFilterDialogProps<F>> = {},
): Filters<F> {
  const filters = new Filters(table);
  draw(
    <PlaceContext value={{ id: 'PEOPLE', company: { caid: 'A1' } as ClientSelectionItem }}>
      <QelFilterDialog filters={filters} names={Object.keys(table)} {...props} />
    </PlaceContext>,
  );
  return filters;
}

const peopleFilters = () => ({
  status: optionsFilter({ active: 'Active', away: 'On leave' }, ['active'], 'Employment'),
  unit: {
    ...loadedOptionsFilter(
      async () => choicesOf('Main Street / Shop', 'Harbor Market / Shop'),
      [],
      'Unit',
    ),
    isPath: true,
  },
  group: {
    ...loadedOptionsFilter(async () => choicesOf('Early shift', 'Late shift'), [], 'Group'),
    isSingle: true,
  },
});
const filterButton = (appliedCount: number) =>
  button(new RegExp(`^Filter.*${appliedCount}.*applied`));
const userFindsUnit = async (text: string) => {
  await field('Unit').click();
  await userEvent.keyboard(`${text}{Enter}`);
};

test('Chosen filters take effect when the user clicks Apply, and Cancel discards them', async () => {
  const onUse = vi.fn();
  const filters = drawFilters(peopleFilters(), { onUse });
  await filterButton(1).click();
  await userFindsUnit('market shop');
  await button('Cancel').click();
  expect(filters.applied.unit).toEqual([]);

  await filterButton(1).click();
  await expect.element(button(/^Remove/)).not.toBeInTheDocument();
  await userFindsUnit('market shop');
  await button('Apply').click();
  await expect.element(filterButton(2)).toHaveFocus();
  expect(filters.applied.unit).toEqual([{ id: '1', name: 'Harbor Market / Shop' }]);
  expect(onUse.mock.calls.flat()).toEqual(['open', 'cancel', 'open', 'apply']);
});

test('In a filter that allows only one option, a new choice replaces the previous one', async () => {
  const filters = drawFilters(peopleFilters());
  await filterButton(1).click();
  await field('Group').click();
  await page.getByRole('option', { name: 'Early shift' }).click();
  await field('Group').fill('late');
  await userEvent.keyboard('{Enter}');
  await button('Apply').click();
  await expect.element(filterButton(2)).toBeVisible();
  expect(filters.applied.group).toEqual([{ id: '1', name: 'Late shift' }]);
});

test('A quick filter applies immediately, and resetting the dialog doesn’t clear it', async () => {
  const onUse = vi.fn();
  const attention = optionsFilter(
    { missing: 'Missing punches', late: 'Late' },
    [],
    'Needs attention',
  );
  const filters = drawFilters(
    { ...peopleFilters(), attention },
    { names: ['status', 'unit', 'group'], quick: 'attention', onUse },
  );
  await button('Missing punches').click();
  expect(filters.applied.attention).toEqual(['missing']);
  expect(onUse.mock.calls).toEqual([['apply']]);

  await filterButton(1).click();
  await userFindsUnit('market shop');
  await button('Reset').click();
  await button('Apply').click();
  await expect.element(filterButton(1)).toBeVisible();
  expect(filters.applied).toEqual({
    status: ['active'],
    unit: [],
    group: [],
    attention: ['missing'],
  });
  await expect.element(button('Missing punches')).toHaveAttribute('aria-pressed', 'true');
});

test('A deleted option is no longer selected once the filter has loaded its current options', async () => {
  let groups = choicesOf('Early shift', 'Late shift');
  const filters = drawFilters({
    group: { ...loadedOptionsFilter(async () => groups, groups.slice(1), 'Group'), hasAll: true },
  });
  await button(/^Filter/).click();
  await expect.element(button('Remove Late shift')).toBeVisible();
  await button('Cancel').click();
  groups = groups.slice(0, 1);
  await button(/^Filter/).click();
  await expect.element(button('Remove Late shift')).not.toBeInTheDocument();
  await button('Apply').click();
  expect(filters.applied.group).toEqual([]);
});

test('Tab moves to the first option, and reopening the dialog focuses the selected one', async () => {
  drawFilters({
    unit: {
      ...loadedOptionsFilter(async () => choicesOf('Shop', 'Kitchen'), [], 'Unit'),
      areFew: true,
    },
  });
  await button('Filter').click();
  await expect.element(field('Select Shop')).toBeVisible();
  await userEvent.tab();
  await expect.element(field('Select Shop')).toHaveFocus();
  await field('Select Kitchen').click();
  await button('Apply').click();
  await button(/^Filter/).click();
  await expect.element(field('Select Kitchen')).toHaveFocus();
});

test('A filter that fails to load can be retried, and filters that don’t apply to the company are hidden', async () => {
  const load = vi.fn(async () => choicesOf('Kitchen'));
  load.mockRejectedValueOnce(new Error('No connection'));
  drawFilters({
    unit: loadedOptionsFilter(load, [], 'Unit'),
    job: loadedOptionsFilter(async () => [], [], 'Job'),
    status: { ...optionsFilter({ active: 'Active' }, [], 'Employment'), isFor: async () => false },
  });
  await button('Filter').click();
  await button('Try again').click();
  await field('Unit').click();
  await expect.element(page.getByRole('option', { name: 'Kitchen' })).toBeVisible();
  expect(
    page
      .getByRole('heading', { level: 3 })
      .elements()
      .map((title) => title.textContent),
  ).toEqual(['Unit']);
});

test('Selecting a unit also selects its subunits, and a date range that is too long can’t be applied', async () => {
  const [shop, bakery] = choicesOf('Harbor Market / Shop', 'Harbor Market / Bakery');
  const market = { id: 'market', name: 'Harbor Market', children: [shop!, bakery!] };
  const filters = drawFilters({
    unit: loadedOptionsFilter(
      async () => [market, { id: 'office', name: 'Office', children: [] }],
      [],
      'Unit',
    ),
    schedule: {
      ...optionsFilter({ none: 'Unscheduled', some: 'Scheduled' }, [], 'Schedule'),
      opposites: ['none', 'some'],
    },
    days: dayRangeFilter({ from: '2026-03-01', to: '2026-03-07' }, 'Dates', 32),
  });
  await button('Filter').click();
  await field('Harbor Market').click();
  await field('Select Scheduled').click();
  await field('Select Unscheduled').click();
  await page.getByLabelText('Last day').fill('2026-05-01');
  await button('Apply').click();
  await expect.element(page.getByText('Choose no more than 32 days.')).toBeVisible();
  await page.getByLabelText('Last day').fill('2026-03-31');
  await button('Apply').click();
  await expect.element(button(/^Filter.*2.*applied/)).toBeVisible();
  const { unit, ...others } = filters.applied;
  expect(unit.map(({ name }) => name)).toEqual([market.name, shop!.name, bakery!.name]);
  expect(others).toEqual({ schedule: ['none'], days: { from: '2026-03-01', to: '2026-03-31' } });
});
