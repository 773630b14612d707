import { expect, test } from 'vitest';
import { UserCancellationError, ValidationError } from '../errors/errors';
import { KnownRecord, markAsPartlySaved } from './known-record';

const opened = { rate: '20', note: '' };
const raised = { ...opened, rate: '24' };
const lost = new TypeError('Failed to fetch');
const refusal = new ValidationError('Not today.');

/**
 * Returns a `KnownRecord` after some saves. Each one has the sent record, and the error with which
 * it ended, if any.
 */
async function after(...tries: [sent: typeof opened, end?: unknown][]) {
  const known = new KnownRecord(opened);
  for (const [sent, end] of tries) {
    const writing = known.send(sent, () => (end ? Promise.reject(end) : undefined));
    await (end ? expect(writing).rejects.toBe(end) : writing);
  }
  return known;
}

test.each<
  [
    string,
    Awaited<ReturnType<typeof after>> | Promise<KnownRecord<typeof opened>>,
    isInDoubt: boolean,
  ]
>([
  ['whose response was lost', after([raised, lost]), true],
  [
    'whose response was lost, and another that was refused',
    after([raised, lost], [{ ...opened, rate: '25' }, refusal]),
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
    after([raised, lost], [opened]),
    false,
  ],
])(
  'Knows whether a restored value still has to be saved after an attempt %s',
  async (_which, tries, isInDoubt) => {
    const known = await tries;
    expect(known.has(opened)).toEqual(!isInDoubt);
    expect(known.isInDoubt).toEqual(isInDoubt);
    expect(known.changesIn(opened)).toEqual(isInDoubt ? { rate: '20' } : {});
  },
);

test('After two lost saves, either value counts as the user’s own, and any other as a colleague’s', async () => {
  const known = await after([raised, lost], [{ ...opened, rate: '25' }, lost]);
  const edited = { ...opened, rate: '27' };
  const isDisputed = (rate: string) => known.joined({ ...opened, rate }, edited).isDisputed;
  expect(['20', '24', '25', '26'].map(isDisputed)).toEqual([false, false, false, true]);
  expect(known.catchUp({ ...opened, rate: '26' }, edited)).toMatchObject({
    isDisputed: true,
    theirs: { rate: '26' },
  });
  // The user was told about the change, and saves again.
  expect(known.catchUp({ ...opened, rate: '26' }, edited)).toMatchObject({
    isDisputed: false,
    value: edited,
  });
});

test.each([
  [
    'the user has changed the amount, a colleague the unit',
    { amount: '5' },
    { unit: '$', amount: '900' },
    true,
  ],
  ['the user has changed the unit, a colleague the amount', { unit: '$' }, { amount: '4' }, true],
  [
    'the user has ticked a day, a colleague has changed the unit',
    { days: ['Mon', 'Tue'] },
    { unit: '$', days: [] },
    true,
  ],
  ['only a colleague has changed them', {}, { unit: '$', amount: '900' }, false],
  ['only the user has changed them', { unit: '$', amount: '900' }, {}, false],
])(
  'An option and the values that belong to it are merged together from one user: %s',
  (_, ours, theirs, isDisputed) => {
    const before = { unit: '%', amount: '3', days: ['Mon'] };
    const known = new KnownRecord(before, { unit: ['amount', 'days'] });
    const [now, edited] = [theirs, ours].map((changes) => ({ ...before, ...changes }));
    const joined = known.joined(now!, edited!);
    expect(joined.value).toEqual(Object.keys(ours).length > 0 ? edited : now);
    expect(joined.isDisputed).toEqual(isDisputed);
    expect(joined.theirs).toEqual(isDisputed ? theirs : {});
  },
);
