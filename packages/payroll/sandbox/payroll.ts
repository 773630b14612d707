import { area } from '@vandrel/sandbox/area';
import { arrange } from './arrange';
import { automaticChecks } from './automatic-checks';
import { Book } from './book';
import { checks } from './check-routes';
import { health } from './health-routes';
import { payees } from './payees';
import { printing } from './printing';
import { reports } from './reports';
import { review } from './review';
import { mayRunPayroll, rights } from './rights';
import { setUp } from './set-up';
import { submission } from './submission';
import { tile } from './tile';

/** Payrolls that are kept, calculated and, where something is wrong with them, refused. */
export const payroll = area('payroll', {
  companyOf: ({ user, parameters, body }) => {
    const { cltacctnbrs, caid = body?.ssoCaid, clientId = cltacctnbrs?.replace(/^ca:/i, '') ?? caid } = parameters;
    const { userguid = `QELSSO:${user.guid}` } = parameters;
    // Nobody asks in another's name.
    return userguid === `QELSSO:${user.guid}` ? clientId : undefined;
  },
  for: mayRunPayroll,
  book: (company, world) => new Book(company, () => world.now()),
  routes: {
    ...setUp,
    ...arrange,
    ...checks,
    ...payees,
    ...automaticChecks,
    ...review,
    ...submission,
    ...reports,
    ...printing,
    ...health,
    ...tile,
  },
  applications: [
    {
      id: 'PAYROLL_HTML',
      name: 'Payroll',
      es: 'Nómina',
      launchType: 'PAGE_TEMPLATE',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 20,
      systemAppCode: 'PYR',
      multiSelect: 'USER_SEARCH',
      icon: 'payroll',
      for: ['admin', 'bookkeeper', 'advisor', 'staff'],
    },
  ],
  rights,
  switches: [
    'PAYROLL_WIRE_TRANSFER_CHANGE',
    'PAYROLL_PREMIUM_PROCESSING_DEADLINES',
    'PAYROLL_MINUTES_ENTRY',
    'PAYROLL_NATIONAL_ACCOUNTS_CODE_CHECK',
    'PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE',
  ],
});
