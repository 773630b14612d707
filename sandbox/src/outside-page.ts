import { escape as escaped } from 'es-toolkit';
import { classicPageMarkup } from './services/legacy';

/**
 * Returns a page that isn't part of the portal, such as a partner's page or one to print. `body` is
 * HTML.
 */
export const outsidePage = (title: string, body: string, status = 200) =>
  new Response(classicPageMarkup(escaped(title), body), {
    status,
    headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' },
  });

/** Converts typed text to HTML paragraphs. HTML in the text is escaped. */
export const paragraphMarkup = (text: string) =>
  text
    .split(/\n+/)
    .map((line) => `<p>${escaped(line)}</p>`)
    .join('');
