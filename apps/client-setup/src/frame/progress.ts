import { normalStatus, SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { observed } from '@vandrel/framework/observed';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import type { Remover } from '@vandrel/framework/remover';
import { runInAction, when } from 'mobx';
import { onboardingService } from '../client';
import {
  peopleActivityNames,
  signingHoldReasons,
  submissionHoldReasons,
  taskNames,
} from '../codes';
import type { OnboardingActivity, OnboardingTask, OnboardingTemplate } from '../records';

/** How often the progress reloads, in milliseconds. */
const refreshAfter = 60_000;

/**
 * Keeps the progress of a company's set-up up to date, because colleagues and the firm work on it,
 * too.
 */
export class Progress {
  /** The last progress that was loaded. It stays if a refresh fails, so that the user can go on. */
  templates: readonly OnboardingTemplate[] | undefined = undefined;
  /** True if the company can already run payroll. */
  runsPayroll = false;
  /** Names of employees whose pay wasn't entered. */
  withoutPay: readonly string[] = [];
  private caid = '';
  private readonly refreshingProgress = new RefreshingLoad(
    (caid: string) => this.read(caid),
    refreshAfter,
    { follows: SETUP_PROGRESS_CHANGED },
  );

  constructor() {
    observed(this);
  }

  get load() {
    return this.refreshingProgress.load;
  }

  start(caid: string): Remover {
    Object.assign(this, { caid, templates: undefined, runsPayroll: false, withoutPay: [] });
    return this.refreshingProgress.start(caid);
  }
  renew(): Promise<void> {
    return this.refreshingProgress.renew();
  }

  /** Resolves once the progress is loaded. If the last request failed, it tries once more. */
  async whenLoaded(): Promise<void> {
    const { load } = this;
    if (load.state === 'failed') void load.reload();
    await when(() => this.templates !== undefined || load.state === 'failed');
    if (!this.templates) throw load.error;
  }

  private async read(caid: string) {
    const progress = await loadProgress(caid);
    // The response for the previous company may arrive after the user has selected another one.
    if (caid === this.caid)
      runInAction(() => {
        Object.assign(this, progress);
      });
    return progress.templates;
  }
}

export async function loadProgress(caid: string) {
  const {
    templates = [],
    runsPayroll = false,
    withoutPay = [],
  } = await onboardingService.progress({ caid });
  return { templates: templates.map(normalTemplate), runsPayroll, withoutPay };
}

/**
 * True if the client has submitted the set-up and can't change it any more. The firm reviews it
 * then.
 */
export function isSubmitted(templates: readonly OnboardingTemplate[]): boolean {
  const activities = templates.flatMap((template) => template.activities ?? []);
  const tasks = activities.flatMap((activity) => activity.tasks);
  return tasks.some(
    // Any task may be on hold because of the submission, not only the last one.
    ({ name, status, onHoldDescription = '' }) =>
      submissionHoldReasons.includes(onHoldDescription) ||
      (name === taskNames.submit && status === 'COMPLETED'),
  );
}

/** True if the view of the task explains why it is on hold. */
const explainsHold = ({ onHoldDescription = '' }: OnboardingTask) =>
  signingHoldReasons.includes(onHoldDescription);

/**
 * These activities have only one task. It is recognized even if the service gives it another name.
 */
const onlyTaskNames: Readonly<Record<string, string>> = {
  [peopleActivityNames.firstSteps]: taskNames.peopleFirstSteps,
  [peopleActivityNames.paySchedule]: taskNames.paySchedule,
  [peopleActivityNames.workers]: taskNames.workers,
  [peopleActivityNames.stateTaxes]: taskNames.stateTaxes,
};

/**
 * Brings a template into the form that the portal expects. Tasks on hold can't be opened, unless
 * their view explains the reason.
 */
function normalTemplate(template: OnboardingTemplate): OnboardingTemplate {
  const activities = (template.activities ?? []).map((activity): OnboardingActivity => {
    const onlyTaskName = activity.tasks?.length === 1 ? onlyTaskNames[activity.name] : undefined;
    const tasks = (activity.tasks ?? []).map((task) => ({
      ...task,
      name: onlyTaskName ?? task.name,
      status: normalStatus(task.status),
      isOnHold: task.isOnHold && !explainsHold(task),
    }));
    return {
      ...activity,
      status: normalStatus(activity.status),
      isOnHold: activity.isOnHold && !tasks.some(explainsHold),
      tasks,
    };
  });
  const isExplained = activities.some(({ tasks }) => tasks.some(explainsHold));
  const isOnHold = template.isOnHold && !isExplained;
  return { ...template, status: normalStatus(template.status), isOnHold, activities };
}
