import { fill } from '@vandrel/core/fill';
import { inject } from '@vandrel/framework/injector';
import { fallbackLanguage } from '@vandrel/framework/language';
import { LocaleService } from '@vandrel/framework/locale';
import { get } from 'es-toolkit/compat';

export { globalLocales } from './global-locales';

/** Texts by language, under keys that may be nested: `t('errorDialog.title')`. */
export type Dictionary = Readonly<Record<string, Readonly<Record<string, any>>>>;

/** In the current language, else in the one that has every text. */
function textOf(dictionary: Dictionary, key: string): string | undefined {
  return [inject(LocaleService).getLocaleId(), fallbackLanguage]
    .map((language) => get(dictionary[language], key))
    .find((text) => typeof text === 'string');
}

/** Gives the dictionary's texts by key, with the values put in for `{{name}}` as they are. A missing text is its key. */
export const i10n =
  <Key extends string = string>(dictionary: Dictionary) =>
  (key: Key, values: Record<string, unknown> = {}): string =>
    fill(textOf(dictionary, key) ?? key, values);

/** The same without values, for callers that have a text of their own where the dictionary has none. */
export const flatTranslator =
  <Key extends string = string>(dictionary: Dictionary) =>
  (key: Key): string =>
    textOf(dictionary, key) ?? '';
