import { maxBy } from 'es-toolkit';

/** The lines of a table of values, parted by whatever parts its first line. What stands in quotes is one cell. */
export function csvLinesOf(text: string): string[][] {
  const [head = ''] = text.split('\n', 1);
  const mark = maxBy([',', ';', '\t'], (one) => head.split(one).length);
  const lines: string[][] = [[]];
  const cell = new RegExp(`("(?:[^"]|"")*"|[^${mark}\\r\\n]*)(${mark}|\\r?\\n|$)`, 'g');
  for (const [, content = '', end] of text.replace(/^\uFEFF/, '').matchAll(cell)) {
    lines.at(-1)!.push(content.startsWith('"') ? content.slice(1, -1).replaceAll('""', '"').trim() : content.trim());
    if (end === '') break;
    if (end !== mark) lines.push([]);
  }
  return lines;
}
/** Those in which something stands. */
export const filledCsvLinesOf = (text: string): string[][] => csvLinesOf(text).filter((line) => line.some(Boolean));

/** Of "3/14/26", as some spreadsheets write every day, the year is meant that they would read there. */
export const withFullYear = (day: string): string =>
  day.replace(/^(\d\d?\/\d\d?\/)(\d\d)$/, (_, rest, year) => `${rest}${Number(year) < 30 ? 20 : 19}${year}`);
