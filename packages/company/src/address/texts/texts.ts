import { bilingual } from '@vandrel/framework/locale';

/** For the manifests of applications in which addresses are entered. */
export const addressTexts = bilingual({ en: () => import('./en'), es: () => import('./es') });
