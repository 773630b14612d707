import { done, textsInUserLanguage } from '@vandrel/framework/answers';
import { tellChange } from '@vandrel/framework/eventing';
import { patch, restService } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { delay } from 'es-toolkit';
import type { JsonPatchOperation } from '../profile/profile';

export const SETUP_PROGRESS_CHANGED = 'vandrel.app.clientSetup.progress.changed';

export type SetupTaskStatus = 'CREATED' | 'NOT_STARTED' | 'IN_PROGRESS' | 'COMPLETED' | 'DISABLED';

const setupTasks = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    change: done(
      patch<unknown, { companyTaskId: string; patches: JsonPatchOperation[] }[]>()(
        '/copl/onboarding-clients/:caid/company-tasks',
        {
          changesClient: true,
          tells: SETUP_PROGRESS_CHANGED,
        },
      ),
    ),
  },
  textsInUserLanguage,
);

/** How long the service needs to recalculate the progress, in milliseconds. */
const recalculationTime = 1_000;

/**
 * Converts the different spellings of a status to one: "In Progress" becomes "IN_PROGRESS", and
 * "SUCCESS" becomes "COMPLETED".
 */
export const normalStatus = <S extends string>(status: S): S =>
  `${status ?? ''}`
    .toUpperCase()
    .replaceAll(' ', '_')
    .replace(/^SUCCESS$/, 'COMPLETED') as S;

/**
 * Sets the status of a setup task. Resolves when the progress includes it. Does nothing without an
 * id, because the service then has no such task.
 */
export async function setSetupTaskStatus(
  caid: string,
  companyTaskId: string | undefined,
  status: SetupTaskStatus,
): Promise<void> {
  if (!companyTaskId) return;
  const patches = [{ op: 'replace' as const, path: '/status', value: status }];
  await setupTasks.change({ caid }, [{ companyTaskId, patches }]);
  if (!isSwitchedOn('ENABLE_COMPANY_WEB_TASK_UPDATE_DELAY')) return;
  await delay(recalculationTime);
  tellChange(SETUP_PROGRESS_CHANGED);
}
