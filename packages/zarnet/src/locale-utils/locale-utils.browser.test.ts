import { expect, test } from 'vitest';
import { getLocale, isRTL } from './locale-utils';

test.each([
  ['es', 'es'],
  ['es-MX', 'es'],
  ['EN_us', 'en'],
  ['fr', 'en'],
  ['', 'en'],
])(
  'An element within the language "%s" uses the locale %s, even inside a shadow root',
  (lang, expected) => {
    const region = document.body.appendChild(
      Object.assign(document.createElement('div'), { lang, dir: 'rtl' }),
    );
    const inner = region.attachShadow({ mode: 'open' }).appendChild(document.createElement('p'));
    expect(getLocale(inner)).toBe(expected);
    expect(isRTL(inner)).toBe(true);
  },
);
