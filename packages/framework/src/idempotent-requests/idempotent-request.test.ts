import { expect, test, vi } from 'vitest';
import { objection } from '../errors/errors';
import { type ArrivalStatus, IdempotentRequest } from './idempotent-requests';

const lost = new Error('No answer');
const refused = objection('Too late.');
const overtaken = objection('Ana has denied it.');

interface Attempt {
  /** "not sent" means that the request must not reach the service. */
  response: Error | 'done' | 'not sent';
  /** What each check of the service finds. A check can also fail itself. */
  checks: readonly (ArrivalStatus | 'check refused' | 'check lost')[];
  /** The result for the user. */
  result: Error | 'done';
}

test('Checks each time whether a colleague has already done the same, and then doesn’t repeat it', async () => {
  const entry = new IdempotentRequest({ isShared: true });
  const send = vi.fn(async () => undefined);
  await entry.send(send, async () => false);
  await entry.send(send, async () => true);
  await expect(entry.send(send, async () => overtaken)).rejects.toBe(overtaken);
  expect(send).toHaveBeenCalledOnce();
});

test.each<[what: string, ...attempts: Attempt[]]>([
  ['a refusal needs no check', { response: refused, checks: [], result: refused }],
  [
    'a lost request that has arrived is a success',
    { response: lost, checks: [true], result: 'done' },
  ],
  [
    'the check is repeated while there is no connection',
    { response: lost, checks: ['check lost', true], result: 'done' },
  ],
  [
    'a request that may have arrived is looked for before it is sent again',
    { response: lost, checks: ['check refused'], result: lost },
    { response: 'not sent', checks: [true], result: 'done' },
  ],
  [
    'a request that hasn’t arrived is sent again',
    { response: lost, checks: [false], result: lost },
    { response: 'done', checks: [false], result: 'done' },
  ],
  [
    'the second attempt is refused because the first one has arrived late',
    { response: lost, checks: [false], result: lost },
    { response: refused, checks: [false, true], result: 'done' },
  ],
  [
    'the second attempt is refused for another reason',
    { response: lost, checks: [false], result: lost },
    { response: refused, checks: [false, false], result: refused },
  ],
  [
    'after a colleague’s decision, nothing more is sent',
    { response: lost, checks: [overtaken], result: overtaken },
    { response: 'not sent', checks: [overtaken], result: overtaken },
  ],
  [
    'a decision that is found right after the request counts as the user’s own',
    { response: lost, checks: ['untold'], result: 'done' },
  ],
  [
    'a decision that is found before a refused request may be a colleague’s',
    { response: lost, checks: ['check refused'], result: lost },
    { response: refused, checks: ['untold', 'untold'], result: refused },
  ],
  [
    'a decision that is found before a lost request may be a colleague’s',
    { response: lost, checks: ['check refused'], result: lost },
    { response: lost, checks: ['untold', 'untold'], result: lost },
  ],
])('Handles refused, lost and repeated requests: %s', async (_what, ...attempts) => {
  const request = new IdempotentRequest();
  for (const { response, checks, result } of attempts) {
    const send = vi.fn(async () => {
      if (response !== 'done') throw response;
    });
    const left = [...checks];
    const find = vi.fn(async () => {
      const next = left.shift();
      if (next === undefined || next === 'check refused') throw refused;
      if (next === 'check lost') throw lost;
      return next;
    });
    const outcome = await request.send(send, find).then(
      () => 'done',
      (error) => error,
    );
    expect(outcome).toEqual(result);
    expect(send.mock.calls).toHaveLength(response === 'not sent' ? 0 : 1);
    expect(find.mock.calls).toHaveLength(checks.length);
  }
});
