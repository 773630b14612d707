import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./shared/texts/en'), es: () => import('./shared/texts/es') }),
    bilingual({ en: () => import('./landing/texts/en'), es: () => import('./landing/texts/es') }),
    bilingual({
      en: () => import('./checklist/texts/en'),
      es: () => import('./checklist/texts/es'),
    }),
    bilingual({ en: () => import('./codes/texts/en'), es: () => import('./codes/texts/es') }),
    bilingual({ en: () => import('./numbers/texts/en'), es: () => import('./numbers/texts/es') }),
    bilingual({
      en: () => import('./penalties/texts/en'),
      es: () => import('./penalties/texts/es'),
    }),
    bilingual({
      en: () => import('./enrolment/texts/en'),
      es: () => import('./enrolment/texts/es'),
    }),
    addressTexts,
    bilingual({
      en: () => import('./registration/texts/en'),
      es: () => import('./registration/texts/es'),
    }),
  ],
  applications: {
    TaxCenterAgencyGuideApp: lazyScreen(
      () => import('./registration/agencies-app'),
      'TaxCenterAgencyGuideApp',
    ),
    TaxCenterFiskonEligibleAgenciesApp: lazyScreen(
      () => import('./enrolment/enrolment-app'),
      'TaxCenterFiskonEligibleAgenciesApp',
    ),
    TaxCenterMissingSOCCodeApp: lazyScreen(
      () => import('./codes/codes-app'),
      'TaxCenterMissingSOCCodeApp',
    ),
    TaxCenterMissingSSNApp: lazyScreen(
      () => import('./numbers/numbers-app'),
      'TaxCenterMissingSSNApp',
    ),
    TaxCenterPenaltyTrackerApp: lazyScreen(
      () => import('./penalties/penalties-app'),
      'TaxCenterPenaltyTrackerApp',
    ),
    TaxCenterTaxChecklistApp: lazyScreen(
      () => import('./checklist/checklist-app'),
      'TaxCenterTaxChecklistApp',
    ),
  },
  components: {
    TaxCenterLandingStandalone: lazyHostedComponent(
      () => import('./landing/landing'),
      'TaxCenterLandingStandalone',
    ),
  },
};
