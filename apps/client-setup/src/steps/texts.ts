import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';

/** Those of all steps, for the manifest. */
export const stepTexts = [
  addressTexts,
  bilingual({ en: () => import('./storing/texts/en'), es: () => import('./storing/texts/es') }),
  bilingual({ en: () => import('./general/texts/en'), es: () => import('./general/texts/es') }),
  bilingual({ en: () => import('./legal/texts/en'), es: () => import('./legal/texts/es') }),
  bilingual({ en: () => import('./bank/texts/en'), es: () => import('./bank/texts/es') }),
  bilingual({ en: () => import('./contact/texts/en'), es: () => import('./contact/texts/es') }),
];
