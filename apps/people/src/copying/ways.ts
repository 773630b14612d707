import { openApp } from '@vandrel/framework/global-state';
import type { CopyJob } from '@vandrel/people/copying';

export const open = {
  directory: () => openApp('COMPANY_DIR_ADM'),
  newJob: () => openApp('PeopleMultiWorkerCopyNewJobApp', {}),
  job: (job: CopyJob) => openApp('PeopleMultiWorkerCopyDetailsApp', { job }),
};

/** What the page of one job opens with. */
export interface JobContext {
  job: CopyJob;
}
