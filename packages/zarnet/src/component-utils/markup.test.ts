import { expect, test } from 'vitest';
import { attributeMarkup, includes, is } from './markup';

test('attributes reach the outermost element only, and no value leaves its quotes', () => {
  expect(attributeMarkup('<svg a="1"><svg/></svg>', { 'zrt-glyph': '', 'aria-label': '"><img> $& & co' })).toBe(
    '<svg zrt-glyph="" aria-label="&quot;&gt;&lt;img&gt; $&amp; &amp; co" a="1"><svg/></svg>',
  );
});

test('the list predicates take their parameter as the context', () => {
  const items = [{ status: 'open' }, { status: 'done' }];
  expect(items.filter(is<{ status: string }>, ['status', 'done'])).toEqual([items[1]]);
  expect([[1], [2, 3]].findIndex(includes<number>, 3)).toBe(1);
});
