import { maxBy } from 'es-toolkit';

/**
 * Splits CSV text into lines and cells. The separator is the one that is used in the first line.
 * Quoted text is one cell.
 */
export function csvLinesOf(text: string): string[][] {
  const [firstLine = ''] = text.split('\n', 1);
  const separator = maxBy([',', ';', '\t'], (one) => firstLine.split(one).length);
  const cellPattern = `("(?:[^"]|"")*"|[^${separator}\\r\\n]*)(${separator}|\\r?\\n|$)`;
  const cells = text.replace(/^\uFEFF/, '').matchAll(new RegExp(cellPattern, 'g'));
  const lines: string[][] = [[]];
  for (const [, written = '', end] of cells) {
    const isQuoted = written.startsWith('"');
    const content = isQuoted ? written.slice(1, -1).replaceAll('""', '"') : written;
    lines.at(-1)!.push(content.trim());
    if (end === '') break;
    if (end !== separator) lines.push([]);
  }
  return lines;
}
/** Returns only the lines that aren't empty. */
export const filledCsvLinesOf = (text: string): string[][] =>
  csvLinesOf(text).filter((line) => line.some(Boolean));

/** Adds the century to a date such as "3/14/26", in the same way as spreadsheets do. */
export const withFullYear = (day: string): string =>
  day.replace(/^(\d\d?\/\d\d?\/)(\d\d)$/, (_, monthAndDay, year) => {
    const century = Number(year) < 30 ? 20 : 19;
    return `${monthAndDay}${century}${year}`;
  });
