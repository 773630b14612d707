import { useController } from '@vandrel/framework/controller';
import { objection } from '@vandrel/framework/errors';
import { type FileRow, ImportDrawer } from '@vandrel/framework/import-drawer';
import { ImportFrame } from '@vandrel/framework/kit/import-frame';
import type { ImportedRow, RowFault } from '@vandrel/framework/row-import';
import { type AddWorkerContext, addWorkers, readWorkers, type WorkerRow, workerFileColumns } from '@vandrel/people/adding';
import { nameOf } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { companyIn } from './adding-company';

interface ImportedWorker extends WorkerRow, FileRow {
  /** The same whenever this row of this file is saved: whoever is there already is not added again. */
  requestId: string;
}
export type WorkerEntry = ImportedRow<ImportedWorker>;

async function markOf(file: File): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', await file.arrayBuffer());
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

async function read(caid: string, file: File): Promise<ImportedWorker[]> {
  const [rows, mark] = await Promise.all([readWorkers(caid, file), markOf(file)]);
  if (rows.length === 0) throw objection('people.import.empty' satisfies Key);
  return rows.map((row) => ({ ...row, requestId: `${mark}-${row.line}` }));
}

async function save(caid: string, rows: readonly ImportedWorker[]): Promise<Map<ImportedWorker, readonly RowFault[]>> {
  const faults = await addWorkers(
    caid,
    rows.map(({ worker, requestId }) => ({ ...worker, requestId })),
  );
  return new Map(rows.flatMap((row, at) => (faults[at]!.length > 0 ? [[row, faults[at]!]] : [])));
}

class WorkerImport extends ImportDrawer<ImportedWorker, Pick<AddWorkerContext, 'ssoCaid' | 'clientId'>> {
  constructor() {
    super({
      read: (file) => read(this.target.caid, file),
      check: ({ faults = [] }) => faults,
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
