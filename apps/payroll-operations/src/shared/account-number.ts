import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';

/** By which payroll knows a company: the user's own, or a client of the firm's staff. */
export function accountNumberOf(caid: string): string {
  const { selectedClients = [] } = inject(GlobalStateService).getState().selectedInternalClient ?? {};
  const known = [...UserInfoHelper.helper.getUserInfo().clients, ...selectedClients];
  return known.find((one) => one.caid === caid)?.displayId ?? '';
}
