import { inject } from '@vandrel/framework/injector';
import { ClientHelper } from '../state/client-helper';

const products = {
  jobCosting: 'JOB_COSTING',
  laborDistribution: 'LABOR_DISTRIBUTION',
  time: 'TIME',
  stateLabor: 'STATE_LABOR_DISTRIBUTION',
};

/** What else a company uses that bears on how its pay is entered. Its pay components and layouts are in the payroll's state. */
export class PayrollClientService {
  static readonly registeredName = 'payrollClientService';
  private readonly clients = inject(ClientHelper);

  hasJCLD(clientId: string): boolean {
    return this.clients.hasProduct(clientId, [products.jobCosting, products.laborDistribution]);
  }
  hasQuonTime(clientId: string): boolean {
    return this.clients.hasProduct(clientId, products.time);
  }
  /** Of the working company. */
  hasSLD(): boolean {
    return this.clients.selectedClientHasProduct(products.stateLabor);
  }
}
