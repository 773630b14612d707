import { fill } from '@vandrel/core/fill';
import { inject } from '@vandrel/framework/injector';
import { fallbackLanguage } from '@vandrel/framework/language';
import { LocaleService } from '@vandrel/framework/locale';
import { get } from 'es-toolkit/compat';

export { globalLocales } from './global-locales';

/** Texts by language. Keys can be nested: `t('errorDialog.title')`. */
export type Dictionary = Readonly<Record<string, Readonly<Record<string, any>>>>;

/**
 * Returns the text in the current language, or else in the fallback language, which has all texts.
 */
function textOf(dictionary: Dictionary, key: string): string | undefined {
  return [inject(LocaleService).getLocaleId(), fallbackLanguage]
    .map((language) => get(dictionary[language], key))
    .find((text) => typeof text === 'string');
}

/**
 * Returns a function that gives the text for a key, and inserts values for `{{name}}`. If the text
 * is missing, it returns the key.
 */
export const i10n =
  <Key extends string = string>(dictionary: Dictionary) =>
  (key: Key, values: Record<string, unknown> = {}): string =>
    fill(textOf(dictionary, key) ?? key, values);

/**
 * Like `i10n`, but without values. Returns an empty string for a missing text, so that callers can
 * use their own.
 */
export const flatTranslator =
  <Key extends string = string>(dictionary: Dictionary) =>
  (key: Key): string =>
    textOf(dictionary, key) ?? '';
