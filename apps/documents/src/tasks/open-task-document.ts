import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { WorkerDocumentRecord } from '../data/records';
import type { DocumentOpenContext } from '../stage/stage';
import type { Newcomer } from './onboarding-service';

/** Opens a document of a task, to read or to sign it. The user returns to the task afterwards. */
export function openTaskDocument(
  { caid, weid }: Newcomer,
  fileData: WorkerDocumentRecord,
  taskType: DocumentOpenContext['taskType'],
): Promise<unknown> {
  const appContext: DocumentOpenContext = {
    sourceApplication: 'ONBOARDING',
    fileData,
    originViewType: 'MY_DOCS',
    taskType,
    weid,
    caid,
  };
  return inject(GlobalStateService).setState({ app: 'MY_DOCS_ONBOARDING' }, { appContext });
}
