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

/** Why something did not open whose code could not be fetched. */
export const whyNotFetched = (error: unknown): Key =>
  isNewReleaseError(error) ? 'qel.landing.newRelease.text' : 'qel.landing.stage.failedText';

/** The same, beside the page. Of a new release the offer tells. */
export async function showFetchFailure(error: unknown): Promise<void> {
  if (!isNewReleaseError(error)) await toast(whyNotFetched(error));
}

const load = 'LOAD';
const answers = [
  { actionId: 'LATER', actionName: 'qel.landing.newRelease.later', isDefault: false },
  { actionId: load, actionName: 'qel.landing.newRelease.load', isDefault: true },
];
const offer = new VandrelMessage(newReleaseEvent, 'qel.landing.newRelease.text', 'INFORMATION', answers, 'qel.landing.newRelease.title');

/** In milliseconds: what is fetched later than that after a press, nobody is waiting for. */
const longestWait = 5000;

/** A page that stays open across a release goes on, until somebody wants what only the new one can open: then it offers to load that. */
export function watchReleases(): Remover {
  let isOffered = false;
  const tell = async ({ detail: askedAt }: CustomEvent<number>) => {
    if (isOffered || !hasPressedSince(askedAt - longestWait)) return;
    const signedInAt = signInTime();
    // Who has only signed in so far has nothing here to finish.
    if (signedInAt !== undefined && !hasPressedSince(signedInAt)) return restartPage();
    isOffered = true;
    const answer = await showMessage(offer, { isUnasked: true });
    isOffered = false;
    const stage = inject(StageStore);
    if (answer === load) await loadAnew(stage.failure?.app);
    // It has been told.
    else if (!stage.isVacant) stage.dismissFailure();
  };
  const hear = (event: Event) => void tell(event as CustomEvent<number>).catch(() => undefined);
  addEventListener(newReleaseEvent, hear);
  return remover(() => removeEventListener(newReleaseEvent, hear));
}

/** The page comes back where the user wanted to go. Rejects when they stay with their unsaved work. */
async function loadAnew(app: ApplicationInfo | undefined) {
  await prepareToLeaveSilently();
  if (app) hashQuery.assign({ app: app.id, route: undefined });
  location.reload();
}
