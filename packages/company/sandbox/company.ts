import { area } from '@vandrel/sandbox/area';
import { structureRight } from '../src/structure/structure';
import { CompanyBook } from './book';
import { jobRoutes, laborRoutes } from './charges/routes';
import { deliveryRoutes } from './deliveries/routes';
import { importRoutes } from './imports/routes';
import { organizationRoutes } from './organizations/routes';
import { companyAnswerForms } from './other-forms';
import { placeRoutes } from './places/routes';
import { sharedPlaceRoutes } from './places/shared';
import { productRoutes } from './products/routes';
import { clientInformationRoutes } from './profile/client-information';
import { logoRoutes } from './profile/logo';
import { profileRoutes } from './profile/routes';
import { requestedCaid } from './requests';
import { rights } from './rights';
import { structureRoutes } from './structure/routes';
import { structureRightsOf } from './structure/structures';
import { taxRoutes } from './taxes/routes';
import { taskConfigurationsOf, workerTaskRoutes } from './worker-tasks';

export { approvals } from './approvals/approvals';
export { systemBanks } from './banks/banks';
export { links } from './links/links';

declare module '@vandrel/sandbox/world' {
  interface Books {
    company: CompanyBook;
  }
}

const application = {
  name: 'Company settings',
  es: 'Configuración de la empresa',
  displaySequence: 110,
  systemAppCode: 'CMP',
  icon: 'company',
} as const;

/**
 * The sample service for a company's settings: jobs, deliveries, places, organizations, taxes and
 * profile.
 */
export const company = area('company', {
  companyOf: requestedCaid,
  canAsk: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  book: (company, world) => new CompanyBook(company, world),
  sandboxOnly: ['scheduleHistory', 'payrates', 'cleanup'],
  // These members may be missing. Don't add members that a form sends back: if one were missing,
  // saving the form would delete its value.
  sometimesMissing: ['industryClassType', 'employmentStatusType'],
  reshapeAnswer: companyAnswerForms,
  routes: {
    ...jobRoutes,
    ...laborRoutes,
    ...deliveryRoutes,
    ...sharedPlaceRoutes,
    ...placeRoutes,
    ...organizationRoutes,
    ...structureRoutes,
    ...taxRoutes,
    ...profileRoutes,
    ...productRoutes,
    ...logoRoutes,
    ...clientInformationRoutes,
    ...importRoutes,
    ...workerTaskRoutes,
  },
  configurations: taskConfigurationsOf,
  rights: (user, company, world) => ({
    ...rights(user, company),
    [structureRight]: structureRightsOf(user, company, world),
  }),
  switches: ['CLIENT_AI_SEA_TOGGLE'],
  applications: [
    {
      ...application,
      id: 'COMPANY_HTML',
      modes: ['admin', 'applications'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'bookkeeper', 'advisor'],
    },
    {
      ...application,
      id: 'COMPANY_HTML_INT',
      modes: ['applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['staff'],
    },
    {
      ...application,
      id: 'AddressImportStage',
      name: 'Import addresses',
      es: 'Importar direcciones',
      isHidden: true,
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'bookkeeper', 'advisor', 'staff'],
    },
    {
      ...application,
      id: 'CompanyProfileEdit',
      name: 'Company profile',
      es: 'Perfil de la empresa',
      isHidden: true,
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'staff'],
    },
    {
      ...application,
      id: 'StateAndLocalTaxes',
      name: 'State and local taxes',
      es: 'Impuestos estatales y locales',
      isHidden: true,
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'staff'],
    },
    {
      ...application,
      id: 'ClientInfoEdit',
      name: 'Client information',
      es: 'Información del cliente',
      isHidden: true,
      modes: ['applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['staff'],
    },
  ],
  registry: {
    urlPrefix: {
      nonCdn: {
        'quon.company.remote.url': '/company-rem',
        'tovlik.company.remote.url': '/company-rem',
      },
    },
    featureSwitches: {
      COMPANY_VURUROZO_REPLACEMENT_INTERNAL_ACTIVE: 'true',
      COMPANY_VURUROZO_REPLACEMENT_EXTERNAL_ACTIVE: 'true',
    },
  },
});
