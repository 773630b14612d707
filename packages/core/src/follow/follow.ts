import { delay } from 'es-toolkit';
import { error, ignore } from '../errors/errors';

export interface FollowOptions<T> {
  /** Whether the job has ended, well or not. */
  until(answer: T): boolean;
  /** Between two questions, in milliseconds: more patient the longer it takes. The last one stays. */
  delays?: readonly number[];
  /** After so many milliseconds nobody waits any longer. */
  longest?: number;
  /** Ends with the screen: nobody is told, and nobody asks again. */
  signal?: AbortSignal;
}

const usualDelays = [500, 1000, 2000, 3000];
const usualLongest = 10 * 60_000;

/**
 * Asks how a job of a service stands until it has ended, and gives the last answer. The next question leaves only after the answer
 * to the one before; a question that fails ends it.
 *
 *     const { preview } = await follow(() => service.analysis({ id }), { until: ({ status }) => status !== 'RUNNING', signal });
 */
export async function follow<T>(ask: () => PromiseLike<T>, options: FollowOptions<T>): Promise<T> {
  const { until, delays = usualDelays, longest = usualLongest, signal } = options;
  const start = Date.now();
  for (let count = 0; ; count += 1) {
    const answer = await ask();
    if (signal?.aborted) throw ended();
    if (until(answer)) return answer;
    const pause = delays[count] ?? delays.at(-1) ?? 0;
    if (Date.now() - start + pause > longest) throw error('The job takes too long.', { name: 'TimeoutError' });
    await delay(pause, { signal }).catch(() => {
      throw ended();
    });
  }
}

const ended = () => error('Nobody waits for it any more.', ignore());
