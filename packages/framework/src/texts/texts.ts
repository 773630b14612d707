import { useLayoutEffect } from 'react';
import { inject } from '../injector/injector';
import { LocaleService, type TextSource, useText } from '../locale/locale';
import { en, type Key } from './en';

export type { Key };

/** The English texts are never loaded later, so that an error can always be explained. */
export const frameworkTexts: TextSource = async (localeId) =>
  localeId === 'es' ? (await import('./es')).es : en;

/** Like `useText`, for the framework's own views. It also loads their texts. */
export function useOwnText() {
  const locale = inject(LocaleService);
  useLayoutEffect(() => locale.addTranslationPath(frameworkTexts), [locale]);
  return useText<Key>();
}
