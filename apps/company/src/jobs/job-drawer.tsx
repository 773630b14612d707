import { settingsRights } from '@vandrel/company/codes';
import type { CompanyJob, CompanyJobs } from '@vandrel/company/records';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { useController } from '@vandrel/framework/controller';
import { DrawerManager } from '@vandrel/framework/drawers';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import type { EditBase } from '@vandrel/framework/edit-form';
import { sendEvent } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { agreedToEnd, endJobOrAssignment } from '../charges/end-job-or-assignment';
import {
  DateRangeFields,
  JobOrAssignmentFacts,
  JobOrAssignmentFields,
} from '../charges/job-or-assignment-fields';
import {
  classCodeResetFor,
  dateStatusOf,
  jobOrAssignmentChoicesFor,
  startDateToday,
  withoutPastEnd,
} from '../charges/job-or-assignment-form';
import type { Key } from '../texts/en';
import { jobAnalytics } from './job-analytics';
import {
  currentJobIn,
  isStoredAsSent,
  type JobForm,
  jobFormOf,
  jobOf,
  loadJobs,
  nameOf,
  saveJob,
} from './job-service';

/**
 * The data that payroll passes in when a check needs a new job. Except for the first two members,
 * payroll gets it back unchanged.
 */
interface PayrollContext {
  createNewJobSelectLocation?: string;
  payPeriodCheckDate?: CalendarDate;
  payrollAreaLocation?: string;
  selectedCheck?: unknown;
  jobSelectorElement?: unknown;
  earningsFlyoutTargetElem?: unknown;
  previousNewJob?: unknown;
}
export interface JobDrawerContext extends PayrollContext {
  /** Called after a job was added. */
  onAdded?(job: CompanyJob): void;
  /** Missing for a new job. */
  job?: CompanyJob;
  /** True if `job` is only the template for a new one. */
  isCopy?: boolean;
}

/** The value that says that payroll has opened the drawer. */
const APP_PAYROLL = 'APP_PAYROLL';

class JobController {
  lists: CompanyJobs | undefined = undefined;
  readonly edit = new EditDrawer<JobForm, JobDrawerContext>({
    open: async ({ job = startDateToday(), isCopy }) => {
      const form = await this.open(job);
      return isCopy ? withoutPastEnd(form) : form;
    },
    loadCurrent: ({ job, isCopy }) => (job && !isCopy ? this.open(job) : undefined),
    ruledOut: (form, before) => classCodeResetFor(form, before, this.lists!),
    save: (form, context) => this.save(form, context),
    toast: 'company.jobs.saved',
    onLeave: (
      { wasDirty, cause },
      { job, isCopy, createNewJobSelectLocation, payrollAreaLocation },
    ) => {
      const place = {
        isFromPayroll: createNewJobSelectLocation === APP_PAYROLL,
        payrollAreaLocation,
        isNew: !job || isCopy === true,
      };
      jobAnalytics.leave(place, cause === 'saved', isCopy);
      if (place.isFromPayroll || wasDirty) this.tellPayroll();
    },
  });
  /** The job as it was stored when it was last loaded. */
  private presentJob: CompanyJob = {};
  /** The job that was just saved. */
  private savedJob: CompanyJob | undefined = undefined;
  private readonly creation = new IdempotentSave<JobForm, CompanyJob & { requestId?: string }>({
    create: (form) => this.send(form),
    find: async () => {
      const { jobs } = await loadJobs(this.edit.company);
      return jobs;
    },
    isIt: (one, form) => isStoredAsSent(one, form, this.lists!),
    change: (stored, form) => this.send(form, stored),
  });

  connect(place: Place) {
    return this.edit.connect(place);
  }

  async end(): Promise<void> {
    // Ending the job would discard unsaved changes.
    await inject(FormManager).dirtyPrompt(this.edit.formId);
    const { job } = this.edit.context!;
    jobAnalytics.end('Initiate');
    const isAgreed = await agreedToEnd(
      'company.jobs.endHeader',
      'company.jobs.endText',
      nameOf(job!),
    );
    jobAnalytics.end(isAgreed ? 'Confirm' : 'Cancel');
    if (!isAgreed) return;
    const read = () => this.read(job!);
    const save = (ended: CompanyJob) => saveJob(this.edit.company, ended);
    await this.edit.send(() => endJobOrAssignment(read, save), {
      toast: 'company.jobs.ended' satisfies Key,
    });
  }
  copy(): void {
    const { job, onAdded } = this.edit.context!;
    void inject(DrawerManager).openDrawer(jobDrawer, 'appDrawer', { job, isCopy: true, onAdded });
  }

