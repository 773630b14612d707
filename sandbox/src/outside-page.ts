import { escape as escaped } from 'es-toolkit';
import { classicPageMarkup } from './services/legacy';

/** A page that isn't the portal's, such as a partner's or one to print. `body` is markup. */
export const outsidePage = (title: string, body: string, status = 200) =>
  new Response(classicPageMarkup(escaped(title), body), {
    status,
    headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' },
  });

/** Texts as they were typed, also those that look like markup. */
export const paragraphMarkup = (text: string) =>
  text
    .split(/\n+/)
    .map((line) => `<p>${escaped(line)}</p>`)
    .join('');
