import { bilingual } from '@vandrel/framework/locale';

export const phoneLoginTexts = bilingual({ en: () => import('./en'), es: () => import('./es') });
