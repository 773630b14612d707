import { expect, test } from 'vitest';
import { ERROR, error, FATAL, fatal, IGNORE, ignore, rethrow } from './errors';

test('a copy of an error keeps message, name, stack, severity and data', () => {
  const failure = error('No answer', { endpoint: '/pay' });
  expect(failure).toBeInstanceOf(Error);
  expect({ ...failure }).toMatchObject({ message: 'No answer', name: 'Error', severity: ERROR, endpoint: '/pay' });
  expect({ ...failure }['stack']).toContain('No answer');
});

test.each([
  [fatal({ endpoint: '/pay' }), { severity: FATAL, endpoint: '/pay' }],
  [ignore(), { severity: IGNORE }],
  [{ severity: IGNORE }, { severity: IGNORE }],
  [
    { name: 'ValidationError', field: 'hours' },
    { severity: ERROR, name: 'ValidationError', field: 'hours' },
  ],
])('data wins over the defaults: %j', (data, expected) => {
  expect(error('x', data)).toMatchObject(expected);
});

test('rethrow adds context to the very error, and lets other values through', () => {
  const failure = error('x');
  expect(() => rethrow(fatal({ params: [1] }))(failure)).toThrow(failure);
  expect(failure).toMatchObject({ severity: FATAL, params: [1] });
  expect(() => rethrow({ params: [1] })('a text')).toThrow('a text');
});
