import { expect, test } from 'vitest';
import { UrlMapper } from './url-mapper';

test.each([
  [
    '/hr/:caid/report?tags=:tags',
    { caid: 'a/b', tags: ['Pay & time', 'New'] },
    '/hr/a%2Fb/report?tags=Pay%20%26%20time%7CNew',
  ],
  ['/hr/:caid', { caid: 1, page: 2, text: undefined }, '/hr/1?page=2'],
  ['https://partner.example/jobs', undefined, 'https://partner.example/jobs'],
])('Fills the URL %s with encoded values', (template, values, address) => {
  expect(UrlMapper.buildUrl(template, values)).toBe(address);
});
