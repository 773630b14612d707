import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';
import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { getQuarter } from 'date-fns';
import {
  restrictedActivityNames,
  restrictedRoleId,
  taskNames,
  taxActivityNames,
} from '../src/codes';
import type { FederalFiling, Quarter } from '../src/federal-filing/filing-service';
import type { OnboardingActivity, OnboardingTask, OnboardingTemplate } from '../src/records';
import { Administrators } from './administrators';
import type { RefusalReason } from './messages';
import {
  type PlannedActivity,
  type PlannedTask,
  type SampleProgress,
  sampleProgressByCaid,
  setupPlanOf,
} from './plan';
import { RequestedDocuments } from './requested-documents';
import { SigningBook } from './signing-book';
import { SubmissionBook } from './submission';
import { TaxOptions } from './tax-options';

export interface KeptTask {
  name: string;
  companyTaskId: string;
  status: SetupTaskStatus;
  details?: object;
  internal: boolean;
  onHoldDescription?: string;
}
export interface KeptActivity {
  name: string;
  waitsForActivities: readonly string[];
  needsAction: boolean;
  tasks: KeptTask[];
}

interface KeptTemplate {
  name: string;
  activities: KeptActivity[];
}

const isOpen = ({ status }: { status: string }) => status !== 'COMPLETED' && status !== 'DISABLED';
const isDone = ({ tasks }: KeptActivity) => !tasks.some(isOpen);

export function roleAssignmentsOf(
  { username }: User,
  companies: readonly Company[],
): { role: { id: string }; branch: string }[] {
  const branches = [...new Set(companies.map(({ branch }) => branch))];
  // Other staff are restricted only at branch 0520, which looks after the catering company.
  const isRestrictedAt = (branch: string) => username === 'limited' || branch === '0520';
  return branches.flatMap((branch) => [
    { role: { id: 'CLIENT_SERVICES' }, branch },
    ...(isRestrictedAt(branch) ? [{ role: { id: restrictedRoleId }, branch }] : []),
  ]);
}

function federalFilingFrom(now: Date): FederalFiling {
  const year = now.getFullYear();
  const month = now.getMonth() + 1;
  const fileQuarter941 = `Q${getQuarter(now)}` as Quarter;
  return {
    seasonalER: false,
    agriculturalEmployees: 'NONE',
    taxYearW2And1099: year,
    needsToFile940: true,
    fileYear940: year,
    depositMonth940: month,
    depositYear940: year,
    needsToFile941: true,
    fileYear941: year,
    fileQuarter941,
    depositMonth941: month,
    depositYear941: year,
    needsToFile943: false,
    needsToFile944: false,
  };
}

/** Creates the tasks of a client's set-up, with the statuses of the sample. */
function templatesFor(company: Company, progress: SampleProgress): KeptTemplate[] {
  let lastNumber = 0;
  const newTask = (task: PlannedTask, isDone: boolean): KeptTask => {
    lastNumber += 1;
    const usualStatus = isDone ? 'COMPLETED' : 'CREATED';
    const status = task.isDisabled ? 'DISABLED' : usualStatus;
    const hasEnvelope = task.name === taskNames.serviceAgreement && progress.isAskedToSign;
    return {
      name: task.name,
      companyTaskId: `${company.clientId}-${lastNumber}`,
      status,
      internal: task.internal ?? false,
      ...(hasEnvelope && {
        details: { documentTaskDetails: { envelopeId: `E-${company.clientId}` } },
      }),
      onHoldDescription: status === 'CREATED' ? task.holdReason : undefined,
    };
  };
  const newActivity = ({
    name,
    waitsForActivities = [],
    tasks,
  }: PlannedActivity): KeptActivity => ({
    name,
    waitsForActivities,
    needsAction: progress.needsAction === name,
    tasks: tasks.map((task) => newTask(task, progress.done.includes(name))),
  });
  const plan = Object.entries(setupPlanOf(company.caid));
  return plan.map(([name, activities]) => ({ name, activities: activities.map(newActivity) }));
}

