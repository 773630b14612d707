import { expect, test } from 'vitest';
import { includes, is } from './list-predicates';

test('The list predicates receive their parameter as the thisArg of array methods', () => {
  const items = [{ status: 'open' }, { status: 'done' }];
  expect(items.filter(is<{ status: string }>, ['status', 'done'])).toEqual([items[1]]);
  expect([[1], [2, 3]].findIndex(includes<number>, 3)).toBe(1);
});
