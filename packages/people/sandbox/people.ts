import { area, forUser } from '@vandrel/sandbox/area';
import { reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import { addingRoutes } from './adding';
import { PeopleBook } from './book';
import { copyingRoutes } from './copying';
import { directoryRoutes } from './directory';
import { formRoutes } from './forms';
import { learningRoutes } from './learning-routes';
import { onboardingRoutes } from './onboarding-routes';
import { noteRoutes, payRoutes } from './pay-and-notes';
import { personalDataRoutes } from './personal';
import { photoRoutes } from './photos';
import { rights } from './rights';
import { searchRoutes } from './search';
import { taxCreditRoutes } from './tax-credit';

declare module '@vandrel/sandbox/world' {
  interface Books {
    people: PeopleBook;
  }
}

/** It isn't in the navigation. Users who may add people open it from the directory. */
const copies = {
  name: 'Copied people',
  es: 'Personas copiadas',
  modes: ['admin'],
  isHidden: true,
  for: ['admin'],
} as const;

/**
 * Some services send other values here: the kind of contractor as the worker type, and the status
 * as the search names it.
 */
const otherNames: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  workerType: { CONTRACTOR: 'INDEPENDENT_CONTRACTOR' },
  statusType: { LEAVE: 'INACTIVE', PENDING: 'PENDING_EMPLOYMENT' },
};
const withOtherNames = (answer: unknown): unknown =>
  answer && JSON.parse(JSON.stringify(answer), (name, value) => otherNames[name]?.[value] ?? value);

/**
 * The sample service for people: their records with all past and future changes, their onboarding
 * tasks and their trainings.
 */
export const people = area('people', {
  companyOf: ({ parameters, body }) => parameters['caid'] ?? body?.ssoCaid,
  canAsk: (_, { headcount }) => headcount > 0,
  book: (company, world) => new PeopleBook(company, world),
  sandboxOnly: ['declinePersonalChangeRequest', 'optional-fields', 'my-trainings', 'external-ids'],
  sometimesMissing: [
    'sourceClientLegalName',
    'workerImgGuid',
    'hasOnboarding',
    'employeeId',
    'communication',
  ],
  // After a change, some services send no content.
  reshapeAnswer: (answer, address) =>
    /^(PATCH .*\/personal|POST .*\/(trainings|copy-jobs\/new))$/.test(address)
      ? undefined
      : reshapeByDefault(withOtherNames(answer), address),
  routes: {
    ...directoryRoutes,
    ...searchRoutes,
    ...personalDataRoutes,
    ...addingRoutes,
    ...copyingRoutes,
    ...payRoutes,
    ...noteRoutes,
    ...photoRoutes,
    ...onboardingRoutes,
    ...taxCreditRoutes,
    ...formRoutes,
    ...learningRoutes,
    /** The page that opens for the portal's links to trainings. */
    'GET /sandbox/outside/learning': forUser(() =>
      outsidePage('Vandrel Learning', '<p>Trainings are taken here.</p>'),
    ),
  },
  rights,
  /** Emails contain links to this drawer. */
  registry: { drawers: { 'vandrel.app.party.adminPartyDrawer.overviewDrawer': {} } },
  applications: [
    {
      id: 'COMPANY_DIR_ADM',
      name: 'People',
      es: 'Personal',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 50,
      systemAppCode: 'PPL',
      multiSelect: 'MULTI_SELECT',
      icon: 'people',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
    {
      id: 'TALENT_DASHBOARD_ADM',
      name: 'Person',
      es: 'Persona',
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      isHidden: true,
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
    { ...copies, id: 'PeopleMultiWorkerCopyOverviewApp' },
    { ...copies, id: 'PeopleMultiWorkerCopyNewJobApp' },
    { ...copies, id: 'PeopleMultiWorkerCopyDetailsApp' },
  ],
});
