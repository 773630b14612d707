import { daysBetween, isDay } from '@vandrel/core/day';
import { escape as escapeMarkup } from 'es-toolkit';
import { strToU8, zipSync } from 'fflate';
import { BigDecimal } from '../big-decimal/big-decimal';

/**
 * Use a `BigDecimal` for money and hours, and a plain number for a count. A day is a string such as
 * "2026-12-31".
 */
export type SpreadsheetCell = string | number | BigDecimal;
export interface SpreadsheetTable {
  /** The lines above the columns. */
  head?: readonly string[];
  columns: readonly string[];
  /**
   * The columns with ids, such as employee numbers. Spreadsheets then keep the zeros at the
   * beginning of what users enter there.
   */
  textColumns?: readonly string[];
  rows: readonly (readonly SpreadsheetCell[])[];
}

export const textOf = (cell: SpreadsheetCell) =>
  cell instanceof BigDecimal ? cell.toString(2) : `${cell}`;
export const isFigure = (cell: SpreadsheetCell | undefined) =>
  typeof cell === 'number' || cell instanceof BigDecimal;

/** Returns the widths of the columns, as numbers of characters. */
export const widthsOf = ({ columns, rows }: SpreadsheetTable): number[] =>
  columns.map(
    (title, index) =>
      Math.min(40, Math.max(title.length, ...rows.map((row) => textOf(row[index]!).length))) + 2,
  );

/** Returns all cells, for file formats without any layout. */
export const cellsOf = ({
  head = [],
  columns,
  rows,
}: SpreadsheetTable): (readonly SpreadsheetCell[])[] => [
  ...head.map((line) => [line]),
  columns,
  ...rows,
];

const lettersOf = (column: number): string =>
  (column < 26 ? '' : lettersOf(Math.floor(column / 26) - 1)) +
  String.fromCharCode(65 + (column % 26));
/** Returns the name of a cell, such as "B7". `row` and `column` start at 0. */
export const cellName = (row: number, column: number) => `${lettersOf(column)}${row + 1}`;

/** The ids of the number formats in an XLSX file. `money` has two decimal places. */
const numberFormats = { general: 0, day: 14, text: 49, money: 4 };
/** Cells refer to a format by its position in the file's list of formats. */
const styleOf = (format: keyof typeof numberFormats) => Object.keys(numberFormats).indexOf(format);
/** Spreadsheets store a day as the number of days since this one. */
const dayZero = '1899-12-30';

export const xlsxType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

export function xlsx(table: SpreadsheetTable): Uint8Array<ArrayBuffer> {
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const schemas = 'http://schemas.openxmlformats.org';
  const main = `${schemas}/spreadsheetml/2006/main`;
  const relationships = `${schemas}/officeDocument/2006/relationships`;
  const types = 'application/vnd.openxmlformats';
  const cell = (value: SpreadsheetCell, place: string) => {
    if (value instanceof BigDecimal)
      return `<c r="${place}" s="${styleOf('money')}"><v>${value}</v></c>`;
    if (typeof value === 'number') return `<c r="${place}"><v>${value}</v></c>`;
    const text = textOf(value);
    if (isDay(text))
      return `<c r="${place}" s="${styleOf('day')}"><v>${daysBetween(dayZero, text)}</v></c>`;
    return `<c r="${place}" t="inlineStr"><is><t>${escapeMarkup(text)}</t></is></c>`;
  };
  const line = (row: readonly SpreadsheetCell[], rowIndex: number) =>
    `<row>${row.map((value, column) => cell(value, cellName(rowIndex, column))).join('')}</row>`;
  const columns = widthsOf(table).map((width, index) => {
    const isText = table.textColumns?.includes(table.columns[index]!);
    const style = isText ? ` style="${styleOf('text')}"` : '';
    return `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"${style}/>`;
  });
  const related = (...targets: [type: string, target: string][]) =>
    `<Relationships xmlns="${schemas}/package/2006/relationships">${targets
      .map(
        ([type, target], index) =>
          `<Relationship Id="rId${index + 1}" Type="${relationships}/${type}" Target="${target}"/>`,
      )
      .join('')}</Relationships>`;
  const part = (name: string, type: string) =>
    `<Override PartName="/xl/${name}.xml" ContentType="${types}-officedocument.spreadsheetml.${type}+xml"/>`;
  const formats = Object.values(numberFormats)
    .map((id) => `<xf numFmtId="${id}" applyNumberFormat="1"/>`)
    .join('');
  const parts = {
    '[Content_Types].xml': `<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="${types}-package.relationships+xml"/>${part('workbook', 'sheet.main')}${part('worksheets/sheet1', 'worksheet')}${part('styles', 'styles')}</Types>`,
    '_rels/.rels': related(['officeDocument', 'xl/workbook.xml']),
    'xl/workbook.xml': `<workbook xmlns="${main}" xmlns:r="${relationships}"><sheets><sheet name="Report" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': related(
      ['worksheet', 'worksheets/sheet1.xml'],
      ['styles', 'styles.xml'],
    ),
    'xl/styles.xml': `<styleSheet xmlns="${main}"><fonts><font/></fonts><fills><fill><patternFill/></fill></fills><borders><border/></borders><cellStyleXfs><xf/></cellStyleXfs><cellXfs>${formats}</cellXfs></styleSheet>`,
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${main}"><cols>${columns.join('')}</cols><sheetData>${cellsOf(table).map(line).join('')}</sheetData></worksheet>`,
  };
  return zipSync(
    Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(head + text)])),
  );
}
