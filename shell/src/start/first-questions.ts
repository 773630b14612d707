import { askEarly, dropEarlyAnswers } from '@vandrel/core/data-early';
import { envelope, ourHeaders, remoteAddress } from '@vandrel/framework/service-request';
import { type Asker, asker, preferencesAddress, userRecord, userRecordHeaders } from '@vandrel/framework/user-questions';
import { changeHeaders } from './change-headers';

/** In local storage, for the next visit: a guid and the kind of device, no name and no pay. */
const keptAs = 'vandrel.app.landing.asker';

export const availabilityAddress = '/landing_remote/v1/checkAppAvailability';

/** Whom the questions were asked for. */
let early: Asker | undefined;

/** Also where a browser keeps nothing, or something else. */
function lastAsker(): Asker | undefined {
  try {
    return JSON.parse(localStorage.getItem(keptAs) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/** What the page needs of a user who comes back is asked beside the question who they are, not after it. */
export function askFirstQuestions(): void {
  early = lastAsker();
  if (!early?.guid) return;
  const ask = (address: string, init: RequestInit) => askEarly(address, { ...init, credentials: 'include', cache: 'no-store' });
  ask(remoteAddress(userRecord), {
    method: 'POST',
    headers: { ...ourHeaders(), ...changeHeaders(), ...userRecordHeaders(early) },
    body: JSON.stringify(envelope(userRecord, [userRecord.generateOperationParams()])),
  });
  for (const address of [preferencesAddress, availabilityAddress]) ask(address, { headers: ourHeaders() });
}

/** It is known who the user is: what was answered to anybody else goes, and what they have left in this tab. */
export function settleAsker(): void {
  const now = asker();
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

export const forgetAsker = () => localStorage.removeItem(keptAs);
