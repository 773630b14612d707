import { describe, expect, test, vi } from 'vitest';
import { manualReset } from '../signals/signals';
import {
  bufferUntilReady,
  getIterator,
  type HeldCall,
  inSeries,
  invokeIf,
  parallel,
  type Selector,
} from './functions';

const named = (name: string) => () => name;
const [a, b, c, d] = ['a', 'b', 'c', 'd'].map(named) as [
  () => string,
  () => string,
  () => string,
  () => string,
];

describe.each([
  ['parallel', parallel],
  ['inSeries', inSeries],
])('%s', (_, create) => {
  test.each([
    ['contains a function only once', create(a, b, a), 'ab'],
    ['adds only new functions', create(a, b).add(a, c), 'abc'],
    ['removes functions', create(a, b).remove(a, c), 'b'],
    ['moves a function to an earlier position', create(a, b, c).insert(0, c), 'cab'],
    ['never moves a function to a later position', create(a, b).insert(9, a, c), 'abc'],
    ['counts a negative position from the end', create(a, b).insert(-1, c, d), 'acdb'],
  ])('%s', async (_name, set, order) => {
    expect((await set()).join('')).toBe(order);
  });

  test('Changing a set of functions doesn’t change its clone', async () => {
    const set = create(a);
    const clone = set.clone();
    set.add(b);
    expect(await clone()).toEqual(['a']);
  });

  test('Every function gets the context and arguments, even after another one fails or removes it', async () => {
    const receivedArgs: unknown[] = [];
    const last = function (this: unknown, ...args: unknown[]) {
      receivedArgs.push([this, ...args]);
    };
    const set = create(() => {
      set.remove(last);
      throw new Error('first');
    }, last);
    await expect(set.call('context', 1, 2)).rejects.toThrow('first');
    expect(receivedArgs).toEqual([['context', 1, 2]]);
  });
});

test.each([
  ['parallel', parallel, ['a begins', 'b begins', 'a ends', 'b ends']],
  ['inSeries', inSeries, ['a begins', 'a ends', 'b begins', 'b ends']],
])('%s starts and ends its functions in the expected order', async (_, create, expected) => {
  const log: string[] = [];
  const step = (name: string) => async () => {
    log.push(`${name} begins`);
    await Promise.resolve();
    log.push(`${name} ends`);
  };
  await create(step('a'), step('b'))();
  expect(log).toEqual(expected);
});

test.each<[Selector, boolean]>([
  [(entry: { level: number }, limit: number) => entry.level > limit, true],
  ['tags.urgent', true],
  ['tags.missing', false],
  [['level', 3], true],
  [['level', 4], false],
  [{ level: 3, tags: { urgent: true } }, true],
  [{ level: 3, other: 1 }, false],
])('invokeIf calls the function only if the entry matches %j', (selector, called) => {
  const fn = vi.fn(() => 'result');
  const entry = { level: 3, tags: { urgent: true } };
  expect(invokeIf(fn as (...args: unknown[]) => string, selector)(entry, 2)).toBe(
    called ? 'result' : undefined,
  );
  expect(fn.mock.calls).toEqual(called ? [[entry, 2]] : []);
});

test.each<[string, ((calls: HeldCall[]) => HeldCall[]) | undefined, number[]]>([
  ['all held calls', undefined, [1, 2, 3]],
  ['the calls that the filter keeps', (calls) => calls.slice(-1), [3]],
])(
  'A buffered function makes %s once and in order when it is ready',
  async (_, filter, expected) => {
    const madeCalls: number[] = [];
    const signal = manualReset();
    const buffered = bufferUntilReady((value: number) => madeCalls.push(value), [signal], filter);
    const calls = [1, 2, 3].map((value) => buffered(value));
    await Promise.resolve();
    expect(madeCalls).toEqual([]);
    signal.set();
    await Promise.all(calls);
    expect(madeCalls).toEqual(expected);
  },
);

test('Each new iteration reads the current list', () => {
  let items = ['a', 'b'];
  const model = { [Symbol.iterator]: getIterator(() => items) };
  expect([...model]).toEqual(['a', 'b']);
  items = ['c'];
  expect([...model]).toEqual(['c']);
});
