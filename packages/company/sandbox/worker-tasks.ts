import type { Routes } from '@vandrel/sandbox/area';
import { platformGroup } from '@vandrel/sandbox/services/landing';
import type { Company, World } from '@vandrel/sandbox/world';
import {
  healthTasksSwitch,
  type TaskSettings,
  taskConfigurations,
  taskProducts,
  type WorkerTaskSettings,
  type WorkerTaskType,
} from '../src/worker-tasks/worker-tasks';

/** The companies that screen new employees for the tax credit. */
const screeningCompanies = ['A10071', 'A10150'];
export const taskConfigurationsOf = ({ caid }: Company): string[] =>
  screeningCompanies.includes(caid) ? [taskConfigurations.taxCredit] : [];

/** Tasks that rehired employees don't get, because their former answers are still valid. */
export const taskTypesSkippedForRehires: readonly WorkerTaskType[] = [
  'EEO',
  'WORK_OPPORTUNITY_TAX_CREDIT',
];

export function workerTasksOf(company: Company, world: World): WorkerTaskType[] {
  const { configurations } = platformGroup(world, company, []);
  const { products } = company;
  const hasHealth =
    products.includes(taskProducts.healthAndBenefits) &&
    world.areas.some(({ switches }) => switches?.includes(healthTasksSwitch));
  const due: [WorkerTaskType, boolean][] = [
    ['DIRECT_DEPOSIT', products.includes(taskProducts.directDeposit)],
    ['FEDERAL_TAXES', true],
    ['EEO', products.includes(taskProducts.compliance)],
    ['PERSONAL', true],
    ['STATE_TAXES', true],
    ['EMERGENCY_CONTACTS', true],
    ['ONBOARDING_DOCUMENTS', configurations.includes(taskConfigurations.documents)],
    ['FORM_I9', taskConfigurations.formI9.some((code) => configurations.includes(code))],
    ['PEO_DOCUMENTS', products.includes('PEO')],
    ['HNB_NEWLY_ELIGIBLE', hasHealth],
    ['HNB_ANNUAL_ENROLLMENT', hasHealth],
    ['WORK_OPPORTUNITY_TAX_CREDIT', configurations.includes(taskConfigurations.taxCredit)],
  ];
  return due.filter(([, isDue]) => isDue).map(([type]) => type);
}

const settingsOf = (types: readonly WorkerTaskType[]): TaskSettings =>
  Object.fromEntries(types.map((type) => [type, true]));

export const workerTaskRoutes: Routes<'company'> = {
  'GET /workertasks-rem/companies/:caid/worker-task-settings': ({
    company,
    book,
  }): { content: WorkerTaskSettings } => ({
    content: {
      caid: company.caid,
      settings: settingsOf(book.workerTasks),
      showOnboardingTasksAddWorkerStep: true,
      // Smaller companies have no settings for rehired employees.
      ...(company.headcount > 20 && {
        rehireSettings: settingsOf(book.rehireTasks),
        showOnboardingTasksRehireStep: company.caid !== 'A10120',
      }),
    },
  }),
};
