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
      isPart: () => this.find(name) !== undefined,
      // Only open tasks count as unfinished. A task that can't be done yet doesn't stop the user
      // from going on.
      faults: () => this.isOpen(this.find(name)),
    })),
    enter: (wished) =>
      wished ??
      (this.tasks.find(this.isOpen) ?? this.tasks.find(this.isDone) ?? this.tasks[0])?.name,
  });
  readonly company: WorkingCompany;
  /** The names of tasks that were completed here. The loaded progress may not include them yet. */
  private completed: ReadonlySet<string> = new Set();
  private readonly started = new Map<string, Promise<void>>();

  constructor(
    private readonly frame: SetupController,
    private readonly activity: string,
  ) {
    this.company = frame.company!;
    observed(this);
  }

  connect(place: Place) {
    const shown = reaction(
      () => this.steps.shown?.id,
      (name) => name !== undefined && this.start(name),
    );
    return [shown, ...this.steps.connect(place)];
  }

  get listed(): ListedActivity | undefined {
    return this.frame.activities.find(({ name }) => name === this.activity);
  }
  get isViewOnly(): boolean {
    const state = this.listed?.state;
    return state === 'viewed' || state === 'over';
  }
  get name(): string {
    return this.steps.shown?.id ?? '';
  }
  get isCompleted(): boolean {
    return this.isDone(this.find(this.name));
  }

  async complete(): Promise<void> {
    await this.completeAndStay();
    // Not awaited, because leaving the page waits for this function to end.
    if (!this.steps.hasNext) void this.frame.open();
  }
  async completeAndStay(): Promise<void> {
    const task = this.find(this.name);
    if (!task || this.isDone(task)) return;
    // The request that marks the task as started has to arrive before the one that completes it.
    await this.started.get(task.name);
    const isCompleted = async () => {
      await this.frame.progress.renew();
      return this.isDone(this.find(task.name));
    };
    await new IdempotentRequest().send(
      () => setSetupTaskStatus(this.company.caid, task.companyTaskId, 'COMPLETED'),
      isCompleted,
    );
    this.completed = new Set([...this.completed, task.name]);
    setupAnalytics.completeTask(this.frame.setup.template, task.name);
    await this.frame.progress.renew();
  }

  openSignatory(): void {
    void this.steps.open(undefined, taskNames.signatory);
  }

  /** The tasks that apply to the company and aren't on hold. */
  private get tasks(): readonly OnboardingTask[] {
    const { tasks = [] } = this.listed?.activity ?? {};
    return tasks.filter(
      ({ name, status, isOnHold }) =>
        Object.hasOwn(taskViews, name) && status !== 'DISABLED' && !isOnHold,
    );
  }
  private find(name: string) {
    return this.tasks.find((task) => task.name === name);
  }
  private readonly isDone = (task: OnboardingTask | undefined): boolean =>
    task !== undefined && (task.status === 'COMPLETED' || this.completed.has(task.name));
  private readonly isOpen = (task: OnboardingTask | undefined): boolean =>
    task !== undefined && !task.isBlocked && !this.isDone(task);

  /** Marks the task as started, so that colleagues see that someone works on it. */
  private start(name: string) {
    if (!isNew(this.find(name)) || this.started.has(name) || taskViews[name]?.isOnlyRead) return;
    const starting = this.begin(name).catch((error) => {
      this.started.delete(name);
      logAndSwallow('The task does not show as started.')(error);
    });
    this.started.set(name, starting);
  }
  /**
   * Loads the progress again first, so that a task that a colleague has completed isn't set back.
   */
  private async begin(name: string): Promise<void> {
    await this.frame.progress.renew();
    const task = this.find(name);
    if (isNew(task))
      await setSetupTaskStatus(this.company.caid, task?.companyTaskId, 'IN_PROGRESS');
  }
}

const isNew = (task: OnboardingTask | undefined) =>
  task?.status === 'CREATED' || task?.status === 'NOT_STARTED';
