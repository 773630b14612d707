import type { ServerMessage } from '@vandrel/framework/messages';
import { mapValues, range } from 'es-toolkit';
import { type NewWorker, type WorkerFault, type WorkerRow, workerFileColumns } from '../src/adding/adding';
import { digitsIn, faultsIn, message, type Refusal } from './adding-input';
import type { PeopleBook } from './book';

type Column = keyof typeof workerFileColumns;
const mostRows = 1000;

export const workerFault = ({ messageText = '', entityIdList }: ServerMessage): WorkerFault => ({
  text: messageText,
  ...(entityIdList?.[0]?.entityKey && { field: entityIdList[0].entityKey }),
});

const kinds: readonly [RegExp, NewWorker['workerType']][] = [
  [/contractor|1099/i, 'CONTRACTOR'],
  [/^$|employee|w-?2/i, 'EMPLOYEE'],
];
const kindOf = (text: string) => kinds.find(([pattern]) => pattern.test(text))?.[1];
const perOf = (text: string): 'HOUR' | 'YEAR' | undefined =>
  /hour|^hr/i.test(text) ? 'HOUR' : /year|annual/i.test(text) ? 'YEAR' : undefined;
/** As people write days. What is none stays as it is, and is refused. */
const dayIn = (text: string): string =>
  text.replace(/^(\d{1,2})\/(\d{1,2})\/(\d{4})$/, (_, month, day, year) => `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`);

/** What somebody’s line says, and what of it nobody could read. */
function read(cells: Readonly<Record<Column, string>>): { worker: NewWorker; unread: [refusal: Refusal, entityKey: Column][] } {
  const { workerType, taxId, birthDate, hireDate, pay, per, ...texts } = cells;
  const [kind, rhythm] = [kindOf(workerType), perOf(per)];
  const isRhythmMissing = pay && !rhythm && kind !== 'CONTRACTOR';
  const filled = {
    ...texts,
    taxId: /^[\d\s-]+$/.test(taxId) ? digitsIn(taxId) : taxId,
    birthDate: dayIn(birthDate),
    hireDate: dayIn(hireDate),
  };
  return {
    worker: {
      workerType: kind ?? 'EMPLOYEE',
      ...mapValues(filled, (text) => text || undefined),
      ...(pay && { pay: { amount: pay.replace(/[$,\s]/g, ''), per: rhythm ?? 'HOUR' } }),
    },
    unread: [
      ...(kind ? [] : [[{ id: 'PEOPLE216', args: [workerType] }, 'workerType'] as [Refusal, Column]]),
      ...(isRhythmMissing ? [[{ id: 'PEOPLE217' }, 'pay'] as [Refusal, Column]] : []),
    ],
  };
}

interface FoundRows {
  rows: WorkerRow[];
  /** By their heads, or by their letters. */
  unreadColumns: string[];
}

/** Everybody in a table whose first line has the heads, with what speaks against them; or why nobody can be read. */
export function rowsIn(table: readonly string[][] | undefined, book: PeopleBook, language: string): FoundRows | Refusal {
  if (!table) return { id: 'PEOPLE221' };
  const [heads = [], ...lines] = table;
  const placeOf = mapValues(workerFileColumns, (name) => heads.findIndex((head) => head.toLowerCase() === name.toLowerCase()));
  // Without any names it is a file about something else.
  if (placeOf.lastName < 0 && placeOf.companyName < 0) return { id: 'PEOPLE224', args: [workerFileColumns.lastName] };
  if (lines.length === 0) return { id: 'PEOPLE222' };
  if (lines.length > mostRows) return { id: 'PEOPLE223', args: [`${mostRows}`] };
  const taken = Object.values(placeOf);
  const unread = range(Math.max(...table.map(({ length }) => length))).filter(
    (place) => !taken.includes(place) && lines.some((line) => line[place]),
  );
  const numbers = new Set<string>();
  const rows = lines.map((line, at) => {
    const { worker, unread } = read(mapValues(placeOf, (place) => line[place] ?? ''));
    const faults = [
      ...unread.map(([refusal, entityKey]) => message(refusal, language, { entityKey })),
      ...faultsIn(worker, book, language),
      ...(worker.taxId && numbers.has(worker.taxId) ? [message({ id: 'PEOPLE218' }, language, { entityKey: 'taxId' })] : []),
    ].map(workerFault);
    if (worker.taxId) numbers.add(worker.taxId);
    return { line: at + 2, worker, ...(faults.length > 0 && { faults }) };
  });
  return { rows, unreadColumns: unread.map((place) => heads[place] || String.fromCharCode(65 + place)) };
}
