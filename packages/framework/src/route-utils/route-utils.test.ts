import { expect, test } from 'vitest';
import { formatRoute, isValidHash, parseRoute } from './route-utils';

test.each([
  ['main:payroll.summary', { target: 'main', component: 'payroll.summary' }],
  [
    'main:payroll.summary:{"id":7,"at":"8:00"}',
    { target: 'main', component: 'payroll.summary', context: { id: 7, at: '8:00' } },
  ],
  ['main:', { target: 'main', component: null }],
  ['main:a:null', { target: 'main', component: 'a', context: null }],
  ['a%3Ab:c%26d', { target: 'a:b', component: 'c&d' }],
])('Parses and formats the route %s', (text, route) => {
  expect(parseRoute(text)).toEqual(route);
  expect(formatRoute(route)).toBe(text);
});

test.each([
  ['', true],
  ['#?app=PAYROLL&clients=A1', true],
  ['#/?route=main:list', true],
  ['#content', false],
  ['#/people/7', false],
  ['#?route=list', false],
  ['#?route=main:list:{', false],
  ['#?route=%25:list', false],
])('The router accepts the URL hash "%s": %s', (hash, expected) => {
  expect(isValidHash(hash)).toBe(expected);
});
