import { refuse } from '@vandrel/sandbox/area';
import { classicPage } from '@vandrel/sandbox/services/legacy';
import { escape as escaped } from 'es-toolkit';

/** A page to print, in a window of its own. */
export const printPage = (title: string, body: string) =>
  new Response(classicPage(escaped(title), body), {
    headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' },
  });

/** Texts as they were typed, also those that look like markup. */
export const paragraphs = (text: string) =>
  text
    .split(/\n+/)
    .map((line) => `<p>${escaped(line)}</p>`)
    .join('');

/** Moments by the clock of whoever prints them, or the answer to a zone that there isn't. */
export function clockOf(timeZone: string, language: string): ((moment: Date) => string) | Response {
  try {
    const format = new Intl.DateTimeFormat(language, { dateStyle: 'long', timeStyle: 'short', timeZone });
    return (moment) => format.format(moment);
  } catch {
    return refuse(400, [], `${timeZone} is no time zone.`);
  }
}
