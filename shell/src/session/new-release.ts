import type { ApplicationInfo } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { type Remover, remover } from '@vandrel/framework/remover';
import { toast } from '@vandrel/framework/toasts';
import { signInTime } from '../login/web-login';
import { StageStore } from '../stage/stage-store';
import { isNewReleaseError, newReleaseEvent } from '../start/import-whole';
import type { Key } from '../texts/en';
import { prepareToLeaveSilently } from './leave-to';
import { restartPage } from './restart-page';
import { hasPressedSince } from './typing';

export const fetchFailureText = (error: unknown): Key =>
  isNewReleaseError(error) ? 'qel.landing.newRelease.text' : 'qel.landing.stage.failedText';

/** Shows the message as a toast. After a new release, the offer to reload explains it instead. */
export async function showFetchFailure(error: unknown): Promise<void> {
  if (!isNewReleaseError(error)) await toast(fetchFailureText(error));
}

const reloadActionId = 'LOAD';
const actions = [
  { actionId: 'LATER', actionName: 'qel.landing.newRelease.later', isDefault: false },
  { actionId: reloadActionId, actionName: 'qel.landing.newRelease.load', isDefault: true },
];
const reloadOffer = new VandrelMessage(
  newReleaseEvent,
  'qel.landing.newRelease.text',
  'INFORMATION',
  actions,
  'qel.landing.newRelease.title',
);

/**
 * If code is loaded later than this after a click, the user isn't waiting for it, in milliseconds.
 */
const longestUserWait = 5000;

/**
 * Offers to reload the page after a new release. An open page continues to work until the user
 * needs code that no longer exists.
 */
export function watchReleases(): Remover {
  let isOffered = false;
  const offerReload = async ({ detail: requestedAt }: CustomEvent<number>) => {
    if (isOffered || !hasPressedSince(requestedAt - longestUserWait)) return;
    const signedInAt = signInTime();
    const hasOnlySignedIn = signedInAt !== undefined && !hasPressedSince(signedInAt);
    // Reloads without asking, because there is nothing to lose.
    if (hasOnlySignedIn) return restartPage();
    isOffered = true;
    const answer = await showMessage(reloadOffer, { isUnasked: true });
    isOffered = false;
    const stage = inject(StageStore);
    if (answer === reloadActionId) await reloadPageWith(stage.failure?.app);
    // Hides the error message, because the user has already seen the offer.
    else if (!stage.isVacant) stage.dismissFailure();
  };
  const listener = (event: Event) =>
    void offerReload(event as CustomEvent<number>).catch(() => undefined);
  addEventListener(newReleaseEvent, listener);
  return remover(() => removeEventListener(newReleaseEvent, listener));
}

/**
 * Reloads the page and opens the application that the user wanted. Rejects if the user stays with
 * unsaved changes.
 */
async function reloadPageWith(app: ApplicationInfo | undefined) {
  await prepareToLeaveSilently();
  if (app) hashQuery.assign({ app: app.id, route: undefined });
  location.reload();
}
