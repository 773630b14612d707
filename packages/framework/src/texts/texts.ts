import { useLayoutEffect } from 'react';
import { inject } from '../injector/injector';
import { LocaleService, type TextSource, useText } from '../locale/locale';
import { en, type Key } from './en';
import { es } from './es';

export type { Key };

/** Few enough to be there at once, in both languages. */
export const frameworkTexts: TextSource = async (localeId) => (localeId === 'es' ? es : en);

/** For the framework's own views: nobody need have asked for the texts before. */
export function useOwnText() {
  const locale = inject(LocaleService);
  useLayoutEffect(() => locale.addTranslationPath(frameworkTexts), [locale]);
  return useText<Key>();
}
