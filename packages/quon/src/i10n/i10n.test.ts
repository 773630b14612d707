import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, test } from 'vitest';
import { flatTranslator, globalLocales, i10n } from './i10n';

const dictionary = {
  en: { greeting: { named: 'Hello {{ name }}, {{name}}' }, only: 'English', toString: undefined },
  es: { greeting: { named: 'Hola {{name}}' } },
};

test.each([
  ['en', 'greeting.named', 'Hello $&, $&'],
  ['es', 'greeting.named', 'Hola $&'],
  ['es', 'only', 'English'],
  ['es', 'greeting', 'greeting'],
  ['es', 'missing.text', 'missing.text'],
])('In the language %s, the key "%s" is translated as "%s"', (locale, key, text) => {
  provide(LocaleService, { getLocaleId: () => locale });
  expect(i10n(dictionary)(key, { name: '$&' })).toBe(text);
  expect(flatTranslator(dictionary)(key) === '').toBe(text === key);
  expect(i10n(globalLocales)('errorDialog.tryAgain')).toBe(
    locale === 'en' ? 'Try again' : 'Intentar de nuevo',
  );
});
