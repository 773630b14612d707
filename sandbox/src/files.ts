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
const textSize = 9;
/** How many characters fit on a line of a page in portrait format. */
const portraitLineLength = 105;

/** Creates a PDF of several sheets. Each begins on a new page. */
export async function pdfFileOf(sheets: readonly TitledTable[]): Promise<Bytes> {
  const document = await PDFDocument.create();
  const font = await embedTypeface(document);
  for (const sheet of sheets) {
    const { title, subtitle, head = [], rows } = sheet;
    const textLengths = widthsOf(sheet);
    const isLandscape = sum(textLengths) > portraitLineLength;
    const pageWidth = isLandscape ? paperHeight : paperWidth;
    const pageHeight = isLandscape ? paperWidth : paperHeight;
    const columns = columnPositionsOf(sheet, textLengths, pageWidth);
    const tableTop = pageHeight - margin - 54 - head.length * lineHeight;
    const rowsPerPage = Math.floor((tableTop - margin - 6) / lineHeight);
    const pages = rows.length > 0 ? chunk(rows, rowsPerPage) : [[]];
    for (const [pageIndex, rowsOfPage] of pages.entries()) {
      const page = document.addPage([pageWidth, pageHeight]);
      const writeLine = (text: string, fromTop: number, size = textSize) =>
        page.drawText(text, { x: margin, y: pageHeight - margin - fromTop, size, font });
      const pageNumber = `${pageIndex + 1} / ${pages.length}`;
      writeLine(title, 16, 16);
      writeLine(subtitle ? `${subtitle} · ${pageNumber}` : pageNumber, 32);
      for (const [index, text] of head.entries()) writeLine(text, 46 + index * lineHeight);
      for (const [index, row] of [sheet.columns, ...rowsOfPage].entries())
        drawRow(page, font, row, columns, tableTop - index * lineHeight);
      const y = tableTop - 4;
      page.drawLine({
        start: { x: margin, y },
        end: { x: pageWidth - margin, y },
        thickness: 0.5,
        color: rgb(0.6, 0.6, 0.6),
      });
    }
  }
  return savePdf(document);
}

interface ColumnPosition {
  x: number;
  width: number;
  /** Numbers end at the right edge of their column. */
  isFigure: boolean;
}

/** Divides the page width among the columns, by the length of their longest text. */
function columnPositionsOf(
  { rows }: TitledTable,
  textLengths: readonly number[],
  pageWidth: number,
): ColumnPosition[] {
  const letterWidth = (pageWidth - 2 * margin) / sum(textLengths);
  return textLengths.map((length, index) => ({
    x: margin + sum(textLengths.slice(0, index)) * letterWidth,
    width: length * letterWidth,
    isFigure: isFigure(rows[0]?.[index]),
  }));
}

function drawRow(
  page: PDFPage,
  font: PDFFont,
  row: readonly SpreadsheetCell[],
  columns: readonly ColumnPosition[],
  y: number,
) {
  for (const [index, cell] of row.entries()) {
    const column = columns[index]!;
    const mostWidth = column.width - 6;
    let text = textOf(cell);
    let textWidth = font.widthOfTextAtSize(text, textSize);
    while (textWidth > mostWidth) {
      text = `${text.slice(0, -2)}…`;
      textWidth = font.widthOfTextAtSize(text, textSize);
    }
    const x = column.isFigure ? column.x + mostWidth - textWidth : column.x;
    page.drawText(text, { x, y, size: textSize, font });
  }
}

/**
 * Adds an apostrophe to text that looks like a formula. Users choose their own names, and a
 * spreadsheet would run the formula.
 */
const withoutFormula = (cell: SpreadsheetCell) =>
  isFigure(cell) ? textOf(cell) : textOf(cell).replace(/^(?=[=@\t\r]|[+-].*[^\d\s().,-])/, "'");

export function csvFileOf(sheet: TitledTable): Uint8Array {
  const quoted = (cell: SpreadsheetCell) => `"${withoutFormula(cell).replaceAll('"', '""')}"`;
  const lines = cellsOf(sheet).map((row) => row.map(quoted).join());
  // The file begins with a byte order mark, so that spreadsheets read it as UTF-8.
  return strToU8(`\ufeff${lines.join('\r\n')}`);
}

export { zipSync as zip };

export const reportFormats: Record<
  'PDF' | 'CSV' | 'XLSX',
  { make(sheet: TitledTable): Uint8Array | Promise<Uint8Array>; type: string }
> = {
  PDF: { make: (sheet) => pdfFileOf([sheet]), type: 'application/pdf' },
  CSV: { make: csvFileOf, type: 'text/csv' },
  XLSX: { make: xlsx, type: xlsxType },
};
