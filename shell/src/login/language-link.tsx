import { inject } from '@vandrel/framework/injector';
import { fallbackLanguage, queryWithLanguage, rememberLanguage } from '@vandrel/framework/language';
import { LocaleService, useText } from '@vandrel/framework/locale';
import type { LoginKey } from './texts/en';

export function LanguageLink() {
  const text = useText<LoginKey>();
  const otherLanguage = inject(LocaleService).getLocaleId() === fallbackLanguage ? 'es' : 'en';
  return (
    <a
      className="login-language"
      lang={otherLanguage}
      href={`${queryWithLanguage(otherLanguage)}${location.hash}`}
      onClick={() => rememberLanguage(otherLanguage)}
    >
      {text('login.otherLanguage')}
    </a>
  );
}
