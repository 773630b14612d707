import { expect, test } from 'vitest';
import { fillText, getLocale, isRTL } from './locale-utils';

test.each([
  ['es', 'es'],
  ['es-MX', 'es'],
  ['EN_us', 'en'],
  ['fr', 'en'],
  ['', 'en'],
])('a region in "%s" reads %s, through shadow roots', (lang, expected) => {
  const region = document.body.appendChild(Object.assign(document.createElement('div'), { lang, dir: 'rtl' }));
  const inner = region.attachShadow({ mode: 'open' }).appendChild(document.createElement('p'));
  expect(getLocale(inner)).toBe(expected);
  expect(isRTL(inner)).toBe(true);
});

test.each([
  ['error {0} of {1}:', [1, 2], 'error 1 of 2:'],
  ['@ is too large', ['$& @ {0}.pdf'], '$& @ {0}.pdf is too large'],
  ['{0} and {1}', ['one'], 'one and {1}'],
])('"%s" with %j reads "%s"', (text, values, expected) => {
  expect(fillText(text, ...values)).toBe(expected);
});
