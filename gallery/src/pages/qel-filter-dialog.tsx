/*
 * Shows the filter dialog with and without a quick filter. `table` describes the filters with
 * their options and first choices, `People` builds a `Filters` from it, and the dialog shows those
 * that `names` lists.
 */
import {
  type Choice,
  dayRangeFilter,
  Filters,
  loadedOptionsFilter,
  optionsFilter,
} from '@vandrel/framework/filters';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { useState } from 'react';
import type { Page } from '../page';
import { Place } from '../place';

/**
 * The same choices serve the flat list and the tree, so their ids agree in both.
 */
const bakery: Choice = { id: '11', name: 'Main Street / Bakery' };
const shop: Choice = { id: '12', name: 'Main Street / Shop' };
const office: Choice = { id: '2', name: 'Office' };

/**
 * `unit` spreads the finished filter to add `isPath`, which fits its names of the form `Main
 * Street / Shop`. `tree` expresses the same places through `children` instead. The loaders resolve
 * at once with fixed choices.
 */
const table = {
  status: optionsFilter(
    { active: 'Active', away: 'On leave', gone: 'No longer employed' },
    ['active'],
    'Employment',
  ),
  unit: {
    ...loadedOptionsFilter(async () => [bakery, shop, office], [shop], 'Organization'),
    isPath: true,
  },
  tree: loadedOptionsFilter(
    async () => [{ id: '1', name: 'Main Street', children: [bakery, shop] }, office],
    [],
    'Departments',
  ),
  days: dayRangeFilter({ from: '2026-03-01', to: '2026-03-07' }, 'Dates', 31),
  attention: optionsFilter(
    { missing: 'Missing punches', late: 'Late or absent' },
    ['late'],
    'Needs attention',
  ),
};

function People({ quick }: { quick?: 'attention' }) {
  // The function form creates `Filters` on the first render only; a new one on each render would
  // lose what the user chose.
  const [filters] = useState(() => new Filters(table));
  // `attention` is not among `names`; only `quick` brings it in.
  return (
    <Place>
      <QelFilterDialog filters={filters} names={['status', 'unit', 'tree', 'days']} quick={quick} />
    </Place>
  );
}

export const page: Page = {
  states: {
    'With one button': () => <People />,
    'With a quick filter': () => <People quick="attention" />,
  },
};
