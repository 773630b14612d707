import { useController } from '@vandrel/framework/controller';
import { objection } from '@vandrel/framework/errors';
import { type FileRow, ImportDrawer } from '@vandrel/framework/import-drawer';
import { ImportFrame } from '@vandrel/framework/kit/import-frame';
import type { ImportedRow, RowFault } from '@vandrel/framework/row-import';
import { type AddWorkerContext, addWorkers, type NewWorker, readWorkers, type WorkerRow, workerFileColumns } from '@vandrel/people/adding';
import { nameOf } from '@vandrel/people/person';
import { flattenObject, memoize } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { companyIn } from './adding-company';
import { formOf, workerOf } from './worker-form';

interface ImportedWorker extends WorkerRow, FileRow {}
export type WorkerEntry = ImportedRow<ImportedWorker>;

const lineOf = (worker: NewWorker) => JSON.stringify(Object.entries(flattenObject(worker)).sort());

/** The same for the same line, also of a file that has been mended since: whoever is there already is not added again. */
async function markOf({ worker }: ImportedWorker): Promise<string> {
  const line = lineOf(workerOf(formOf({ worker })));
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(line));
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

async function read(caid: string, file: File): Promise<ImportedWorker[]> {
  const rows = await readWorkers(caid, file);
  if (rows.length === 0) throw objection('people.import.empty' satisfies Key);
  return rows;
}

async function save(caid: string, rows: readonly ImportedWorker[]): Promise<Map<ImportedWorker, readonly RowFault[]>> {
  const faults = await addWorkers(caid, await Promise.all(rows.map(async (row) => ({ ...row.worker, requestId: await markOf(row) }))));
  return new Map(rows.flatMap((row, at) => (faults[at]!.length > 0 ? [[row, faults[at]!]] : [])));
}

/** The first row that says so: the list is the same one for all its rows. */
const firstOf = memoize((rows: readonly ImportedWorker[]) => new Map(rows.toReversed().map(({ worker, line }) => [lineOf(worker), line])), {
  cache: new WeakMap() as unknown as Map<readonly ImportedWorker[], Map<string, number>>,
});

/** The same line twice would be two people. */
function faultsOf(row: ImportedWorker, rows: readonly ImportedWorker[]): readonly RowFault[] {
  const { faults = [], line, worker } = row;
  const first = firstOf(rows).get(lineOf(worker))!;
  return faults.length > 0 || first === line ? faults : [{ text: 'people.import.twice' satisfies Key, args: [first] }];
}

class WorkerImport extends ImportDrawer<ImportedWorker, Pick<AddWorkerContext, 'ssoCaid' | 'clientId'>> {
  constructor() {
    super({
      read: (file) => read(this.target.caid, file),
      check: faultsOf,
      save: (rows) => save(this.target.caid, rows),
      done: 'people.import.done' satisfies Key,
    });
  }
  get target() {
    return companyIn(this.drawer.context!, this.company);
  }
}

const columns = (Object.keys(workerFileColumns) as (keyof typeof workerFileColumns)[]).map(
  (column) => [workerFileColumns[column], `people.import.takes.${column}` satisfies Key] as const,
);

/** People out of a file: those with mistakes are corrected or left out before anybody is added. */
export const ImportWorkersDrawer = observer(function ImportWorkersDrawer() {
  const imported = useController(() => new WorkerImport());
  return (
    <ImportFrame
      imported={imported}
      title="people.import.open"
      subtitle={imported.drawer.context && imported.target.displayName}
      file="people.import.file"
      save="people.import.save"
      accept=".csv,.xlsx"
      maxSizeMb={5}
      about="people.import.text"
      columns={columns}
      template="People.csv"
      nameOf={({ worker }) => nameOf(worker)}
      onCorrect={(entry) => void imported.drawer.open('vandrel.app.party.drawer.importedWorker', { entry, caid: imported.target.caid })}
    />
  );
});
