import { cellName, xlsx } from '@vandrel/framework/spreadsheet';
import { formulaCellsIn, sheetCellsIn, zipCodeOf } from '@vandrel/sandbox/tables';
import { compact, groupBy } from 'es-toolkit';
import { unzipSync } from 'fflate';
import type { BulkProblem } from '../src/shared/census-records';
import { excludeTypes, hceTypes, keyTypes, wageEarnerTypes } from '../src/shared/codes';
import type { Fault } from './checks';
import { asFieldValue, type CensusDetails, withoutEmpty } from './details';
import { lockedFileId, virusIn } from './virus';

interface Column {
  field: keyof CensusDetails;
  title: string;
  isRequired?: true;
  /** If the value is missing, the employee is listed with missing data. */
  isWanted?: true;
  /** The allowed values, with the code for each. */
  codes?: Readonly<Record<string, string | number>>;
}
const columns: readonly Column[] = [
  { field: 'firstName', title: 'First name', isRequired: true },
  { field: 'middleName', title: 'Middle name' },
  { field: 'lastName', title: 'Last name', isRequired: true },
  { field: 'taxPayerId', title: 'Social Security number', isRequired: true },
  { field: 'dateOfBirth', title: 'Birth date', isRequired: true },
  { field: 'displayId', title: 'Employee ID', isWanted: true },
  { field: 'hireDate', title: 'Hire date', isRequired: true },
  { field: 'terminationDate', title: 'Termination date' },
  { field: 'addressLine1', title: 'Address' },
  { field: 'addressLine2', title: 'Address line 2' },
  { field: 'city', title: 'City' },
  { field: 'state', title: 'State' },
  { field: 'postalCode', title: 'ZIP code' },
  { field: 'homeEmailAddress', title: 'Email' },
  { field: 'phoneNumber', title: 'Phone' },
  { field: 'wageEarnerType', title: 'Paid', codes: wageEarnerTypes },
  { field: 'excludeType', title: 'Excluded', codes: excludeTypes },
  {
    field: 'hceTypeCurrentYear',
    title: 'Highly compensated this year',
    isWanted: true,
    codes: hceTypes,
  },
  { field: 'keyTypeCurrentYear', title: 'Key employee this year', isWanted: true, codes: keyTypes },
  { field: 'hceTypePriorYear', title: 'Highly compensated last year', codes: hceTypes },
  { field: 'keyTypePriorYear', title: 'Key employee last year', codes: keyTypes },
];
/**
 * Returns the title of a column. In brackets, it says whether a value is required, and which values
 * are allowed.
 */
