import { DrawerManager } from '@vandrel/framework/drawers';
import { mustBeTold, type RemoteOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessage } from '@vandrel/framework/messages';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { Tracker } from '@vandrel/framework/tracking';
import type { CandidateDrawerContext } from './records';
import type { Key } from './texts/en';

const drawer = 'vandrel.app.candidatemanagement.drawers.candidate';
declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    [drawer]: CandidateDrawerContext;
  }
}

/** The `QelMessages` of whatever screen opens candidates: there it says why one didn’t open. */
export const openingMessageArea = 'candidates.opening';

/** In place of any drawer that is open. Resolves with whether the candidate is there. */
export async function openCandidate(context: CandidateDrawerContext): Promise<boolean> {
  const { areas } = inject(ServerMessageService);
  areas.clear(openingMessageArea);
  try {
    await inject(DrawerManager).openDrawer(drawer, 'appDrawer', context);
    return true;
  } catch (error) {
    if (mustBeTold(error)) {
      Tracker.errors.log(error);
      areas.show(openingMessageArea, (error as RemoteOperationError).messageGroup ?? { messages: [notOpened()] });
    }
    return false;
  }
}

const notOpened = () => new VandrelMessage(undefined, 'qel.core.error.text', 'ERROR', [], 'candidates.notOpened' satisfies Key);