  private async read(job: CompanyJob): Promise<CompanyJob> {
    const lists = await loadJobs(this.edit.company);
    this.presentJob = currentJobIn(lists, job);
    this.lists = jobOrAssignmentChoicesFor(lists, this.presentJob);
    return this.presentJob;
  }
  private async open(job: CompanyJob): Promise<JobForm> {
    return jobFormOf(await this.read(job), this.lists!);
  }
  private async save(form: JobForm, { job, isCopy, onAdded }: JobDrawerContext): Promise<void> {
    const isExisting = job !== undefined && !isCopy;
    this.savedJob = await (isExisting
      ? this.send(form, this.presentJob)
      : this.creation.save(form));
    if (!isExisting) onAdded?.(this.savedJob);
  }
  private send(form: JobForm, former?: CompanyJob): Promise<CompanyJob> {
    return saveJob(this.edit.company, { ...former, ...jobOf(form, this.lists!) });
  }

  /**
   * Tells payroll that the check can go on, with or without the new job. It doesn't mention
   * discarded changes: they were about the job, but payroll would think that they were about the
   * check's hours.
   */
  private tellPayroll() {
    const { payPeriodCheckDate, ...context } = this.edit.context ?? {};
    const { savedJob } = this;
    const startsByCheckDate =
      savedJob?.startDate && payPeriodCheckDate && savedJob.startDate.day <= payPeriodCheckDate.day;
    const payrollData = pick(context, [
      'jobSelectorElement',
      'selectedCheck',
      'payrollAreaLocation',
      'earningsFlyoutTargetElem',
      'previousNewJob',
    ]);
    const payload = { ...payrollData, ...(startsByCheckDate && { newJob: savedJob }) };
    sendEvent('Sending job information from company drawer', 'ADD_NEW_JOB_EVENT', payload);
  }
}

const jobDrawer = 'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer';

export const JobDrawer = observer(function JobDrawer() {
  const controller = useController(() => new JobController());
  const { edit } = controller;
  const { isEnabled } = useRights(settingsRights).jobs;
  const { job, isCopy } = edit.context ?? {};
  const isExisting = job !== undefined && !isCopy;
  const actions = isExisting && isEnabled && edit.value && (
    <>
      <QelButton kind="tertiary" text="company.charge.copy" onClick={() => controller.copy()} />
      {dateStatusOf(job) !== 'ended' && (
        <QelButton
          kind="tertiary"
          text="company.charge.end"
          onClick={() => void controller.end()}
        />
      )}
    </>
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title={isExisting ? nameOf(job) : 'company.jobs.add'}
      save={isEnabled ? undefined : null}
      actions={actions}
    >
      {() =>
        isEnabled ? (
          <>
            <JobFields edit={edit} columns={controller.lists!.jobSegmentColumns} />
            <JobOrAssignmentFields edit={edit} lists={controller.lists!} />
          </>
        ) : (
          <JobOrAssignmentFacts record={job ?? {}}>
            {controller.lists!.jobSegmentColumns.map(({ segment, name }) => (
              <Fact key={segment} label={name}>
                {job?.[segment]}
              </Fact>
            ))}
          </JobOrAssignmentFacts>
        )
      }
    </EditDrawerFrame>
  );
});

interface JobFieldsProps {
  edit: EditBase<any>;
  columns: CompanyJobs['jobSegmentColumns'];
}

export const JobFields = observer(function JobFields({ edit, columns }: JobFieldsProps) {
  const text = useText<Key>();
  return (
    <>
      {columns.map(({ segment, name }, index) => (
        <QelField
          key={segment}
          {...edit.field(segment)}
          label={name}
          required={index === 0}
          error={text('company.jobs.nameMissing', name)}
        />
      ))}
      <DateRangeFields edit={edit} />
    </>
  );
});
