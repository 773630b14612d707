import type { TextSource } from '@vandrel/framework/locale';

export const loginTexts: TextSource = (locale) =>
  locale === 'es' ? import('./es').then(({ es }) => es) : import('./en').then(({ en }) => en);
