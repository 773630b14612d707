import { inject } from '@vandrel/framework/injector';
import type { JobRecord } from '@vandrel/payroll/records';
import { uniqBy } from 'es-toolkit';
import { makeObservable, observableRef } from 'mobx';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayrollState } from '../state/payroll-state';
import type { AssignmentTarget } from './kinds';

/** A job as returned by the company's drawer for new jobs. Its name has up to three parts. */
export interface CreatedJob {
  id?: string | number;
  primaryId?: { entityKey: string };
  name?: string;
  segmentOne?: string;
  segmentTwo?: string;
  segmentThree?: string;
}

/** The data of the "ADD_NEW_JOB_EVENT", which the drawer sends when it closes. */
export interface NewJobReturn {
  /** True if the user discarded the new job. */
  isDirtyPromptLeave?: boolean;
  newJob?: CreatedJob;
  jobSelectorElement?: Element | null;
}

function jobOf({
  id,
  primaryId,
  name,
  segmentOne,
  segmentTwo,
  segmentThree,
}: CreatedJob): JobRecord {
  const parts = [segmentOne, segmentTwo, segmentThree].filter(Boolean).join(' ');
  return { id: primaryId?.entityKey ?? `${id}`, name: name ?? parts, endDate: null };
}

/** Jobs that the user added while entering pay. They come first in every list of jobs. */
export class NewJobs {
  static readonly registeredName = 'payrollNewJobs';
  private readonly state = inject(PayrollState);
  private readonly drawers = inject(PayrollDrawerHelper);
  private jobs: readonly (JobRecord & { clientId: string })[] = [];

  constructor() {
    makeObservable<this, 'jobs'>(this, { jobs: observableRef });
  }

  get addedJobs(): JobRecord[] {
    return this.jobs.filter(({ clientId }) => clientId === this.state.key.clientId);
  }
  get canAdd(): boolean {
    return this.drawers.hasNewJob && navigator.onLine;
  }
  add({ check }: AssignmentTarget, jobSelectorElement: Element | null): Promise<void> {
    return this.drawers.openNewJobDrawer({
      createNewJobSelectLocation: 'APP_PAYROLL',
      payPeriodCheckDate: this.state.selectedPayPeriod?.checkDate,
      selectedCheck: check,
      jobSelectorElement,
    });
  }
  receive(created: CreatedJob): void {
    const job = { ...jobOf(created), clientId: this.state.key.clientId };
    this.jobs = uniqBy([job, ...this.jobs], ({ id, clientId }) => `${clientId} ${id}`);
  }
}
