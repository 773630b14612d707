import { error, ignore } from '@vandrel/core/errors';
import { quon } from '../quon/quon';

/** Back to the company's copy jobs. Whoever cannot get there stays where they are; nobody waits for it. */
export function navigateToOverviewStage(): void {
  quon.api.loadApplication('PeopleMultiWorkerCopyOverviewApp').catch((failure: unknown) => {
    const told = failure instanceof Error ? failure : error('The overview could not be opened.', { cause: failure });
    quon.tracker.error(Object.assign(told, ignore()));
  });
}
