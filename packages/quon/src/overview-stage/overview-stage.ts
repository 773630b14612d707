import { error, ignore } from '@vandrel/core/errors';
import { quon } from '../quon/quon';

/**
 * Opens the overview of the company's copy jobs. If that fails, the user stays on the page, and the
 * error is only logged.
 */
export function navigateToOverviewStage(): void {
  quon.api.loadApplication('PeopleMultiWorkerCopyOverviewApp').catch((failure: unknown) => {
    const trackedError =
      failure instanceof Error
        ? failure
        : error('The overview could not be opened.', { cause: failure });
    quon.tracker.error(Object.assign(trackedError, ignore()));
  });
}
