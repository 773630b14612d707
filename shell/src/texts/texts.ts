import { bilingual } from '@vandrel/framework/locale';

/** The shell's own texts. */
export const texts = bilingual({ en: () => import('./en'), es: () => import('./es') });
