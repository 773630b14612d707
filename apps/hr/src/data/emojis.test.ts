import { expect, test } from 'vitest';
import { removeEmojis } from './emojis';

test.each([
  ['Spring 🌷 review', 'Spring  review'],
  ['#1 and 1\uFE0F\u20E3', '#1 and '],
  ['Team 🇺🇸 ©™', 'Team  '],
  ['a → b ⤴', 'a  b '],
  ['Éva, Łukasz: 50 %', 'Éva, Łukasz: 50 %'],
])('Removes the emojis from “%s”', (text, left) => {
  expect(removeEmojis(text)).toBe(left);
});
