import { PDFDocument, type PDFFont, type PDFPage, rgb } from '@cantoo/pdf-lib';
import {
  cellsOf,
  isFigure,
  type SpreadsheetCell,
  type SpreadsheetTable,
  textOf,
  widthsOf,
  xlsx,
  xlsxType,
} from '@vandrel/framework/spreadsheet';
import { chunk, sum } from 'es-toolkit';
import { strToU8, zipSync } from 'fflate';
import { type Bytes, embedTypeface, paperHeight, paperWidth, savePdf } from './pdf';

/** The content of a report, before it is written as a PDF or another format. */
export interface TitledTable extends SpreadsheetTable {
  title: string;
  /** The people or company that the report is about, and its date. */
  subtitle?: string;
}

const margin = 44;
const lineHeight = 14;
const size = 9;
/** How many characters fit on a line of a page in portrait format. */
const lettersOfLine = 105;

/** Creates a PDF of several sheets. Each begins on a new page. */
export async function pdfFileOf(sheets: readonly TitledTable[]): Promise<Bytes> {
  const document = await PDFDocument.create();
  const font = await embedTypeface(document);
  for (const sheet of sheets) {
    const { head = [] } = sheet;
    const lengths = widthsOf(sheet);
    const [wide, high] =
      sum(lengths) > lettersOfLine ? [paperHeight, paperWidth] : [paperWidth, paperHeight];
    const places = placesOf(sheet, lengths, wide);
    const top = high - margin - 54 - head.length * lineHeight;
    const pages =
      sheet.rows.length > 0 ? chunk(sheet.rows, Math.floor((top - margin - 6) / lineHeight)) : [[]];
    for (const [at, rows] of pages.entries()) {
      const page = document.addPage([wide, high]);
      const write = (text: string, x: number, y: number, points = size) =>
        page.drawText(text, { x, y, size: points, font });
      write(sheet.title, margin, high - margin - 16, 16);
      write(
        [sheet.subtitle, `${at + 1} / ${pages.length}`].filter(Boolean).join(' · '),
        margin,
        high - margin - 32,
      );
      for (const [line, text] of head.entries())
        write(text, margin, high - margin - 46 - line * lineHeight);
      for (const [line, row] of [sheet.columns, ...rows].entries())
        drawRow(page, font, row, places, top - line * lineHeight);
      const y = top - 4;
      page.drawLine({
        start: { x: margin, y },
        end: { x: wide - margin, y },
        thickness: 0.5,
        color: rgb(0.6, 0.6, 0.6),
      });
    }
  }
  return savePdf(document);
}

interface Place {
  x: number;
  width: number;
  isFigure: boolean;
}

/** Divides the page width among the columns, by the length of their longest text. */
function placesOf({ rows }: TitledTable, lengths: readonly number[], pageWidth: number): Place[] {
  const unit = (pageWidth - 2 * margin) / sum(lengths);
  return lengths.map((length, index) => ({
    x: margin + sum(lengths.slice(0, index)) * unit,
    width: length * unit,
    isFigure: isFigure(rows[0]?.[index]),
  }));
}

function drawRow(
  page: PDFPage,
  font: PDFFont,
  row: readonly SpreadsheetCell[],
  places: readonly Place[],
  y: number,
) {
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

/**
 * Adds an apostrophe to text that looks like a formula. Users choose their own names, and a
 * spreadsheet would run the formula.
 */
const harmless = (cell: SpreadsheetCell) =>
  isFigure(cell) ? textOf(cell) : textOf(cell).replace(/^(?=[=@\t\r]|[+-].*[^\d\s().,-])/, "'");

export const csvFileOf = (sheet: TitledTable): Uint8Array =>
  // The file begins with a byte order mark, so that spreadsheets read it as UTF-8.
  strToU8(
    `\ufeff${cellsOf(sheet)
      .map((row) => row.map((cell) => `"${harmless(cell).replaceAll('"', '""')}"`).join())
      .join('\r\n')}`,
  );

export { zipSync as zip };

export const reportFormats: Record<
  'PDF' | 'CSV' | 'XLSX',
  { make(sheet: TitledTable): Uint8Array | Promise<Uint8Array>; type: string }
> = {
  PDF: { make: (sheet) => pdfFileOf([sheet]), type: 'application/pdf' },
  CSV: { make: csvFileOf, type: 'text/csv' },
  XLSX: { make: xlsx, type: xlsxType },
};
