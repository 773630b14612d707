import { type WorkingCompany, workingCompanyOf } from '@vandrel/company/identity';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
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

/** An activity of the company, with its texts and its state. */
export interface ListedActivity extends Omit<SetupActivity, 'title'> {
  /** A text key, or the name that the service uses. */
  title: string;
  activity: OnboardingActivity;
  state: ActivityState;
}
export type ActivityState =
  | 'start'
  | 'continue'
  | 'revisit'
  /** The user can see the entries, but not change them. */
  | 'viewOnly'
  /** The same, but nothing was entered yet. */
  | 'viewOnlyLater'
  /** The user isn't allowed to see the entries. */
  | 'hidden'
  /** The user has no access. */
  | 'locked'
  /** Other activities or other people come first. */
  | 'waiting'
  /** The company doesn't need the activity. */
  | 'ineligible'
  /** The activity can't be done in this portal yet. */
  | 'elsewhere'
  /** The activity was left out, and the set-up is already submitted. */
  | 'tooLate';

const views = {
  activities: { load: () => import('./activity-list').then(({ ActivityList }) => ActivityList) },
  /** `subjectId` is the name of the activity. */
  activity: { load: () => import('./activity-view').then(({ ActivityView }) => ActivityView) },
};

/** Controls one area of the set-up: the list of its activities, and the one that is open. */
export class SetupController {
  readonly steps = new Steps<keyof typeof views>({
    address: 'setup',
    views,
    way: () => [],
    enter: async (wantedView, { subjectId, company }) => {
      if (!company) return undefined;
      await Promise.all([this.progress.whenLoaded(), this.ensureRightsLoaded()]);
      const canOpenActivity = this.activities.some(
        ({ name, state }) => name === subjectId && canBeOpened(state),
      );
      return wantedView === 'activity' && canOpenActivity ? 'activity' : 'activities';
    },
  });
  readonly progress = new Progress();
  readonly restriction = new Load(checkRestriction);
  readonly rights = new Load((caid: string) => loadRights(caid, rights));
  company: WorkingCompany | undefined = undefined;
  /**
   * True if the user works on this area. The dashboard has no link to it for others, but they can
   * open its address.
   */
  private canWorkOnArea = false;

  constructor(readonly area: SetupArea) {
    observed(this);
  }

  connect(place: Place) {
    const company = place.company && workingCompanyOf(place.company);
    this.company = company;
    if (!company) return this.steps.connect(place);
    this.canWorkOnArea = canWorkOn(place.company, this.area);
    storeCompanyForOlderApps(company);
    return [
      this.restriction.start(company),
      this.rights.start(company.caid),
      this.progress.start(company.caid),
      ...this.steps.connect(place),
    ];
  }

  get template(): OnboardingTemplate | undefined {
    return this.progress.templates?.find(({ name }) => name === this.area.templateName);
  }
  get activities(): ListedActivity[] {
    const { activities = [] } = this.template ?? {};
    const knownActivities = this.area.activities.flatMap((row): ListedActivity[] => {
      const activity = activities.find(({ name }) => name === row.name);
      return activity ? [this.listedActivityOf(row, activity)] : [];
    });
    // A completed activity stays in the list if its tasks can be corrected here, even if the portal
    // doesn't know its name.
    const isListed = ({ status, tasks }: OnboardingActivity) =>
      status === 'COMPLETED' ? tasks.some(hasView) : !this.isDone;
    const others = activities.filter(
      (activity) =>
        activity.name &&
        isListed(activity) &&
        !knownActivities.some(({ name }) => name === activity.name),
    );
    return [
      ...knownActivities,
      ...others.map((activity) => this.listedActivityOf(rowFor(activity), activity)),
    ];
  }
  /** Uses the numbers that the service counted. */
  get isDone(): boolean {
    const { numberOfCompletedActivities: completed = 0, numberOfTotalActivities: total = 0 } =
      this.template ?? {};
    return total > 0 && completed === total;
  }

