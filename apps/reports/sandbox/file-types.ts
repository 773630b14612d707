import { isDay } from '@vandrel/core/day';
import { cellsOf, type SpreadsheetCell } from '@vandrel/framework/spreadsheet';
import { reportFormats, type TitledTable } from '@vandrel/sandbox/files';
import { compact, escape as escapeMarkup } from 'es-toolkit';
import { strToU8 } from 'fflate';
import type { FileFormat } from '../src/data/records';

/** Writes the old XML format of spreadsheets. */
function xls(sheet: TitledTable): Uint8Array {
  const cell = (value: SpreadsheetCell) => {
    const type = typeof value === 'string' ? 'String' : 'Number';
    return `<Cell><Data ss:Type="${type}">${escapeMarkup(`${value}`)}</Data></Cell>`;
  };
  const rows = cellsOf(sheet).map((row) => `<Row>${row.map(cell).join('')}</Row>`);
  const schema = 'urn:schemas-microsoft-com:office:spreadsheet';
  return strToU8(
    `<?xml version="1.0" encoding="UTF-8"?><Workbook xmlns="${schema}" xmlns:ss="${schema}"><Worksheet ss:Name="Report"><Table>${rows.join('')}</Table></Worksheet></Workbook>`,
  );
}

export const fileWriterOf = (format: FileFormat) =>
  format === 'XLS' ? { make: xls, type: 'application/vnd.ms-excel' } : reportFormats[format];

export interface ReportSheet extends TitledTable {
  totals?: readonly SpreadsheetCell[];
}

/**
 * Adapts a sheet to a file format. Only PDF has a place for the title. In the other formats, the
 * title goes into the first rows if the run has options. All formats except CSV get totals and
 * dates in the American format. XLSX keeps real dates, which the spreadsheet program formats
 * itself.
 */
export function sheetIn(format: FileFormat, { totals, ...sheet }: ReportSheet): TitledTable {
  const isForPeople = format !== 'CSV';
  const withReadableDates = (text: string) =>
    isForPeople ? text.replace(/\b(\d{4})-(\d\d)-(\d\d)\b/g, '$2/$3/$1') : text;
  const rows = totals && isForPeople ? [...sheet.rows, totals] : sheet.rows;
  const subtitle = sheet.subtitle && withReadableDates(sheet.subtitle);
  const head =
    format === 'PDF' || !sheet.head ? sheet.head : compact([sheet.title, subtitle, ...sheet.head]);
  const readableCell = (cell: SpreadsheetCell) => {
    const isRealDate = format === 'XLSX' && typeof cell === 'string' && isDay(cell);
    return typeof cell !== 'string' || isRealDate ? cell : withReadableDates(cell);
  };
  return {
    ...sheet,
    subtitle,
    rows: rows.map((row) => row.map(readableCell)),
    head,
  };
}
