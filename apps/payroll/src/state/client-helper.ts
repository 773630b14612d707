import {
  type ClientSelectionItem,
  GlobalStateService,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';

/**
 * The companies that the user has selected, and their products. The first one is the company they
 * work for now.
 */
export class ClientHelper {
  static readonly registeredName = 'ClientHelper';
  private readonly globalState = inject(GlobalStateService);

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

  /** True if the company has at least one of these products. */
  hasProduct(displayId: string, codes: string | readonly string[]): boolean {
    const products = this.productsOf(displayId);
    return [codes].flat().some((code) => Object.hasOwn(products, code));
  }
  isPEO(): boolean {
    return this.selectedClientHasProduct('PEO');
  }
  selectedClientHasProduct(productId: string): boolean {
    return this.hasProduct(this.selectedClients?.displayId ?? '', productId);
  }
  getClientProductSubscriptionsForClient(): Record<string, unknown[]> {
    return this.productsOf(this.selectedClients?.displayId ?? '');
  }

  /**
   * Returns the company's products. Staff have no companies of their own, so the selected company
   * is checked first.
   */
  private productsOf(displayId: string): Record<string, unknown[]> {
    const selectedClient = this.getSelectedClients().find(
      (client) => client.displayId === displayId,
    );
    return (
      selectedClient?.getClientPlatformGroup().products ??
      this.userInfoHelper.getClientProductSubscriptionsForClient(displayId)
    );
  }
}
