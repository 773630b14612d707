import { companyService } from '@vandrel/company/client';
import { importStatuses, jobFileColumns, jobFileType } from '@vandrel/company/codes';
import type { JobOutcome } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { objection } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { type FileRow, ImportDrawer } from '@vandrel/framework/import-drawer';
import { ImportDrawerFrame } from '@vandrel/framework/kit/import-drawer-frame';
import { messageTextOf } from '@vandrel/framework/messages';
import type { ImportedRow, RowFault } from '@vandrel/framework/row-import';
import type { Key } from '../texts/en';
import { sendJobImportEvent } from './import-events';
import { jobAnalytics } from './job-analytics';
import { nameOf, saveJobs } from './job-service';

type JobRow = JobOutcome & FileRow;
export type ImportedJob = ImportedRow<JobRow>;

const maxSizeMb = 5;
const MAX_FILE_NAME_LENGTH = 100;

const faultsIn = ({ faults = [] }: Partial<JobOutcome>): RowFault[] =>
  faults.map(({ field, message }) => ({ field, text: messageTextOf(message) }));

/** Spreadsheet programs save files either as UTF-8 or in the Windows encoding. */
async function contentsOf(file: File): Promise<string> {
  const bytes = await file.arrayBuffer();
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

async function read({ caid, displayId }: ClientSelectionItem, file: File): Promise<JobRow[]> {
  jobAnalytics.pickFile();
  if (file.name.length >= MAX_FILE_NAME_LENGTH) throw objection('company.import.longName');
  sendJobImportEvent('file');
  const contents = await contentsOf(file);
  const [unsupportedCharacter] = /[^\0-\xff]/u.exec(contents) ?? [];
  if (unsupportedCharacter) {
    sendJobImportEvent('file');
    throw objection('company.import.strange', unsupportedCharacter);
  }
  const upload = {
    clientNumber: displayId,
    fileType: jobFileType,
    fileName: file.name,
    fileContents: contents,
  } as const;
  const answer = await companyService.scanImport({ caid }, upload).catch((error) => {
    jobAnalytics.upload('Fail');
    sendJobImportEvent('file', importStatuses.FAILED);
    throw error;
  });
  const { status = 'READY', jobs = [], messages = [] } = answer;
  jobAnalytics.upload('Success', status);
  sendJobImportEvent('file', status);
  if (status === 'FAILED' || jobs.length === 0)
    throw objection(messages.length > 0 ? messages : 'company.import.empty');
  return jobs;
}

/** Saves the jobs, and resolves to the errors of those that couldn't be saved. */
async function save(
  company: ClientSelectionItem,
  rows: readonly JobRow[],
): Promise<Map<JobRow, RowFault[]>> {
  const jobs = rows.map(({ job }) => job);
  const outcomes = await saveJobs(company, jobs);
  const faults = new Map<JobRow, RowFault[]>();
  for (const [index, row] of rows.entries()) {
    const outcome = outcomes[index];
    if (outcome?.faults?.length) faults.set(row, faultsIn(outcome));
  }
  return faults;
}

export interface JobImportDrawerContext {
  /** Called with the names of all jobs that were added so far. */
  onAdded?(names: readonly string[]): void;
}

function jobImport() {
  const imported: ImportDrawer<JobRow, JobImportDrawerContext> = new ImportDrawer<
    JobRow,
    JobImportDrawerContext
  >({
    read: (file) => read(imported.company, file),
    check: faultsIn,
    async save(rows) {
      const faults = await save(imported.company, rows);
      const added = [
        ...imported.savedRows.map(({ value }) => value),
        ...rows.filter((row) => !faults.has(row)),
      ];
      sendJobImportEvent('history');
      imported.drawer.context?.onAdded?.(added.map(({ job }) => nameOf(job)));
      return faults;
    },
    toast: 'company.import.done',
  });
  return imported;
}

/** Says what each column of the file can contain. */
const columnTexts: Record<keyof typeof jobFileColumns, Key> = {
  segmentOne: 'company.import.takes.segment',
  segmentTwo: 'company.import.takes.segment',
  segmentThree: 'company.import.takes.segment',
  startDate: 'company.import.takes.date',
  endDate: 'company.import.takes.end',
  taxStates: 'company.import.takes.state',
  shift: 'company.import.takes.shift',
  workerCompClassCode: 'company.import.takes.classCode',
};
const columns = Object.entries(columnTexts).map(
  ([column, text]) => [jobFileColumns[column as keyof typeof jobFileColumns], text] as const,
);

/**
 * The drawer to import jobs from a file. Jobs with errors are corrected or left out before anything
 * is saved.
 */
export function JobImportDrawer() {
  const imported = useController(jobImport);
  const correct = (entry: ImportedJob) => {
    const file = imported.rows.file!;
    if (entry.faults.length > 0) {
      jobAnalytics.viewErrors(file.size / 2 ** 20, importStatuses.WITH_ERRORS);
      sendJobImportEvent('errors', {
        fileName: file.name,
        importStatus: importStatuses.WITH_ERRORS,
      });
    }
    void imported.drawer.open('vandrel.app.company.drawers.jobCosting.importedJob', {
      importedJob: entry,
    });
  };
  return (
    <ImportDrawerFrame
      imported={imported}
      title="company.import.title"
      file="company.import.file"
      save="company.import.save"
      accept=".csv"
      maxSizeMb={maxSizeMb}
      about="company.import.text"
      columns={columns}
      template="Template_for_Company_Job_Costing_Import.xlsx"
      nameOf={({ job }) => nameOf(job)}
      onCorrect={correct}
    />
  );
}
