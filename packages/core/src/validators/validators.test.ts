import { expect, test } from 'vitest';
import {
  aggregatePromise,
  array,
  date,
  empty,
  every,
  instanceOf,
  matches,
  not,
  number,
  object,
  oneOf,
  range,
  some,
  string,
  type Validator,
} from './validators';

const passes = (validate: Validator, value: unknown) =>
  validate(value).then(
    () => true,
    () => false,
  );
const tomorrow = new Date(Date.now() + 86_400_000);

test.each<[string, Validator, unknown[], unknown[]]>([
  ['string', string(''), ['', 'a'], [123, null]],
  ['number', number(''), [0, Number.NaN, Number.POSITIVE_INFINITY], ['123']],
  [
    'date',
    date(''),
    [new Date(), new Date('?'), new Date().toJSON()],
    ['123', '2024-02-30T00:00:00.000Z', 0],
  ],
  ['oneOf, one by one', oneOf('a', 2, true, ''), ['a', 2, true], ['2', undefined]],
  ['oneOf, a list', oneOf(['a', 2, true], ''), ['a', 2, true], ['2', undefined, '']],
  [
    'not empty',
    not(empty(''), ''),
    [[1, 2, 3], '0', new Map([[1, 1]]), { length: 0 }],
    [[], {}, null, undefined, '', new Set(), 0, false],
  ],
  ['range from', range(18, null, ''), [18, 31], [4, Number.NaN]],
  ['range to', range(undefined, new Date(), ''), [new Date(0)], [tomorrow]],
  ['matches, each time anew', matches(/\d$/g, ''), ['a1', 'a1', 21], ['1a', null]],
  ['instanceOf', instanceOf(RegExp, ''), [/a/], ['abc']],
  ['some', some(string(''), number(''), ''), ['a', 1], [null]],
  ['some of a list', some([string(''), number(''), '']), ['a', 1], [null]],
  ['some of none', some(''), [], [1]],
  ['every', every([string(''), matches(/a/, '')], ''), ['a'], ['b', 1]],
  ['every of none', every(''), [1, null], []],
  ['array', array(''), [[], [1, 'a']], ['a', { length: 0 }]],
  ['array of texts', array(string(''), ''), [[], ['a']], [['a', 1]]],
  [
    'object',
    object({ name: string('') }, ''),
    [{ name: 'a', valueOf: 1 }],
    [{}, { name: 1 }, [], new Date(), null],
  ],
])(
  'The validator accepts and rejects the right values: %s',
  async (_, validate, conforming, failing) => {
    expect(await Promise.all(conforming.map((value) => passes(validate, value)))).toEqual(
      conforming.map(() => true),
    );
    expect(await Promise.all(failing.map((value) => passes(validate, value)))).toEqual(
      failing.map(() => false),
    );
  },
);

test('A validation error contains the values, the limits and the nested errors', async () => {
  const hours = range(0, 24, 'Hours of one day');
  const week = object(
    { worker: string('A name'), days: array('Days', object({ hours }, 'A day')) },
    'A week',
  );
  const proposed = { worker: 7, days: [{ hours: 8 }, { hours: 25 }] };
  await expect(week(proposed, { worker: 'Ana' })).rejects.toMatchObject({
    name: 'ValidationError',
    message: 'A week',
    proposed,
    current: { worker: 'Ana' },
    inner: [
      { message: 'A name', property: 'worker', proposed: 7, current: 'Ana' },
      {
        message: 'Days',
        property: 'days',
        inner: [
          { message: 'A day', inner: [{ property: 'hours', min: 0, max: 24, proposed: 25 }] },
        ],
      },
    ],
  });
  await expect(week([])).rejects.not.toHaveProperty('inner');
});

test('every() rejects with the first error, and some() with all errors', async () => {
  const throws = () => {
    throw 'thrown';
  };
  const never = () => new Promise(() => undefined);
  await expect(every(never, throws, string('text'), 'all')(1)).rejects.toMatchObject({
    message: 'all',
    inner: ['thrown'],
  });
  await expect(some(throws, string('text'), 'any')(1)).rejects.toMatchObject({
    inner: ['thrown', { message: 'text' }],
  });
  await expect(some('any')(1)).rejects.toMatchObject({ inner: [] });
});

const wrong = undefined as never;
test.each<[string, () => unknown]>([
  ['An error message must be provided.', () => string(wrong)],
  ['An error message must be provided.', () => oneOf()],
  ['An error message must be provided.', () => matches(wrong, wrong)],
  ['An error message must be provided.', () => every(string(''))],
  ['An error message must be provided.', () => array(string(''))],
  ['A non-empty array of expected values must be provided.', () => oneOf([], '')],
  ['A validator function must be provided.', () => not(wrong, '')],
  ['A regular expression must be provided.', () => matches('a' as never, '')],
  ['A non-validator was provided.', () => some(string(''), 'a', '')],
  ['A class type must be provided.', () => instanceOf(wrong, '')],
  [
    'Schema must be an object whose values are Validator functions.',
    () => object({ a: 1 as never }, ''),
  ],
  ['Schema must be an object whose values are Validator functions.', () => object(wrong, '')],
])('An invalid argument throws: %s', (message, make) => expect(make).toThrow(message));

test('aggregatePromise rejects or resolves when its limits are reached', async () => {
  const no = (reason: number) => Promise.reject(reason);
  await expect(aggregatePromise([])).resolves.toBeUndefined();
  await expect(aggregatePromise([], 0)).rejects.toEqual([]);
  await expect(aggregatePromise([no(1), Promise.resolve(), no(2)])).rejects.toEqual([1, 2]);
  await expect(aggregatePromise([no(1), Promise.resolve()], 2)).resolves.toBeUndefined();
  await expect(
    aggregatePromise([no(1), no(2), new Promise(() => undefined)], 1, 2),
  ).rejects.toEqual([1, 2]);
});
