import { ensureDeleted } from '@vandrel/framework/answers';
import { openDrawer } from '@vandrel/framework/drawers';
import { logAndSwallow, mustBeTold, type RemoteOperationError } from '@vandrel/framework/errors';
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
import { pageNames } from '../analytics/hiring-analytics';
import { hiringService } from '../client';
import { jobPhases } from '../codes';
import type { JobPosting, JobRow } from '../records';
import type { HiringStageController } from '../stage/hiring-stage-controller';
import type { Key } from '../texts/en';
import { jobAnalytics, type MenuPlace } from './job-analytics';
import { isClosed, jobLabelOf } from './job-record';

const textOf = translator<Key>();

interface FailedJobAction {
  header: Key;
  error: unknown;
  retry(): unknown;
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
  const text: Key =
    total === 0 ? 'hiring.delete.unused' : total ? 'hiring.delete.counted' : 'hiring.delete.text';
  return new VandrelMessageConfirmDelete('hiring.delete', text, 'hiring.delete.header', [
    jobLabelOf(job),
    `${total ?? ''}`,
  ]);
}

/** Returns the error message that the user sees. */
function said(error: unknown): string {
  const locale = inject(LocaleService);
  const messages = (error as Partial<RemoteOperationError>).messageGroup?.messages ?? [];
  return (
    messages.map((one) => locale.text(messageTextOf(one), messageArgsOf(one))).join(' ') ||
    locale.text('qel.core.error.text')
  );
}

/** Changes a job. If the response is lost, `isDone` checks whether the job was changed. */
export const changeJob = (
  at: { caid: string; jobPostId: string },
  send: () => Promise<unknown>,
  isDone: (job: JobPosting) => boolean,
): Promise<void> =>
  new IdempotentRequest().send(send, async () => isDone(await hiringService.posting(at)));

/** The actions for a job, in the list and on its own page. */
export class JobActions {
  failed: FailedJobAction | undefined = undefined;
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
    private readonly candidates: () => number | undefined = () => undefined,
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
    return [
      ...(canEdit
        ? [option(isDraft ? 'hiring.continue' : 'hiring.edit', () => this.edit(job))]
        : []),
      ...(canEdit && !isDraft ? [option('hiring.editProcess', () => this.editProcess(job))] : []),
      ...(canManage ? [option('hiring.duplicate', () => this.duplicate(job))] : []),
      ...(canManage && !isDraft && !isClosed(job)
        ? [option('hiring.close', () => this.close(job))]
        : []),
      ...(canManage ? [option('hiring.delete', () => this.remove(job))] : []),
    ];
  }

  write(): Promise<void> {
    jobAnalytics.write(pageNames.dashboard, false);
    return this.stage.open('posting', 'new');
  }
  edit(job: JobRow): Promise<void> {
    jobAnalytics.choose('Edit', job, this.place());
    return this.stage.open('posting', job.id);
  }

  /** Changes only this job's own copy of the process. */
  private editProcess({ id, title, status }: JobRow) {
    const job = { id, title, status, candidateCount: this.candidates() };
    openDrawer('vandrel.app.candidatemanagement.drawers.hiringProcess', {
      caid: this.here.caid,
      job,
    });
  }

  /** Copies a job, and opens the copy, which is a draft. */
  duplicate(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    const { shown } = this.stage.steps;
    const copying = new IdempotentSave<string, JobPosting>({
      create: (jobPostId, requestId) => hiringService.duplicate({ caid, jobPostId }, { requestId }),
      find: async () => await hiringService.postings({ caid }),
      idOf: ({ id }) => id,
      isIt: ({ phase, details }) =>
        phase === jobPhases.draft && details.title.startsWith(job.title.slice(0, 100)),
    });
    return this.run(
      'hiring.duplicate.failed',
      job.title,
      async () => {
        const copy = await copying.save(job.id);
        this.say('hiring.duplicated', job);
        // If the user has left the list, the copy isn't opened. They can find it there later.
        if (this.stage.steps.shown !== shown || this.stage.company?.caid !== caid) return;
        this.stage.copyIds.add(copy.id);
        jobAnalytics.write(place, true);
        await this.stage.open('posting', copy.id);
      },
      (isDone) => jobAnalytics.choose('Duplicate', job, place, isDone),
    );
  }

  close(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    const jobAt = { caid, jobPostId: job.id };
    return this.run(
      'hiring.close.failed',
      job.title,
      async () => {
        await changeJob(jobAt, () => hiringService.close(jobAt), isClosed);
        this.say('hiring.closed.done', job);
      },
      (isDone) => jobAnalytics.choose('Close', job, place, isDone),
    );
  }

  async remove(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    jobAnalytics.askToDelete(job, place);
    const message = await questionToDelete(caid, job);
    const said = textOf(message.text as Key, ...messageArgsOf(message));
    const answer = await showMessage(message);
    if (answer !== VandrelMessageConfirmDelete.DELETE)
      return jobAnalytics.keep(job, place, answer === VandrelMessageConfirmDelete.CANCEL, said);
    await this.run(
      'hiring.delete.failed',
      job.title,
      async () => {
        const look = async () => {
          const postings = await hiringService.postings({ caid });
          return postings.some(({ id }) => id === job.id);
        };
        await ensureDeleted(hiringService.remove({ caid, jobPostId: job.id }), look);
        this.say('hiring.deleted', job);
        const { step, subjectId } = this.stage.steps.place;
        if (step === 'job' && subjectId === job.id) await this.stage.open('jobs');
      },
      (isDone) => jobAnalytics.remove(job, place, isDone, said),
    );
  }

  private get here() {
    return { caid: this.stage.company!.caid, place: this.place() };
  }

  private say(text: Key, job: JobRow) {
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
   * page, they get a message with the job's `title`.
   */
  async run(
    header: Key,
    title: string,
    work: () => Promise<unknown>,
    report?: (isDone: boolean) => void,
  ): Promise<void> {
    if (this.isRunning) return;
    this.isRunning = true;
    this.failed = undefined;
    try {
      await work();
      report?.(true);
    } catch (error) {
      report?.(false);
      if (!mustBeTold(error)) return;
      if (!this.isWatched) return inject(ServerMessageService).tellFailure('', error, title);
      Tracker.errors.log(error);
      const retry = () => this.run(header, title, work, report);
      jobAnalytics.fail(this.place(), textOf(header), said(error));
      this.failed = { header, error, retry };
    } finally {
      this.isRunning = false;
    }
  }
}
