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
const requestTimeout = 30_000;

/**
 * Returns the current session, or undefined if there is none. Rejects if the server doesn't
 * respond.
 */
export async function fetchSession(): Promise<Session | undefined> {
  const response = await fetch(
    `${serviceBase('tovlik.landing.remote.url')}/landing_remote/session`,
    {
      credentials: 'include',
      cache: 'no-store',
      signal: AbortSignal.timeout(requestTimeout),
    },
  );
  if (response.status === 401) return undefined;
  if (!response.ok) throw new Error(`The session's address answered ${response.status}.`);
  const { age = 0, guid } = recordOf<Partial<Session>>(await response.json()) ?? {};
  return { age: Number(age) || 0, guid };
}
