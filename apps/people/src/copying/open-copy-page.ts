import { openApp } from '@vandrel/framework/global-state';
import type { CopyJob } from '@vandrel/people/copying';

export const openCopyPage = {
  directory: () => openApp('COMPANY_DIR_ADM'),
  newJob: () => openApp('PeopleMultiWorkerCopyNewJobApp', {}),
  job: (job: CopyJob) => openApp('PeopleMultiWorkerCopyDetailsApp', { job }),
};

export interface CopyJobPageContext {
  job: CopyJob;
}
