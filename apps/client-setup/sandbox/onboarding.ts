import { area } from '@vandrel/sandbox/area';
import { compact } from 'es-toolkit';
import { onboardingConfigurationId } from '../src/codes';
import { administratorRoutes } from './administrator-routes';
import { roleAt } from './administrators';
import { agreementRoutes } from './agreement-routes';
import { filingRoutes } from './filing-routes';
import { OnboardingBook } from './onboarding-book';
import { sampleProgressByCaid } from './plan';
import { progressRoutes } from './progress-routes';
import { requestedDocumentRoutes } from './requested-documents';
import { setupRights } from './rights';
import { signingRoutes } from './signing-routes';
import { taxOptionRoutes } from './tax-options';

export { payHistory } from './pay-history';

declare module '@vandrel/sandbox/world' {
  interface Books {
    onboarding: OnboardingBook;
  }
}

const isSetUp = (caid: string) => Object.hasOwn(sampleProgressByCaid, caid);

export const onboarding = area('onboarding', {
  canAsk: ({ kind }) => kind === 'admin' || kind === 'staff',
  book: (company, world) => new OnboardingBook(company, world),
  routes: {
    ...progressRoutes,
    ...filingRoutes,
    ...administratorRoutes,
    ...agreementRoutes,
    ...signingRoutes,
    ...taxOptionRoutes,
    ...requestedDocumentRoutes,
  },
  sandboxOnly: ['signatory-titles'],
  sometimesMissing: ['tasksSummary', 'documentNames'],
  roles: (user, company) => compact([roleAt(user, company)]),
  rights: setupRights,
  configurations: ({ caid }) => (isSetUp(caid) ? [onboardingConfigurationId] : []),
  switches: ['CSO_MULTIACTOR_TOGGLE', 'QUON_CSO_TAX_TILE_USE_COPL_TO_UPDATE_TASKS'],
  applications: [
    {
      id: 'CsoDashHomeApp',
      name: 'Getting started',
      es: 'Primeros pasos',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 15,
      multiSelect: 'CLIENT_SEARCH',
      filters: { configurations: [onboardingConfigurationId] },
      icon: 'settings',
      systemAppCode: 'CSO',
      for: ['admin', 'staff'],
    },
    ...(
      [
        ['CsoCompanyApp', 'Company setup', 'Puesta en marcha de la empresa'],
        ['CsoFullServiceCompanyApp', 'Company setup', 'Puesta en marcha de la empresa'],
        ['CsoInviteAdminApp', 'Administrators', 'Administradores'],
        ['CsoPayrollApp', 'Payroll setup', 'Puesta en marcha de la nómina'],
        ['CsoPartyApp', 'People setup', 'Puesta en marcha del personal'],
        ['CsoTaxesApp', 'Tax setup', 'Puesta en marcha de los impuestos'],
        ['CsoMsaApp', 'Service agreement', 'Contrato de servicio'],
        ['CsoDocumentSigningApp', 'Sign and submit', 'Firmar y enviar'],
        ['CsoVdxSetupApp', 'Vandrel setup', 'Puesta en marcha de Vandrel', ['staff']],
        ['PcdcTestApp', 'Documents we need', 'Documentos que necesitamos'],
        ['CsoPriorPayrollApp', 'Earlier payrolls', 'Nóminas anteriores'],
        ['CsoPriorPayrollAppWizard', 'Earlier payrolls', 'Nóminas anteriores'],
      ] as const
    ).map(([id, name, es, users = ['admin', 'staff'] as const]) => ({
      id,
      name,
      es,
      isHidden: true,
      modes: ['admin', 'applications', 'support'] as const,
      multiSelect: 'CLIENT_SEARCH',
      filters: { configurations: [onboardingConfigurationId] },
      icon: 'settings',
      systemAppCode: 'CSO',
      for: users,
    })),
  ],
  registry: {
    urlPrefix: {
      nonCdn: {
        'quon.onboarding.remote.url': '/onboarding-rem',
        'quon.userregistration.remote.url': '/user-registration-rem',
      },
    },
  },
});
