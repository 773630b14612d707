import { bilingual } from '@vandrel/framework/locale';

export type { Key } from './en';

/** For the manifest of each application that uses this library. */
export const texts = bilingual({ en: () => import('./en'), es: () => import('./es') });
