import { expect, test } from 'vitest';
import { kindOfSearch, pageTexts } from './summary-analytics';

test.each<[pagination: Parameters<typeof pageTexts>[0], texts: ReturnType<typeof pageTexts>]>([
  [
    { currentPage: 0, pageSize: 25, total: 60 },
    { size: '25', page: '1', pages: '3' },
  ],
  [
    { currentPage: 0, pageSize: 25, total: 0 },
    { size: '25', page: '1', pages: '1' },
  ],
  [
    { currentPage: 2, pageSize: 25, total: 75 },
    { size: '25', page: '3', pages: '3' },
  ],
  [undefined, { size: 'Unknown', page: 'Unknown', pages: 'Unknown' }],
])('Analytics reports the pagination %o as %o', (pagination, texts) => {
  expect(pageTexts(pagination)).toEqual(texts);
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
