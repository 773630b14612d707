import { bilingual } from '@vandrel/framework/locale';

export const ownDrawerTexts = bilingual({ en: () => import('./en'), es: () => import('./es') });
