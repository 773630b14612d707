import { maxBy } from 'es-toolkit';

/**
 * Splits CSV text into lines and cells. The separator is the one that is used in the first line.
 * Quoted text is one cell.
 */
export function csvLinesOf(text: string): string[][] {
  const [head = ''] = text.split('\n', 1);
  const mark = maxBy([',', ';', '\t'], (one) => head.split(one).length);
  const lines: string[][] = [[]];
  const cell = new RegExp(`("(?:[^"]|"")*"|[^${mark}\\r\\n]*)(${mark}|\\r?\\n|$)`, 'g');
  for (const [, content = '', end] of text.replace(/^\uFEFF/, '').matchAll(cell)) {
    lines
      .at(-1)!
      .push(
        content.startsWith('"')
          ? content.slice(1, -1).replaceAll('""', '"').trim()
          : content.trim(),
      );
    if (end === '') break;
    if (end !== mark) lines.push([]);
  }
  return lines;
}
/** Returns only the lines that aren't empty. */
export const filledCsvLinesOf = (text: string): string[][] =>
  csvLinesOf(text).filter((line) => line.some(Boolean));

/** Adds the century to a date such as "3/14/26", in the same way as spreadsheets do. */
export const withFullYear = (day: string): string =>
  day.replace(
    /^(\d\d?\/\d\d?\/)(\d\d)$/,
    (_, rest, year) => `${rest}${Number(year) < 30 ? 20 : 19}${year}`,
  );
