export interface SignedIn {
  key: string;
  lastLogin: number;
  guid: string;
  username: string;
  isExternalUser: boolean;
}

export type Refusal = 'refused' | 'locked' | 'unreachable';

/** Asks the service to open a session. */
export async function signIn(credentials: { username: string; password: string; trnid?: string }): Promise<SignedIn | Refusal> {
  try {
    const answer = await fetch('/landing_remote/login', {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(credentials),
    });
    if (answer.ok) return await answer.json();
    if (answer.status === 423) return 'locked';
    return answer.status === 401 ? 'refused' : 'unreachable';
  } catch {
    return 'unreachable';
  }
}
