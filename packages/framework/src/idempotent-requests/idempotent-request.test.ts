import { expect, test, vi } from 'vitest';
import { objection } from '../errors/errors';
import { type ArrivalStatus, IdempotentRequest } from './idempotent-requests';

const lost = new Error('No answer');
const refused = objection('Too late.');
const overtaken = objection('Ana has denied it.');
const done = 'done';
const notSent = 'not sent';
const untellable = 'untellable';
const away = 'away';

/**
 * One attempt: the service's response, the result for the user, and what each later check finds.
 */
const press = (
  answer: Error | typeof done | typeof notSent,
  end: Error | typeof done,
  ...found: (ArrivalStatus | typeof untellable | typeof away)[]
) => ({
  answer,
  end,
  found,
});

test('Checks each time whether a colleague has already done the same, and then doesn’t repeat it', async () => {
  const entry = new IdempotentRequest(true);
  const send = vi.fn(async () => undefined);
  await entry.send(send, async () => false);
  await entry.send(send, async () => true);
  await expect(entry.send(send, async () => overtaken)).rejects.toBe(overtaken);
  expect(send).toHaveBeenCalledOnce();
});

test.each<[what: string, ...presses: ReturnType<typeof press>[]]>([
  ['what is refused has not arrived: nobody looks', press(refused, refused)],
  ['what has arrived without an answer is done', press(lost, done, true)],
  ['the line may stay away for a moment', press(lost, done, away, true)],
  [
    'what may have arrived is looked for before it goes again',
    press(lost, lost, untellable),
    press(notSent, done, true),
  ],
  ['what has not arrived goes again', press(lost, lost, false), press(done, done, false)],
  [
    'what has come late, so that the next try is refused, is done',
    press(lost, lost, false),
    press(refused, done, false, true),
  ],
  [
    'what is refused for another reason is not',
    press(lost, lost, false),
    press(refused, refused, false, false),
  ],
  [
    'whoever was overtaken is told so, and sends nothing more',
    press(lost, overtaken, overtaken),
    press(notSent, overtaken, overtaken),
  ],
  [
    'what was settled just now, nobody tells how, was hardly settled by somebody else',
    press(lost, done, 'untold'),
  ],
  [
    'later it may have been: the service tells',
    press(lost, lost, untellable),
    press(refused, refused, 'untold', 'untold'),
  ],
  [
    'later it may have been: nobody tells',
    press(lost, lost, untellable),
    press(lost, lost, 'untold', 'untold'),
  ],
])('Handles refused, lost and repeated requests: %s', async (_what, ...presses) => {
  const entry = new IdempotentRequest();
  for (const { answer, end, found } of presses) {
    const send = vi.fn(async () => {
      if (answer !== done) throw answer;
    });
    const left = [...found];
    const find = vi.fn(async () => {
      const next = left.shift();
      if (next === undefined || next === untellable) throw refused;
      if (next === away) throw lost;
      return next;
    });
    const ended = await entry.send(send, find).then(
      () => done,
      (error) => error,
    );
    expect(ended).toEqual(end);
    expect(send.mock.calls).toHaveLength(answer === notSent ? 0 : 1);
    expect(find.mock.calls).toHaveLength(found.length);
  }
});
