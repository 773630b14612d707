import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';

/** The user's own companies, and the clients to whom the firm's staff have turned. */
function companies() {
  const state = inject(GlobalStateService);
  // A screen is drawn, and loads, while the page still changes over to its client.
  const chosen = [state.getComingState(), state.getState()].flatMap((one) => one.selectedInternalClient?.selectedClients ?? []);
  return [...UserInfoHelper.helper.getUserInfo().clients, ...chosen];
}

/** By which payroll knows a company. */
export const accountNumberOf = (caid: string): string => companies().find((one) => one.caid === caid)?.displayId ?? '';
export const caidOf = (accountNumber: string): string => companies().find((one) => one.displayId === accountNumber)?.caid ?? '';
