import { expect, test } from 'vitest';
import { withJsonPatch } from './json-patch';

const record = { name: 'Quince', 'a/b': 1, list: [{ id: 1 }, { id: 2 }] };

test.each([
  [
    'replacing a member',
    [{ op: 'replace', path: '/name', value: 'Rye' }],
    { ...record, name: 'Rye' },
  ],
  [
    'removing a key with a slash',
    [{ op: 'remove', path: '/a~1b' }],
    { name: 'Quince', list: record.list },
  ],
  [
    'inserting a row',
    [{ op: 'add', path: '/list/1', value: 0 }],
    { ...record, list: [{ id: 1 }, 0, { id: 2 }] },
  ],
  [
    'adding a row at the end',
    [{ op: 'add', path: '/list/-', value: 0 }],
    { ...record, list: [...record.list, 0] },
  ],
  [
    'replacing a member of a row',
    [{ op: 'replace', path: '/list/0/id', value: 7 }],
    { ...record, list: [{ id: 7 }, { id: 2 }] },
  ],
  ['replacing a missing member', [{ op: 'replace', path: '/phone', value: '1' }], undefined],
  ['adding a row beyond the end', [{ op: 'add', path: '/list/3', value: 0 }], undefined],
  ['adding to a missing record', [{ op: 'add', path: '/phone/area', value: '1' }], undefined],
  ['an unknown operation', [{ op: 'move', path: '/name', value: '1' }], undefined],
  [
    'replacing the prototype',
    [{ op: 'add', path: '/__proto__', value: { isAdmin: true } }],
    undefined,
  ],
  ['adding to the prototype', [{ op: 'add', path: '/__proto__/isAdmin', value: true }], undefined],
  ['a record instead of a patch', { name: 'Rye' }, undefined],
])('Applies or refuses a JSON patch: %s', (_, operations, after) => {
  const before = structuredClone(record);
  expect(withJsonPatch(record, operations)).toEqual(after);
  expect(record).toEqual(before);
});
