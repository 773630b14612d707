import { expect, test } from 'vitest';
import { type Arrangement, arranged, rearranged } from './arrangement';

test.each([
  ['the default order', [], 'pay,tasks,clock,news'],
  ['the user’s order', ['news', 'clock', 'pay', 'tasks'], 'news,clock,pay,tasks'],
  [
    'with new tiles, and without one that no longer exists',
    ['news', 'gone', 'pay'],
    'news,pay,tasks,clock',
  ],
  ['with a new first tile', ['tasks', 'news', 'clock'], 'pay,tasks,news,clock'],
])('Puts the tiles in the right order: %s', (_, order, shown) => {
  expect(arranged(['pay', 'tasks', 'clock', 'news'], order).join()).toBe(shown);
});

test('Rearranging the tiles of one company keeps the places of tiles that only others have', () => {
  const former: Arrangement = {
    order: ['clock', 'pay', 'shifts', 'news'],
    hidden: ['shifts', 'news'],
  };
  const next = rearranged(former, ['pay', 'news', 'tasks'], ['tasks', 'news']);
  expect(next).toEqual({
    order: ['clock', 'tasks', 'shifts', 'news', 'pay'],
    hidden: ['shifts', 'pay'],
  });
});
