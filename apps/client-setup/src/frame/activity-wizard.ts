import type { WorkingCompany } from '@vandrel/company/identity';
import { setSetupTaskStatus } from '@vandrel/company/setup-tasks';
import { logAndSwallow } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { mapValues } from 'es-toolkit';
import { reaction } from 'mobx';
import { setupAnalytics } from '../analytics/setup-analytics';
import { taskNames } from '../codes';
import type { OnboardingTask } from '../records';
import { taskViews } from '../tasks';
import type { ListedActivity, SetupController } from './setup-controller';
import type { Task } from './task';
import { viewOnly } from './view-only';

/** Leads the user through the tasks of one activity, and back to the list after the last one. */
export class ActivityWizard implements Task {
  readonly steps = new Steps<string>({
    address: 'task',
    views: mapValues(taskViews, (view, name) => ({
      ...view,
      load: () => (this.isViewOnly ? view.load().then(viewOnly) : view.load()),
      isPart: () => this.findTask(name) !== undefined,
      // Only open tasks count as unfinished. A task that can't be done yet doesn't stop the user
      // from going on.
      faults: () => this.isOpen(this.findTask(name)),
    })),
    enter: (wished) => wished ?? this.firstTask?.name,
  });
  readonly company: WorkingCompany;
  /** The names of tasks that were completed here. The loaded progress may not include them yet. */
  private completedTaskNames: ReadonlySet<string> = new Set();
  /** The requests that mark tasks as started, by the names of the tasks. */
  private readonly startRequests = new Map<string, Promise<void>>();

  constructor(
    private readonly setup: SetupController,
    private readonly activityName: string,
  ) {
    this.company = setup.company!;
    observed(this);
  }

  connect(place: Place) {
    const endMarking = reaction(
      () => this.steps.currentStep?.id,
      (taskName) => taskName !== undefined && this.markAsStarted(taskName),
    );
    return [endMarking, ...this.steps.connect(place)];
  }

  get listedActivity(): ListedActivity | undefined {
    return this.setup.activities.find(({ name }) => name === this.activityName);
  }
  get isViewOnly(): boolean {
    const state = this.listedActivity?.state;
    return state === 'viewOnly' || state === 'tooLate';
  }
  get name(): string {
    return this.steps.currentStep?.id ?? '';
  }
  get isCompleted(): boolean {
    return this.isDone(this.findTask(this.name));
  }

  async complete(): Promise<void> {
    await this.completeAndStay();
    // Not awaited, because leaving the page waits for this function to end.
    if (!this.steps.hasNext) void this.setup.open();
  }
  async completeAndStay(): Promise<void> {
    const task = this.findTask(this.name);
    if (!task || this.isDone(task)) return;
    // The request that marks the task as started has to arrive before the one that completes it.
    await this.startRequests.get(task.name);
    const isCompleted = async () => {
      await this.setup.progress.renew();
      return this.isDone(this.findTask(task.name));
    };
    await new IdempotentRequest().send(
      () => setSetupTaskStatus(this.company.caid, task.companyTaskId, 'COMPLETED'),
      isCompleted,
    );
    this.completedTaskNames = new Set([...this.completedTaskNames, task.name]);
    setupAnalytics.completeTask(this.setup.area.templateName, task.name);
    await this.setup.progress.renew();
  }

  openSignatory(): void {
    void this.steps.show(taskNames.signatory);
  }

  /** The tasks that apply to the company and aren't on hold. */
  private get tasks(): readonly OnboardingTask[] {
    const { tasks = [] } = this.listedActivity?.activity ?? {};
    return tasks.filter(
      ({ name, status, isOnHold }) =>
        Object.hasOwn(taskViews, name) && status !== 'DISABLED' && !isOnHold,
    );
  }
  /** The task that opens first: one that is still open, or else a completed one. */
  private get firstTask(): OnboardingTask | undefined {
    return this.tasks.find(this.isOpen) ?? this.tasks.find(this.isDone) ?? this.tasks[0];
  }
  private findTask(name: string) {
    return this.tasks.find((task) => task.name === name);
  }
  private readonly isDone = (task: OnboardingTask | undefined): boolean =>
    task !== undefined && (task.status === 'COMPLETED' || this.completedTaskNames.has(task.name));
  private readonly isOpen = (task: OnboardingTask | undefined): boolean =>
    task !== undefined && !task.isBlocked && !this.isDone(task);

  /** Marks the task as started, so that colleagues see that someone works on it. */
  private markAsStarted(name: string) {
    const isMarked = this.startRequests.has(name);
    if (isMarked || !isNew(this.findTask(name)) || taskViews[name]?.isOnlyRead) return;
    const request = this.sendStart(name).catch((error) => {
      this.startRequests.delete(name);
      logAndSwallow('The task does not show as started.')(error);
    });
    this.startRequests.set(name, request);
  }
  /**
   * Loads the progress again first, so that a task that a colleague has completed isn't set back.
   */
  private async sendStart(name: string): Promise<void> {
    await this.setup.progress.renew();
    const task = this.findTask(name);
    if (isNew(task))
      await setSetupTaskStatus(this.company.caid, task?.companyTaskId, 'IN_PROGRESS');
  }
}

const isNew = (task: OnboardingTask | undefined) =>
  task?.status === 'CREATED' || task?.status === 'NOT_STARTED';
