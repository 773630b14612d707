import { expect, test } from 'vitest';
import { kindOfSearch, pageTexts } from './summary-analytics';

test.each<[pagination: Parameters<typeof pageTexts>[0], texts: string]>([
  [{ currentPage: 0, pageSize: 25, total: 60 }, '25 1 3'],
  [{ currentPage: 0, pageSize: 25, total: 0 }, '25 1 1'],
  [{ currentPage: 2, pageSize: 25, total: 75 }, '25 3 3'],
  [undefined, 'Unknown Unknown Unknown'],
])('Analytics reports the pagination %o as %s', (pagination, texts) => {
  expect(pageTexts(pagination).join(' ')).toBe(texts);
});

test.each([
  ['30381', 'Numeric Only'],
  ['Ash', 'Alpha Only'],
  ['[~]', 'Special Characters Only'],
  ['Ash 1', 'Alphanumeric'],
  ['Æ', 'Alphanumeric'],
  ['', 'Alphanumeric'],
])('Analytics reports only the kind of search for "%s", not its text', (search, kind) => {
  expect(kindOfSearch(search)).toBe(kind);
});
