import { error, ignore } from '@vandrel/core/errors';
import { attemptAsync, delay } from 'es-toolkit';
import { isRefusal } from '../errors/errors';

export interface FollowOptions<T> {
  /** Whether the job has ended, well or not. */
  until(answer: T): boolean;
  /** Between two questions, in milliseconds: more patient the longer it takes. The last one stays. */
  delays?: readonly number[];
  /** After so many milliseconds nobody waits any longer. While the device sleeps, nobody does. */
  longest?: number;
  /** Ends with the screen: nobody is told, and nobody asks again. */
  signal?: AbortSignal;
}

const usualDelays = [500, 1000, 2000, 3000];
const usualLongest = 10 * 60_000;
/** So many questions in a row may go without an answer: that says nothing of the job. */
const mostLost = 10;

/**
 * Asks how a job of a service stands until it has ended, and gives the last answer. The next question leaves only after the answer
 * to the one before. A line that breaks off for a while doesn't end it, a refusal does.
 *
 *     const { preview } = await poll(() => service.analysis({ id }), { until: ({ status }) => status !== 'RUNNING', signal });
 */
export async function poll<T>(ask: () => PromiseLike<T>, options: FollowOptions<T>): Promise<T> {
  const { until, delays = usualDelays, longest = usualLongest, signal } = options;
  let start = Date.now();
  let lost = 0;
  for (let count = 0; ; count += 1) {
    const [failure, answer] = await attemptAsync<T, Error>(async () => ask());
    if (signal?.aborted) throw ended();
    if (!failure && until(answer)) return answer;
    lost = failure ? lost + 1 : 0;
    if (failure && (isRefusal(failure) || lost > mostLost)) throw failure;
    const pause = delays[count] ?? delays.at(-1) ?? 0;
    if (Date.now() - start + pause > longest) throw failure ?? error('The job takes too long.', { name: 'TimeoutError' });
    const pausedAt = Date.now();
    await delay(pause, { signal }).catch(() => {
      throw ended();
    });
    start += Date.now() - pausedAt - pause;
  }
}

const ended = () => error('Nobody waits for it any more.', ignore());