function headOf({ title, isRequired, isWanted, codes = {} }: Column): string {
  const notes = compact([
    isRequired && 'required',
    isWanted && 'else it counts as missing',
    Object.keys(codes).join(', '),
  ]);
  return notes.length > 0 ? `${title} (${notes.join('; ')})` : title;
}
/** Returns the title without the explanation in brackets. */
const titleIn = (head: unknown) =>
  `${head ?? ''}`
    .replace(/\s*\(.*/s, '')
    .trim()
    .toLowerCase();

const isNumber = ({ field }: Column) => ['taxPayerId', 'displayId', 'postalCode'].includes(field);
export const censusTemplate = (): Uint8Array =>
  xlsx({
    columns: columns.map(headOf),
    textColumns: columns.filter(isNumber).map(headOf),
    rows: [],
  });

const day = /^(\d{1,2})\/(\d{1,2})\/(\d{4})$/;
const number = /^(\d{3})[\s-]?(\d{2})[\s-]?(\d{4})$/;

/**
 * Reads a cell. Users write dates, numbers and choices in many ways. An unknown value stays
 * unchanged, and is refused later.
 */
function read({ field, codes = {} }: Column, cell: unknown): unknown {
  if (cell instanceof Date) return cell.toISOString().slice(0, 10);
  const text = `${cell ?? ''}`.trim();
  if (field === 'taxPayerId') return text.replace(number, '$1-$2-$3');
  if (field === 'postalCode') return zipCodeOf(text);
  if (field === 'phoneNumber') return text.replace(/[^\da-z]/gi, '');
  const inOrder = text.replace(
    day,
    (_, month, date, year) => `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}`,
  );
  return codes[text.toUpperCase().replace(/[\s-]+/g, '_')] ?? asFieldValue(field, inOrder);
}

const maxFileSize = 5 * 1024 * 1024;
const maxNameLength = 100;

export interface SheetRead {
  /** The errors because of which the whole file is refused. */
  fileErrors: BulkProblem[];
  /** One for each row that isn't empty. */
  rows: CensusDetails[];
  /** Returns the errors with the cells in which they are. */
  problemsOf(faults: readonly Fault[][]): BulkProblem[];
  /** The id of the virus that was columnsInFile. */
  virusId?: string;
}
const refused = (fileErrors: BulkProblem[], virusId?: string): SheetRead => ({
  fileErrors,
  rows: [],
  problemsOf: () => [],
  virusId,
});

/** Reads a spreadsheet. The file type is recognized by the content, not by the name. */
export async function readPeople(file: File): Promise<SheetRead> {
  if (file.size > maxFileSize) return refused([{ code: 'sizeTooLarge' }]);
  if (file.name.length > maxNameLength) return refused([{ code: 'nameTooLong' }]);
  const bytes = new Uint8Array(await file.arrayBuffer());
  const virusId = virusIn(bytes);
  if (virusId)
    return refused(virusId === lockedFileId ? [{ code: 'passwordProtected' }] : [], virusId);
  let parts: Record<string, Uint8Array>;
  let cells: unknown[][];
  try {
    parts = unzipSync(bytes);
    cells = await sheetCellsIn(file);
  } catch {
    return refused([{ code: 'unsupportedType' }]);
  }
  const formulas = formulaCellsIn(parts);
  if (formulas.length > 0) return refused([{ code: 'hasFormulas', sources: formulas }]);

  const [head = [], ...lines] = cells;
  const columnsInFile = head.map((cell) =>
    columns.find(({ title }) => title.toLowerCase() === titleIn(cell)),
  );
  const missing = columns
    .filter((column) => column.isRequired && !columnsInFile.includes(column))
    .map(({ title }) => title);
  const unknown = head.flatMap((title, index) =>
    title && !columnsInFile[index] ? [cellName(0, index)] : [],
  );
  const filledRows = lines.flatMap((line, index) =>
    line.some((cell) => `${cell ?? ''}`.trim()) ? [{ line, row: index + 1 }] : [],
  );
  const fileErrors: BulkProblem[] = [
    ...(missing.length > 0 ? [{ code: 'requiredColumnsMissing', sources: missing }] : []),
    ...(unknown.length > 0 ? [{ code: 'hasUnknownColumns', sources: unknown }] : []),
    ...(filledRows.length === 0 ? [{ code: 'hasNoData' }] : []),
  ];
  if (fileErrors.length > 0) return refused(fileErrors);

  return {
    fileErrors,
    rows: filledRows.map(({ line }) => {
      const values = columnsInFile.flatMap((column, index) =>
        column ? [[column.field, read(column, line[index])] as const] : [],
      );
      return withoutEmpty(Object.fromEntries(values));
    }),
    problemsOf(faults) {
      const cellOf = (field: string, rowIndex: number) => {
        const column = columnsInFile.findIndex((one) => one?.field === field);
        // If the file has no column for the field, the first cell of the row is named.
        return cellName(filledRows[rowIndex]!.row, Math.max(0, column));
      };
      const problems = faults.flatMap((rowFaults, rowIndex) =>
        rowFaults.map(({ field, code }) => ({ code, source: cellOf(field, rowIndex) })),
      );
      const byCode = groupBy(problems, ({ code }) => code);
      return Object.entries(byCode).map(([code, sameProblems]) => ({
        code,
        sources: sameProblems.map(({ source }) => source),
      }));
    },
  };
}
