import { inject } from '@vandrel/framework/injector';
import { LocaleService, type TextSource, useText } from '@vandrel/framework/locale';
import { useLayoutEffect } from 'react';
import { en, type Key } from './en';
import { es } from './es';

const texts: TextSource = async (locale) => (locale === 'es' ? es : en);

/** Also adds the texts of the grids to the page, so that applications don't have to. */
export function useGridText() {
  const locale = inject(LocaleService);
  useLayoutEffect(() => locale.addTranslationPath(texts), [locale]);
  return useText<Key>();
}
