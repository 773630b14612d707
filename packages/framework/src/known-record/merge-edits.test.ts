import { expect, test } from 'vitest';
import { mergeEdits } from './merge-edits';

const recordBefore = { title: 'Rye', note: '', places: ['Shop'] };

test.each([
  {
    title: 'they have edited different fields',
    own: { title: 'Spelt' },
    others: { note: 'By mail' },
    value: { title: 'Spelt', note: 'By mail' },
    theirs: {},
  },
  {
    title: 'both have entered the same text',
    own: { title: 'Spelt' },
    others: { title: 'Spelt' },
    value: { title: 'Spelt' },
    theirs: {},
  },
  {
    title: 'they have entered different texts in the same field',
    own: { note: 'By phone' },
    others: { note: 'By mail' },
    value: { note: 'By phone' },
    theirs: { note: 'By mail' },
  },
  {
    title: 'both have changed a list',
    own: { places: ['Shop', 'Online'] },
    others: { places: ['Market'] },
    value: { places: ['Online', 'Market'] },
    theirs: {},
  },
  {
    title: 'one of them has left an empty field empty',
    own: { note: undefined },
    others: { note: 'By mail' },
    value: { note: 'By mail' },
    theirs: {},
  },
])('Merges the edits of two users: $title', ({ own, others, value, theirs }) => {
  const found = mergeEdits(
    { ...recordBefore, ...others },
    { ...recordBefore, ...own } as typeof recordBefore,
    recordBefore,
  );
  expect(found).toEqual({
    value: { ...recordBefore, ...value },
    isDisputed: 'note' in theirs,
    theirs,
  });
});

test('After a lost save, a value that was stored in another form and changed back is a conflict', () => {
  const found = mergeEdits({ ...recordBefore, title: 'SPELT' }, recordBefore, recordBefore, {
    ...recordBefore,
    title: 'Spelt',
  });
  expect(found).toEqual({ value: recordBefore, isDisputed: true, theirs: { title: 'SPELT' } });
});

test.each([
  ['changed again', 'Spelt', 'Rye and spelt'],
  ['changed back', 'Spelt', 'Rye'],
])(
  'A value that the user has %s since a lost save isn’t taken for a colleague’s change',
  (_case, title, latest) => {
    const sent = { ...recordBefore, title };
    const now = { ...sent, note: 'By mail' };
    expect(mergeEdits(now, { ...recordBefore, title: latest }, recordBefore, sent)).toEqual({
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
    const sent = { ...recordBefore, note: typed };
    expect(mergeEdits({ ...recordBefore, note: stored }, sent, recordBefore, sent)).toMatchObject({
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
  {
    first: {},
    sent: { on: '2027-03-31', from: undefined },
    now: { on: '2027-03-31' },
    isDisputed: false,
  },
  {
    first: { street: 'Elm Road 2' },
    sent: { street: 'Main Street 12 ', more: '' },
    now: { street: 'Main Street 12' },
    isDisputed: false,
  },
  {
    first: { street: 'Elm Road 2' },
    sent: { street: 'Main Street 12 ', more: '' },
    now: { street: 'Main Street 21' },
    isDisputed: true,
  },
  { first: [{ hours: '6' }], sent: [{ hours: '8' }], now: [{ hours: '8.00' }], isDisputed: false },
  { first: [1], sent: [1, 2], now: [1, 2, 3], isDisputed: false },
  {
    first: [{ hours: '6' }],
    sent: [{ hours: '8' }],
    now: [{ hours: '8' }, { hours: '7' }],
    isDisputed: true,
  },
])(
  'A field with the values $first, sent as $sent and then stored as $now, counts as a colleague’s change: $isDisputed',
  ({ first, sent, now, isDisputed }) => {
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
test.each<{
  title: string;
  now: unknown[];
  edited: unknown[];
  merged: unknown[];
  isDisputed?: boolean;
}>([
  {
    title: 'each has added an item, which keeps its position',
    now: [mix, { id: 4 }, bake, sell],
    edited: [mix, bake, packed, sell],
    merged: [mix, { id: 4 }, bake, packed, sell],
  },
  {
    title: 'one has removed an item, the other has renamed another one',
    now: [bake, sell],
    edited: [mix, { ...bake, name: 'Roast' }, sell],
    merged: [{ ...bake, name: 'Roast' }, sell],
  },
  {
    title: 'one has moved the item that the other has renamed',
    now: [sell, mix, bake],
    edited: [mix, { ...bake, name: 'Roast' }, sell],
    merged: [sell, mix, { ...bake, name: 'Roast' }],
  },
  {
    title: 'both have removed the same item',
    now: [mix, bake],
    edited: [mix, bake],
    merged: [mix, bake],
  },
  {
    title: 'both have renamed the same item, and other changes are kept',
    now: [{ ...mix, name: 'Knead' }, { ...bake, name: 'Fry' }, sell],
    edited: [mix, { ...bake, name: 'Roast' }, sell],
    merged: [{ ...mix, name: 'Knead' }, { ...bake, name: 'Roast' }, sell],
    isDisputed: true,
  },
  {
    title: 'one has renamed the item that the other has removed',
    now: [mix, sell],
    edited: [mix, { ...bake, name: 'Roast' }, sell],
    merged: [mix, { ...bake, name: 'Roast' }, sell],
    isDisputed: true,
  },
  {
    title: 'the items can’t be told apart',
    now: [packed, packed],
    edited: [mix],
    merged: [mix],
    isDisputed: true,
  },
])(
  'Merges a list that two users have changed: $title',
  ({ now, edited, merged, isDisputed = false }) => {
    const all = [mix, bake, sell];
    expect(mergeEdits<object>({ all: now }, { all: edited }, { all })).toMatchObject({
      value: { all: merged },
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
  const merged = {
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
    value: merged,
    isDisputed: false,
    theirs: {},
  });
  ours.parts.self.days = { from: '2027-01-03', to: week.to };
  expect(mergeEdits(theirs, ours, review)).toMatchObject({
    value: { parts: { self: { days: ours.parts.self.days } } },
    isDisputed: true,
  });
});