/** Keeps all data of a new client's set-up, until the firm can run its payroll. */
export class OnboardingBook {
  readonly administrators: Administrators;
  readonly signing: SigningBook;
  readonly submission: SubmissionBook;
  readonly taxOptions: TaxOptions;
  readonly requestedDocuments: RequestedDocuments;
  /** The first day of coverage, by policy. Undefined if the company declined the policy. */
  readonly coverage = new Map<string, Day | undefined>();
  filing: FederalFiling | undefined;
  private readonly keptTemplates: readonly KeptTemplate[];

  constructor(
    private readonly company: Company,
    world: World,
  ) {
    this.administrators = new Administrators(company, world);
    const progress = sampleProgressByCaid[company.caid];
    const { done = [] } = progress ?? {};
    this.signing = new SigningBook(company, world);
    this.submission = new SubmissionBook(() => world.now().getTime(), progress?.isFaulty === true);
    this.taxOptions = new TaxOptions(company, world, {
      isCompleted: done.includes(taxActivityNames.options),
    });
    this.requestedDocuments = new RequestedDocuments(company, () => world.now().getTime());
    if (done.includes(taxActivityNames.federalFiling)) this.filing = federalFilingFrom(world.now());
    this.keptTemplates = progress ? templatesFor(company, progress) : [];
  }

  /** Returns the activities of the named template, or of all templates. */
  activitiesOf(template: string | undefined): KeptActivity[][] {
    return this.templates
      .filter(({ name }) => !template || name === template)
      .map(({ activities }) => activities);
  }
  findTask(
    isWanted: (task: KeptTask) => boolean,
  ): { activity: KeptActivity; task: KeptTask } | undefined {
    for (const activity of this.allActivities) {
      const task = activity.tasks.find(isWanted);
      if (task) return { activity, task };
    }
    return undefined;
  }

  tasksOf(types: readonly string[]): KeptTask[] {
    return this.allActivities.flatMap(({ tasks }) =>
      tasks.filter(({ name }) => types.includes(name)),
    );
  }
  /** Returns why the task can't be completed yet. The same checks apply to clients and staff. */
  whyNotDone({ name }: KeptTask): RefusalReason | undefined {
    if (name === taskNames.signatory && !this.signing.signatories.current)
      return { id: 'SETUP332' };
    if (name === taskNames.serviceAgreement && !this.signing.isAllSigned) return { id: 'SETUP334' };
    // The status of this task follows from the submission. It can't be set directly.
    if (name === taskNames.submit && this.submission.status !== 'SUCCESS')
      return { id: 'SETUP101' };
    return undefined;
  }
  get whyNotSubmitted(): RefusalReason | undefined {
    const { activity, task } = this.findTask(({ name }) => name === taskNames.submit)!;
    if (this.isBlocked(activity, task)) return { id: 'SETUP101' };
    return this.signing.isAllSigned ? undefined : { id: 'SETUP334' };
  }
  openPayroll(): void {
    if (this.submission.isDone) this.company.buy('PAYROLL');
  }

  get progress(): OnboardingTemplate[] {
    return this.templates.map(({ name, activities }, index) => {
      const records = activities.map((activity) => this.activityRecord(activity));
      const openActivities = records.filter(({ status }) => status !== 'COMPLETED');
      const hasBegun = records.some(({ status }) => status !== 'NOT_STARTED');
      const openStatus = hasBegun ? 'IN_PROGRESS' : 'NOT_STARTED';
      return {
        id: `${this.company.clientId}-${index + 1}`,
        name,
        status: openActivities.length === 0 ? 'COMPLETED' : openStatus,
        isOnHold: openActivities.length > 0 && openActivities.every(({ isOnHold }) => isOnHold),
        isBlocked: openActivities.length > 0 && records.every(({ isBlocked }) => isBlocked),
        numberOfCompletedActivities: records.length - openActivities.length,
        numberOfTotalActivities: records.length,
        activities: records,
      };
    });
  }

