import { expect, test } from 'vitest';
import { isWebAddress } from './sites';

test.each([
  ['https://example.com/me', true],
  ['example.com/portfolio', true],
  ['example.com:8080', true],
  ['javascript:alert(1)', false],
  ['JavaScript:alert(1)//example.com', false],
  ['data:text/html,<b>x.y</b>', false],
  ['I have none', false],
  ['none', false],
  ['', false],
])('“%s” can be opened as a link: %s', (address, isLink) => {
  expect(isWebAddress(address)).toBe(isLink);
});
