import { failureDataOf } from '@vandrel/framework/answers';
import { objection, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { codeText, LocaleService, translator } from '@vandrel/framework/locale';
import { type AnyMessage, messageFieldOf, VandrelMessage } from '@vandrel/framework/messages';
import { partition, sortBy, union } from 'es-toolkit';
import type { BulkProblem, BulkRefusal } from '../shared/census-records';
import { codesIn } from '../shared/remote';
import { type CensusField, emptyForm, maxLengths } from './census-form';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** The text for each error, by the last part of the service's code. */
const faultTexts: Readonly<Record<string, Key>> = {
  NotNull: 'census.wrong.missing',
  NotBlank: 'census.wrong.missing',
  Size: 'census.wrong.size',
  NotUnique: 'census.wrong.taken',
  Pattern: 'census.wrong.form',
  Invalid: 'census.wrong.value',
  Past: 'census.wrong.past',
  Future: 'census.wrong.future',
  ParsableDateConstraint: 'census.wrong.date',
  EnumConstraint: 'census.wrong.choice',
};
function faultTextOf({ field, constraint }: FaultCode): string {
  const maxLength = maxLengths[field as CensusField];
  if (constraint === 'Size' && maxLength) return textOf('census.wrong.tooLong', maxLength);
  return textOf(faultTexts[constraint] ?? 'census.wrong.other');
}

/**
 * The last part of a code is the error, and the one before it is the field. In
 * "retirementInfo.excludeType.EnumConstraint", the field is `excludeType`.
 */
interface FaultCode {
  field: string;
  constraint: string;
}
function parseCode(code: string): FaultCode {
  const [constraint = '', field = ''] = code.split('.').reverse();
  return { field, constraint };
}

/** The form has one question per year for both types, so their errors are shown there. */
const questions: Readonly<Record<string, CensusField>> = {
  hceTypeCurrentYear: 'thisYearClassification',
  keyTypeCurrentYear: 'thisYearClassification',
  hceTypePriorYear: 'lastYearClassification',
  keyTypePriorYear: 'lastYearClassification',
};

/** In a file, the same value may also be used twice. */
const faultTextInFile = (code: FaultCode) =>
  code.constraint === 'NotUnique' ? textOf('census.wrong.takenOrTwice') : faultTextOf(code);

/** Turns error codes from the service into messages for the fields, in the order of the form. */
function refusalOf(codes: readonly string[]) {
  const messages = codes.map((code): AnyMessage => {
    const faultCode = parseCode(code);
    const { field } = faultCode;
    const nameKey = `census.field.${field}`;
    // If the form has no such field, the message is shown above the form, with the name of the
    // field.
    const header = inject(LocaleService).has(nameKey) ? nameKey : undefined;
    const message = new VandrelMessage(code, faultTextOf(faultCode), 'ERROR', [], header);
    if (!field) return message;
    return Object.assign(message, { entityIdList: [{ entityKey: questions[field] ?? field }] });
  });
  const formFields = Object.keys(emptyForm);
  return objection(sortBy(messages, [(message) => formFields.indexOf(messageFieldOf(message))]));
}

/** Returns the errors for the fields. Other errors are returned unchanged. */
export function asFieldRefusal(error: unknown): unknown {
  const codes = codesIn(error);
  return codes.length > 0 ? refusalOf(codes) : error;
}

/** An error in a spreadsheet, with a text and the cells in which it is. */
interface FileFault {
  id: string;
  title: string;
  description: string;
  sources: readonly string[];
}
export interface FileFindings {
  totalValidImports: number;
  totalErrors: number;
  fileFaults: readonly FileFault[];
  rowFaults: readonly FileFault[];
}

const fileCodes = [
  'passwordProtected',
  'unsupportedType',
  'nameTooLong',
  'sizeTooLarge',
  'multipleFiles',
  'hasFormulas',
  'requiredColumnsMissing',
  'hasUnknownColumns',
  'hasNoData',
] as const;

function fileFaultOf({ code, sources = [] }: BulkProblem): FileFault {
  const faultCode = parseCode(code);
  const fault = { id: code, sources: [...new Set(sources)] };
  const fileCode = fileCodes.find((one) => one === faultCode.constraint);
  if (fileCode)
    return {
      ...fault,
      title: textOf(`census.file.wrong.${fileCode}`),
      description: textOf(`census.file.wrong.${fileCode}.text`),
    };
  return {
    ...fault,
    title: codeText('census.field.', faultCode.field),
    description: faultTextInFile(faultCode),
  };
}

const cell = /^([A-Z]+)(\d+)$/;
const maxPlaces = 20;

/** Combines cells below each other into one range, such as "B2–B1501". Long lists are cut off. */
export function placesIn(sources: readonly string[]): string[] {
  const [cellSources, others] = partition(sources, (source) => cell.test(source));
  const cells = cellSources.map((source) => {
    const [, column = '', row] = cell.exec(source)!;
    return { column, row: Number(row) };
  });
  // Column "Z" comes before "AA".
  const sortedCells = sortBy(cells, [({ column }) => column.length, 'column', 'row']);
  const ranges: { column: string; first: number; last: number }[] = [];
  for (const { column, row } of sortedCells) {
    const range = ranges.at(-1);
    if (range?.column === column && row === range.last + 1) range.last = row;
    else ranges.push({ column, first: row, last: row });
  }
  const rangeTexts = ranges.map(({ column, first, last }) =>
    first === last ? `${column}${first}` : `${column}${first}–${column}${last}`,
  );
  const places = [...others, ...rangeTexts];
  const restCount = places.length - maxPlaces;
  if (restCount <= 0) return places;
  return [...places.slice(0, maxPlaces), textOf('census.summary.more', restCount)];
}

/** Combines errors with the same text. */
function faultsOf(problems: readonly BulkProblem[] = []): FileFault[] {
  const faultsByText = new Map<string, FileFault>();
  for (const fault of problems.map(fileFaultOf)) {
    const text = `${fault.title}: ${fault.description}`;
    const sameFault = faultsByText.get(text);
    const sources = sameFault ? union(sameFault.sources, fault.sources) : fault.sources;
    faultsByText.set(text, { ...(sameFault ?? fault), sources });
  }
  const sortedFaults = [...faultsByText]
    .sort(([text], [otherText]) => text.localeCompare(otherText))
    .map(([, fault]) => fault);
  return sortedFaults.map((fault) => ({ ...fault, sources: placesIn(fault.sources) }));
}

/** Returns undefined if the error isn't about the file. */
export function findingsIn(error: unknown): FileFindings | undefined {
  const { headers } = (error as Partial<RestOperationError>).causedBy ?? {};
  const { metadata, fileErrors, rowErrors } = failureDataOf<
    BulkRefusal & NonNullable<BulkRefusal['content']>
  >(error);
  const fileFaults = faultsOf(fileErrors);
  const rowFaults = faultsOf(rowErrors);
  // A virus scanner also reports protected files, as it can't read them.
  const isProtected = fileFaults.some(({ id }) => id.endsWith('passwordProtected'));
  if (headers?.['x-virus-id'] && !isProtected)
    fileFaults.unshift({
      id: 'passwordProtected',
      title: textOf('census.file.unsafe'),
      description: textOf('census.file.unsafe.text'),
      sources: [],
    });
  const totalErrors = fileFaults.length + rowFaults.length;
  if (totalErrors === 0) return undefined;
  const totalValidImports = metadata?.totalValidImports ?? 0;
  return { totalValidImports, totalErrors, fileFaults, rowFaults };
}