  /**
   * True if the client has submitted the set-up and can't change it. Always false for staff, who
   * can still add what is missing.
   */
  get isSubmitted(): boolean {
    return this.company?.isInternalUser === false && isSubmitted(this.progress.templates ?? []);
  }

  /**
   * Opens an activity, or the list if none is given. If there are unsaved changes, the user is
   * asked first and can stay.
   */
  open(activityName?: string): Promise<void> {
    return this.steps.open(activityName, activityName === undefined ? 'activities' : 'activity');
  }

  /** True if the user's rights couldn't be loaded. Some activities are locked then. */
  get areRightsUnknown(): boolean {
    return this.restriction.state === 'failed' || this.rights.state === 'failed';
  }
  readonly ensureRightsLoaded = () =>
    Promise.allSettled([this.restriction.whenLoaded(), this.rights.whenLoaded()]);

  private listedActivityOf(
    row: Omit<ListedActivity, 'activity' | 'state'>,
    activity: OnboardingActivity,
  ): ListedActivity {
    const state = this.stateOf(activity, row.right);
    if (!canBeOpened(state) || !isDoneElsewhere(activity)) return { ...row, activity, state };
    // Tasks that were completed here can still be opened.
    const hasBegun = activity.tasks.some((task) => hasView(task) && task.status === 'COMPLETED');
    return { ...row, activity, text: 'setup.elsewhere', state: hasBegun ? 'revisit' : 'elsewhere' };
  }
  private stateOf(
    { name, status, isBlocked, isOnHold, tasks }: OnboardingActivity,
    right?: RightName,
  ): ActivityState {
    if (restrictedActivityNames.includes(name) && this.restriction.value !== false) return 'locked';
    const access = right && this.rights.value?.[right];
    const hasAccess = right ? access !== undefined : this.canWorkOnArea;
    if (!hasAccess) return 'locked';
    if (access && !access.visible) return 'hidden';
    const isDone = status === 'COMPLETED';
    if (status === 'INELIGIBLE') return 'ineligible';
    // The activity with the last task stays open, because it shows the state of the submission.
    if (this.isSubmitted && !tasks.some((task) => task.name === taskNames.submit))
      return isDone ? 'viewOnly' : 'tooLate';
    if (!isDone && (status === 'LOCKED' || isBlocked || isOnHold || this.template?.isBlocked))
      return 'waiting';
    if (access && !access.isEnabled) return isDone ? 'viewOnly' : 'viewOnlyLater';
    if (isDone) return 'revisit';
    return status === 'CREATED' || status === 'NOT_STARTED' ? 'start' : 'continue';
  }
}

export const canBeOpened = (state: ActivityState): boolean =>
  ['start', 'continue', 'revisit', 'viewOnly'].includes(state);

/**
 * Describes an activity that isn't listed in `setupAreas`. The title comes from its name:
 * "CS_Pay_History" becomes "Pay History".
 */
const rowFor = ({
  name,
  status,
}: OnboardingActivity): Omit<ListedActivity, 'activity' | 'state'> => ({
  name,
  title: name.replace(/^[A-Z]{2}_/, '').replaceAll('_', ' '),
  text: status === 'COMPLETED' ? 'setup.allDone.text' : 'setup.card.text',
  icon: 'ico_document_list',
});

/** True if none of the open tasks can be done in this portal. */
function isDoneElsewhere({ status, tasks }: OnboardingActivity): boolean {
  if (status === 'COMPLETED') return false;
  const openTasks = tasks.filter((task) => !['COMPLETED', 'DISABLED'].includes(task.status));
  const hasOpenTasks = openTasks.length > 0 || tasks.length === 0;
  return hasOpenTasks && !openTasks.some(hasView);
}
/** True if the task can be done in this portal. */
const hasView = ({ name }: OnboardingTask) => Object.hasOwn(taskViews, name);

export const SetupContext = createContext<SetupController | undefined>(undefined);
export const useSetupController = (): SetupController => useContext(SetupContext)!;
