import { area } from '@vandrel/sandbox/area';
import { type User, type World, worksFor } from '@vandrel/sandbox/world';
import { retirementApps } from '../src/shared/codes';
import { Census } from './census';
import { employersIn } from './plans';
import { routes } from './routes';

const page = {
  modes: ['admin', 'applications', 'support'],
  systemAppCode: 'RET',
  multiSelect: 'CLIENT_SEARCH',
  for: ['admin', 'bookkeeper', 'advisor', 'staff'],
  concerns: (user: User, world: World) => employersIn(world).some(({ parent }) => worksFor(user, parent.caid)),
} as const;

/** The retirement plans of companies, and who takes part in them. */
export const retirement = area('retirement', {
  book: (company, world) => new Census(Number(company.clientId), world, company),
  routes,
  refuse: (description) => Response.json({ errors: [{ code: 'refused', description }] }, { status: 422 }),
  gaps: ['deferralRate', 'enrollmentStatus', 'operations'],
  applications: [
    {
      ...page,
      id: retirementApps.dashboard,
      name: 'Retirement',
      es: 'Jubilación',
      displaySequence: 75,
      icon: 'retirement',
    },
    { ...page, id: retirementApps.landing, name: 'Retirement plans', es: 'Planes de jubilación', isHidden: true },
    { ...page, id: retirementApps.employees, name: 'Employee data', es: 'Datos de empleados', isHidden: true },
  ],
});
