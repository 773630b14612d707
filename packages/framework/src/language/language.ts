/** The language of the page, before and after sign-in: the address's, else the cookie's, else the fallback. */
export const fallbackLanguage = 'en';
export const languages = ['en', 'es'] as const;
export type Language = (typeof languages)[number];

const cookie = 'vandrel_lang';
const known = (language: string | null | undefined) => languages.find((one) => one === language);

/** What the visitor has asked for, if anything: a stored preference stands behind it. */
export const chosenLanguage = (): Language | undefined =>
  known(new URLSearchParams(location.search).get('lang')) ?? known(document.cookie.match(`(?:^|; )${cookie}=([^;]*)`)?.[1]);

export function rememberLanguage(language: Language): void {
  // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store is not in every supported browser.
  document.cookie = `${cookie}=${language}; path=/; max-age=31536000; samesite=lax`;
}

/** The page's query with another language in it. */
export function queryWithLanguage(language: Language): string {
  const query = new URLSearchParams(location.search);
  query.set('lang', language);
  return `?${query}`;
}
