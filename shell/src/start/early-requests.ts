import { askEarly, dropEarlyAnswers } from '@vandrel/core/data-early';
import { ourHeaders, remoteAddress, remoteRequestBody } from '@vandrel/framework/service-request';
import {
  preferencesAddress,
  type RequestingUser,
  requestingUser,
  userRecordHeaders,
  userRecordOperation,
} from '@vandrel/framework/user-questions';
import { postHeaders } from './post-headers';

/**
 * The key in the local storage for the last user. It contains only an id and the kind of device, no
 * names or pay data.
 */
const storageKey = 'vandrel.app.landing.asker';

export const availabilityAddress = '/landing_remote/v1/checkAppAvailability';

/** The user for whom the early requests were sent. */
let earlyUser: RequestingUser | undefined;

/** Returns undefined if the browser has stored nothing or invalid data. */
function lastUser(): RequestingUser | undefined {
  try {
    return JSON.parse(localStorage.getItem(storageKey) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/**
 * Sends the first requests for a returning user immediately, without waiting until the user is
 * confirmed.
 */
export function sendEarlyRequests(): void {
  earlyUser = lastUser();
  if (!earlyUser?.guid) return;
  const sendEarly = (address: string, init: RequestInit) =>
    askEarly(address, { ...init, credentials: 'include', cache: 'no-store' });
  sendEarly(remoteAddress(userRecordOperation), {
    method: 'POST',
    headers: { ...ourHeaders(), ...postHeaders(), ...userRecordHeaders(earlyUser) },
    body: JSON.stringify(
      remoteRequestBody(userRecordOperation, [userRecordOperation.generateOperationParams()]),
    ),
  });
  for (const address of [preferencesAddress, availabilityAddress])
    sendEarly(address, { headers: ourHeaders() });
}

/** Called when the user is known. Removes early responses and session data of other users. */
export function confirmRequestingUser(): void {
  const user = requestingUser();
  if (JSON.stringify(user) !== JSON.stringify(earlyUser)) dropEarlyAnswers();
  // The id isn't known yet. It will come with the user's record.
  if (!user.guid) return;
  try {
    if (user.guid !== lastUser()?.guid) sessionStorage.clear();
    localStorage.setItem(storageKey, JSON.stringify(user));
  } catch {
    // Without storage, the next visit just sends no early requests.
  }
}

export const forgetRequestingUser = () => localStorage.removeItem(storageKey);
