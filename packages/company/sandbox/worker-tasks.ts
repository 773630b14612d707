import type { Routes } from '@vandrel/sandbox/area';
import { platformGroup } from '@vandrel/sandbox/services/landing';
import type { Company, World } from '@vandrel/sandbox/world';
import {
  appliesTo,
  healthTasksSwitch,
  type TaskSettings,
  taskConfigurations,
  type WorkerTaskSettings,
  type WorkerTaskType,
  workerTaskTypes,
} from '../src/worker-tasks/worker-tasks';

/** Those that have new people screened for the tax credit. */
const screens = ['A10071', 'A10150'];
export const taskConfigurationsOf = ({ caid }: Company): string[] => (screens.includes(caid) ? [taskConfigurations.taxCredit] : []);

/** Whoever comes back is asked for less: what is known of them stays. */
const onlyAtFirst: readonly WorkerTaskType[] = ['EEO', 'WORK_OPPORTUNITY_TAX_CREDIT'];

export function workerTasksOf(company: Company, world: World): WorkerTaskType[] {
  const { configurations } = platformGroup(world, company, []);
  const basis = {
    configurations,
    hasProduct: (code: string) => company.products.includes(code),
    isPeo: company.products.includes('PEO'),
    hasHealthTasks: world.areas.some(({ switches = [] }) => switches.includes(healthTasksSwitch)),
  };
  return Object.values(workerTaskTypes).filter((type) => appliesTo(type, basis));
}

const settingsOf = (types: readonly WorkerTaskType[]): TaskSettings => Object.fromEntries(types.map((type) => [type, true]));

export const workerTasks: Routes<'company'> = {
  'GET /workertasks-rem/companies/:caid/worker-task-settings': ({ company, book }): WorkerTaskSettings => ({
    content: {
      caid: company.caid,
      settings: settingsOf(book.workerTasks),
      showOnboardingTasksAddWorkerStep: true,
      // Smaller companies have none for whoever comes back.
      ...(company.headcount > 20 && {
        rehireSettings: settingsOf(book.workerTasks.filter((type) => !onlyAtFirst.includes(type))),
        showOnboardingTasksRehireStep: company.caid !== 'A10120',
      }),
    },
  }),
};
