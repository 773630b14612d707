import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';

interface Blockable {
  isOnHold: boolean;
  /** True if other tasks have to be completed first. */
  isBlocked: boolean;
}

/** An area of the set-up, such as the company or its people, as `progress` returns it. */
export interface OnboardingTemplate extends Blockable {
  id: string;
  name: string;
  status: SetupTaskStatus;
  numberOfCompletedActivities: number;
  numberOfTotalActivities: number;
  activities: OnboardingActivity[];
}
export interface OnboardingActivity extends Blockable {
  /** Unique within the template. */
  name: string;
  status: SetupTaskStatus | 'ACTION_NEEDED' | 'LOCKED' | 'INELIGIBLE';
  /** The names of the activities that have to be completed first. Only the sandbox sends them. */
  waitsFor?: string[];
  tasks: OnboardingTask[];
  tasksSummary?: { external: { required: { total: number; complete: number } } };
}
export interface OnboardingTask extends Blockable {
  name: string;
  /** The id with which the status of the task is changed. */
  companyTaskId: string;
  status: SetupTaskStatus;
  onHoldDescription?: string;
}
