/**
 * The language if neither the URL nor the cookie contains one. This applies before and after
 * sign-in.
 */
export const fallbackLanguage = 'en';
export const languages = ['en', 'es'] as const;
export type Language = (typeof languages)[number];

const cookie = 'vandrel_lang';
const supportedLanguage = (language: string | null | undefined) =>
  languages.find((one) => one === language);

/**
 * Returns the language from the URL or the cookie. It takes priority over the language in the
 * user's settings.
 */
export const chosenLanguage = (): Language | undefined =>
  supportedLanguage(new URLSearchParams(location.search).get('lang')) ??
  supportedLanguage(document.cookie.match(`(?:^|; )${cookie}=([^;]*)`)?.[1]);

export function rememberLanguage(language: Language): void {
  // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store is not in every supported browser.
  document.cookie = `${cookie}=${language}; path=/; max-age=31536000; samesite=lax`;
}

export function queryWithLanguage(language: Language): string {
  const query = new URLSearchParams(location.search);
  query.set('lang', language);
  return `?${query}`;
}
