import { area } from '@vandrel/sandbox/area';
import { firmRoutes, firmSites } from './firm';

export { engagement } from './engagement';
export { expenses } from './expenses';

export const dashboard = area('dashboard', {
  routes: firmRoutes,
  registry: firmSites,
  applications: [
    {
      id: 'DASHBOARD_CPA',
      name: 'Advisor Console',
      es: 'Consola del asesor',
      launchType: 'COMPONENT',
      modes: ['admin'],
      displaySequence: 10,
      appShowCode: 'A',
      globalClientSelector: false,
      icon: 'dashboard',
      for: ['advisor'],
    },
    {
      id: 'DASHBOARD_ADMINT',
      name: 'Dashboard',
      es: 'Tablero',
      launchType: 'COMPONENT',
      modes: ['support'],
      displaySequence: 10,
      systemAppCode: 'DSH',
      multiSelect: 'CLIENT_SEARCH',
      icon: 'dashboard',
      for: ['staff'],
    },
    {
      id: 'DASHBOARD_ADM',
      name: 'Dashboard',
      es: 'Tablero',
      launchType: 'COMPONENT',
      modes: ['admin'],
      displaySequence: 10,
      icon: 'dashboard',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor'],
    },
    {
      id: 'DASHBOARD_EMP',
      name: 'Dashboard',
      es: 'Tablero',
      launchType: 'COMPONENT',
      modes: ['employee'],
      displaySequence: 10,
      icon: 'dashboard',
      for: ['employee', 'admin', 'supervisor', 'bookkeeper'],
    },
  ],
});
