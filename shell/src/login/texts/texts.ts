import { bilingual } from '@vandrel/framework/locale';

export const loginTexts = bilingual({ en: () => import('./en'), es: () => import('./es') });
