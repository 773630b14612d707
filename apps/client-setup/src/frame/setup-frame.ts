import { companyOf, type WorkingCompany } from '@vandrel/company/identity';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { when } from 'mobx';
import { createContext, useContext } from 'react';
import { lockedActivities } from '../codes';
import type { OnboardingActivity, OnboardingTask, OnboardingTemplate } from '../records';
import type { Setup, SetupActivity } from '../setups';
import { taskViews } from '../tasks';
import { Progress } from './progress';
import { isRestricted } from './restriction';

/** An activity of the company’s, with what the page has to say of it. */
export interface ListedActivity extends Omit<SetupActivity, 'title'> {
  /** A key, or what the service calls it. */
  title: string;
  activity: OnboardingActivity;
  state: ActivityState;
}
/** `locked`: not for this user. `waiting`: for what comes before it, or for somebody else. `elsewhere`: it can't be done here yet. */
export type ActivityState = 'start' | 'continue' | 'revisit' | 'waiting' | 'locked' | 'elsewhere';

const views = {
  activities: { load: () => import('./activity-list').then(({ ActivityList }) => ActivityList) },
  /** One of them, by its name. */
  activity: { load: () => import('./activity-view').then(({ ActivityView }) => ActivityView) },
};

/** An area of the set-up: the list of what there is to do, and one of it at a time. */
export class SetupFrame {
  readonly steps: Steps<keyof typeof views>;
  readonly progress = new Progress();
  readonly restriction = new Load(isRestricted);
  company: WorkingCompany | undefined = undefined;

  constructor(readonly setup: Setup) {
    this.steps = new Steps<keyof typeof views>({
      address: 'setup',
      views,
      way: () => [],
      enter: async (wished, { of, company }) => {
        if (!company) return undefined;
        await Promise.all([this.progress.known(), this.askRestriction()]);
        return wished === 'activity' && this.activities.some(({ name, state }) => name === of && isOpen(state)) ? wished : 'activities';
      },
    });
    observed(this);
  }

  connect(place: Place) {
    const company = place.company && companyOf(place.company);
    this.company = company;
    if (!company) return this.steps.connect(place);
    void this.restriction.run(company);
    return [...this.progress.start(company.caid), this.restriction.end, ...this.steps.connect(place)];
  }

  get template(): OnboardingTemplate | undefined {
    return this.progress.templates?.find(({ name }) => name === this.setup.template);
  }
  get activities(): ListedActivity[] {
    const all = this.template?.activities ?? [];
    const known = this.setup.activities.flatMap((row): ListedActivity[] => {
      const activity = all.find(({ name }) => name === row.name);
      if (!activity) return [];
      const state = this.isLocked(row.name) ? 'locked' : stateOf(activity);
      return [{ ...row, activity, state, ...(isOpen(state) && isLeftElsewhere(activity) && leftOf(activity)) }];
    });
    const others = all.filter(({ name, status }) => name && status !== 'COMPLETED' && !known.some((one) => one.name === name));
    return this.isDone ? known : [...known, ...others.map(elsewhere)];
  }
  /** As the service counts. */
  get isDone(): boolean {
    const { numberOfCompletedActivities: completed = 0, numberOfTotalActivities: total = 0 } = this.template ?? {};
    return total > 0 && completed === total;
  }

  /** Shows one of them, or the list. Whoever has unsaved work is asked first, and may stay. */
  open(activity?: string): Promise<void> {
    return this.steps.open(activity, activity === undefined ? 'activities' : 'activity');
  }

  private async askRestriction() {
    const { restriction } = this;
    if (restriction.state === 'failed') await restriction.again();
    else await when(() => restriction.state !== 'loading');
  }
  private isLocked(activity: string): boolean {
    return lockedActivities.includes(activity) && this.restriction.value !== false;
  }
}

export const isOpen = (state: ActivityState): boolean => ['start', 'continue', 'revisit'].includes(state);

/** It keeps the whole from being finished: "CS_Pay_History" is "Pay History". */
const elsewhere = (activity: OnboardingActivity): ListedActivity => ({
  name: activity.name,
  title: activity.name.replace(/^[A-Z]{2}_/, '').replaceAll('_', ' '),
  text: 'setup.elsewhere',
  icon: 'ico_document_list',
  activity,
  state: 'elsewhere',
});

/** Nothing that is still open can be done here. */
function isLeftElsewhere({ status: whole, tasks }: OnboardingActivity): boolean {
  const open = tasks.filter(({ status }) => status !== 'COMPLETED' && status !== 'DISABLED');
  return whole !== 'COMPLETED' && open.length > 0 && !open.some(isKnown);
}
const isKnown = ({ name }: OnboardingTask) => Object.hasOwn(taskViews, name);
/** What has been done here can still be looked at. */
const leftOf = ({ tasks }: OnboardingActivity): Pick<ListedActivity, 'text' | 'state'> => ({
  text: 'setup.elsewhere',
  state: tasks.some((task) => isKnown(task) && task.status === 'COMPLETED') ? 'revisit' : 'elsewhere',
});

function stateOf({ status, isBlocked, isOnHold }: OnboardingActivity): ActivityState {
  if (status === 'COMPLETED') return 'revisit';
  if (isBlocked || isOnHold) return 'waiting';
  return status === 'CREATED' || status === 'NOT_STARTED' ? 'start' : 'continue';
}

export const SetupContext = createContext<SetupFrame | undefined>(undefined);
export const useSetup = (): SetupFrame => useContext(SetupContext)!;
