import { expect, test } from 'vitest';
import { mergeEdits } from './merge-edits';

const before = { title: 'Rye', note: '', places: ['Shop'] };

test.each([
  [
    'they have edited different fields',
    { title: 'Spelt' },
    { note: 'By mail' },
    { title: 'Spelt', note: 'By mail' },
    {},
  ],
  [
    'both have entered the same text',
    { title: 'Spelt' },
    { title: 'Spelt' },
    { title: 'Spelt' },
    {},
  ],
  [
    'they have entered different texts in the same field',
    { note: 'By phone' },
    { note: 'By mail' },
    { note: 'By phone' },
    { note: 'By mail' },
  ],
  [
    'both have changed a list',
    { places: ['Shop', 'Online'] },
    { places: ['Market'] },
    { places: ['Online', 'Market'] },
    {},
  ],
  [
    'one of them has left an empty field empty',
    { note: undefined },
    { note: 'By mail' },
    { note: 'By mail' },
    {},
  ],
])('Merges the edits of two users: %s', (_case, own, others, value, theirs) => {
  const found = mergeEdits(
    { ...before, ...others },
    { ...before, ...own } as typeof before,
    before,
  );
  expect(found).toEqual({ value: { ...before, ...value }, isDisputed: 'note' in theirs, theirs });
});

test('After a lost save, a value that was stored in another form and changed back is a conflict', () => {
  const found = mergeEdits({ ...before, title: 'SPELT' }, before, before, {
    ...before,
    title: 'Spelt',
  });
  expect(found).toEqual({ value: before, isDisputed: true, theirs: { title: 'SPELT' } });
});

test.each([
  ['changed again', 'Spelt', 'Rye and spelt'],
  ['changed back', 'Spelt', 'Rye'],
])(
  'A value that the user has %s since a lost save isn’t taken for a colleague’s change',
  (_case, title, latest) => {
    const sent = { ...before, title };
    const now = { ...sent, note: 'By mail' };
    expect(mergeEdits(now, { ...before, title: latest }, before, sent)).toEqual({
      value: { ...now, title: latest },
      isDisputed: false,
      theirs: {},
    });
  },
);

test.each([
  ['Rye  and spelt', 'Rye and spelt', false],
  ['+1 614.555.0199', '(614) 555-0199', false],
  ['(614) 555-0199', '6145550199', false],
  ['614.555.0199', '(614) 555-0198', true],
  ['12345678901', '2345678901', true],
])(
  'After a lost save of %s, the stored value %s counts as a colleague’s change: %s',
  (typed, stored, isDisputed) => {
    const sent = { ...before, note: typed };
    expect(mergeEdits({ ...before, note: stored }, sent, before, sent)).toMatchObject({
      isDisputed,
    });
  },
);

test.each([
  ['1200', '1200'],
  ['1200', '1,100'],
  ['$1,200.0', '$1,200.0'],
])(
  'After a lost save of %s, the stored 1200.00 is the user’s own value, even if they then enter %s',
  (sent, pay) => {
    const now = { pay: '1200.00' };
    expect(mergeEdits(now, { pay }, { pay: '1100.00' }, { pay: sent })).toEqual({
      value: { pay },
      isDisputed: false,
      theirs: {},
    });
  },
);

test.each([
  [{}, { on: '2027-03-31', from: undefined }, { on: '2027-03-31' }, false],
  [
    { street: 'Elm Road 2' },
    { street: 'Main Street 12 ', more: '' },
    { street: 'Main Street 12' },
    false,
  ],
  [
    { street: 'Elm Road 2' },
    { street: 'Main Street 12 ', more: '' },
    { street: 'Main Street 21' },
    true,
  ],
  [[{ hours: '6' }], [{ hours: '8' }], [{ hours: '8.00' }], false],
  [[1], [1, 2], [1, 2, 3], false],
  [[{ hours: '6' }], [{ hours: '8' }], [{ hours: '8' }, { hours: '7' }], true],
])(
  'A field with the values %j, sent as %j and then stored as %j, counts as a colleague’s change: %s',
  (first, sent, now, isDisputed) => {
    expect(mergeEdits({ all: now }, { all: sent }, { all: first }, { all: sent }).isDisputed).toBe(
      isDisputed,
    );
  },
);

const [mix, bake, sell] = [
  { id: 1, name: 'Mix' },
  { id: 2, name: 'Bake' },
  { id: 3, name: 'Sell' },
];
const packed = { name: 'Pack' };
test.each<
  [what: string, now: unknown[], edited: unknown[], joined: unknown[], isDisputed?: boolean]
