import { area } from '@vandrel/sandbox/area';
import { CompanyBook } from './book';
import { jobs, labor } from './charge-routes';
import { deliveries } from './delivery-routes';
import { places } from './place-routes';
import { profile } from './profile-routes';
import { companyOf } from './requests';
import { rights } from './rights';

declare module '@vandrel/sandbox/world' {
  interface Books {
    company: CompanyBook;
  }
}

const application = {
  name: 'Company settings',
  es: 'Configuración de la empresa',
  displaySequence: 110,
  icon: 'company',
} as const;

/** How a company is set up: what pay is charged to, what is sent where, and where its people work. */
export const company = area('company', {
  companyOf,
  for: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  book: (company, world) => new CompanyBook(company, world),
  gaps: ['industryClassType'],
  routes: { ...jobs, ...labor, ...deliveries, ...places, ...profile },
  rights,
  applications: [
    {
      ...application,
      id: 'COMPANY_HTML',
      modes: ['admin', 'applications'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'bookkeeper', 'advisor'],
    },
    { ...application, id: 'COMPANY_HTML_INT', modes: ['applications', 'support'], multiSelect: 'CLIENT_SEARCH', for: ['staff'] },
  ],
  registry: {
    urlPrefix: { nonCdn: { 'quon.company.remote.url': '/company-rem', 'tovlik.company.remote.url': '/company-rem' } },
    featureSwitches: { COMPANY_VURUROZO_REPLACEMENT_INTERNAL_ACTIVE: 'true', COMPANY_VURUROZO_REPLACEMENT_EXTERNAL_ACTIVE: 'true' },
  },
});
