import { normalStatus, SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { observed } from '@vandrel/framework/observed';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import type { Remover } from '@vandrel/framework/remover';
import { runInAction, when } from 'mobx';
import { onboardingService } from '../client';
import { peopleActivityNames, signingHoldReasons, submissionHoldReasons, taskNames } from '../codes';
import type { OnboardingActivity, OnboardingTask, OnboardingTemplate } from '../records';

const refreshAfter = 60_000;

/** Where a company stands with its set-up, kept up to date: colleagues and the firm work on it, too. */
export class Progress {
  /** As it last came. A refresh that fails takes nothing away from whoever works on it. */
  templates: readonly OnboardingTemplate[] | undefined = undefined;
  /** The firm can pay its people by now. */
  runsPayroll = false;
  /** Names of employees whose pay nobody has entered. */
  withoutPay: readonly string[] = [];
  private caid = '';
  private readonly fresh = new RefreshingLoad((caid: string) => this.read(caid), refreshAfter, { follows: SETUP_PROGRESS_CHANGED });

  constructor() {
    observed(this);
  }

  get load() {
    return this.fresh.load;
  }

  start(caid: string): Remover {
    Object.assign(this, { caid, templates: undefined, runsPayroll: false, withoutPay: [] });
    return this.fresh.start(caid);
  }
  renew(): Promise<void> {
    return this.fresh.renew();
  }

  /** Settles once it has come, at the latest with another try. */
  async whenLoaded(): Promise<void> {
    const { load } = this;
    if (load.state === 'failed') void load.again();
    await when(() => this.templates !== undefined || load.state === 'failed');
    if (!this.templates) throw load.error;
  }

  private async read(caid: string) {
    const { templates: read, ...more } = await progressOf(caid);
    // That of the former company may come later than the present one's.
    if (caid === this.caid)
      runInAction(() => {
        Object.assign(this, { templates: read, ...more });
      });
    return read;
  }
}

export async function progressOf(caid: string) {
  const { templates = [], runsPayroll = false, withoutPay = [] } = await onboardingService.progress({ caid });
  return { templates: templates.map(normal), runsPayroll, withoutPay };
}

/** Nothing that the client has told changes any more: the firm checks it, and it may have been signed. */
export const isSubmitted = (templates: readonly OnboardingTemplate[]): boolean =>
  templates
    .flatMap(({ activities = [] }) => activities.flatMap(({ tasks }) => tasks))
    .some(
      // Any task may wait for what becomes of the submission.
      ({ name, status, onHoldDescription = '' }) =>
        submissionHoldReasons.includes(onHoldDescription) || (name === taskNames.submit && status === 'COMPLETED'),
    );

const tellsWhy = ({ onHoldDescription = '' }: OnboardingTask) => signingHoldReasons.includes(onHoldDescription);

/** What there is to do in these activities is known, whatever the service calls the task. */
const onlyTasks: Readonly<Record<string, string>> = {
  [peopleActivityNames.firstSteps]: taskNames.peopleFirstSteps,
  [peopleActivityNames.paySchedule]: taskNames.paySchedule,
  [peopleActivityNames.workers]: taskNames.workers,
  [peopleActivityNames.stateTaxes]: taskNames.stateTaxes,
};

/** What is on hold can’t be opened, unless its own view tells why. */
function normal(template: OnboardingTemplate): OnboardingTemplate {
  const activities = (template.activities ?? []).map((activity): OnboardingActivity => {
    const only = activity.tasks?.length === 1 ? onlyTasks[activity.name] : undefined;
    const tasks = (activity.tasks ?? []).map((task) => ({
      ...task,
      name: only ?? task.name,
      status: normalStatus(task.status),
      isOnHold: task.isOnHold && !tellsWhy(task),
    }));
    return { ...activity, status: normalStatus(activity.status), isOnHold: activity.isOnHold && !tasks.some(tellsWhy), tasks };
  });
  const isOnHold = template.isOnHold && !activities.some(({ tasks }) => tasks.some(tellsWhy));
  return { ...template, status: normalStatus(template.status), isOnHold, activities };
}
