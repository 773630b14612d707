import { expect, test } from 'vitest';
import { editedOnto } from './edited-onto';

const before = { title: 'Rye', note: '', places: ['Shop'] };

test.each([
  ['only one has edited it', { title: 'Spelt' }, { note: 'By mail' }, { title: 'Spelt', note: 'By mail' }, {}],
  ['both have said the same', { title: 'Spelt' }, { title: 'Spelt' }, { title: 'Spelt' }, {}],
  ['they disagree', { places: [] }, { places: ['Shop', 'Market'] }, { places: [] }, { places: ['Shop', 'Market'] }],
  ['nothing was written where nothing had been', { note: undefined }, { note: 'By mail' }, { note: 'By mail' }, {}],
])('%s', (_case, own, others, value, theirs) => {
  const found = editedOnto({ ...before, ...others }, { ...before, ...own } as typeof before, before);
  expect(found).toEqual({ value: { ...before, ...value }, isDisputed: 'places' in theirs, theirs });
});

test('what was sent without an answer, stored in other words and changed back since is asked about, not kept unseen', () => {
  const found = editedOnto({ ...before, title: 'SPELT' }, before, before, { ...before, title: 'Spelt' });
  expect(found).toEqual({ value: before, isDisputed: true, theirs: { title: 'SPELT' } });
});

test.each([
  ['changed again', 'Spelt', 'Rye and spelt'],
  ['changed back', 'Spelt', 'Rye'],
])('what was sent without an answer and is %s since is nobody else’s change', (_case, title, latest) => {
  const sent = { ...before, title };
  const now = { ...sent, note: 'By mail' };
  expect(editedOnto(now, { ...before, title: latest }, before, sent)).toEqual({
    value: { ...now, title: latest },
    isDisputed: false,
    theirs: {},
  });
});

test.each([
  ['Rye  and spelt', 'Rye and spelt', false],
  ['+1 614.555.0199', '(614) 555-0199', false],
  ['(614) 555-0199', '6145550199', false],
  ['614.555.0199', '(614) 555-0198', true],
  ['12345678901', '2345678901', true],
])('%s that was sent without an answer and comes back as %s is somebody else’s: %s', (typed, stored, isDisputed) => {
  const sent = { ...before, note: typed };
  expect(editedOnto({ ...before, note: stored }, sent, before, sent)).toMatchObject({ isDisputed });
});

test.each([
  ['1200', '1200'],
  ['1200', '1,100'],
  ['$1,200.0', '$1,200.0'],
])('a figure that was sent as %s without an answer and comes back in another form is ours: then %s is typed', (sent, pay) => {
  const now = { pay: '1200.00' };
  expect(editedOnto(now, { pay }, { pay: '1100.00' }, { pay: sent })).toEqual({ value: { pay }, isDisputed: false, theirs: {} });
});

test.each([
  [{}, { on: '2027-03-31', from: undefined }, { on: '2027-03-31' }, false],
  [{ street: 'Elm Road 2' }, { street: 'Main Street 12 ', more: '' }, { street: 'Main Street 12' }, false],
  [{ street: 'Elm Road 2' }, { street: 'Main Street 12 ', more: '' }, { street: 'Main Street 21' }, true],
  [[{ hours: '6' }], [{ hours: '8' }], [{ hours: '8.00' }], false],
  [[1], [1, 2], [1, 2, 3], true],
])(
  'of several values in one field, %j that were sent as %j and come back as %j are somebody else’s: %s',
  (first, sent, now, isDisputed) => {
    expect(editedOnto({ all: now }, { all: sent }, { all: first }, { all: sent }).isDisputed).toBe(isDisputed);
  },
);
