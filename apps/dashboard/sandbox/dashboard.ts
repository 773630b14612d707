import { type Asked, area, refuse } from '@vandrel/sandbox/area';
import type { Communication } from '../src/communications';
import { firmRoutes, firmSites } from './firm';

export { engagement } from './engagement';
export { expenses } from './expenses';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** What each user has been told, by mode and user. */
    dashboard: Map<string, Communication[]>;
  }
}

const hour = 3_600_000;

/** For the administrators of a company, and for its employees; some have their own. */
const samples: Record<string, readonly [title: string, description: string, hoursAgo: number][]> = {
  'ADMIN A10071': [
    ['New state tax rates for January', 'Payrolls with a check date from January 1 use them by themselves.', 3],
    ['Your bank has confirmed the direct deposit account', 'The next payroll is paid from it.', 26],
  ],
  'ADMIN A10088': [['Year-end forms are due on January 31', 'Check the addresses of your people before we print them.', 49]],
  'PERSONAL A10071': [
    ['Your January schedule is ready', 'You find it under Time.', 5],
    ['The bakery is closed on January 1', 'Have a good start into the year.', 72],
  ],
  'PERSONAL starter': [['Welcome to the bakery', 'From your first day on, you clock in under Time.', 5]],
};

function communicationsOf({ world, user, company, book, parameters: { mode = '' } }: Asked<'dashboard'>): Communication[] {
  const key = `${mode} ${user.guid}`;
  const known = book.get(key);
  if (known) return known;
  const now = world.now();
  const communications = (samples[`${mode} ${user.username}`] ?? samples[`${mode} ${company.caid}`] ?? []).map(
    ([title, description, hoursAgo], index) => ({
      id: `${mode}-${company.caid}-${index}`,
      commType: 'UPDATE',
      commContent: { title, description, firstVisibleDate: new Date(now.getTime() - hoursAgo * hour).toISOString() },
      // The first is the news.
      interactionState: { readDate: index === 0 ? undefined : now.toISOString() },
    }),
  );
  book.set(key, communications);
  return communications;
}

/** The dashboards, and what the firm has to tell each user, by company and role. */
export const dashboard = area('dashboard', {
  companyOf: ({ parameters }) => parameters['caid'] ?? parameters['recipientCaid'],
  for: ({ caids }, { caid }) => caids.includes(caid),
  gaps: ['description', 'interactionState'],
  book: () => new Map(),
  routes: {
    'GET /inappcommunication-rem/user/communications/unread-status': (asked) => ({
      hasUnreadNotifications: communicationsOf(asked).some((one) => !one.interactionState!.readDate),
      hasUnreadMessages: false,
    }),
    'GET /inappcommunication-rem/user/communications/search': (asked) => {
      const communications = communicationsOf(asked);
      return communications.length > 0 ? { communications, recipient: null } : undefined;
    },
    'PATCH /inappcommunication-rem/user/communications': (asked) => {
      if (asked.body[0]?.path !== '/interactionState/readDate') return refuse(400);
      for (const one of communicationsOf(asked)) one.interactionState!.readDate ??= asked.world.now().toISOString();
    },
    ...firmRoutes,
  },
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
    {
      id: 'InAppCommNotificationsAdmApp',
      name: 'Notifications',
      es: 'Notificaciones',
      launchType: 'COMPONENT',
      modes: ['admin'],
      isHidden: true,
      for: ['admin', 'supervisor', 'bookkeeper'],
    },
    {
      id: 'InAppCommNotificationsApp',
      name: 'Notifications',
      es: 'Notificaciones',
      launchType: 'COMPONENT',
      modes: ['employee'],
      isHidden: true,
      for: ['employee', 'admin', 'supervisor', 'bookkeeper'],
    },
  ],
});
