import { useController } from '@vandrel/framework/controller';
import { isRefusal, objection, RemoteOperationError } from '@vandrel/framework/errors';
import { type FileRow, ImportDrawer } from '@vandrel/framework/import-drawer';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { ImportDrawerFrame } from '@vandrel/framework/kit/import-drawer-frame';
import { translator } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { rateText } from '@vandrel/framework/money';
import type { ImportedRow, RowFault } from '@vandrel/framework/row-import';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import {
  type AddWorkerDrawerContext,
  addWorkers,
  type NewWorker,
  readWorkers,
  type WorkerRow,
  workerFileColumns,
} from '@vandrel/people/adding';
import { nameOf, type Person } from '@vandrel/people/person';
import { flattenObject, memoize, partition } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { addingCompanyOf } from './adding-company';
import { loadWorkers, namesakeFinder } from './namesakes';
import { amountIn, formOf, newWorkerOf } from './worker-form';

const textOf = translator<Key>();

interface ImportedWorker extends WorkerRow, FileRow {}
export type ImportedWorkerRow = ImportedRow<ImportedWorker>;

const contentOf = (worker: NewWorker) =>
  JSON.stringify(Object.entries(flattenObject(worker)).sort());

/**
 * Returns a request id that depends only on the content of the row. If a corrected file contains
 * the same row again, the person isn't added twice.
 */
async function requestIdOf({ worker }: ImportedWorker): Promise<string> {
  const content = contentOf(newWorkerOf(formOf({ worker })));
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(content));
  const hexDigits = Array.from(new Uint8Array(digest), (byte) =>
    byte.toString(16).padStart(2, '0'),
  );
  return hexDigits.join('');
}

function amountText(amount: string): string {
  const figure = amountIn(amount);
  return figure ? rateText(figure) : amount;
}

/**
 * Returns what was read from each column, so that the user notices missing data before they add
 * people. Only the last four digits of the tax number are shown.
 */
function cellsOf({ worker, faults = [] }: ImportedWorker): string[] {
  const { workerType, taxId, birthDate, hireDate, jobTitle, email, phone, pay } = worker;
  const day = (text: string | undefined) => text && (dates.day(text) || text);
  // If the pay is faulty, it may not be known whether it is per hour or per year.
  const isPayClear = !faults.some(({ field }) => field === 'pay' || field === 'per');
  const per =
    workerType === 'EMPLOYEE' && pay && isPayClear ? textOf(`people.add.per.${pay.per}`) : '';
  const cells = {
    taxId: taxId && `…${taxId.slice(-4)}`,
    birthDate: day(birthDate),
    email,
    phone,
    hireDate: day(hireDate),
    jobTitle,
    pay: pay && `${amountText(pay.amount)} ${per}`.trim(),
  };
  return Object.entries(cells).flatMap(([column, cell]) =>
    cell ? `${workerFileColumns[column as keyof typeof cells]}: ${cell}` : [],
  );
}

/**
 * Turns a lost response into an error that says so. The people may already be added, so the rows
 * must not look rejected. If the user corrected a row before the retry, that person would be added
 * twice.
 */
function throwLostAnswer(error: unknown): never {
  if (isRefusal(error) || (error as RemoteOperationError).messageGroup?.messages.length)
    throw error;
  const messages = [new VandrelMessage(undefined, 'people.import.lost' satisfies Key, 'ERROR')];
  throw new RemoteOperationError('Nobody knows whether the people were added.', {
    cause: error,
    messageGroup: { messages },
  });
}

async function saveWorkers(
  caid: string,
  rows: readonly ImportedWorker[],
): Promise<Map<ImportedWorker, readonly RowFault[]>> {
  const workers = await Promise.all(
    rows.map(async (row) => ({ ...row.worker, requestId: await requestIdOf(row) })),
  );
  const faults = await addWorkers(caid, workers).catch(throwLostAnswer);
  const faultsByRow = new Map<ImportedWorker, readonly RowFault[]>();
  for (const [index, row] of rows.entries()) {
    const rowFaults = faults[index]!;
    if (rowFaults.length > 0) faultsByRow.set(row, rowFaults);
  }
  return faultsByRow;
}

const namesakeFault = { text: 'people.import.known' };

/**
 * Marks the rows of people who already exist. The user who sets up a company is often in the file,
 * too. If it is another person with the same name, the user can confirm the row unchanged.
 */
function markNamesakes(
  rows: readonly ImportedWorker[],
  people: readonly Person[],
): ImportedWorker[] {
  const namesakeOf = namesakeFinder(people);
  return rows.map((row) =>
    namesakeOf(row.worker) ? { ...row, faults: [...(row.faults ?? []), namesakeFault] } : row,
  );
}

