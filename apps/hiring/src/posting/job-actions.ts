import { ensureDeleted } from '@vandrel/framework/answers';
import { openDrawer } from '@vandrel/framework/drawers';
import { logAndSwallow, mustBeTold, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { messageArgsOf, messageTextOf, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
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

/** What has failed with a job, and can be tried once more. */
interface FailedJobAction {
  header: Key;
  error: unknown;
  retry(): unknown;
}

/** Copies of a job look alike: the question tells whose applications would go, also of who has applied since the job was read. */
async function questionToDelete(caid: string, job: JobRow): Promise<VandrelMessageConfirmDelete> {
  const counts = await hiringService.counts({ caid }).catch(logAndSwallow('The question does without their number.'));
  const total = counts && (counts[job.id]?.total ?? 0);
  const text: Key = total === 0 ? 'hiring.delete.unused' : total ? 'hiring.delete.counted' : 'hiring.delete.text';
  return new VandrelMessageConfirmDelete('hiring.delete', text, 'hiring.delete.header', [jobLabelOf(job), `${total ?? ''}`]);
}

/** As the user reads it. */
function said(error: unknown): string {
  const locale = inject(LocaleService);
  const messages = (error as Partial<RemoteOperationError>).messageGroup?.messages ?? [];
  return messages.map((one) => locale.text(messageTextOf(one), messageArgsOf(one))).join(' ') || locale.text('qel.core.error.text');
}

/** Changes a job. Where the answer is lost, the job itself tells whether that is done. */
export const changeJob = (
  at: { caid: string; jobPostId: string },
  send: () => Promise<unknown>,
  isDone: (job: JobPosting) => boolean,
): Promise<void> => new IdempotentRequest().send(send, async () => isDone(await hiringService.posting(at)));

/** What can be done with a whole job, in the list and in its own view. */
export class JobActions {
  failed: FailedJobAction | undefined = undefined;
  isRunning = false;
  /** Somebody sees what fails. */
  private isWatched = false;

  constructor(
    private readonly stage: HiringStageController,
    private readonly place: () => MenuPlace,
    /** How many candidates the user has in sight; none where the menu stands beside something else. */
    private readonly candidates: () => number | undefined = () => undefined,
  ) {
    observed(this, { isWatched: false });
  }

  menuOf(job: JobRow): RowMenuOption[] {
    const { canEdit, canManage } = this.stage.rights;
    const isDraft = job.phase === jobPhases.draft;
    const option = (text: Key, onClick: () => unknown) => ({ text, autoId: `${text}.option`, disabled: this.isRunning, onClick });
    return [
      ...(canEdit ? [option(isDraft ? 'hiring.continue' : 'hiring.edit', () => this.edit(job))] : []),
      ...(canEdit && !isDraft ? [option('hiring.editProcess', () => this.editProcess(job))] : []),
      ...(canManage ? [option('hiring.duplicate', () => this.duplicate(job))] : []),
      ...(canManage && !isDraft && !isClosed(job) ? [option('hiring.close', () => this.close(job))] : []),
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

  /** The job’s own: no other job changes with it. */
  private editProcess({ id, title, status }: JobRow) {
    const job = { id, title, status, candidateCount: this.candidates() };
    openDrawer('vandrel.app.candidatemanagement.drawers.hiringProcess', { caid: this.here.caid, job });
  }

  /** The copy is a draft, and somebody goes on writing it. */
  duplicate(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    const { shown } = this.stage.steps;
    const copying = new IdempotentSave<string, JobPosting>({
      create: (jobPostId, requestId) => hiringService.duplicate({ caid, jobPostId }, { requestId }),
      find: async () => await hiringService.postings({ caid }),
      idOf: ({ id }) => id,
      isIt: ({ phase, details }) => phase === jobPhases.draft && details.title.startsWith(job.title.slice(0, 100)),
    });
    return this.run(
      'hiring.duplicate.failed',
      job.title,
      async () => {
        const copy = await copying.save(job.id);
        this.say('hiring.duplicated', job);
        // Whoever has gone on meanwhile finds it in the list.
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
        const look = async () => (await hiringService.postings({ caid })).some(({ id }) => id === job.id);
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

  /** For as long as what fails shows. */
  watch = (): (() => void) => {
    this.isWatched = true;
    return () => {
      this.isWatched = false;
    };
  };

  /** Once at a time. What fails stays in sight until the next try; whoever has left is told, with the job’s `title`. */
  async run(header: Key, title: string, work: () => Promise<unknown>, report?: (isDone: boolean) => void): Promise<void> {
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
