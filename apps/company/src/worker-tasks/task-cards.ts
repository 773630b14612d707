import {
  canAssignTask,
  healthTasksSwitch,
  type TaskConditions,
  type TaskSettings,
  type WorkerTaskSettings,
  type WorkerTaskType,
  workerTaskTypes,
} from '@vandrel/company/worker-tasks';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isSwitchedOn } from '@vandrel/framework/switches';

export interface TaskCard {
  whom: 'newHires' | 'rehires';
  /** True if these tasks are offered when someone is hired or rehired. */
  showStep: boolean;
  /** In the order of the list. */
  tasks: readonly { type: WorkerTaskType; isGiven: boolean }[];
}

const types = workerTaskTypes;
const typesInOrder: readonly WorkerTaskType[] = [
  types.PERSONAL,
  types.FEDERAL_TAXES,
  types.STATE_TAXES,
  types.EMERGENCY_CONTACTS,
  types.DIRECT_DEPOSIT,
  types.EEO,
  types.I9,
  types.PEO_DOCUMENTS,
  types.ONBOARDING_DOCS,
  types.WORK_OPPORTUNITY_TAX_CREDIT,
  types.HNB_NEWLY_ELIGIBLE,
  types.HNB_ANNUAL_ENROLLMENT,
];

/** Returns the products and configurations of a company. They decide which tasks apply to it. */
export function taskConditionsOf(company: ClientSelectionItem): TaskConditions {
  const { products = {}, configurations = [] } = company.getClientPlatformGroup();
  return {
    hasProduct: (code) => Object.hasOwn(products, code),
    isPeo: Object.hasOwn(products, 'PEO'),
    configurations,
    hasHealthTasks: isSwitchedOn(healthTasksSwitch),
  };
}

type SettingsWithRehires = Exclude<WorkerTaskSettings, TaskSettings>;
const hasRehireForm = (record: object): record is SettingsWithRehires =>
  'settings' in record ||
  'rehireSettings' in record ||
  ['showOnboardingTasksAddWorkerStep', 'showOnboardingTasksRehireStep'].some(
    (name) => typeof (record as Record<string, unknown>)[name] === 'boolean',
  );

/**
 * Returns the tasks for new employees. If the company has separate tasks for rehired ones, these
 * follow.
 */
export function taskCards(record: WorkerTaskSettings = {}, conditions: TaskConditions): TaskCard[] {
  const possibleTypes = typesInOrder.filter((type) => canAssignTask(type, conditions));
  const tasksOf = (settings: TaskSettings = {}) =>
    possibleTypes.map((type) => ({ type, isGiven: settings[type] === true }));
  // The older form of the record only contains the tasks for new employees.
  if (!hasRehireForm(record)) return [{ whom: 'newHires', showStep: true, tasks: tasksOf(record) }];
  const {
    settings,
    rehireSettings,
    showOnboardingTasksAddWorkerStep = true,
    showOnboardingTasksRehireStep,
  } = record;
  const newHires: TaskCard = {
    whom: 'newHires',
    showStep: showOnboardingTasksAddWorkerStep,
    tasks: tasksOf(settings),
  };
  if (!rehireSettings && showOnboardingTasksRehireStep === undefined) return [newHires];
  return [
    newHires,
    {
      whom: 'rehires',
      showStep: showOnboardingTasksRehireStep ?? true,
      tasks: tasksOf(rehireSettings),
    },
  ];
}
