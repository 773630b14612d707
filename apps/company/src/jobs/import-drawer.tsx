import '../charges/charges.css';
import { companyService } from '@vandrel/company/client';
import { importStatuses, jobFileColumns, jobFileType } from '@vandrel/company/codes';
import type { JobOutcome } from '@vandrel/company/records';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { objection, ValidationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { textOf } from '@vandrel/framework/messages';
import type { Place } from '@vandrel/framework/place';
import { type ImportedRow, type RowFault, RowImport } from '@vandrel/framework/row-import';
import { saveFile } from '@vandrel/framework/save-file';
import { ToastFactory } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { jobReports } from './job-analytics';
import { nameOf, saveJobs } from './job-service';

interface FileRow extends JobOutcome {
  line: number;
}
export type JobEntry = ImportedRow<FileRow>;

const MAX_FILESIZE_IN_MB = 5;
const MAX_FILE_NAME_LENGTH = 100;
const form = 'jobCosting-import';

const faultsIn = ({ faults }: JobOutcome): RowFault[] => faults.map(({ field, message }) => ({ field, text: textOf(message) }));

/** Spreadsheets save their accents as UTF-8, or as Windows does. */
async function textIn(file: File): Promise<string> {
  const bytes = await file.arrayBuffer();
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

class ImportController {
  readonly drawer = new DrawerBase({ forms: form, isSaving: () => this.jobs.isSaving });
  readonly jobs = new RowImport<FileRow>({
    key: ({ line }) => `${line}`,
    read: (file) => this.read(file),
    check: faultsIn,
    save: (rows) => this.save(rows),
  });
  readonly saving = new Action(() => this.finish(), form);
  private company: ClientSelectionItem | undefined = undefined;

  connect(place: Place) {
    this.company = place.company;
    this.drawer.connect(place);
    const { jobs } = this;
    return [inject(FormManager).registerGuard(form, { isDirty: () => jobs.unsaved.length > 0 }), jobs.end];
  }

  get saved(): number {
    return this.jobs.rows.filter(({ state }) => state === 'saved').length;
  }
  correct(entry: JobEntry): void {
    jobReports.viewErrors(this.jobs.file!.size / 2 ** 20, importStatuses.WITH_ERRORS);
    void this.drawer.open('vandrel.app.company.drawers.jobCosting.importedJob', { entry });
  }
  leaveOutFaulty(): void {
    for (const entry of this.jobs.faulty) entry.leaveOut();
    // The others may have been saved before: then that was all.
    if (this.saved > 0 && this.jobs.unsaved.length === 0) void this.saving.run();
  }

  private async read(file: File): Promise<FileRow[]> {
    jobReports.pickFile();
    if (file.name.length >= MAX_FILE_NAME_LENGTH) throw objection('company.import.longName' satisfies Key);
    const contents = await textIn(file);
    const [strange] = /[^\0-\xff]/u.exec(contents) ?? [];
    if (strange) throw objection('company.import.strange' satisfies Key, strange);
    const { caid, displayId } = this.company!;
    const sent = { clientNumber: displayId, fileType: jobFileType, fileName: file.name, fileContents: contents } as const;
    const { data, ...scan } = await companyService.scanImport({ caid }, sent).catch((error) => {
      jobReports.upload('Fail');
      throw error;
    });
    const { status = scan.status } = data;
    jobReports.upload('Success', status);
    if (status === 'FAILED' || data.jobs.length === 0)
      throw objection(data.messages.length > 0 ? data.messages : ('company.import.empty' satisfies Key));
    return data.jobs;
  }

  private async save(rows: readonly FileRow[]): Promise<Map<FileRow, RowFault[]>> {
    const outcomes = await saveJobs(
      this.company!,
      rows.map(({ job }) => job),
    );
    return new Map(rows.flatMap((row, at) => (outcomes[at]?.faults.length ? [[row, faultsIn(outcomes[at])]] : [])));
  }

  private async finish() {
    await this.jobs.save();
    if (this.jobs.unsaved.length > 0) return;
    await this.drawer.goBack(undefined, 'saved');
    await inject(ToastFactory).showSimpleToast('company.import.done' satisfies Key);
  }
}

/** Jobs out of a file: those with mistakes are corrected or left out before anything is saved. */
export const JobImportDrawer = observer(function JobImportDrawer() {
  const text = useText<Key>();
  const controller = useController(() => new ImportController());
  const { jobs, saving } = controller;
  const { state, unsaved, faulty } = jobs;
  const isRead = state === 'read';
  const actions = isRead && (
    <QelButton kind="primary" disabled={faulty.length > 0 || unsaved.length === 0} loading={saving.isOn} onClick={() => void saving.run()}>
      {text('company.import.save', unsaved.length)}
    </QelButton>
  );
  return (
    <DrawerFrame title={text('company.import.title')} actions={actions}>
      <QelMessages id={form} />
      <div className="company-import">
        {!saving.isOn && (
          <QelFilePicker
            label="company.import.file"
            accept=".csv"
            maxSizeMb={MAX_FILESIZE_IN_MB}
            onFiles={([file]) => file && void jobs.read(file)}
          />
        )}
        {state === 'reading' && <QelSkeleton />}
        {state === 'failed' && (
          <Failure
            header="company.import.failed"
            error={jobs.error}
            action={jobs.error instanceof ValidationError ? undefined : { text: 'qel.core.label.retry', run: jobs.retry }}
          />
        )}
        {isRead ? <Review controller={controller} /> : <Columns />}
      </div>
    </DrawerFrame>
  );
});

const template = new Action(() => {
  const heads = Object.values(jobFileColumns).join();
  return saveFile('Template_for_Company_Job_Costing_Import.csv', new Blob([`${heads}\r\n`], { type: 'text/csv' }));
});

const takes: Record<keyof typeof jobFileColumns, Key> = {
  segmentOne: 'company.import.takes.segment',
  segmentTwo: 'company.import.takes.segment',
  segmentThree: 'company.import.takes.segment',
  startDate: 'company.import.takes.date',
  endDate: 'company.import.takes.end',
  taxStates: 'company.import.takes.state',
  shift: 'company.import.takes.shift',
  workerCompClassCode: 'company.import.takes.classCode',
};

const Columns = () => {
  const text = useText<Key>();
  const names = Object.entries(jobFileColumns) as [keyof typeof jobFileColumns, string][];
  return (
    <div>
      <p>{text('company.import.text', names.map(([, name]) => name).join(', '))}</p>
      <details>
        <summary>{text('company.import.columns')}</summary>
        <Facts>
          {names.map(([column, name]) => (
            <Fact key={column} label={name}>
              {text(takes[column])}
            </Fact>
          ))}
        </Facts>
      </details>
      <QelButton kind="tertiary" text="company.import.template" onClick={() => void template.run()} />
    </div>
  );
};

/** More than somebody corrects by hand: they mend the file instead. */
const mostShown = 50;

const Review = observer(function Review({ controller }: { controller: ImportController }) {
  const text = useText<Key>();
  const { saved } = controller;
  const { faulty, rows, file } = controller.jobs;
  return (
    <section>
      <p role="status">
        {text('company.import.found', file?.name, rows.length)}
        {saved > 0 && ` ${text('company.import.saved', saved)}`}
        {faulty.length > 0 && ` ${text('company.import.faulty', faulty.length)}`}
      </p>
      {faulty.length > 0 && (
        <>
          <QelRows>
            {faulty.slice(0, mostShown).map((entry) => (
              <Entry key={entry.key} entry={entry} onOpen={() => controller.correct(entry)} />
            ))}
          </QelRows>
          {faulty.length > mostShown && <p>{text('company.import.more', faulty.length - mostShown)}</p>}
          <QelButton text="company.import.leaveOut" onClick={() => controller.leaveOutFaulty()} />
        </>
      )}
    </section>
  );
});

const Entry = observer(function Entry({ entry, onOpen }: { entry: JobEntry; onOpen(): void }) {
  const text = useText();
  const { value, faults } = entry;
  return (
    <QelRow isFaulty onOpen={onOpen}>
      <span>
        <strong>{text('company.import.line' satisfies Key, value.line, nameOf(value.job))}</strong>
        {faults.map((fault) => (
          <small key={fault.text}>{text(fault.text)}</small>
        ))}
      </span>
    </QelRow>
  );
});
