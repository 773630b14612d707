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

/** In local storage, for the next visit: a guid and the kind of device, no name and no pay. */
const keptAs = 'vandrel.app.landing.asker';

export const availabilityAddress = '/landing_remote/v1/checkAppAvailability';

/** Whom the questions were asked for. */
let early: RequestingUser | undefined;

/** Also where a browser keeps nothing, or something else. */
function lastAsker(): RequestingUser | undefined {
  try {
    return JSON.parse(localStorage.getItem(keptAs) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/** What the page needs of a user who comes back is asked beside the question who they are, not after it. */
export function sendEarlyRequests(): void {
  early = lastAsker();
  if (!early?.guid) return;
  const ask = (address: string, init: RequestInit) => askEarly(address, { ...init, credentials: 'include', cache: 'no-store' });
  ask(remoteAddress(userRecordOperation), {
    method: 'POST',
    headers: { ...ourHeaders(), ...postHeaders(), ...userRecordHeaders(early) },
    body: JSON.stringify(remoteRequestBody(userRecordOperation, [userRecordOperation.generateOperationParams()])),
  });
  for (const address of [preferencesAddress, availabilityAddress]) ask(address, { headers: ourHeaders() });
}

/** It is known who the user is: what was answered to anybody else goes, and what they have left in this tab. */
export function confirmRequestingUser(): void {
  const now = requestingUser();
  if (JSON.stringify(now) !== JSON.stringify(early)) dropEarlyAnswers();
  // Their record will tell.
  if (!now.guid) return;
  try {
    if (now.guid !== lastAsker()?.guid) sessionStorage.clear();
    localStorage.setItem(keptAs, JSON.stringify(now));
  } catch {
    // Then the next visit asks later.
  }
}

export const forgetRequestingUser = () => localStorage.removeItem(keptAs);
