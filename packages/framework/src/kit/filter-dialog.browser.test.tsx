import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { type Choice, dayRangeFilter, Filters, type FilterTable, loadedOptionsFilter, optionsFilter } from '../filters/filters';
import { button, draw } from '../fixtures/fixtures';
import type { ClientSelectionItem } from '../global-state/types';
import { PlaceContext } from '../place/place';
import { QelFilterDialog, type QelFilterDialogProps } from './filter-dialog';

const field = (name: string) => page.getByLabelText(name, { exact: true }).and(page.getByRole('searchbox').or(page.getByRole('checkbox')));
const choicesOf = (...names: string[]): Choice[] => names.map((name, at) => ({ id: `${at}`, name }));

function show<F extends FilterTable>(table: F, props: Partial<QelFilterDialogProps<F>> = {}): Filters<F> {
  const filters = new Filters(table);
  draw(
    <PlaceContext value={{ id: 'PEOPLE', company: { caid: 'A1' } as ClientSelectionItem }}>
      <QelFilterDialog filters={filters} names={Object.keys(table)} {...props} />
    </PlaceContext>,
  );
  return filters;
}

test('what is chosen counts once it is applied; a cancel forgets it, and what takes one press stays as it is', async () => {
  const onUse = vi.fn();
  const table = {
    status: optionsFilter({ active: 'Active', away: 'On leave' }, ['active'], 'Employment'),
    unit: { ...loadedOptionsFilter(async () => choicesOf('Main Street / Shop', 'Harbor Market / Shop'), [], 'Unit'), isPath: true },
    group: { ...loadedOptionsFilter(async () => choicesOf('Early shift', 'Late shift'), [], 'Group'), isSingle: true },
    attention: optionsFilter({ missing: 'Missing punches', late: 'Late' }, [], 'Needs attention'),
  };
  const filters = show(table, { names: ['status', 'unit', 'group'], quick: 'attention', onUse });
  await button('Missing punches').click();
  await button(/^Filter.*1.*applied/).click();
  await field('Unit').click();
  await userEvent.keyboard('market shop{Enter}');
  await button('Cancel').click();
  await button(/^Filter.*1.*applied/).click();
  await expect.element(button(/^Remove/)).not.toBeInTheDocument();
  await field('Unit').click();
  await userEvent.keyboard('market shop{Enter}');
  await field('Group').click();
  await page.getByRole('option', { name: 'Early shift' }).click();
  await field('Group').fill('late');
  await userEvent.keyboard('{Enter}');
  await button('Apply').click();
  await expect.element(button(/^Filter.*3.*applied/)).toHaveFocus();
  expect(filters.applied).toEqual({
    status: ['active'],
    unit: [{ id: '1', name: 'Harbor Market / Shop' }],
    group: [{ id: '1', name: 'Late shift' }],
    attention: ['missing'],
  });
  await button(/^Filter.*3.*applied/).click();
  await button('Reset').click();
  await button('Apply').click();
  await expect.element(button(/^Filter.*1.*applied/)).toBeVisible();
  await expect.element(button('Missing punches')).toHaveAttribute('aria-pressed', 'true');
  expect(onUse.mock.calls.flat()).toEqual(['apply', 'open', 'cancel', 'open', 'apply', 'open', 'apply']);
});

test('what was deleted is not chosen any more once its list is there', async () => {
  let groups = choicesOf('Early shift', 'Late shift');
  const filters = show({ group: { ...loadedOptionsFilter(async () => groups, groups.slice(1), 'Group'), hasAll: true } });
  await button(/^Filter/).click();
  await expect.element(button('Remove Late shift')).toBeVisible();
  await button('Cancel').click();
  groups = groups.slice(0, 1);
  await button(/^Filter/).click();
  await expect.element(button('Remove Late shift')).not.toBeInTheDocument();
  await button('Apply').click();
  expect(filters.applied.group).toEqual([]);
});

test('by keyboard the first filter comes first, and the next time what is chosen', async () => {
  show({ unit: { ...loadedOptionsFilter(async () => choicesOf('Shop', 'Kitchen'), [], 'Unit'), areFew: true } });
  await button('Filter').click();
  await expect.element(field('Select Shop')).toBeVisible();
  await userEvent.tab();
  await expect.element(field('Select Shop')).toHaveFocus();
  await field('Select Kitchen').click();
  await button('Apply').click();
  await button(/^Filter/).click();
  await expect.element(field('Select Kitchen')).toHaveFocus();
});

test('what does not come can be asked for again; what the company does not have is not offered', async () => {
  const load = vi.fn(async () => choicesOf('Kitchen'));
  load.mockRejectedValueOnce(new Error('No connection'));
  show({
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

test('units are ticked with all that belongs to them, opposites are not chosen together, and days have to fit', async () => {
  const [shop, bakery] = choicesOf('Harbor Market / Shop', 'Harbor Market / Bakery');
  const market = { id: 'market', name: 'Harbor Market', children: [shop!, bakery!] };
  const filters = show({
    unit: loadedOptionsFilter(async () => [market, { id: 'office', name: 'Office', children: [] }], [], 'Unit'),
    schedule: { ...optionsFilter({ none: 'Unscheduled', some: 'Scheduled' }, [], 'Schedule'), opposites: ['none', 'some'] },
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
