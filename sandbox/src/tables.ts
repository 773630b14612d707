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
    const [firstByte] = new Uint8Array(bytes);
    const encoding = firstByte === 0xff ? 'utf-16le' : 'windows-1252';
    return new TextDecoder(encoding).decode(bytes);
  }
}

/** The file in a workbook that lists its sheets. */
const workbookPart = 'xl/workbook.xml';
const sheetTagsIn = (workbook: string) => workbook.match(/<(?:\w+:)?sheet\s[^>]*>/g) ?? [];
/** Returns the index of the first visible sheet. Hidden sheets may come before it. */
function firstVisibleSheetIn(workbook: string): number {
  const isVisible = (sheetTag: string) => !/\sstate="(hidden|veryHidden)"/.test(sheetTag);
  return Math.max(0, sheetTagsIn(workbook).findIndex(isVisible));
}
/**
 * Returns the cells with formulas, such as "A2", in the sheet that is read. `parts` are the files
 * in the workbook.
 */
export function formulaCellsIn(parts: Record<string, Uint8Array>): string[] {
  const textOf = (name: string) => strFromU8(parts[name] ?? new Uint8Array());
  const workbook = textOf(workbookPart);
  const sheetTag = sheetTagsIn(workbook)[firstVisibleSheetIn(workbook)];
  const sheetId = sheetTag?.match(/\s\w+:id="([^"]+)"/)?.[1];
  const relationships = textOf('xl/_rels/workbook.xml.rels').match(/<Relationship\s[^>]*>/g) ?? [];
  const relationship = relationships.find((one) => one.includes(`Id="${sheetId}"`));
  const sheetPart = relationship?.match(/Target="(?:\/?xl\/)?([^"]+)"/)?.[1];
  const formulas = /<c\s[^>]*?\br="([A-Z]+\d+)"[^>]*>\s*<f[\s/>]/g;
  return Array.from(textOf(`xl/${sheetPart}`).matchAll(formulas), ([, cell = '']) => cell);
}
/** Returns the cells of the first visible sheet. Numbers are returned as they are written. */
export async function sheetCellsIn(file: Blob): Promise<unknown[][]> {
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()));
  const workbook = strFromU8(parts[workbookPart] ?? new Uint8Array());
  const sheetNumber = firstVisibleSheetIn(workbook) + 1;
  const options = { parseNumber: (text: string) => text };
  if (!workbook.includes('date1904="true"')) return readSheet(file, sheetNumber, options);
  // LibreOffice writes "true", but the library expects "1". Without this, dates in the old Mac
  // format would be four years too early.
  parts[workbookPart] = strToU8(workbook.replace('date1904="true"', 'date1904="1"'));
  return readSheet(new Blob([zipSync(parts)]), sheetNumber, options);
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
    const textOf = (cell: unknown) =>
      cell instanceof Date ? cell.toISOString().slice(0, 10) : `${cell ?? ''}`.trim();
    const lines = await sheetCellsIn(file);
    return lines.map((line) => line.map(textOf)).filter((line) => line.some(Boolean));
  } catch {
    return undefined;
  }
}

/** Adds the leading zeros of a ZIP code. Spreadsheets remove them, as they store it as a number. */
export const zipCodeOf = (text = ''): string =>
  text.trim().replace(/^\d{3,4}$/, (digits) => digits.padStart(5, '0'));
