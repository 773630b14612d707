import { recordOf } from '@vandrel/framework/answer-content';
import { serviceBase } from '@vandrel/framework/page';

export interface Session {
  /**
   * The age of the session in milliseconds, as measured by the server. The page may have been
   * opened later, and the clock of the device may be wrong.
   */
  age: number;
  guid?: string;
}

/** The time limit for the response, in milliseconds. */
const answerLimit = 30_000;

/**
 * Returns the current session, or undefined if there is none. Rejects if the server doesn't
 * respond.
 */
export async function fetchSession(): Promise<Session | undefined> {
  const answer = await fetch(`${serviceBase('tovlik.landing.remote.url')}/landing_remote/session`, {
    credentials: 'include',
    cache: 'no-store',
    signal: AbortSignal.timeout(answerLimit),
  });
  if (answer.status === 401) return undefined;
  if (!answer.ok) throw new Error(`The session's address answered ${answer.status}.`);
  const { age = 0, guid } = recordOf<Partial<Session>>(await answer.json()) ?? {};
  return { age: Number(age) || 0, guid };
}
