import type { PayCategory } from '@vandrel/time/operations';
import { expect, test } from 'vitest';
import type { SummaryRights } from '../statuses';
import { isTaken, type LayoutTask, nameOfCopy, withChosenColumns } from './layout-draft';
import { canSeeCategory, standardCategories, statusCategory, titleOf } from './pay-categories';

const category = (
  TypeID: PayCategory['TypeID'],
  EntityID: string,
  more: Partial<PayCategory> = {},
): PayCategory => ({
  TypeID,
  EntityID,
  Name: `${TypeID}/${EntityID}`,
  IsTotal: false,
  ...more,
});

test('Columns that were already selected keep their place, and a total is a column of its own', () => {
  const total = category(3, '0', { IsTotal: true });
  const first = category(3, '0');
  const columns = [statusCategory, total, category(1, '7')];
  expect(withChosenColumns(columns, [first, category(1, '7'), total])).toEqual([
    total,
    category(1, '7'),
    first,
  ]);
});

test('A copy of the standard layout has column titles and no columns that the user can’t see', () => {
  const titlesFor = (rights: SummaryRights) =>
    standardCategories
      .filter((one) => canSeeCategory(one, rights))
      .map((one) => titleOf(one).split('.').at(-1));
  expect(titlesFor({ timeCards: true, adjustments: true })).toEqual([
    'adjustmentTotal',
    'regularHours',
    'unpaidHours',
    'overtimeTotal',
    'totalPaidHours',
    'status',
  ]);
  expect(titlesFor({ timeCards: false, adjustments: true })).toEqual(['adjustmentTotal', 'status']);
});

test.each(['2', 2])(
  'Only users who can see pay adjustments can see the total earnings column (ID %o)',
  (id) => {
    const earnings = category(6, id as string);
    expect(canSeeCategory(earnings, { timeCards: true, adjustments: true })).toBe(true);
    expect(canSeeCategory(earnings, { timeCards: true, adjustments: false })).toBe(false);
  },
);

const friday: LayoutTask = { action: 'EDIT', id: 4, name: 'Friday' };
test.each<{ task: LayoutTask; name: string; isTakenName: boolean }>([
  { task: friday, name: 'Friday', isTakenName: false },
  { task: friday, name: ' monday ', isTakenName: true },
  { task: { action: 'ADD' }, name: 'Friday', isTakenName: true },
  { task: { ...friday, action: 'COPY' }, name: 'Friday', isTakenName: true },
])(
  'With the task $task, the layout name $name is already taken: $isTakenName',
  ({ task, name, isTakenName: taken }) => {
    expect(isTaken({ name, columns: [] }, ['Friday', 'Monday'], task)).toBe(taken);
  },
);

test('The name of a copied layout is shortened to fit', () => {
  expect(nameOfCopy('Copy of ', 'a'.repeat(25))).toBe(`Copy of ${'a'.repeat(22)}`);
});
