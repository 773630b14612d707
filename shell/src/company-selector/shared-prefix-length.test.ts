import { expect, test } from 'vitest';
import { sharedPrefixLength } from './shared-prefix-length';

test.each([
  ['Blue Ridge Restaurants of Berea', 'Blue Ridge Restaurants of Boone', 'Berea'],
  ['Blue Ridge Restaurants Ohio', 'Blue Ridge Restaurants', 'Ohio'],
  ['Blue Ridge Restaurants', 'Blue Ridge Restaurants, Ohio', 'Restaurants'],
  ['Blue Ridge Restaurants of Berea South', 'Blue Ridge Restaurants of Berea', 'Berea South'],
  ['Larkspur Ashland', 'Larkspur Berea', 'Larkspur Ashland'],
  ['Blue Ridge Restaurants', 'Blue Ridge Restaurants', 'Restaurants'],
  ['Hohenstaufenbakery', 'Hohenstaufencafe', 'Hohenstaufenbakery'],
])('The company %s next to %s is shortened to “%s”', (name, other, rest) => {
  expect(
    name.slice(sharedPrefixLength(name, ['Blue Ridge Bakery of Boone South', other, name])),
  ).toBe(rest);
});
