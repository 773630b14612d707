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

export const whyNotFetched = (error: unknown): Key =>
  isNewReleaseError(error) ? 'qel.landing.newRelease.text' : 'qel.landing.stage.failedText';

/** Shows the message as a toast. After a new release, the offer to reload explains it instead. */
export async function showFetchFailure(error: unknown): Promise<void> {
  if (!isNewReleaseError(error)) await toast(whyNotFetched(error));
}

const load = 'LOAD';
const answers = [
  { actionId: 'LATER', actionName: 'qel.landing.newRelease.later', isDefault: false },
  { actionId: load, actionName: 'qel.landing.newRelease.load', isDefault: true },
];
const offer = new VandrelMessage(
  newReleaseEvent,
  'qel.landing.newRelease.text',
  'INFORMATION',
  answers,
  'qel.landing.newRelease.title',
);

/**
 * If code is loaded later than this after a click, the user isn't waiting for it, in milliseconds.
 */
const longestWait = 5000;

/**
 * Offers to reload the page after a new release. An open page continues to work until the user
 * needs code that no longer exists.
 */
export function watchReleases(): Remover {
  let isOffered = false;
  const tell = async ({ detail: askedAt }: CustomEvent<number>) => {
    if (isOffered || !hasPressedSince(askedAt - longestWait)) return;
    const signedInAt = signInTime();
    // Reloads without asking if the user has only signed in, because there is nothing to lose.
    if (signedInAt !== undefined && !hasPressedSince(signedInAt)) return restartPage();
    isOffered = true;
    const answer = await showMessage(offer, { isUnasked: true });
    isOffered = false;
    const stage = inject(StageStore);
    if (answer === load) await loadAnew(stage.failure?.app);
    // Hides the error message, because the user has already seen the offer.
    else if (!stage.isVacant) stage.dismissFailure();
  };
  const hear = (event: Event) => void tell(event as CustomEvent<number>).catch(() => undefined);
  addEventListener(newReleaseEvent, hear);
  return remover(() => removeEventListener(newReleaseEvent, hear));
}

/**
 * Reloads the page and opens the application that the user wanted. Rejects if the user stays with
 * unsaved changes.
 */
async function loadAnew(app: ApplicationInfo | undefined) {
  await prepareToLeaveSilently();
  if (app) hashQuery.assign({ app: app.id, route: undefined });
  location.reload();
}
