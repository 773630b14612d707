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
const keptAs = 'vandrel.app.landing.asker';

export const availabilityAddress = '/landing_remote/v1/checkAppAvailability';

/** The user for whom the early requests were sent. */
let early: RequestingUser | undefined;

/** Returns undefined if the browser has stored nothing or invalid data. */
function lastAsker(): RequestingUser | undefined {
  try {
    return JSON.parse(localStorage.getItem(keptAs) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/**
 * Sends the first requests for a returning user immediately, without waiting until the user is
 * confirmed.
 */
export function sendEarlyRequests(): void {
  early = lastAsker();
  if (!early?.guid) return;
  const ask = (address: string, init: RequestInit) =>
    askEarly(address, { ...init, credentials: 'include', cache: 'no-store' });
  ask(remoteAddress(userRecordOperation), {
    method: 'POST',
    headers: { ...ourHeaders(), ...postHeaders(), ...userRecordHeaders(early) },
    body: JSON.stringify(
      remoteRequestBody(userRecordOperation, [userRecordOperation.generateOperationParams()]),
    ),
  });
  for (const address of [preferencesAddress, availabilityAddress])
    ask(address, { headers: ourHeaders() });
}

/** Called when the user is known. Removes early responses and session data of other users. */
export function confirmRequestingUser(): void {
  const now = requestingUser();
  if (JSON.stringify(now) !== JSON.stringify(early)) dropEarlyAnswers();
  // The id isn't known yet. It will come with the user's record.
  if (!now.guid) return;
  try {
    if (now.guid !== lastAsker()?.guid) sessionStorage.clear();
    localStorage.setItem(keptAs, JSON.stringify(now));
  } catch {
    // Without storage, the next visit just sends no early requests.
  }
}

export const forgetRequestingUser = () => localStorage.removeItem(keptAs);
