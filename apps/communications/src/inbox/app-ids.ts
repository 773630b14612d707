import { inboxAppOf } from '@vandrel/framework/application-constants';
import { GlobalStateService, isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const available = (ids: readonly string[]) => ids.find(isAppAvailable);

export const notificationsAppId = (): string | undefined =>
  available([inboxAppOf(inject(GlobalStateService).getComingState())]);

/** Returns the id of the messages application. Advisors have a separate one. */
export const messagesAppId = (): string | undefined =>
  available(
    inject(GlobalStateService).getComingState().mode === 'employee'
      ? ['InAppCommMessagesApp']
      : ['InAppCommMessagesAdmApp', 'InAppCommMessagesAppAdv'],
  );
