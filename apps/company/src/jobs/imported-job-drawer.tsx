import type { CompanyJobs } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { ChargeFields } from '../charges/charge-fields';
import { listsFor, withoutOthersCode } from '../charges/charge-form';
import type { JobEntry } from './import-drawer';
import { JobFields } from './job-drawer';
import { type JobForm, jobFormOf, jobOf, jobsOf } from './job-service';

export interface EntryContext {
  entry: JobEntry;
}

class EntryController {
  lists: CompanyJobs | undefined = undefined;
  readonly edit: EditDrawer<JobForm, EntryContext> = new EditDrawer({
    open: async ({ entry }) => {
      this.lists = listsFor(await jobsOf(this.edit.company));
      return jobFormOf(entry.value.job, this.lists);
    },
    ruledOut: (form, before) => withoutOthersCode(form, before, this.lists!),
    save: (form, { entry }) => entry.change({ ...entry.value, job: { ...entry.value.job, ...jobOf(form, this.lists!) }, faults: [] }),
  });
  readonly connect = this.edit.connect;
}

/** One job out of a file, which is saved with the others. */
export const ImportedJobDrawer = observer(function ImportedJobDrawer() {
  const text = useText();
  const controller = useController(() => new EntryController());
  const { edit } = controller;
  const { entry } = edit.context ?? {};
  return (
    <EditFrame edit={edit} title={text('qel.core.import.correct', entry?.value.line)} save="qel.core.import.take">
      {() => (
        <>
          {entry?.faults.map((fault) => (
            <QelAlert key={fault.text} status="ERROR" text={fault.text} />
          ))}
          <JobFields edit={edit} columns={controller.lists!.jobSegmentColumns} />
          <ChargeFields edit={edit} lists={controller.lists!} />
        </>
      )}
    </EditFrame>
  );
});
