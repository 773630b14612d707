import { area } from '@vandrel/sandbox/area';
import { recommendationRoutes } from './recommendations';

export { payrollStatus } from './status-manager';

/** They are opened by what needs them: the navigation has none. Staff see the issues, and leave it to the company to settle them. */
const offered = { isHidden: true, modes: ['admin'], for: ['admin', 'bookkeeper', 'advisor'] } as const;

/** What settles the issues of a payroll. Payroll's own book has them, since they end there. */
export const payrollHealth = area('payroll-health', {
  book: () => new Map(),
  // Without them the dashboard has no "Next steps".
  sandboxOnly: Object.keys(recommendationRoutes),
  routes: recommendationRoutes,
  applications: [
    {
      ...offered,
      id: 'PAYROLL_REMEDIATION',
      name: 'Payroll health',
      es: 'Estado de la nómina',
      modes: ['admin', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: [...offered.for, 'staff'],
    },
    { ...offered, id: 'MissingPayrateRemediationApp', name: 'Missing pay rates', es: 'Tarifas de pago que faltan' },
    { ...offered, id: 'OutstandingApprovalsRemediationApp', name: 'Bank changes', es: 'Cambios de cuenta bancaria' },
    // An advisor spends none of the company’s money.
    { ...offered, id: 'MakeAPaymentApp', name: 'Invoice', es: 'Factura', for: ['admin', 'bookkeeper'] },
  ],
});
