import { inboxOf } from '@vandrel/framework/application-constants';
import { GlobalStateService, isOffered } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const available = (ids: readonly string[]) => ids.find(isOffered);

/** The user's notifications in the role that they are in, if the company has them. */
export const notificationsHere = (): string | undefined => available([inboxOf(inject(GlobalStateService).getComingState())]);

/** Their messages; advisers have some of their own. */
export const messagesHere = (): string | undefined =>
  available(
    inject(GlobalStateService).getComingState().mode === 'employee'
      ? ['InAppCommMessagesApp']
      : ['InAppCommMessagesAdmApp', 'InAppCommMessagesAppAdv'],
  );
