import { useLayoutEffect } from 'react';
import { inject } from '../injector/injector';
import { LocaleService, type TextSource, useText } from '../locale/locale';
import { en, type Key } from './en';

export type { Key };

/** English is there at once, so that a failure can always be told. */
export const frameworkTexts: TextSource = async (localeId) =>
  localeId === 'es' ? (await import('./es')).es : en;

/** For the framework's own views: nobody need have asked for the texts before. */
export function useOwnText() {
  const locale = inject(LocaleService);
  useLayoutEffect(() => locale.addTranslationPath(frameworkTexts), [locale]);
  return useText<Key>();
}
