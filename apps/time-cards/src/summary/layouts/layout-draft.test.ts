import type { PayCategory } from '@vandrel/time/operations';
import { expect, test } from 'vitest';
import { isTaken, type LayoutTask, nameOfCopy, withChosenColumns } from './layout-draft';
import { canSeeCategory, standardCategories, statusCategory, titleOf } from './pay-categories';

const category = (TypeID: PayCategory['TypeID'], EntityID: string, more: Partial<PayCategory> = {}): PayCategory => ({
  TypeID,
  EntityID,
  Name: `${TypeID}/${EntityID}`,
  IsTotal: false,
  ...more,
});

test('who was there keeps their place; a total is another column than the first of its type', () => {
  const total = category(3, '0', { IsTotal: true });
  const first = category(3, '0');
  const columns = [statusCategory, total, category(1, '7')];
  expect(withChosenColumns(columns, [first, category(1, '7'), total])).toEqual([total, category(1, '7'), first]);
});

test('a copy of the standard columns has a name above each, and none that its reader may not see', () => {
  const seen = (timeCards: boolean, adjustments: boolean) =>
    standardCategories.filter((one) => canSeeCategory(one, { timeCards, adjustments }));
  expect(seen(true, true).map((one) => titleOf(one).split('.').at(-1))).toEqual([
    ...['adjustmentTotal', 'regularHours', 'unpaidHours', 'overtimeTotal', 'totalPaidHours', 'status'],
  ]);
  expect(seen(false, true).map(({ TypeID }) => TypeID)).toEqual([5, 7]);
});

test.each(['2', 2])('total earnings, which the service knows by %o, are for who may see what is paid beside hours', (id) => {
  const earnings = category(6, id as string);
  expect([true, false].map((adjustments) => canSeeCategory(earnings, { timeCards: true, adjustments }))).toEqual([true, false]);
});

const friday: LayoutTask = { action: 'EDIT', id: 4, name: 'Friday' };
test.each<[task: LayoutTask, name: string, taken: boolean]>([
  [friday, 'Friday', false],
  [friday, ' monday ', true],
  [{ action: 'ADD' }, 'Friday', true],
  [{ ...friday, action: 'COPY' }, 'Friday', true],
])('%o may not be called %s: %s', (task, name, taken) => {
  expect(isTaken({ name, columns: [] }, ['Friday', 'Monday'], task)).toBe(taken);
});

test('the name of a copy has room', () => {
  expect(nameOfCopy('Copy of ', 'a'.repeat(25))).toBe(`Copy of ${'a'.repeat(22)}`);
});
