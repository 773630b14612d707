import { area } from '@vandrel/sandbox/area';
import { recommendationRoutes } from './recommendations';

export { payrollStatus } from './status-manager';

/**
 * These applications are hidden in the navigation: other screens open them. Staff can see a
 * company's issues, but only the company can settle them.
 */
const issueAppDefaults = {
  isHidden: true,
  modes: ['admin'],
  for: ['admin', 'bookkeeper', 'advisor'],
} as const;

/**
 * The sample service for payroll issues. It stores none: they are computed from the payroll's
 * sample data.
 */
export const payrollHealth = area('payroll-health', {
  book: () => new Map(),
  // Only the sandbox has these routes. Without them, the dashboard has no "Next steps".
  sandboxOnly: Object.keys(recommendationRoutes),
  routes: recommendationRoutes,
  applications: [
    {
      ...issueAppDefaults,
      id: 'PAYROLL_REMEDIATION',
      name: 'Payroll health',
      es: 'Estado de la nómina',
      modes: ['admin', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: [...issueAppDefaults.for, 'staff'],
    },
    {
      ...issueAppDefaults,
      id: 'MissingPayrateRemediationApp',
      name: 'Missing pay rates',
      es: 'Tarifas de pago que faltan',
    },
    {
      ...issueAppDefaults,
      id: 'OutstandingApprovalsRemediationApp',
      name: 'Bank changes',
      es: 'Cambios de cuenta bancaria',
    },
    // Advisors don't get this application, as they can't spend the company's money.
    {
      ...issueAppDefaults,
      id: 'MakeAPaymentApp',
      name: 'Invoice',
      es: 'Factura',
      for: ['admin', 'bookkeeper'],
    },
  ],
});