>([
  [
    'each has added an item, which keeps its position',
    [mix, { id: 4 }, bake, sell],
    [mix, bake, packed, sell],
    [mix, { id: 4 }, bake, packed, sell],
  ],
  [
    'one has removed an item, the other has renamed another one',
    [bake, sell],
    [mix, { ...bake, name: 'Roast' }, sell],
    [{ ...bake, name: 'Roast' }, sell],
  ],
  [
    'one has moved the item that the other has renamed',
    [sell, mix, bake],
    [mix, { ...bake, name: 'Roast' }, sell],
    [sell, mix, { ...bake, name: 'Roast' }],
  ],
  ['both have removed the same item', [mix, bake], [mix, bake], [mix, bake]],
  [
    'both have renamed the same item, and other changes are kept',
    [{ ...mix, name: 'Knead' }, { ...bake, name: 'Fry' }, sell],
    [mix, { ...bake, name: 'Roast' }, sell],
    [{ ...mix, name: 'Knead' }, { ...bake, name: 'Roast' }, sell],
    true,
  ],
  [
    'one has renamed the item that the other has removed',
    [mix, sell],
    [mix, { ...bake, name: 'Roast' }, sell],
    [mix, { ...bake, name: 'Roast' }, sell],
    true,
  ],
  ['the items can’t be told apart', [packed, packed], [mix], [mix], true],
])(
  'Merges a list that two users have changed: %s',
  (_what, now, edited, joined, isDisputed = false) => {
    const all = [mix, bake, sell];
    expect(mergeEdits<object>({ all: now }, { all: edited }, { all })).toMatchObject({
      value: { all: joined },
      isDisputed,
    });
  },
);

test.each([
  ['has arrived', [packed.name]],
  ['has not', []],
])(
  'After a lost save of a list (it %s), later edits are merged with a colleague’s additions',
  (_whether, arrived) => {
    const all = ['Mix', 'Bake', 'Sell'];
    const sent = [...all, packed.name];
    const edited = ['Mix', 'Bake', packed.name, 'Clean'];
    const found = mergeEdits(
      { all: [...all, ...arrived, 'Roast'], note: 'By mail' },
      { all: edited, note: '' },
      { all, note: '' },
      { all: sent, note: '' },
    );
    expect(found).toMatchObject({ value: { note: 'By mail' }, isDisputed: false });
    expect(found.value.all.toSorted()).toEqual(['Bake', 'Clean', 'Mix', 'Pack', 'Roast']);
  },
);

test('A new list item whose save was lost appears only once, with its stored id', () => {
  const first = [mix, packed];
  const later = [...first, bake];
  const now = [mix, { id: 9, ...packed }];
  for (const all of [first, later])
    expect(mergeEdits<object>({ all: now }, { all }, { all: [mix] }, { all: first }).value).toEqual(
      { all: [...now, ...all.slice(2)] },
    );
  const corrected = [mix, { name: 'Wrap' }];
  expect(
    mergeEdits<object>({ all: now }, { all: corrected }, { all: [mix] }, { all: first }),
  ).toMatchObject({
    value: { all: corrected },
    isDisputed: false,
  });
});

const week = { from: '2027-01-04', to: '2027-01-10' };
const review = {
  people: { isEverybody: false, ids: ['A'] },
  parts: {
    self: { days: week, topics: [{ id: 1, texts: [{ id: 1, text: 'Why?' }] }] },
    peer: { days: { ...week }, topics: [] },
  },
};
test('Merges nested records part by part, but treats a date range as one value', () => {
  const theirs = structuredClone(review);
  theirs.people.isEverybody = true;
  theirs.parts.self.topics[0]!.texts.push({ id: 2, text: 'How?' });
  theirs.parts.self.days.to = '2027-01-17';
  const ours = structuredClone(review);
  ours.people.ids.push('B');
  ours.parts.self.topics[0]!.texts[0]!.text = 'What for?';
  Reflect.deleteProperty(ours.parts, 'peer');
  const joined = {
    people: { isEverybody: true, ids: ['A', 'B'] },
    parts: {
      self: {
        days: theirs.parts.self.days,
        topics: [
          {
            id: 1,
            texts: [
              { id: 1, text: 'What for?' },
              { id: 2, text: 'How?' },
            ],
          },
        ],
      },
    },
  };
  expect(mergeEdits(theirs, ours, review)).toStrictEqual({
    value: joined,
    isDisputed: false,
    theirs: {},
  });
  ours.parts.self.days = { from: '2027-01-03', to: week.to };
  expect(mergeEdits(theirs, ours, review)).toMatchObject({
    value: { parts: { self: { days: ours.parts.self.days } } },
    isDisputed: true,
  });
});
