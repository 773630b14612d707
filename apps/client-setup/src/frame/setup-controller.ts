import { type WorkingCompany, workingCompanyOf } from '@vandrel/company/identity';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { Steps } from '@vandrel/framework/steps';
import { createContext, useContext } from 'react';
import { type RightName, restrictedActivityNames, rights, taskNames } from '../codes';
import type { OnboardingActivity, OnboardingTask, OnboardingTemplate } from '../records';
import { canWorkOn } from '../roles/roles';
import type { SetupActivity, SetupArea } from '../setups';
import { taskViews } from '../tasks';
import { isSubmitted, Progress } from './progress';
import { checkRestriction } from './restriction';
import { storeCompanyForOlderApps } from './session';

/** An activity of the company’s, with what the page has to say of it. */
export interface ListedActivity extends Omit<SetupActivity, 'title'> {
  /** A key, or what the service calls it. */
  title: string;
  activity: OnboardingActivity;
  state: ActivityState;
}
/**
 * `locked`: not for this user. `hidden`: they may not see it. `viewed`: they may look at it, but not change it, and `unseen`: there is nothing
 * to look at yet. `waiting`: for what comes before it, or for somebody else. `ineligible`: the company doesn't need it. `elsewhere`: it can't
 * be done here yet. `over`: it was left out, and all is submitted.
 */
export type ActivityState =
  'start' | 'continue' | 'revisit' | 'viewed' | 'unseen' | 'hidden' | 'waiting' | 'locked' | 'ineligible' | 'elsewhere' | 'over';

const views = {
  activities: { load: () => import('./activity-list').then(({ ActivityList }) => ActivityList) },
  /** One of them, by its name. */
  activity: { load: () => import('./activity-view').then(({ ActivityView }) => ActivityView) },
};

/** An area of the set-up: the list of what there is to do, and one of it at a time. */
export class SetupController {
  readonly steps = new Steps<keyof typeof views>({
    address: 'setup',
    views,
    way: () => [],
    enter: async (wished, { subjectId, company }) => {
      if (!company) return undefined;
      await Promise.all([this.progress.whenLoaded(), this.loadRights()]);
      return wished === 'activity' && this.activities.some(({ name, state }) => name === subjectId && isOpen(state))
        ? wished
        : 'activities';
    },
  });
  readonly progress = new Progress();
  readonly restriction = new Load(checkRestriction);
  readonly rights = new Load((caid: string) => rightsOf(caid, rights));
  company: WorkingCompany | undefined = undefined;
  /** The dashboard leads nobody else here, but the address does. */
  private hasPart = false;

  constructor(readonly setup: SetupArea) {
    observed(this);
  }

  connect(place: Place) {
    const company = place.company && workingCompanyOf(place.company);
    this.company = company;
    if (!company) return this.steps.connect(place);
    this.hasPart = canWorkOn(place.company, this.setup);
    storeCompanyForOlderApps(company);
    return [
      this.restriction.start(company),
      this.rights.start(company.caid),
      this.progress.start(company.caid),
      ...this.steps.connect(place),
    ];
  }

  get template(): OnboardingTemplate | undefined {
    return this.progress.templates?.find(({ name }) => name === this.setup.template);
  }
  get activities(): ListedActivity[] {
    const all = this.template?.activities ?? [];
    const known = this.setup.activities.flatMap((row): ListedActivity[] => {
      const activity = all.find(({ name }) => name === row.name);
      return activity ? [this.listed(row, activity)] : [];
    });
    // What was done here can be corrected, whatever the service calls it.
    const isListed = ({ status, tasks }: OnboardingActivity) => (status === 'COMPLETED' ? tasks.some(isKnown) : !this.isDone);
    const others = all.filter((one) => one.name && isListed(one) && !known.some(({ name }) => name === one.name));
    return [...known, ...others.map((activity) => this.listed(unknown(activity), activity))];
  }
  /** As the service counts. */
  get isDone(): boolean {
    const { numberOfCompletedActivities: completed = 0, numberOfTotalActivities: total = 0 } = this.template ?? {};
    return total > 0 && completed === total;
  }

  /** Clients can’t change anything then. The firm’s staff still put right what it lacks. */
  get isSubmitted(): boolean {
    return this.company?.isInternalUser === false && isSubmitted(this.progress.templates ?? []);
  }

  /** Shows one of them, or the list. Whoever has unsaved work is asked first, and may stay. */
  open(activity?: string): Promise<void> {
    return this.steps.open(activity, activity === undefined ? 'activities' : 'activity');
  }

  /** Whether nobody could tell what the user may do here: some of it is locked then. */
  get areRightsUnknown(): boolean {
    return this.restriction.state === 'failed' || this.rights.state === 'failed';
  }
  readonly loadRights = () => Promise.allSettled([this.restriction.whenLoaded(), this.rights.whenLoaded()]);

  private listed(row: Omit<ListedActivity, 'activity' | 'state'>, activity: OnboardingActivity): ListedActivity {
    const state = this.stateOf(activity, row.right);
    if (!isOpen(state) || !isLeftElsewhere(activity)) return { ...row, activity, state };
    // What has been done here can still be looked at.
    const isBegun = activity.tasks.some((task) => isKnown(task) && task.status === 'COMPLETED');
    return { ...row, activity, text: 'setup.elsewhere', state: isBegun ? 'revisit' : 'elsewhere' };
  }
  private stateOf({ name, status, isBlocked, isOnHold, tasks }: OnboardingActivity, right?: RightName): ActivityState {
    if (restrictedActivityNames.includes(name) && this.restriction.value !== false) return 'locked';
    const may = right && this.rights.value?.[right];
    if (right ? !may : !this.hasPart) return 'locked';
    if (may && !may.visible) return 'hidden';
    const isDone = status === 'COMPLETED';
    if (status === 'INELIGIBLE') return 'ineligible';
    // How far the submission is stands there.
    if (this.isSubmitted && !tasks.some((task) => task.name === taskNames.submit)) return isDone ? 'viewed' : 'over';
    if (!isDone && (status === 'LOCKED' || isBlocked || isOnHold || this.template?.isBlocked)) return 'waiting';
    if (may && !may.isEnabled) return isDone ? 'viewed' : 'unseen';
    if (isDone) return 'revisit';
    return status === 'CREATED' || status === 'NOT_STARTED' ? 'start' : 'continue';
  }
}

export const isOpen = (state: ActivityState): boolean => ['start', 'continue', 'revisit', 'viewed'].includes(state);

/** One without a row of its own: "CS_Pay_History" is "Pay History". */
const unknown = ({ name, status }: OnboardingActivity): Omit<ListedActivity, 'activity' | 'state'> => ({
  name,
  title: name.replace(/^[A-Z]{2}_/, '').replaceAll('_', ' '),
  text: status === 'COMPLETED' ? 'setup.allDone.text' : 'setup.card.text',
  icon: 'ico_document_list',
});

/** Nothing that is still open can be done here. */
function isLeftElsewhere({ status: whole, tasks }: OnboardingActivity): boolean {
  const open = tasks.filter(({ status }) => status !== 'COMPLETED' && status !== 'DISABLED');
  return whole !== 'COMPLETED' && (open.length > 0 || tasks.length === 0) && !open.some(isKnown);
}
const isKnown = ({ name }: OnboardingTask) => Object.hasOwn(taskViews, name);

export const SetupContext = createContext<SetupController | undefined>(undefined);
export const useSetupController = (): SetupController => useContext(SetupContext)!;
