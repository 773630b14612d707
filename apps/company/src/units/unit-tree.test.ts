import type { OrganizationUnit } from '@vandrel/company/organizations';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { expect, test } from 'vitest';
import { inOrder, matchingNodes, nodeOf, possibleParents, type UnitNode } from './unit-tree';

const unit = (name: string, more: Partial<OrganizationUnit> = {}): OrganizationUnit => ({
  primaryId: { entityKey: name },
  level: 1,
  name,
  children: [],
  ...more,
});
const now = '2026-06-01';
const ended = { endDate: CalendarDate.of('2026-05-31') };

test.each([
  [
    'by number, and texts without a number count as 0',
    [
      ['Sales', '10'],
      ['Shop', '9'],
      ['Office', 'A1'],
    ],
    ['Office', 'Shop', 'Sales'],
  ],
  [
    'by name if two have the same number',
    [
      ['Shop', '10'],
      ['Bakery', '10.0'],
    ],
    ['Bakery', 'Shop'],
  ],
  [
    'by name if the first one has no number',
    [['Shop'], ['Office', '2'], ['Bakery', '3']],
    ['Bakery', 'Office', 'Shop'],
  ],
])('Organizations are sorted %s', (_case, namesAndNumbers, sortedNames) => {
  const units = namesAndNumbers.map(([name, referenceNumber]) => unit(name!, { referenceNumber }));
  expect(inOrder(units).map(({ name }) => name)).toEqual(sortedNames);
});

const company = nodeOf(
  unit('The company', {
    level: 0,
    children: [
      unit('Main Street', {
        children: [
          unit('Shop', { children: [unit('Sales', { referenceNumber: '10' }), unit('Café')] }),
        ],
      }),
      unit('Harbor', { children: [unit('Old shop', ended)] }),
    ],
  }),
);
const names = (nodes: readonly UnitNode[]): string[] =>
  nodes.flatMap(({ unit: { name }, children }) => [name, ...names(children)]);

test.each([
  ['10 sa', [], ['Main Street', 'Shop', 'Sales']],
  ['cafe', [], ['Main Street', 'Shop', 'Café']],
  ['', ['ended'], ['Harbor', 'Old shop']],
  ['harbor', ['ended'], []],
  ['shop', ['current'], ['Main Street', 'Shop']],
] as const)(
  'The search text “%s” with the statuses %j finds the matching units and all units above them',
  (text, statuses, expected) => {
    const found = matchingNodes(company.children, text, statuses, now);
    expect(names(found)).toEqual(expected);
  },
);

test('A new organization can only be added at a level that the company has named', () => {
  const types = [1, 2].map((level) => ({ level, name: `Level ${level}` }));
  expect(names(possibleParents(company, types, now))).toEqual([
    'The company',
    'Harbor',
    'Main Street',
  ]);
  expect(possibleParents(company, [], now)).toEqual([]);
});
