import { area, forAnybody } from './area';
import { outsidePage } from './outside-page';

const administrators = ['admin', 'supervisor', 'bookkeeper', 'advisor'] as const;

const hrLibrary: string = '00K2YZNBHR0OVC18LK0J';

const library = '/sandbox/outside/hr-library/';
const research = '/sandbox/outside/hr-research';

/** Applications that belong to no other area: the classic ones, and those of the shell itself. */
export const shell = area('shell', {
  routes: {
    [`GET ${library}:client`]: forAnybody(() =>
      outsidePage('HR library', '<p>Advice, laws and templates stand here.</p>'),
    ),
    [`GET ${research}`]: forAnybody(() =>
      outsidePage('HR research', '<p>Questions about employment law are answered here.</p>'),
    ),
  },
  applications: [
    {
      id: 'CLASSIC_REPORTS',
      name: 'Classic reports',
      es: 'Informes clásicos',
      launchType: 'LEGACY',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 90,
      systemAppCode: 'RPC',
      availableDevices: ['desktop', 'tablet'],
      multiSelect: 'USER_SEARCH',
      url: '/landing_remote/classic/reports',
      tearDownUrl: '/landing_remote/classic/end',
      icon: 'classic',
      for: ['admin', 'advisor', 'staff'],
    },
    {
      id: 'QUON_STAGE',
      name: 'Framework stage',
      es: 'Escenario',
      launchType: 'QUON',
      modes: ['support'],
      for: ['staff'],
    },
    {
      id: 'QUON_MODULE_STAGE',
      name: 'Framework module',
      es: 'Módulo',
      launchType: 'QUON_MODULE',
      modes: ['support'],
      for: ['staff'],
    },
    {
      id: 'LANDING',
      name: 'Portal',
      es: 'Portal',
      launchType: 'BASE',
      modes: ['admin', 'employee', 'support'],
      for: [...administrators, 'employee', 'staff'],
    },
  ],
  rights: ({ kind }) =>
    kind === 'employee' ? {} : { [hrLibrary]: { visible: true, enabled: true, enableFull: true } },
  registry: {
    paths: { 'vandrel.app.mineral': library, 'vandrel.app.sixFifty': research },
    urlPrefix: { nonCdn: { 'tovlik.landing.remote.url': '', 'tovlik.landingaux.remote.url': '' } },
  },
});
