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
import { sampleProgressByCaid, setupPlanOf } from './plan';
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

function filedFrom(now: Date): FederalFiling {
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
  private readonly kept: readonly { name: string; activities: KeptActivity[] }[];

  constructor(
    private readonly company: Company,
    world: World,
  ) {
    this.administrators = new Administrators(company, world);
    const stage = sampleProgressByCaid[company.caid];
    this.signing = new SigningBook(company, world);
    this.submission = new SubmissionBook(() => world.now().getTime(), stage?.isFaulty === true);
    this.taxOptions = new TaxOptions(
      company,
      world,
      stage?.done.includes(taxActivityNames.options) === true,
    );
    this.requestedDocuments = new RequestedDocuments(company, () => world.now().getTime());
    if (stage?.done.includes(taxActivityNames.federalFiling)) this.filing = filedFrom(world.now());
    let number = 0;
    this.kept = Object.entries(stage ? setupPlanOf(company.caid) : {}).map(([name, planned]) => ({
      name,
      activities: planned.map((activity) => ({
        name: activity.name,
        waitsForActivities: activity.waitsForActivities ?? [],
        needsAction: stage?.needsAction === activity.name,
        tasks: activity.tasks.map((task) => {
          number += 1;
          const status = task.isDisabled
            ? 'DISABLED'
            : stage?.done.includes(activity.name)
              ? 'COMPLETED'
              : 'CREATED';
          return {
            name: task.name,
            companyTaskId: `${company.clientId}-${number}`,
            status,
            internal: task.internal ?? false,
            ...(task.name === taskNames.serviceAgreement &&
              stage?.isAskedToSign && {
                details: { documentTaskDetails: { envelopeId: `E-${company.clientId}` } },
              }),
            onHoldDescription: status === 'CREATED' ? task.waitsFor : undefined,
          };
        }),
      })),
    }));
  }

  /** Returns the activities of the named template, or of all templates. */
  activitiesOf(template: string | undefined): KeptActivity[][] {
    return this.templates
      .filter(({ name }) => !template || name === template)
      .map(({ activities }) => activities);
  }
  find(
    isMeant: (task: KeptTask) => boolean,
  ): { activity: KeptActivity; task: KeptTask } | undefined {
    for (const activity of this.all) {
      const task = activity.tasks.find(isMeant);
      if (task) return { activity, task };
    }
    return undefined;
  }

  tasksOf(types: readonly string[]): KeptTask[] {
    return this.all.flatMap(({ tasks }) => tasks.filter(({ name }) => types.includes(name)));
  }
  /** Returns why the task can't be completed yet. The same checks apply to clients and staff. */
  whyNotDone({ name }: KeptTask): RefusalReason | undefined {
    if (name === taskNames.signatory && !this.signing.signatories.current)
      return { id: 'SETUP332' };
    if (name === taskNames.serviceAgreement && !this.signing.isAllSigned) return { id: 'SETUP334' };
    // The status of this task follows from the submission. It can't be set directly.
    return name === taskNames.submit && this.submission.status !== 'SUCCESS'
      ? { id: 'SETUP101' }
      : undefined;
  }
  get whyNotSubmitted(): RefusalReason | undefined {
    const { activity, task } = this.find(({ name }) => name === taskNames.submit)!;
    if (this.isBlocked(activity, task)) return { id: 'SETUP101' };
    return this.signing.isAllSigned ? undefined : { id: 'SETUP334' };
  }
  openPayroll(): void {
    if (this.submission.isDone) this.company.buy('PAYROLL');
  }

  get progress(): OnboardingTemplate[] {
    return this.templates.map(({ name, activities }, index) => {
      const shown = activities.map((activity) => this.shown(activity));
      const completed = shown.filter(({ status }) => status === 'COMPLETED').length;
      const hasBegun = shown.some(({ status }) => status !== 'NOT_STARTED');
      const open = shown.filter(({ status }) => status !== 'COMPLETED');
      return {
        id: `${this.company.clientId}-${index + 1}`,
        name,
        status: open.length === 0 ? 'COMPLETED' : hasBegun ? 'IN_PROGRESS' : 'NOT_STARTED',
        isOnHold: open.length > 0 && open.every(({ isOnHold }) => isOnHold),
        isBlocked: open.length > 0 && shown.every(({ isBlocked }) => isBlocked),
        numberOfCompletedActivities: completed,
        numberOfTotalActivities: shown.length,
        activities: shown,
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
    const earlier = activity.tasks.slice(0, activity.tasks.indexOf(task));
    return (
      earlier.some(isOpen) ||
      this.all.some((one) => activity.waitsForActivities.includes(one.name) && !isDone(one))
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
    for (const task of this.kept.flatMap(({ activities }) =>
      activities.flatMap(({ tasks }) => tasks),
    )) {
      if (task.name === taskNames.submit && this.submission.isDone) task.status = 'COMPLETED';
      if (task.name === taskNames.physicalAddress)
        task.status = this.taxOptions.addressStatus(task.status);
    }
    return this.kept;
  }
  private holdOf({ name, status, onHoldDescription }: KeptTask): string | undefined {
    if (!isOpen({ status })) return undefined;
    if (name === taskNames.submit) return this.submission.hold;
    return name === taskNames.serviceAgreement && this.signing.isUnverified
      ? 'KBA_PAUSE'
      : onHoldDescription;
  }
  private get all(): KeptActivity[] {
    return this.templates.flatMap(({ activities }) => activities);
  }
  private shown(activity: KeptActivity): OnboardingActivity {
    const { name, needsAction } = activity;
    const applying = activity.tasks.filter(({ status }) => status !== 'DISABLED');
    const required = applying.filter(({ internal }) => !internal);
    const tasks = activity.tasks.map((task) => this.shownTask(activity, task));
    const open = tasks.filter(isOpen);
    const hasBegun = applying.some(({ status }) => status !== 'CREATED');
    return {
      name,
      status:
        open.length === 0
          ? 'COMPLETED'
          : needsAction
            ? 'ACTION_NEEDED'
            : hasBegun
              ? 'IN_PROGRESS'
              : 'NOT_STARTED',
      isOnHold: open.length > 0 && open.every(({ isOnHold }) => isOnHold),
      isBlocked: this.isBlocked(activity, activity.tasks.find(isOpen)),
      ...sandboxOnly({
        waitsFor: this.all
          .filter((one) => activity.waitsForActivities.includes(one.name) && !isDone(one))
          .map((one) => one.name),
      }),
      tasks,
      ...(required.length > 0 && {
        tasksSummary: {
          external: {
            required: {
              total: required.length,
              complete: required.filter((one) => !isOpen(one)).length,
            },
          },
        },
      }),
    };
  }
  private shownTask(activity: KeptActivity, task: KeptTask): OnboardingTask {
    const { name, companyTaskId, status } = task;
    const onHoldDescription = this.holdOf(task);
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
