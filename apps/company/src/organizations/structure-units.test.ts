import type { StructureUnit } from '@vandrel/company/structure';
import { expect, test } from 'vitest';
import { accessOf } from './structure-access';
import { nodesOf } from './structure-units';
import { possibleChangesOf } from './unit-change';

test.each<{ unit: Partial<StructureUnit>; inList: string; onOwnPage: string }>([
  {
    unit: { status: 'ACTIVE', level: 11 },
    inList: 'ADD EDIT MOVE COPY END',
    onOwnPage: 'EDIT MOVE COPY END',
  },
  {
    unit: { status: 'ACTIVE', level: 12 },
    inList: 'EDIT MOVE COPY END',
    onOwnPage: 'EDIT MOVE COPY END',
  },
  {
    unit: { status: 'PENDING', level: 1 },
    inList: 'ADD EDIT MOVE COPY END',
    onOwnPage: 'EDIT MOVE COPY',
  },
  { unit: { status: 'ENDED', level: 1 }, inList: 'COPY', onOwnPage: 'COPY' },
  { unit: {}, inList: 'ADD EDIT MOVE COPY END', onOwnPage: 'EDIT MOVE COPY END' },
])(
  'A unit offers only the changes that its status and level allow: $unit',
  ({ unit: data, inList, onOwnPage }) => {
    const unit = { id: 'U1', ...data };
    expect(possibleChangesOf(unit, { isInList: true }).join(' ')).toBe(inList);
    expect(possibleChangesOf(unit, { isInList: false }).join(' ')).toBe(onOwnPage);
  },
);

test.each<{
  what: string;
  right: { enabled: boolean; enableFull: boolean };
  companies: string[];
  access: { isLinked: boolean; canChange: boolean; isLimited: boolean };
}>([
  {
    what: 'the company’s own structure',
    right: { enabled: true, enableFull: false },
    companies: ['B'],
    access: { isLinked: false, canChange: true, isLimited: false },
  },
  {
    what: 'a shared structure, with the right to change it',
    right: { enabled: true, enableFull: true },
    companies: ['A', 'B'],
    access: { isLinked: true, canChange: true, isLimited: false },
  },
  {
    what: 'a shared structure, with the right to change only the company',
    right: { enabled: true, enableFull: false },
    companies: ['A', 'B'],
    access: { isLinked: true, canChange: false, isLimited: true },
  },
  {
    what: 'a shared structure, without a right to change anything',
    right: { enabled: false, enableFull: false },
    companies: ['A', 'B'],
    access: { isLinked: true, canChange: false, isLimited: false },
  },
])('Access to an organization structure: $what', ({ right, companies, access }) => {
  const wholeRight = {
    ...right,
    visible: true,
    masked: false,
    partialMask: false,
    isMasked: false,
    isEnabled: right.enabled || right.enableFull,
  };
  const structureCompanies = companies.map((qelCaid) => ({ qelCaid }));
  expect(accessOf('A', wholeRight, structureCompanies)).toMatchObject(access);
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
  const [unnamed] = shop!.children!;
  expect(root).toMatchObject({ displayName: '10', unit: { level: 1, parent: undefined } });
  expect(shop).toMatchObject({ displayName: 'Shop', unit: { level: 2, parent: { id: 'U1' } } });
  expect(unnamed).toMatchObject({ displayName: '–', unit: { level: 3, parent: { id: 'U2' } } });
});
