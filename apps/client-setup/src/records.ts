import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';

interface Held {
  isOnHold: boolean;
  /** Nobody may work on it yet. */
  isBlocked: boolean;
}

/** An area of the set-up, such as the company or its people, as the progress that all set-ups share delivers it. */
export interface OnboardingTemplate extends Held {
  id: string;
  name: string;
  status: SetupTaskStatus;
  numberOfCompletedActivities: number;
  numberOfTotalActivities: number;
  activities: OnboardingActivity[];
}
export interface OnboardingActivity extends Held {
  /** The only one of its name in the template. */
  name: string;
  status: SetupTaskStatus | 'ACTION_NEEDED' | 'LOCKED' | 'INELIGIBLE';
  /** Ours. The names of those that have to be done before. */
  waitsFor?: string[];
  tasks: OnboardingTask[];
  tasksSummary?: { external: { required: { total: number; complete: number } } };
}
export interface OnboardingTask extends Held {
  name: string;
  /** By which its status is changed. */
  companyTaskId: string;
  status: SetupTaskStatus;
  /** What it waits for. */
  onHoldDescription?: string;
}
