import { pageVariables } from '@vandrel/framework/page';

/** What the sign-in says of the user; a guid that is already known stays. */
export function setLoginData(key: string, lastLogin: unknown, guid: string, username: string): void {
  pageVariables.publish({ userKey: key, lastLogin: Number(lastLogin) || 0, smGuid: pageVariables.get('smGuid') || guid, username });
}
