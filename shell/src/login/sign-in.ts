import { pageVariables } from '@vandrel/framework/page';
import { postHeaders } from '../start/post-headers';

export interface SignedInUser {
  key: string;
  lastLogin: number;
  guid: string;
  username: string;
  /** Left out, a client’s user. */
  isExternalUser?: boolean;
}

export type SignInRefusal = 'refused' | 'locked' | 'unreachable' | 'late';

/** In milliseconds. */
const answerLimit = 30_000;

/** Asks the service to open a session. */
export async function signIn(credentials: { username: string; password: string; trnid?: string }): Promise<SignedInUser | SignInRefusal> {
  try {
    const answer = await fetch('/landing_remote/login', {
      method: 'POST',
      headers: postHeaders(),
      body: JSON.stringify(credentials),
      signal: AbortSignal.timeout(answerLimit),
    });
    const said = answer.ok ? await answer.json() : undefined;
    // The usual reader of answers would come with half of the frame.
    const user: SignedInUser | undefined = said?.content ?? said;
    if (user?.guid) return user;
    if (answer.status === 423) return 'locked';
    return answer.status === 401 ? 'refused' : 'unreachable';
  } catch (error) {
    return (error as Error).name === 'TimeoutError' ? 'late' : 'unreachable';
  }
}

/** What the sign-in says of the user; a guid that is already known stays. */
export function setLoginData({ key, lastLogin, guid, username }: SignedInUser): void {
  pageVariables.publish({ userKey: key, lastLogin: Number(lastLogin) || 0, smGuid: pageVariables.get('smGuid') || guid, username });
}

/** The page is theirs now. */
export async function continueAs(user: SignedInUser): Promise<void> {
  setLoginData(user);
  // Staff work on a page of their own kind, which the server makes out anew.
  if (user.isExternalUser === false) {
    location.reload();
    await new Promise(() => undefined);
  }
}
