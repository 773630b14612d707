import { expect, test } from 'vitest';
import { attributeMarkup, reflectToTarget } from './attributes';

test('Attributes are added only to the outermost element, and their values are escaped', () => {
  expect(
    attributeMarkup('<svg a="1"><svg/></svg>', {
      'zrt-glyph': '',
      'aria-label': '"><img> $& & co',
    }),
  ).toBe('<svg zrt-glyph="" aria-label="&quot;&gt;&lt;img&gt; $&amp; &amp; co" a="1"><svg/></svg>');
});

test.each([
  [true, ''],
  ['menu', 'menu'],
  [false, 'false'],
  [null, null],
])('An attribute with the value %s is reflected as %s', (value, expected) => {
  const target = document.createElement('button');
  target.setAttribute('aria-haspopup', 'before');
  reflectToTarget('aria-haspopup', value, target);
  expect(target.getAttribute('aria-haspopup')).toBe(expected);
});
