import type { TextSource } from '@vandrel/framework/locale';

/** The shell's own texts. */
export const texts = ((locale) =>
  locale === 'es' ? import('./es').then(({ es }) => es) : import('./en').then(({ en }) => en)) satisfies TextSource;
