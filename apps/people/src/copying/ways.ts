import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { CopyJob } from '@vandrel/people/copying';

const openPage = (app: string, context?: object) =>
  void inject(GlobalStateService).setState({ app }, context).catch(logAndSwallow('The user stays with the copies.'));

/** Whoever can’t get there stays where they are. */
export const open = {
  directory: () => openPage('COMPANY_DIR_ADM'),
  newJob: () => openPage('PeopleMultiWorkerCopyNewJobApp', {}),
  job: (job: CopyJob) => openPage('PeopleMultiWorkerCopyDetailsApp', { job }),
};

/** What the page of one job opens with. */
export interface JobContext {
  job: CopyJob;
}