  /** True if there are documents to sign. They are made from the data that the company entered. */
  get hasDocuments(): boolean {
    return (
      sampleProgressByCaid[this.company.caid]?.isAskedToSign === true ||
      this.signing.documents.some(({ envelope }) => envelope !== undefined)
    );
  }

  isBlocked(activity: KeptActivity, task: KeptTask | undefined): boolean {
    if (!task || !isOpen(task)) return false;
    const earlierTasks = activity.tasks.slice(0, activity.tasks.indexOf(task));
    return earlierTasks.some(isOpen) || this.openActivitiesBefore(activity).length > 0;
  }
  private openActivitiesBefore({ waitsForActivities }: KeptActivity): KeptActivity[] {
    return this.allActivities.filter(
      (other) => waitsForActivities.includes(other.name) && !isDone(other),
    );
  }
  isRestricted = (user: User): boolean =>
    user.kind === 'staff' &&
    roleAssignmentsOf(user, [this.company]).some(({ role }) => role.id === restrictedRoleId);
  isLocked = (user: User, { name }: KeptActivity): boolean =>
    restrictedActivityNames.includes(name) && this.isRestricted(user);

  /**
   * The templates with their current statuses. The status of some tasks depends on other data, so
   * it is computed on each read.
   */
  private get templates() {
    const activities = this.keptTemplates.flatMap((template) => template.activities);
    for (const task of activities.flatMap((activity) => activity.tasks)) {
      if (task.name === taskNames.submit && this.submission.isDone) task.status = 'COMPLETED';
      if (task.name === taskNames.physicalAddress)
        task.status = this.taxOptions.addressStatus(task.status);
    }
    return this.keptTemplates;
  }
  private holdReasonOf({ name, status, onHoldDescription }: KeptTask): string | undefined {
    if (!isOpen({ status })) return undefined;
    if (name === taskNames.submit) return this.submission.holdReason;
    const isIdentityInDoubt = name === taskNames.serviceAgreement && this.signing.isUnverified;
    return isIdentityInDoubt ? 'KBA_PAUSE' : onHoldDescription;
  }
  private get allActivities(): KeptActivity[] {
    return this.templates.flatMap(({ activities }) => activities);
  }
  private activityRecord(activity: KeptActivity): OnboardingActivity {
    const { name, needsAction } = activity;
    const applicableTasks = activity.tasks.filter(({ status }) => status !== 'DISABLED');
    const requiredTasks = applicableTasks.filter(({ internal }) => !internal);
    const tasks = activity.tasks.map((task) => this.taskRecord(activity, task));
    const openTasks = tasks.filter(isOpen);
    const status = () => {
      if (openTasks.length === 0) return 'COMPLETED';
      if (needsAction) return 'ACTION_NEEDED';
      const hasBegun = applicableTasks.some((task) => task.status !== 'CREATED');
      return hasBegun ? 'IN_PROGRESS' : 'NOT_STARTED';
    };
    return {
      name,
      status: status(),
      isOnHold: openTasks.length > 0 && openTasks.every(({ isOnHold }) => isOnHold),
      isBlocked: this.isBlocked(activity, activity.tasks.find(isOpen)),
      ...sandboxOnly({
        waitsFor: this.openActivitiesBefore(activity).map((other) => other.name),
      }),
      tasks,
      ...(requiredTasks.length > 0 && {
        tasksSummary: {
          external: {
            required: {
              total: requiredTasks.length,
              complete: requiredTasks.filter((task) => !isOpen(task)).length,
            },
          },
        },
      }),
    };
  }
  private taskRecord(activity: KeptActivity, task: KeptTask): OnboardingTask {
    const { name, companyTaskId, status } = task;
    const onHoldDescription = this.holdReasonOf(task);
    return {
      name,
      companyTaskId,
      status,
      isBlocked: this.isBlocked(activity, task),
      isOnHold: onHoldDescription !== undefined,
      onHoldDescription,
    };
  }
}
