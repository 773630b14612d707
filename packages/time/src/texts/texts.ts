export type { Key } from './en';

/** For the manifest of each application that uses this library. */
export const texts = (locale: string): Promise<Record<string, string>> =>
  locale === 'es' ? import('./es').then(({ es }) => es) : import('./en').then(({ en }) => en);
