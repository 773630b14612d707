import { recordOf } from '@vandrel/framework/answer-content';
import { serviceBase } from '@vandrel/framework/page';

export interface Session {
  /** In milliseconds. Its server knows: this page may be the second of the day, and its clock wrong. */
  age: number;
  /** Whose it is, where the server says so. */
  guid?: string;
}

/** In milliseconds. */
const answerLimit = 30_000;

/** The session as the shell's own address knows it: none, or one of that age. Rejects when nobody can tell. */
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
