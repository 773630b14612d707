import { error, ignore } from '@vandrel/core/errors';
import { attemptAsync, delay } from 'es-toolkit';
import { isRefusal } from '../errors/errors';

export interface PollOptions<T> {
  /** Returns whether the job has ended, successfully or not. */
  until(answer: T): boolean;
  /**
   * The pauses between the requests, in milliseconds. Use longer ones towards the end. The last one
   * is repeated.
   */
  delays?: readonly number[];
  /** The maximum total time, in milliseconds. Time during which the device sleeps doesn't count. */
  maxDuration?: number;
  /** Ends the polling, usually when the screen is closed. The user then sees no error. */
  signal?: AbortSignal;
}

const defaultDelays = [500, 1000, 2000, 3000];
const defaultMaxDuration = 10 * 60_000;
/**
 * The maximum number of failed requests in a row. A failed request doesn't mean that the job has
 * failed.
 */
const maxLostRequests = 10;

/**
 * Asks a service for the state of a job until the job has ended, and returns the last response.
 * Each request waits for the response to the one before. It continues after a few lost connections,
 * but a refusal ends it.
 *
 *     const { preview } = await poll(() => service.analysis({ id }), { until: ({ status }) => status !== 'RUNNING', signal });
 */
export async function poll<T>(ask: () => PromiseLike<T>, options: PollOptions<T>): Promise<T> {
  const { until, delays = defaultDelays, maxDuration = defaultMaxDuration, signal } = options;
  let start = Date.now();
  let lost = 0;
  for (let count = 0; ; count += 1) {
    const [failure, answer] = await attemptAsync<T, Error>(async () => ask());
    if (signal?.aborted) throw endedError();
    if (!failure && until(answer)) return answer;
    lost = failure ? lost + 1 : 0;
    if (failure && (isRefusal(failure) || lost > maxLostRequests)) throw failure;
    const pause = delays[count] ?? delays.at(-1) ?? 0;
    if (Date.now() - start + pause > maxDuration)
      throw failure ?? error('The job takes too long.', { name: 'TimeoutError' });
    const pausedAt = Date.now();
    await delay(pause, { signal }).catch(() => {
      throw endedError();
    });
    start += Date.now() - pausedAt - pause;
  }
}

const endedError = () => error('Nobody waits for it any more.', ignore());
