import { PDFDocument, type PDFFont, type PDFPage, rgb } from '@cantoo/pdf-lib';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { chunk, escape as escapeMarkup, sum } from 'es-toolkit';
import { strToU8, zipSync } from 'fflate';
import { type Bytes, height, saved, typefaceIn, width } from './pdf';

/** Money and hours are exact; a plain number counts something. */
export type Cell = string | number | BigDecimal;
/** What a report comes to, before it is known in which form somebody wants it. */
export interface Sheet {
  title: string;
  /** Of whom it tells, and when. */
  subtitle?: string;
  /** What stands above the table, line by line. */
  head?: readonly string[];
  columns: readonly string[];
  rows: readonly (readonly Cell[])[];
}

const textOf = (cell: Cell) => (cell instanceof BigDecimal ? cell.toString(2) : `${cell}`);
const isFigure = (cell: Cell | undefined) => typeof cell === 'number' || cell instanceof BigDecimal;

const [margin, lineHeight, size] = [44, 14, 9];
/** So many letters stand side by side on an upright page. */
const lettersOfLine = 105;

/** One after the other, each from a page of its own on. */
export async function pdf(sheets: readonly Sheet[]): Promise<Bytes> {
  const document = await PDFDocument.create();
  const font = await typefaceIn(document);
  for (const sheet of sheets) {
    const { head = [] } = sheet;
    const lengths = lengthsOf(sheet);
    const [wide, high] = sum(lengths) > lettersOfLine ? [height, width] : [width, height];
    const places = placesOf(sheet, lengths, wide);
    const top = high - margin - 54 - head.length * lineHeight;
    const pages = sheet.rows.length > 0 ? chunk(sheet.rows, Math.floor((top - margin - 6) / lineHeight)) : [[]];
    for (const [at, rows] of pages.entries()) {
      const page = document.addPage([wide, high]);
      const write = (text: string, x: number, y: number, points = size) => page.drawText(text, { x, y, size: points, font });
      write(sheet.title, margin, high - margin - 16, 16);
      write([sheet.subtitle, `${at + 1} / ${pages.length}`].filter(Boolean).join(' · '), margin, high - margin - 32);
      for (const [line, text] of head.entries()) write(text, margin, high - margin - 46 - line * lineHeight);
      for (const [line, row] of [sheet.columns, ...rows].entries()) drawRow(page, font, row, places, top - line * lineHeight);
      const y = top - 4;
      page.drawLine({ start: { x: margin, y }, end: { x: wide - margin, y }, thickness: 0.5, color: rgb(0.6, 0.6, 0.6) });
    }
  }
  return saved(document);
}

interface Place {
  x: number;
  width: number;
  isFigure: boolean;
}

const lengthsOf = ({ columns, rows }: Sheet): number[] =>
  columns.map((title, at) => Math.min(40, Math.max(title.length, ...rows.map((row) => textOf(row[at]!).length))) + 2);

/** Columns share the page by what is longest in them. */
function placesOf({ rows }: Sheet, lengths: readonly number[], pageWidth: number): Place[] {
  const unit = (pageWidth - 2 * margin) / sum(lengths);
  return lengths.map((length, at) => ({
    x: margin + sum(lengths.slice(0, at)) * unit,
    width: length * unit,
    isFigure: isFigure(rows[0]?.[at]),
  }));
}

function drawRow(page: PDFPage, font: PDFFont, row: readonly Cell[], places: readonly Place[], y: number) {
  for (const [at, cell] of row.entries()) {
    const place = places[at]!;
    let text = textOf(cell);
    let length = font.widthOfTextAtSize(text, size);
    while (length > place.width - 6) {
      text = `${text.slice(0, -2)}…`;
      length = font.widthOfTextAtSize(text, size);
    }
    const x = place.isFigure ? place.x + place.width - 6 - length : place.x;
    page.drawText(text, { x, y, size, font });
  }
}

/** Of a file that has nothing but cells. */
export const cellsOf = ({ head = [], columns, rows }: Sheet): (readonly Cell[])[] => [...head.map((line) => [line]), columns, ...rows];

/** People choose their own names: a spreadsheet would run what looks like a formula. */
const harmless = (cell: Cell) => (isFigure(cell) ? textOf(cell) : textOf(cell).replace(/^(?=[=@\t\r]|[+-].*[^\d\s().,-])/, "'"));

export const csv = (sheet: Sheet): Uint8Array =>
  // By the first sign spreadsheets know in which letters it is written.
  strToU8(
    `\ufeff${cellsOf(sheet)
      .map((row) => row.map((cell) => `"${harmless(cell).replaceAll('"', '""')}"`).join())
      .join('\r\n')}`,
  );

const lettersOf = (column: number): string =>
  (column < 26 ? '' : lettersOf(Math.floor(column / 26) - 1)) + String.fromCharCode(65 + (column % 26));
/** As spreadsheets call a cell, whose row and column are counted from 0: "B7". */
export const cellAt = (row: number, column: number) => `${lettersOf(column)}${row + 1}`;

export function xlsx(sheet: Sheet): Uint8Array {
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const schemas = 'http://schemas.openxmlformats.org';
  const types = 'application/vnd.openxmlformats';
  const cell = (value: Cell, place: string) =>
    isFigure(value)
      ? `<c r="${place}"><v>${value}</v></c>`
      : `<c r="${place}" t="inlineStr"><is><t>${escapeMarkup(textOf(value))}</t></is></c>`;
  const line = (row: readonly Cell[], at: number) => `<row>${row.map((value, column) => cell(value, cellAt(at, column))).join('')}</row>`;
  const relation = (type: string, target: string) =>
    `${head}<Relationships xmlns="${schemas}/package/2006/relationships"><Relationship Id="rId1" Type="${schemas}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`;
  const parts = {
    '[Content_Types].xml': `<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="${types}-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${types}-officedocument.spreadsheetml.sheet.main+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="${types}-officedocument.spreadsheetml.worksheet+xml"/></Types>`,
    '_rels/.rels': relation('officeDocument', 'xl/workbook.xml'),
    'xl/workbook.xml': `<workbook xmlns="${schemas}/spreadsheetml/2006/main" xmlns:r="${schemas}/officeDocument/2006/relationships"><sheets><sheet name="Report" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'worksheets/sheet1.xml'),
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${schemas}/spreadsheetml/2006/main"><sheetData>${cellsOf(sheet).map(line).join('')}</sheetData></worksheet>`,
  };
  return zipSync(
    Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text.startsWith(head) ? text : head + text)])),
  );
}

export { zipSync as zip };

export const formats: Record<'PDF' | 'CSV' | 'XLSX', { make(sheet: Sheet): Uint8Array | Promise<Uint8Array>; type: string }> = {
  PDF: { make: (sheet) => pdf([sheet]), type: 'application/pdf' },
  CSV: { make: csv, type: 'text/csv' },
  XLSX: { make: xlsx, type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
};
