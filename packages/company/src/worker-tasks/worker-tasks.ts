import type { OneOf } from '@vandrel/core/one-of';
import { optionalRecord, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';

/** The tasks that a company can assign to new employees. */
export const workerTaskTypes = {
  DIRECT_DEPOSIT: 'DIRECT_DEPOSIT',
  FEDERAL_TAXES: 'FEDERAL_TAXES',
  EEO: 'EEO',
  USER_ACCOUNT_PROMOTION: 'USER_ACCOUNT_PROMOTION',
  PERSONAL: 'PERSONAL',
  STATE_TAXES: 'STATE_TAXES',
  EMERGENCY_CONTACTS: 'EMERGENCY_CONTACTS',
  ONBOARDING_DOCS: 'ONBOARDING_DOCUMENTS',
  GENERATE_DD_ESIGN: 'GENERATE_DD_ESIGN',
  GENERATE_FT_ESIGN: 'GENERATE_FT_ESIGN',
  I9: 'FORM_I9',
  PEO_DOCUMENTS: 'PEO_DOCUMENTS',
  HNB_NEWLY_ELIGIBLE: 'HNB_NEWLY_ELIGIBLE',
  HNB_ANNUAL_ENROLLMENT: 'HNB_ANNUAL_ENROLLMENT',
  WORK_OPPORTUNITY_TAX_CREDIT: 'WORK_OPPORTUNITY_TAX_CREDIT',
} as const;
export type WorkerTaskType = OneOf<typeof workerTaskTypes>;

/** The products that a company needs for some of the tasks. */
export const taskProducts = {
  directDeposit: 'PAYROLL',
  compliance: 'COMPLIANCE',
  healthAndBenefits: 'PEO_HNB',
} as const;
export const taskConfigurations = {
  formI9: ['FORM_I9_SETUP', 'FORM_I9_ENABLE'],
  documents: 'DOCMANAGEMENT_ONBOARDING',
  taxCredit: 'WOTC',
} as const;
export const healthTasksSwitch = 'HNB_ONBOARDING_TASKS_ADMIN_TOGGLE';

/** The data about a company that decides which tasks it can assign. */
export interface TaskConditions {
  hasProduct(code: string): boolean;
  isPeo: boolean;
  configurations: readonly string[];
  /** The value of `healthTasksSwitch`. */
  hasHealthTasks: boolean;
}

/** Returns whether a company can assign the task to new employees. */
export function canAssignTask(
  type: string,
  { hasProduct, isPeo, configurations, hasHealthTasks }: TaskConditions,
): boolean {
  const types = workerTaskTypes;
  switch (type) {
    case types.PERSONAL:
    case types.FEDERAL_TAXES:
    case types.STATE_TAXES:
    case types.EMERGENCY_CONTACTS:
      return true;
    case types.DIRECT_DEPOSIT:
      return hasProduct(taskProducts.directDeposit);
    case types.EEO:
      return hasProduct(taskProducts.compliance);
    case types.PEO_DOCUMENTS:
      return isPeo;
    case types.I9:
      return taskConfigurations.formI9.some((code) => configurations.includes(code));
    case types.ONBOARDING_DOCS:
      return configurations.includes(taskConfigurations.documents);
    case types.WORK_OPPORTUNITY_TAX_CREDIT:
      return configurations.includes(taskConfigurations.taxCredit);
    case types.HNB_NEWLY_ELIGIBLE:
    case types.HNB_ANNUAL_ENROLLMENT:
      return hasHealthTasks && hasProduct(taskProducts.healthAndBenefits);
    default:
      return false;
  }
}

/** Which tasks new employees get. Missing ones aren't assigned. */
export type TaskSettings = Partial<Record<WorkerTaskType, boolean>>;
interface SettingsOfBoth {
  caid?: string;
  settings?: TaskSettings;
  rehireSettings?: TaskSettings;
  showOnboardingTasksAddWorkerStep?: boolean;
  showOnboardingTasksRehireStep?: boolean;
}
/** Older services only send the settings for new employees, not those for rehires. */
export type WorkerTaskSettings = SettingsOfBoth | TaskSettings;

/**
 * Returns which tasks a company assigns to new employees. It can't change them. The tax credit
 * screening is in `@vandrel/people/tax-credit`.
 */
export const workerTaskSettingsService = restService(
  'tovlik.workertasks.remote.url',
  {
    settings: optionalRecord(
      get<WorkerTaskSettings>()('/workertasks-rem/companies/:caid/worker-task-settings'),
    ),
  },
  textsInUserLanguage,
);
