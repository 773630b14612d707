import { done, inLanguage } from '@vandrel/framework/answers';
import { tellChange } from '@vandrel/framework/eventing';
import { patch, restService } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { delay } from 'es-toolkit';
import type { JsonPatchOperation } from '../profile/profile';

/** Whoever shows the progress of a new client’s set-up follows this. */
export const SETUP_PROGRESS_CHANGED = 'vandrel.app.clientSetup.progress.changed';

export type SetupTaskStatus = 'CREATED' | 'NOT_STARTED' | 'IN_PROGRESS' | 'COMPLETED' | 'DISABLED';

const setupTasks = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    change: done(
      patch<unknown, { companyTaskId: string; patches: JsonPatchOperation[] }[]>()('/copl/onboarding-clients/:caid/company-tasks', {
        changesClient: true,
        tells: SETUP_PROGRESS_CHANGED,
      }),
    ),
  },
  inLanguage,
);

/** So long the service may take to reckon anew. */
const reckoning = 1_000;

/** "In Progress" is the same as "IN_PROGRESS", and of a task "SUCCESS" the same as "COMPLETED". */
export const normalStatus = <S extends string>(status: S): S =>
  `${status ?? ''}`
    .toUpperCase()
    .replaceAll(' ', '_')
    .replace(/^SUCCESS$/, 'COMPLETED') as S;

/** Resolves once the progress follows from it. Without an id the service knows of no task that could have one. */
export async function setSetupTaskStatus(caid: string, companyTaskId: string | undefined, status: SetupTaskStatus): Promise<void> {
  if (!companyTaskId) return;
  const patches = [{ op: 'replace' as const, path: '/status', value: status }];
  await setupTasks.change({ caid }, [{ companyTaskId, patches }]);
  if (!isSwitchedOn('ENABLE_COMPANY_WEB_TASK_UPDATE_DELAY')) return;
  await delay(reckoning);
  tellChange(SETUP_PROGRESS_CHANGED);
}
