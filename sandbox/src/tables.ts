import { readSheet } from 'read-excel-file/universal';
import { cellsOf } from './cells';

/** Spreadsheets on Windows write letters in their own way, unless they are told otherwise; "Unicode" is another one, which begins with 0xFF. */
function textIn(bytes: ArrayBuffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder(new Uint8Array(bytes)[0] === 0xff ? 'utf-16le' : 'windows-1252').decode(bytes);
  }
}

/** The lines of a table, as the first sheet of a workbook or as text. Undefined for what is neither. Days are like "2026-03-05". */
export async function tableIn(file: File): Promise<string[][] | undefined> {
  if (!/\.xlsx$/i.test(file.name)) return /\.csv$/i.test(file.name) ? cellsOf(textIn(await file.arrayBuffer())) : undefined;
  try {
    const lines = await readSheet(file, { parseNumber: (text) => text as unknown as number });
    const written = lines.map((line) =>
      line.map((cell) => (cell instanceof Date ? cell.toISOString().slice(0, 10) : `${cell ?? ''}`.trim())),
    );
    return written.filter((line) => line.some(Boolean));
  } catch {
    return undefined;
  }
}

/** To a spreadsheet it is a number, which begins with no zero. */
export const zipIn = (text = ''): string => text.trim().replace(/^\d{3,4}$/, (digits) => digits.padStart(5, '0'));
