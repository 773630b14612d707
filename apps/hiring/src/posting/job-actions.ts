import { ensureDeleted } from '@vandrel/framework/answers';
import { openDrawer } from '@vandrel/framework/drawers';
import { logAndSwallow, mustBeShown, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { LocaleService, translator } from '@vandrel/framework/locale';
import {
  messageArgsOf,
  messageTextOf,
  VandrelMessageConfirmDelete,
} from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { compact } from 'es-toolkit';
import { pageNames } from '../analytics/hiring-analytics';
import { hiringService } from '../client';
import { jobPhases } from '../codes';
import type { JobPosting, JobRow } from '../records';
import type { HiringStageController } from '../stage/hiring-stage-controller';
import type { Key } from '../texts/en';
import { jobAnalytics, type MenuPlace } from './job-analytics';
import { isClosed, jobLabelOf } from './job-record';

const textOf = translator<Key>();

interface JobAction {
  /** The header of the error if the action fails. */
  failedHeader: Key;
  jobTitle: string;
  work(): Promise<unknown>;
  /** Reports the result to analytics. */
  report?(isDone: boolean): void;
}
interface FailedJobAction extends Pick<JobAction, 'failedHeader'> {
  error: unknown;
  retry(): unknown;
}

/** Returns the question to the user. The count is undefined if it couldn't be loaded. */
function deletionTextOf(candidateCount: number | undefined): Key {
  if (candidateCount === undefined) return 'hiring.delete.text';
  return candidateCount > 0 ? 'hiring.delete.counted' : 'hiring.delete.unused';
}

/**
 * Copies of a job look the same, so the question tells how many applications would be deleted. It
 * loads the current number.
 */
async function questionToDelete(caid: string, job: JobRow): Promise<VandrelMessageConfirmDelete> {
  const counts = await hiringService
    .counts({ caid })
    .catch(logAndSwallow('The question does without their number.'));
  const total = counts && (counts[job.id]?.total ?? 0);
  const args = [jobLabelOf(job), `${total ?? ''}`];
  return new VandrelMessageConfirmDelete(
    'hiring.delete',
    deletionTextOf(total),
    'hiring.delete.header',
    args,
  );
}

/** Returns the error message that the user sees. */
function errorTextOf(error: unknown): string {
  const locale = inject(LocaleService);
  const messages = (error as Partial<RemoteOperationError>).messageGroup?.messages ?? [];
  const texts = messages.map((message) =>
    locale.text(messageTextOf(message), messageArgsOf(message)),
  );
  return texts.join(' ') || locale.text('qel.core.error.text');
}

/** Changes a job. If the response is lost, `isDone` checks whether the job was changed. */
export const changeJob = (
  key: { caid: string; jobPostId: string },
  send: () => Promise<unknown>,
  isDone: (posting: JobPosting) => boolean,
): Promise<void> =>
  new IdempotentRequest().send(send, async () => {
    const posting = await hiringService.posting(key);
    return isDone(posting);
  });

/** The actions for a job, in the list and on its own page. */
export class JobActions {
  failedAction: FailedJobAction | undefined = undefined;
  isRunning = false;
  /** True while a component shows failed actions. */
  private isWatched = false;

  constructor(
    private readonly stage: HiringStageController,
    private readonly place: () => MenuPlace,
    /**
     * The number of candidates that the user sees. Undefined if the menu isn't next to a list of
     * candidates.
     */
    private readonly candidateCount: () => number | undefined = () => undefined,
  ) {
    observed(this, { isWatched: false });
  }

  menuOf(job: JobRow): RowMenuOption[] {
    const { canEdit, canManage } = this.stage.rights;
    const isDraft = job.phase === jobPhases.draft;
    const option = (text: Key, onClick: () => unknown) => ({
      text,
      autoId: `${text}.option`,
      disabled: this.isRunning,
      onClick,
    });
    const canClose = canManage && !isDraft && !isClosed(job);
    return compact([
      canEdit && option(isDraft ? 'hiring.continue' : 'hiring.edit', () => this.edit(job)),
      canEdit && !isDraft && option('hiring.editProcess', () => this.editProcess(job)),
      canManage && option('hiring.duplicate', () => this.duplicate(job)),
      canClose && option('hiring.close', () => this.close(job)),
      canManage && option('hiring.delete', () => this.remove(job)),
    ]);
  }

  add(): Promise<void> {
    jobAnalytics.openWizard(pageNames.dashboard);
    return this.stage.open('posting', 'new');
  }
  edit(job: JobRow): Promise<void> {
    jobAnalytics.choose('Edit', job, this.place());
    return this.stage.open('posting', job.id);
  }

  /** Changes only this job's own copy of the process. */
  private editProcess({ id, title, status }: JobRow) {
    openDrawer('vandrel.app.candidatemanagement.drawers.hiringProcess', {
      caid: this.actionContext.caid,
      job: { id, title, status, candidateCount: this.candidateCount() },
    });
  }

  /** Copies a job, and opens the copy, which is a draft. */
  duplicate(job: JobRow): Promise<void> {
    const { caid, place } = this.actionContext;
    const { currentStep: viewBefore } = this.stage.steps;
    const copying = new IdempotentSave<string, JobPosting>({
      create: (jobPostId, requestId) => hiringService.duplicate({ caid, jobPostId }, { requestId }),
      find: async () => await hiringService.postings({ caid }),
      idOf: ({ id }) => id,
      isIt: ({ phase, details }) =>
        phase === jobPhases.draft && details.title.startsWith(job.title.slice(0, 100)),
    });
    return this.run({
      failedHeader: 'hiring.duplicate.failed',
      jobTitle: job.title,
      work: async () => {
        const copy = await copying.save(job.id);
        this.showToast('hiring.duplicated', job);
        // If the user has left the list, the copy isn't opened. They can find it there later.
        const isHere =
          this.stage.steps.currentStep === viewBefore && this.stage.company?.caid === caid;
        if (!isHere) return;
        this.stage.copyIds.add(copy.id);
        jobAnalytics.openWizard(place, { isCopy: true });
        await this.stage.open('posting', copy.id);
      },
      report: (isDone) => jobAnalytics.choose('Duplicate', job, place, isDone),
    });
  }

  close(job: JobRow): Promise<void> {
    const { caid, place } = this.actionContext;
    const key = { caid, jobPostId: job.id };
    return this.run({
      failedHeader: 'hiring.close.failed',
      jobTitle: job.title,
      work: async () => {
        await changeJob(key, () => hiringService.close(key), isClosed);
        this.showToast('hiring.closed.done', job);
      },
      report: (isDone) => jobAnalytics.choose('Close', job, place, isDone),
    });
  }

  async remove(job: JobRow): Promise<void> {
    const { caid, place } = this.actionContext;
    jobAnalytics.askToDelete(job, place);
    const message = await questionToDelete(caid, job);
    const question = textOf(message.text as Key, ...messageArgsOf(message));
    const answer = await showMessage(message);
    if (answer !== VandrelMessageConfirmDelete.DELETE) {
      const isByButton = answer === VandrelMessageConfirmDelete.CANCEL;
      jobAnalytics.cancelDelete(job, place, isByButton, question);
      return;
    }
    const isStillThere = async () => {
      const postings = await hiringService.postings({ caid });
      return postings.some(({ id }) => id === job.id);
    };
    await this.run({
      failedHeader: 'hiring.delete.failed',
      jobTitle: job.title,
      work: async () => {
        await ensureDeleted(hiringService.remove({ caid, jobPostId: job.id }), isStillThere);
        this.showToast('hiring.deleted', job);
        const { step, subjectId } = this.stage.steps.place;
        if (step === 'job' && subjectId === job.id) await this.stage.open('jobs');
      },
      report: (isDone) => jobAnalytics.remove(job, place, isDone, question),
    });
  }

  private get actionContext() {
    return { caid: this.stage.company!.caid, place: this.place() };
  }

  private showToast(text: Key, job: JobRow) {
    void toast(textOf(text, jobLabelOf(job)));
  }

  /** Called while a component shows failed actions. Returns a function that ends this. */
  watch = (): (() => void) => {
    this.isWatched = true;
    return () => {
      this.isWatched = false;
    };
  };

  /**
   * Runs one action at a time. An error is shown until the next action. If the user has left the
   * page, they get a message with the job's title.
   */
  async run(action: JobAction): Promise<void> {
    const { failedHeader, jobTitle } = action;
    if (this.isRunning) return;
    this.isRunning = true;
    this.failedAction = undefined;
    try {
      await action.work();
      action.report?.(true);
    } catch (error) {
      action.report?.(false);
      if (!mustBeShown(error)) return;
      if (!this.isWatched) return inject(ServerMessageService).reportFailure('', error, jobTitle);
      Tracker.errors.log(error);
      jobAnalytics.showError(this.place(), textOf(failedHeader), errorTextOf(error));
      this.failedAction = { failedHeader, error, retry: () => this.run(action) };
    } finally {
      this.isRunning = false;
    }
  }
}
