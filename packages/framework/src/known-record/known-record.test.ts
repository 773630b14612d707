import { expect, test } from 'vitest';
import { UserCancellationError, ValidationError } from '../errors/errors';
import { KnownRecord, markAsPartlySaved } from './known-record';

const openedRecord = { rate: '20', note: '' };
const raised = { ...openedRecord, rate: '24' };
const lost = new TypeError('Failed to fetch');
const refusal = new ValidationError('Not today.');

/**
 * Returns a `KnownRecord` after some saves. Each one has the sent record, and the error with which
 * it ended, if any.
 */
async function after(...tries: [sent: typeof openedRecord, end?: unknown][]) {
  const known = new KnownRecord(openedRecord);
  for (const [sent, end] of tries) {
    const writing = known.send(sent, () => (end ? Promise.reject(end) : undefined));
    await (end ? expect(writing).rejects.toBe(end) : writing);
  }
  return known;
}

test.each<
  [
    string,
    Awaited<ReturnType<typeof after>> | Promise<KnownRecord<typeof openedRecord>>,
    isInDoubt: boolean,
  ]
>([
  ['whose response was lost', after([raised, lost]), true],
  [
    'whose response was lost, and another that was refused',
    after([raised, lost], [{ ...openedRecord, rate: '25' }, refusal]),
    true,
  ],
  [
    'that was refused after a part of it was stored',
    after([raised, markAsPartlySaved(new ValidationError('The rest is missing.'))]),
    true,
  ],
  [
    'whose response was lost, as the form has told the user',
    after([raised, new UserCancellationError('Told.', { cause: lost })]),
    true,
  ],
  ['that was refused', after([raised, refusal]), false],
  ['that was never sent', after([raised, new UserCancellationError()]), false],
  [
    'whose response was lost, and another with the old value',
    after([raised, lost], [openedRecord]),
    false,
  ],
])(
  'Knows whether a restored value still has to be saved after an attempt %s',
  async (_which, tries, isInDoubt) => {
    const known = await tries;
    expect(known.has(openedRecord)).toEqual(!isInDoubt);
    expect(known.isInDoubt).toEqual(isInDoubt);
    expect(known.changesIn(openedRecord)).toEqual(isInDoubt ? { rate: '20' } : {});
  },
);

test('After two lost saves, either value counts as the user’s own, and any other as a colleague’s', async () => {
  const known = await after([raised, lost], [{ ...openedRecord, rate: '25' }, lost]);
  const edited = { ...openedRecord, rate: '27' };
  const isDisputed = (rate: string) => known.joined({ ...openedRecord, rate }, edited).isDisputed;
  expect(['20', '24', '25', '26'].map(isDisputed)).toEqual([false, false, false, true]);
  expect(known.catchUp({ ...openedRecord, rate: '26' }, edited)).toMatchObject({
    isDisputed: true,
    theirs: { rate: '26' },
  });
  // The user was told about the change, and saves again.
  expect(known.catchUp({ ...openedRecord, rate: '26' }, edited)).toMatchObject({
    isDisputed: false,
    value: edited,
  });
});

test.each([
  {
    title: 'the user has changed the amount, a colleague the unit',
    ours: { amount: '5' },
    theirs: { unit: '$', amount: '900' },
    isDisputed: true,
  },
  {
    title: 'the user has changed the unit, a colleague the amount',
    ours: { unit: '$' },
    theirs: { amount: '4' },
    isDisputed: true,
  },
  {
    title: 'the user has ticked a day, a colleague has changed the unit',
    ours: { days: ['Mon', 'Tue'] },
    theirs: { unit: '$', days: [] },
    isDisputed: true,
  },
  {
    title: 'only a colleague has changed them',
    ours: {},
    theirs: { unit: '$', amount: '900' },
    isDisputed: false,
  },
  {
    title: 'only the user has changed them',
    ours: { unit: '$', amount: '900' },
    theirs: {},
    isDisputed: false,
  },
])(
  'An option and the values that belong to it are merged together from one user: $title',
  ({ ours, theirs, isDisputed }) => {
    const before = { unit: '%', amount: '3', days: ['Mon'] };
    const known = new KnownRecord(before, { unit: ['amount', 'days'] });
    const [now, edited] = [theirs, ours].map((changes) => ({ ...before, ...changes }));
    const joined = known.joined(now!, edited!);
    expect(joined.value).toEqual(Object.keys(ours).length > 0 ? edited : now);
    expect(joined.isDisputed).toEqual(isDisputed);
    expect(joined.theirs).toEqual(isDisputed ? theirs : {});
  },
);
