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
const faults: Readonly<Record<string, Key>> = {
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
const faultIn = (field: string, constraint: string) => {
  const most = maxLengths[field as CensusField];
  return constraint === 'Size' && most
    ? textOf('census.wrong.tooLong', most)
    : textOf(faults[constraint] ?? 'census.wrong.other');
};

/**
 * The last part of a code is the error, and the one before it is the field. In
 * "retirementInfo.excludeType.EnumConstraint", the field is `excludeType`.
 */
function partsOf(code: string): [field: string, constraint: string] {
  const [constraint = '', field = ''] = code.split('.').reverse();
  return [field, constraint];
}

/** The form has one question per year for both types, so their errors are shown there. */
const questions: Readonly<Record<string, CensusField>> = {
  hceTypeCurrentYear: 'thisYearClassification',
  keyTypeCurrentYear: 'thisYearClassification',
  hceTypePriorYear: 'lastYearClassification',
  keyTypePriorYear: 'lastYearClassification',
};

/** In a file, the same value may also be used twice. */
const faultInFile = (field: string, constraint: string) =>
  constraint === 'NotUnique' ? textOf('census.wrong.takenOrTwice') : faultIn(field, constraint);

/** Turns error codes from the service into messages for the fields, in the order of the form. */
function refusalOf(codes: readonly string[]) {
  const messages = codes.map((code): AnyMessage => {
    const [field, constraint] = partsOf(code);
    const name = `census.field.${field}`;
    // If the form has no such field, the message is shown above the form, with the name of the
    // field.
    const message = new VandrelMessage(
      code,
      faultIn(field, constraint),
      'ERROR',
      [],
      inject(LocaleService).has(name) ? name : undefined,
    );
    return Object.assign(
      message,
      field && { entityIdList: [{ entityKey: questions[field] ?? field }] },
    );
  });
  return objection(
    sortBy(messages, [(message) => Object.keys(emptyForm).indexOf(messageFieldOf(message))]),
  );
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
  const [field, constraint] = partsOf(code);
  const ofFile = fileCodes.find((one) => one === constraint);
  return {
    id: code,
    title: ofFile ? textOf(`census.file.wrong.${ofFile}`) : codeText('census.field.', field),
    description: ofFile
      ? textOf(`census.file.wrong.${ofFile}.text`)
      : faultInFile(field, constraint),
    sources: [...new Set(sources)],
  };
}

const cell = /^([A-Z]+)(\d+)$/;
const mostPlaces = 20;

/** Combines cells below each other into one range, such as "B2–B1501". Long lists are cut off. */
export function placesIn(sources: readonly string[]): string[] {
  const [cells, others] = partition(sources, (source) => cell.test(source));
  const parts = cells
    .map((source) => cell.exec(source)!)
    .map(([, column = '', row]) => ({ column, row: Number(row) }));
  const runs: { column: string; first: number; last: number }[] = [];
  for (const { column, row } of sortBy(parts, [({ column }) => column.length, 'column', 'row'])) {
    const run = runs.at(-1);
    if (run?.column === column && row === run.last + 1) run.last = row;
    else runs.push({ column, first: row, last: row });
  }
  const written = runs.map(({ column, first, last }) =>
    first === last ? `${column}${first}` : `${column}${first}–${column}${last}`,
  );
  const places = [...others, ...written];
  const rest = places.length - mostPlaces;
  return rest > 0 ? [...places.slice(0, mostPlaces), textOf('census.summary.more', rest)] : places;
}

/** Combines errors with the same text. */
function faultsOf(problems: readonly BulkProblem[] = []): FileFault[] {
  const merged = new Map<string, FileFault>();
  for (const fault of problems.map(fileFaultOf)) {
    const words = `${fault.title}: ${fault.description}`;
    const known = merged.get(words);
    merged.set(words, known ? { ...known, sources: union(known.sources, fault.sources) } : fault);
  }
  return [...merged.entries()]
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([, fault]) => ({ ...fault, sources: placesIn(fault.sources) }));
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
  if (headers?.['x-virus-id'] && !fileFaults.some(({ id }) => id.endsWith('passwordProtected')))
    fileFaults.unshift({
      id: 'passwordProtected',
      title: textOf('census.file.unsafe'),
      description: textOf('census.file.unsafe.text'),
      sources: [],
    });
  const totalErrors = fileFaults.length + rowFaults.length;
  return totalErrors > 0
    ? { totalValidImports: metadata?.totalValidImports ?? 0, totalErrors, fileFaults, rowFaults }
    : undefined;
}
