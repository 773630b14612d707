import { pageVariables } from '@vandrel/framework/page';
import { postHeaders } from '../start/post-headers';

export interface SignedInUser {
  key: string;
  lastLogin: number;
  guid: string;
  username: string;
  /** False for staff. If it is missing, the user belongs to a client. */
  isExternalUser?: boolean;
}

export type SignInRefusal = 'refused' | 'locked' | 'unreachable' | 'late';

/** The time limit for the response, in milliseconds. */
const requestTimeout = 30_000;

export async function signIn(credentials: {
  username: string;
  password: string;
  trnid?: string;
}): Promise<SignedInUser | SignInRefusal> {
  try {
    const response = await fetch('/landing_remote/login', {
      method: 'POST',
      headers: postHeaders(),
      body: JSON.stringify(credentials),
      signal: AbortSignal.timeout(requestTimeout),
    });
    const data = response.ok ? await response.json() : undefined;
    // Reads the response directly, because the usual function would load half of the frame's code.
    const user: SignedInUser | undefined = data?.content ?? data;
    if (user?.guid) return user;
    if (response.status === 423) return 'locked';
    return response.status === 401 ? 'refused' : 'unreachable';
  } catch (error) {
    return (error as Error).name === 'TimeoutError' ? 'late' : 'unreachable';
  }
}

/** Stores the user's data from the sign-in. A user id that is already known isn't replaced. */
export function setLoginData({ key, lastLogin, guid, username }: SignedInUser): void {
  pageVariables.publish({
    userKey: key,
    lastLogin: Number(lastLogin) || 0,
    smGuid: pageVariables.get('smGuid') || guid,
    username,
  });
}

/** Never resolves for staff, because the page reloads for them. */
export async function continueAs(user: SignedInUser): Promise<void> {
  setLoginData(user);
  // Staff need another page, which the server creates after a reload.
  if (user.isExternalUser === false) {
    location.reload();
    await new Promise(() => undefined);
  }
}
