import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { readSheet } from 'read-excel-file/universal';
import { filledCsvLinesOf } from './cells';

/** Spreadsheets on Windows write letters in their own way, unless they are told otherwise; "Unicode" is another one, which begins with 0xFF. */
function textIn(bytes: ArrayBuffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder(new Uint8Array(bytes)[0] === 0xff ? 'utf-16le' : 'windows-1252').decode(bytes);
  }
}

const workbook = 'xl/workbook.xml';
const sheetsIn = (about: string) => about.match(/<(?:\w+:)?sheet\s[^>]*>/g) ?? [];
/** Which sheet people see first: last month's may be hidden before it. */
const firstVisible = (about: string): number =>
  Math.max(
    0,
    sheetsIn(about).findIndex((sheet) => !/\sstate="(hidden|veryHidden)"/.test(sheet)),
  );
/** Where the cells of the sheet that is read have a formula: "A2". */
export function formulaCellsIn(parts: Record<string, Uint8Array>): string[] {
  const textOf = (name: string) => strFromU8(parts[name] ?? new Uint8Array());
  const about = textOf(workbook);
  const id = sheetsIn(about)[firstVisible(about)]?.match(/\s\w+:id="([^"]+)"/)?.[1];
  const related = textOf('xl/_rels/workbook.xml.rels').match(/<Relationship\s[^>]*>/g) ?? [];
  const target = related.find((one) => one.includes(`Id="${id}"`))?.match(/Target="(?:\/?xl\/)?([^"]+)"/)?.[1];
  const cells = textOf(`xl/${target}`).matchAll(/<c\s[^>]*?\br="([A-Z]+\d+)"[^>]*>\s*<f[\s/>]/g);
  return [...cells].map(([, place = '']) => place);
}
/** The cells of the first sheet that isn't hidden, with numbers as they are written. */
export async function sheetCellsIn(file: Blob): Promise<unknown[][]> {
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()));
  const about = strFromU8(parts[workbook] ?? new Uint8Array());
  // LibreOffice says "true", and the library looks for "1": days that an old Mac has counted would be four years too early.
  const isOld = about.includes('date1904="true"');
  if (isOld) parts[workbook] = strToU8(about.replace('date1904="true"', 'date1904="1"'));
  return readSheet(isOld ? new Blob([zipSync(parts)]) : file, firstVisible(about) + 1, { parseNumber: (text) => text });
}

/** The lines of a table, as the first sheet of a workbook or as text. Undefined for what is neither. Days are like "2026-03-05". */
export async function tableRowsIn(file: File): Promise<string[][] | undefined> {
  if (!/\.(csv|xlsx)$/i.test(file.name)) return undefined;
  // Some give a workbook another name, in place of saving it as text.
  const isWorkbook = /\.xlsx$/i.test(file.name) || (await file.slice(0, 4).text()) === 'PK\u0003\u0004';
  if (!isWorkbook) return filledCsvLinesOf(textIn(await file.arrayBuffer()));
  try {
    const lines = await sheetCellsIn(file);
    const written = lines.map((line) =>
      line.map((cell) => (cell instanceof Date ? cell.toISOString().slice(0, 10) : `${cell ?? ''}`.trim())),
    );
    return written.filter((line) => line.some(Boolean));
  } catch {
    return undefined;
  }
}

/** To a spreadsheet it is a number, which begins with no zero. */
export const zipCodeOf = (text = ''): string => text.trim().replace(/^\d{3,4}$/, (digits) => digits.padStart(5, '0'));
