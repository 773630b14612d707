import type { ApplicationInfo, LaunchType, Mode } from '@vandrel/framework/global-state';
import type { User } from './world';

export type Application = ApplicationInfo & { for: User['kind'][]; isDown?: boolean };

const clients: User['kind'][] = ['admin', 'advisor'];

/** What users may open: of every launch type one, and of every way to choose companies. */
export function applications(): Application[] {
  let sequence = 0;
  const app = (
    id: string,
    name: string,
    es: string,
    launchType: LaunchType,
    modes: Mode[],
    more: Partial<Application> = {},
  ): Application => ({
    id,
    name,
    launchType,
    modes,
    availableDevices: ['all'],
    displaySequence: ++sequence * 10,
    groupCode: 1,
    i18n: { en: { name }, es: { name: es } },
    globalClientSelector: true,
    for: clients,
    ...more,
  });
  return [
    app('DASHBOARD_CPA', 'Advisor Console', 'Consola del asesor', 'COMPONENT', ['admin'], {
      for: ['advisor'],
      appShowCode: 'A',
      globalClientSelector: false,
      icon: 'dashboard',
    }),
    app('DASHBOARD_ADMINT', 'Dashboard', 'Tablero', 'COMPONENT', ['support'], {
      for: ['staff'],
      systemAppCode: 'DSH',
      multiSelect: 'CLIENT_SEARCH',
      icon: 'dashboard',
    }),
    app('DASHBOARD_ADM', 'Dashboard', 'Tablero', 'COMPONENT', ['admin'], { icon: 'dashboard' }),
    app('DASHBOARD_EMP', 'Dashboard', 'Tablero', 'COMPONENT', ['employee'], { for: ['employee', 'admin'], icon: 'dashboard' }),
    app('PAYROLL_HTML', 'Payroll', 'Nómina', 'PAGE_TEMPLATE', ['admin', 'support'], {
      for: [...clients, 'staff'],
      systemAppCode: 'PYR',
      multiSelect: 'USER_SEARCH',
      icon: 'payroll',
    }),
    app('TASKS', 'Tasks', 'Tareas', 'PAGE_TEMPLATE', ['admin', 'support'], {
      for: [...clients, 'staff'],
      systemAppCode: 'TSK',
      multiSelect: 'CLIENT_SEARCH',
      icon: 'tasks',
    }),
    app('HIRING', 'Hiring', 'Contratación', 'COMPONENT', ['admin'], { filters: { products: ['HR'] }, isDown: true, icon: 'hiring' }),
    app('CLASSIC_REPORTS', 'Classic reports', 'Informes clásicos', 'LEGACY', ['admin', 'support'], {
      for: [...clients, 'staff'],
      availableDevices: ['desktop', 'tablet'],
      multiSelect: 'USER_SEARCH',
      url: '/landing_remote/classic/reports',
      tearDownUrl: '/landing_remote/classic/end',
      icon: 'reports',
    }),
    app('RELEASE_NOTES', 'What’s new', 'Novedades', 'NO_OP', ['admin', 'employee'], {
      groupCode: 10,
      for: ['admin', 'employee'],
      icon: 'help',
    }),
    app('InAppCommNotificationsAdmApp', 'Notifications', 'Notificaciones', 'COMPONENT', ['admin'], { for: ['admin'], isHidden: true }),
    app('InAppCommNotificationsApp', 'Notifications', 'Notificaciones', 'COMPONENT', ['employee'], {
      for: ['admin', 'employee'],
      isHidden: true,
    }),
    app('QUON_STAGE', 'Framework stage', 'Escenario', 'QUON', ['support'], { for: ['staff'] }),
    app('QUON_MODULE_STAGE', 'Framework module', 'Módulo', 'QUON_MODULE', ['support'], { for: ['staff'] }),
    app('LANDING', 'Portal', 'Portal', 'BASE', ['admin', 'employee', 'support'], { for: [...clients, 'employee', 'staff'] }),
  ];
}
