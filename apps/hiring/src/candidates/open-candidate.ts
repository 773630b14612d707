import { DrawerManager } from '@vandrel/framework/drawers';
import { mustBeShown, type RemoteOperationError } from '@vandrel/framework/errors';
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

/** The ID of the `QelMessages` in which a page shows why a candidate couldn't be opened. */
export const openingMessageArea = 'candidates.opening';

/** Opens a candidate in place of any open drawer. Resolves with false if that fails. */
export async function openCandidate(context: CandidateDrawerContext): Promise<boolean> {
  const { areas } = inject(ServerMessageService);
  areas.clear(openingMessageArea);
  try {
    await inject(DrawerManager).openDrawer(drawer, 'appDrawer', context);
    return true;
  } catch (error) {
    if (mustBeShown(error)) {
      Tracker.errors.log(error);
      const { messageGroup } = error as RemoteOperationError;
      areas.show(openingMessageArea, messageGroup ?? { messages: [notOpenedMessage()] });
    }
    return false;
  }
}

const notOpenedMessage = () =>
  new VandrelMessage(
    undefined,
    'qel.core.error.text',
    'ERROR',
    [],
    'candidates.notOpened' satisfies Key,
  );
