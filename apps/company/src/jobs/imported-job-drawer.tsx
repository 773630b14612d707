import type { CompanyJobs } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { JobOrAssignmentFields } from '../charges/job-or-assignment-fields';
import { classCodeResetFor, jobOrAssignmentChoicesFor } from '../charges/job-or-assignment-form';
import type { ImportedJob } from './import-drawer';
import { JobFields } from './job-drawer';
import { type JobForm, jobFormOf, jobOf, loadJobs } from './job-service';

export interface ImportedJobDrawerContext {
  importedJob: ImportedJob;
}

class ImportedJobController {
  lists: CompanyJobs | undefined = undefined;
  readonly edit: EditDrawer<JobForm, ImportedJobDrawerContext> = new EditDrawer({
    open: async ({ importedJob }) => {
      this.lists = jobOrAssignmentChoicesFor(await loadJobs(this.edit.company));
      return jobFormOf(importedJob.value.job, this.lists);
    },
    ruledOut: (form, before) => classCodeResetFor(form, before, this.lists!),
    save: (form, { importedJob }) =>
      importedJob.change({
        ...importedJob.value,
        job: { ...importedJob.value.job, ...jobOf(form, this.lists!) },
        faults: [],
      }),
  });
  readonly connect = this.edit.connect;
}

/** The drawer for one job from a file. It is saved later, together with the others. */
export const ImportedJobDrawer = observer(function ImportedJobDrawer() {
  const text = useText();
  const controller = useController(() => new ImportedJobController());
  const { edit } = controller;
  const { importedJob } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={text('qel.core.import.correct', importedJob?.value.line)}
      save="qel.core.import.take"
    >
      {() => (
        <>
          {importedJob?.faults.map((fault) => (
            <QelAlert key={fault.text} status="ERROR" text={fault.text} />
          ))}
          <JobFields edit={edit} columns={controller.lists!.jobSegmentColumns} />
          <JobOrAssignmentFields edit={edit} lists={controller.lists!} />
        </>
      )}
    </EditDrawerFrame>
  );
});
