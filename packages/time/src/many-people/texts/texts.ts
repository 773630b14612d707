import { bilingual } from '@vandrel/framework/locale';

/** For the manifest of each application that has changes for many people. */
export const manyTexts = bilingual({ en: () => import('./en'), es: () => import('./es') });