/**
 * Returns the first line number of each distinct row. Cached, because it is called for every row of
 * the same list.
 */
const firstLinesOf = memoize(
  (rows: readonly ImportedWorker[]) =>
    new Map(rows.toReversed().map(({ worker, line }) => [contentOf(worker), line])),
  {
    cache: new WeakMap() as unknown as Map<readonly ImportedWorker[], Map<string, number>>,
  },
);

/** Reports a row that is identical to an earlier one. Otherwise the person would be added twice. */
function faultsOf(row: ImportedWorker, rows: readonly ImportedWorker[]): readonly RowFault[] {
  const { faults = [], line, worker } = row;
  const firstLine = firstLinesOf(rows).get(contentOf(worker))!;
  if (faults.length > 0 || firstLine === line) return faults;
  return [{ text: 'people.import.twice', args: [firstLine] }];
}

class WorkerImport extends ImportDrawer<
  ImportedWorker,
  Pick<AddWorkerDrawerContext, 'ssoCaid' | 'clientId'>
> {
  /** The people who existed when the rows were last compared with them. */
  private knownIds: ReadonlySet<string> = new Set();
  /** The names of the people whom this import may have added. */
  private readonly sentNames = new Set<string>();

  constructor() {
    super({
      read: (file) => this.read(file),
      check: faultsOf,
      save: (rows) => this.saveNew(rows),
      toast: 'people.import.done',
    });
  }
  get target() {
    return addingCompanyOf(this.drawer.context!, this.company);
  }

  private async read(file: File): Promise<ImportedWorker[]> {
    const { rows, unreadColumns } = await readWorkers(this.target.caid, file);
    if (rows.length === 0) throw objection('people.import.empty');
    const messages: VandrelMessage[] = [];
    if (unreadColumns.length > 0) {
      const message = new VandrelMessage(
        undefined,
        'people.import.unreadText',
        'WARNING',
        [],
        'people.import.unread' satisfies Key,
      );
      messages.push(Object.assign(message, { messageArgs: unreadColumns.join(', ') }));
    }
    if (rows.some(({ worker }) => worker.workerType === 'EMPLOYEE' && worker.email))
      messages.push(
        new VandrelMessage(undefined, 'people.import.invites' satisfies Key, 'INFORMATION'),
      );
    inject(ServerMessageService).areas.show(this.formId, { messages });
    const people = await loadWorkers(this.target);
    this.knownIds = idsOf(people);
    return markNamesakes(rows, people);
  }

  /**
   * Saves the rows, except for people whom a colleague has added since the file was read. Those
   * would have two records and be paid twice.
   */
  private async saveNew(
    rows: readonly ImportedWorker[],
  ): Promise<Map<ImportedWorker, readonly RowFault[]>> {
    const people = await loadWorkers(this.target);
    const namesakeOf = namesakeFinder(people.filter(({ key }) => !this.knownIds.has(key.weid)));
    if (people.length > 0) this.knownIds = idsOf(people);
    const [addedByOthers, newRows] = partition(
      rows,
      ({ worker }) => !this.sentNames.has(nameOf(worker)) && namesakeOf(worker) !== undefined,
    );
    for (const { worker } of newRows) this.sentNames.add(nameOf(worker));
    const refusedRows = newRows.length > 0 ? await saveWorkers(this.target.caid, newRows) : [];
    const namesakes = addedByOthers.map((row) => [row, [namesakeFault]] as const);
    return new Map([...namesakes, ...refusedRows]);
  }
}

const idsOf = (people: readonly Person[]): ReadonlySet<string> =>
  new Set(people.map(({ key }) => key.weid));

const columns = (Object.keys(workerFileColumns) as (keyof typeof workerFileColumns)[]).map(
  (column) => [workerFileColumns[column], `people.import.takes.${column}` satisfies Key] as const,
);

/**
 * The drawer that adds people from a file. Rows with errors are corrected or left out before
 * anybody is added.
 */
export const ImportWorkersDrawer = observer(function ImportWorkersDrawer() {
  const imported = useController(() => new WorkerImport());
  return (
    <ImportDrawerFrame
      imported={imported}
      title="people.import.open"
      subtitle={imported.drawer.context && imported.target.displayName}
      file="people.import.file"
      save="people.import.save"
      accept=".csv,.xlsx"
      maxSizeMb={5}
      about="people.import.text"
      columns={columns}
      template="People.xlsx"
      nameOf={(row) => [nameOf(row.worker), ...cellsOf(row)].join(' · ')}
      onCorrect={(entry) =>
        void imported.drawer.open('vandrel.app.party.drawer.importedWorker', {
          entry,
          caid: imported.target.caid,
        })
      }
    />
  );
});
