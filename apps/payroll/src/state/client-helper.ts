import { type ClientSelectionItem, GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';

/** The companies that the user has chosen, and what they have subscribed to. The working company is the first. */
export class ClientHelper {
  static readonly registeredName = 'ClientHelper';
  constructor(private readonly globalState = inject(GlobalStateService)) {}

  get userInfoHelper(): UserInfoHelper {
    return UserInfoHelper.helper;
  }
  get selectedClients(): ClientSelectionItem | undefined {
    return workingCompany(this.globalState.getState());
  }
  getSelectedClients(): ClientSelectionItem[] {
    const { selectedInternalClient, clients } = this.globalState.getState();
    return selectedInternalClient?.selectedClients ?? clients;
  }
  getSelectedClientIds(): string[] {
    return this.getSelectedClients().map((client) => client.displayId);
  }

  isPEO(): boolean {
    return this.userInfoHelper.clientHasPeo(this.selectedClients?.displayId ?? '');
  }
  selectedClientHasProduct(productId: string): boolean {
    return this.userInfoHelper.clientHasProduct(this.selectedClients?.displayId ?? '', productId);
  }
  getClientProductSubscriptionsForClient(): Record<string, unknown[]> {
    return this.userInfoHelper.getClientProductSubscriptionsForClient(this.selectedClients?.displayId ?? '');
  }
}
