import { inboxAppOf } from '@vandrel/framework/application-constants';
import { GlobalStateService, isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const available = (ids: readonly string[]) => ids.find(isAppAvailable);

/** The user's notifications in the role that they are in, if the company has them. */
export const notificationsAppId = (): string | undefined => available([inboxAppOf(inject(GlobalStateService).getComingState())]);

/** Their messages; advisers have some of their own. */
export const messagesAppId = (): string | undefined =>
  available(
    inject(GlobalStateService).getComingState().mode === 'employee'
      ? ['InAppCommMessagesApp']
      : ['InAppCommMessagesAdmApp', 'InAppCommMessagesAppAdv'],
  );
