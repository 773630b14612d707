import { inboxAppOf } from '@vandrel/framework/application-constants';
import { GlobalStateService, isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const firstAvailable = (ids: readonly string[]) => ids.find(isAppAvailable);

export const notificationsAppId = (): string | undefined =>
  firstAvailable([inboxAppOf(inject(GlobalStateService).getComingState())]);

/** Returns the id of the messages application. Advisors have a separate one. */
export function messagesAppId(): string | undefined {
  const { mode } = inject(GlobalStateService).getComingState();
  if (mode === 'employee') return firstAvailable(['InAppCommMessagesApp']);
  return firstAvailable(['InAppCommMessagesAdmApp', 'InAppCommMessagesAppAdv']);
}
