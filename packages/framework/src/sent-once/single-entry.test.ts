import { expect, test, vi } from 'vitest';
import { ValidationError } from '../errors/errors';
import { SingleEntry } from './sent-once';

const lost = new Error('No answer');

test('what may have arrived is asked about before it is sent again, and a refusal has not arrived', async () => {
  const entry = new SingleEntry();
  const send = vi.fn<() => Promise<unknown>>().mockRejectedValue(lost);
  const isThere = vi.fn<() => Promise<boolean>>();

  isThere.mockRejectedValueOnce(lost);
  await expect(entry.send(send, isThere)).rejects.toBe(lost);
  isThere.mockResolvedValueOnce(true);
  await entry.send(send, isThere);
  expect([send, isThere].map(({ mock }) => mock.calls.length)).toEqual([1, 2]);

  const refusal = new ValidationError('Already taken');
  send.mockRejectedValueOnce(refusal);
  await expect(entry.send(send, isThere)).rejects.toBe(refusal);
  expect([send, isThere].map(({ mock }) => mock.calls.length)).toEqual([2, 2]);
});
