import { inject } from '@vandrel/framework/injector';
import { ClientHelper } from '../state/client-helper';

const products = {
  jobCosting: 'JOB_COSTING',
  laborDistribution: 'LABOR_DISTRIBUTION',
  time: 'TIME',
  stateLabor: 'STATE_LABOR_DISTRIBUTION',
};

/**
 * Tells which other products of a company affect pay entry. Its pay components and layouts are in
 * `PayrollState`.
 */
export class PayrollClientService {
  static readonly registeredName = 'payrollClientService';
  private readonly clients = inject(ClientHelper);

  hasJCLD(clientId: string): boolean {
    return this.clients.hasProduct(clientId, [products.jobCosting, products.laborDistribution]);
  }
  hasQuonTime(clientId: string): boolean {
    return this.clients.hasProduct(clientId, products.time);
  }
  /** True if the selected company has this product. */
  hasSLD(): boolean {
    return this.clients.selectedClientHasProduct(products.stateLabor);
  }
}
