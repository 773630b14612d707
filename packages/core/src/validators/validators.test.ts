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

test.each<{ title: string; validate: Validator; conforming: unknown[]; failing: unknown[] }>([
  { title: 'string', validate: string(''), conforming: ['', 'a'], failing: [123, null] },
  {
    title: 'number',
    validate: number(''),
    conforming: [0, Number.NaN, Number.POSITIVE_INFINITY],
    failing: ['123'],
  },
  {
    title: 'date',
    validate: date(''),
    conforming: [new Date(), new Date('?'), new Date().toJSON()],
    failing: ['123', '2024-02-30T00:00:00.000Z', 0],
  },
  {
    title: 'oneOf with separate values',
    validate: oneOf('a', 2, true, ''),
    conforming: ['a', 2, true],
    failing: ['2', undefined],
  },
  {
    title: 'oneOf with a list',
    validate: oneOf(['a', 2, true], ''),
    conforming: ['a', 2, true],
    failing: ['2', undefined, ''],
  },
  {
    title: 'not empty',
    validate: not(empty(''), ''),
    conforming: [[1, 2, 3], '0', new Map([[1, 1]]), { length: 0 }],
    failing: [[], {}, null, undefined, '', new Set(), 0, false],
  },
  {
    title: 'range from',
    validate: range(18, null, ''),
    conforming: [18, 31],
    failing: [4, Number.NaN],
  },
  {
    title: 'range to',
    validate: range(undefined, new Date(), ''),
    conforming: [new Date(0)],
    failing: [tomorrow],
  },
  {
    title: 'matches with a global pattern',
    validate: matches(/\d$/g, ''),
    conforming: ['a1', 'a1', 21],
    failing: ['1a', null],
  },
  { title: 'instanceOf', validate: instanceOf(RegExp, ''), conforming: [/a/], failing: ['abc'] },
  {
    title: 'some',
    validate: some(string(''), number(''), ''),
    conforming: ['a', 1],
    failing: [null],
  },
  {
    title: 'some of a list',
    validate: some([string(''), number(''), '']),
    conforming: ['a', 1],
    failing: [null],
  },
  { title: 'some of none', validate: some(''), conforming: [], failing: [1] },
  {
    title: 'every',
    validate: every([string(''), matches(/a/, '')], ''),
    conforming: ['a'],
    failing: ['b', 1],
  },
  { title: 'every of none', validate: every(''), conforming: [1, null], failing: [] },
  {
    title: 'array',
    validate: array(''),
    conforming: [[], [1, 'a']],
    failing: ['a', { length: 0 }],
  },
  {
    title: 'array of texts',
    validate: array(string(''), ''),
    conforming: [[], ['a']],
    failing: [['a', 1]],
  },
  {
    title: 'object',
    validate: object({ name: string('') }, ''),
    conforming: [{ name: 'a', valueOf: 1 }],
    failing: [{}, { name: 1 }, [], new Date(), null],
  },
])(
  'The validator accepts and rejects the right values: $title',
  async ({ validate, conforming, failing }) => {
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
