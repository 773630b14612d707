import { bilingual } from '@vandrel/framework/locale';

/** For the manifests of applications in which agencies’ numbers are entered. */
export const agencyNumberTexts = bilingual({ en: () => import('./en'), es: () => import('./es') });
