import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { readSheet } from 'read-excel-file/universal';
import { filledCsvLinesOf } from './cells';

/**
 * Decodes text. Spreadsheets on Windows often save it as Windows-1252 instead of UTF-8. "Unicode"
 * text is UTF-16, and begins with 0xFF.
 */
function textIn(bytes: ArrayBuffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder(new Uint8Array(bytes)[0] === 0xff ? 'utf-16le' : 'windows-1252').decode(
      bytes,
    );
  }
}

const workbook = 'xl/workbook.xml';
const sheetsIn = (about: string) => about.match(/<(?:\w+:)?sheet\s[^>]*>/g) ?? [];
/** Returns the index of the first visible sheet. Hidden sheets may come before it. */
const firstVisible = (about: string): number =>
  Math.max(
    0,
    sheetsIn(about).findIndex((sheet) => !/\sstate="(hidden|veryHidden)"/.test(sheet)),
  );
/** Returns the cells with formulas, such as "A2", in the sheet that is read. */
export function formulaCellsIn(parts: Record<string, Uint8Array>): string[] {
  const textOf = (name: string) => strFromU8(parts[name] ?? new Uint8Array());
  const about = textOf(workbook);
  const id = sheetsIn(about)[firstVisible(about)]?.match(/\s\w+:id="([^"]+)"/)?.[1];
  const related = textOf('xl/_rels/workbook.xml.rels').match(/<Relationship\s[^>]*>/g) ?? [];
  const target = related
    .find((one) => one.includes(`Id="${id}"`))
    ?.match(/Target="(?:\/?xl\/)?([^"]+)"/)?.[1];
  const cells = textOf(`xl/${target}`).matchAll(/<c\s[^>]*?\br="([A-Z]+\d+)"[^>]*>\s*<f[\s/>]/g);
  return [...cells].map(([, place = '']) => place);
}
/** Returns the cells of the first visible sheet. Numbers are returned as they are written. */
export async function sheetCellsIn(file: Blob): Promise<unknown[][]> {
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()));
  const about = strFromU8(parts[workbook] ?? new Uint8Array());
  // LibreOffice writes "true", but the library expects "1". Without this, dates in the old Mac
  // format would be four years too early.
  const isOld = about.includes('date1904="true"');
  if (isOld) parts[workbook] = strToU8(about.replace('date1904="true"', 'date1904="1"'));
  return readSheet(isOld ? new Blob([zipSync(parts)]) : file, firstVisible(about) + 1, {
    parseNumber: (text) => text,
  });
}

/**
 * Returns the lines of a table from a workbook or a CSV file. Returns `undefined` for other files.
 * Dates look like "2026-03-05".
 */
export async function tableRowsIn(file: File): Promise<string[][] | undefined> {
  if (!/\.(csv|xlsx)$/i.test(file.name)) return undefined;
  // Some users rename a workbook to ".csv" instead of exporting it.
  const isWorkbook =
    /\.xlsx$/i.test(file.name) || (await file.slice(0, 4).text()) === 'PK\u0003\u0004';
  if (!isWorkbook) return filledCsvLinesOf(textIn(await file.arrayBuffer()));
  try {
    const lines = await sheetCellsIn(file);
    const written = lines.map((line) =>
      line.map((cell) =>
        cell instanceof Date ? cell.toISOString().slice(0, 10) : `${cell ?? ''}`.trim(),
      ),
    );
    return written.filter((line) => line.some(Boolean));
  } catch {
    return undefined;
  }
}

/** Adds the leading zeros of a ZIP code. Spreadsheets remove them, as they store it as a number. */
export const zipCodeOf = (text = ''): string =>
  text.trim().replace(/^\d{3,4}$/, (digits) => digits.padStart(5, '0'));
