import { runInNewContext } from 'node:vm';
import { expect, test, vi } from 'vitest';
import { ERROR, error, FATAL, fatal, IGNORE, ignore, rethrow } from './errors';

test('A copied error keeps its message, name, stack, severity and data', () => {
  const failure = error('No answer', { endpoint: '/pay' });
  expect(failure).toBeInstanceOf(Error);
  expect({ ...failure }).toMatchObject({
    message: 'No answer',
    name: 'Error',
    severity: ERROR,
    endpoint: '/pay',
  });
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
])('The given data overrides the defaults of an error: %j', (data, expected) => {
  expect(error('x', data)).toMatchObject(expected);
});

test.each([error('x'), new DOMException('x', 'AbortError'), runInNewContext('new Error("x")')])(
  'rethrow adds data to the same error object: %o',
  (failure) => {
    expect(() => rethrow(fatal({ code: 'E1' }))(failure)).toThrow(failure);
    expect(failure).toMatchObject({ severity: FATAL, code: 'E1', message: 'x' });
  },
);

test.each(['a text', undefined, Object.freeze(new Error('frozen'))])(
  'rethrow throws %o unchanged',
  (thrown) => {
    const caught = vi.fn();
    try {
      rethrow({ code: 'E1' })(thrown);
    } catch (reason) {
      caught(reason);
    }
    expect(caught.mock.calls[0]![0]).toBe(thrown);
  },
);
