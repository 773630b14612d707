import type { StructureUnit } from '@vandrel/company/structure';
import { expect, test } from 'vitest';
import { accessOf } from './structure-access';
import { nodesOf } from './structure-units';
import { possibleChangesOf } from './unit-change';

test.each<[unit: Partial<StructureUnit>, inTree: string, onItsOwn: string]>([
  [{ status: 'ACTIVE', level: 11 }, 'ADD EDIT MOVE COPY END', 'EDIT MOVE COPY END'],
  [{ status: 'ACTIVE', level: 12 }, 'EDIT MOVE COPY END', 'EDIT MOVE COPY END'],
  [{ status: 'PENDING', level: 1 }, 'ADD EDIT MOVE COPY END', 'EDIT MOVE COPY'],
  [{ status: 'ENDED', level: 1 }, 'COPY', 'COPY'],
  [{}, 'ADD EDIT MOVE COPY END', 'EDIT MOVE COPY END'],
])(
  'A unit offers only the changes that its status and level allow: %o',
  (unit, inTree, onItsOwn) => {
    const changes = (isAmongOthers: boolean) =>
      possibleChangesOf({ id: 'U1', ...unit }, isAmongOthers).join(' ');
    expect(changes(true)).toEqual(inTree);
    expect(changes(false)).toEqual(onItsOwn);
  },
);

test.each<[string, enabled: boolean, enableFull: boolean, companies: string[], expected: object]>([
  ['the company’s own', true, false, ['B'], { isLinked: false, canChange: true, isLimited: false }],
  [
    'shared, by who may change all',
    true,
    true,
    ['A', 'B'],
    { isLinked: true, canChange: true, isLimited: false },
  ],
  [
    'shared, by who may change the company only',
    true,
    false,
    ['A', 'B'],
    { isLinked: true, canChange: false, isLimited: true },
  ],
  [
    'by who only looks',
    false,
    false,
    ['A', 'B'],
    { isLinked: true, canChange: false, isLimited: false },
  ],
])('Access to an organization structure: %s', (_, enabled, enableFull, caids, expected) => {
  const right = {
    visible: true,
    enabled,
    enableFull,
    masked: false,
    partialMask: false,
    isMasked: false,
    isEnabled: enabled || enableFull,
  };
  const companies = caids.map((qelCaid) => ({ qelCaid }));
  expect(accessOf('A', right, companies)).toMatchObject(expected);
});

test('A unit’s level and parent come from the tree if its record lacks them', () => {
  const [root] = nodesOf([
    {
      id: 'U1',
      unitNumber: '10',
      children: [{ id: 'U2', unitName: 'Shop', children: [{ id: 'U3' }] }],
    },
  ]);
  const [shop] = root!.children!;
  const [last] = shop!.children!;
  expect(
    [root, shop, last].map((node) => [node!.displayName, node!.unit.level, node!.unit.parent?.id]),
  ).toEqual([
    ['10', 1, undefined],
    ['Shop', 2, 'U1'],
    ['–', 3, 'U2'],
  ]);
});
