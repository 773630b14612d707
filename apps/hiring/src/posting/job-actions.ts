import { orGone } from '@vandrel/framework/answers';
import { openDrawer } from '@vandrel/framework/drawers';
import { logAndSwallow, mustBeTold, type RemoteOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { LocaleService, textBy } from '@vandrel/framework/locale';
import { argsOf, textIn, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { M3Service } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { at } from '../analytics/rule';
import { hiringService } from '../client';
import { jobPhases } from '../codes';
import type { JobPosting, JobRow } from '../records';
import type { HiringStage } from '../stage/hiring-stage';
import type { Key } from '../texts/en';
import { jobEvents, type MenuPlace } from './job-events';
import { calledJob, isClosed } from './job-record';

const textOf = textBy<Key>();

/** What has failed with a job, and can be tried once more. */
interface Failed {
  header: Key;
  error: unknown;
  retry(): unknown;
}

/** Copies of a job look alike: the question tells whose applications would go, also of who has applied since the job was read. */
async function questionToDelete(caid: string, job: JobRow): Promise<VandrelMessageConfirmDelete> {
  const counts = await hiringService.counts({ caid }).catch(logAndSwallow('The question does without their number.'));
  const total = counts && (counts[job.id]?.total ?? 0);
  const text: Key = total === 0 ? 'hiring.delete.unused' : total ? 'hiring.delete.counted' : 'hiring.delete.text';
  return new VandrelMessageConfirmDelete('hiring.delete', text, 'hiring.delete.header', [calledJob(job), `${total ?? ''}`]);
}

/** As the user reads it. */
function said(error: unknown): string {
  const locale = inject(LocaleService);
  const messages = (error as Partial<RemoteOperationError>).messageGroup?.messages ?? [];
  return messages.map((one) => locale.text(textIn(one), argsOf(one))).join(' ') || locale.text('qel.core.error.text');
}

/** Changes a job. Where the answer is lost, the job itself tells whether that is done. */
export const changeJob = (
  at: { caid: string; jobPostId: string },
  send: () => Promise<unknown>,
  isDone: (job: JobPosting) => boolean,
): Promise<void> => new SingleEntry().send(send, async () => isDone(await hiringService.posting(at)));

/** What can be done with a whole job, in the list and in its own view. */
export class JobActions {
  failed: Failed | undefined = undefined;
  isOn = false;
  /** Somebody sees what fails. */
  private isWatched = false;

  constructor(
    private readonly stage: HiringStage,
    private readonly place: () => MenuPlace,
    /** How many candidates the user has in sight; none where the menu stands beside something else. */
    private readonly candidates: () => number | undefined = () => undefined,
  ) {
    observed(this, { isWatched: false });
  }

  menuOf(job: JobRow): RowMenuOption[] {
    const { mayEdit, isFull } = this.stage.rights;
    const isDraft = job.phase === jobPhases.draft;
    const option = (text: Key, onClick: () => unknown) => ({ text, autoId: `${text}.option`, disabled: this.isOn, onClick });
    return [
      ...(mayEdit ? [option(isDraft ? 'hiring.continue' : 'hiring.edit', () => this.edit(job))] : []),
      ...(mayEdit && !isDraft ? [option('hiring.editProcess', () => this.editProcess(job))] : []),
      ...(isFull ? [option('hiring.duplicate', () => this.duplicate(job))] : []),
      ...(isFull && !isDraft && !isClosed(job) ? [option('hiring.close', () => this.close(job))] : []),
      ...(isFull ? [option('hiring.delete', () => this.remove(job))] : []),
    ];
  }

  write(): Promise<void> {
    jobEvents.write(at.dashboard, false);
    return this.stage.open('posting', 'new');
  }
  edit(job: JobRow): Promise<void> {
    jobEvents.choose('Edit', job, this.place());
    return this.stage.open('posting', job.id);
  }

  /** The job’s own: no other job changes with it. */
  private editProcess({ id, title, status }: JobRow) {
    const job = { id, title, status, candidates: this.candidates() };
    openDrawer('vandrel.app.candidatemanagement.drawers.hiringProcess', { caid: this.here.caid, job });
  }

  /** The copy is a draft, and somebody goes on writing it. */
  duplicate(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    const { shown } = this.stage.steps;
    const copying = new WrittenOnce<string, JobPosting>({
      create: (jobPostId, requestId) => hiringService.duplicate({ caid, jobPostId }, { requestId }),
      find: async () => await hiringService.postings({ caid }),
      idOf: ({ id }) => id,
      isIt: ({ phase, details }) => phase === jobPhases.draft && details.title.startsWith(job.title.slice(0, 100)),
    });
    return this.act(
      'hiring.duplicate.failed',
      job.title,
      async () => {
        const copy = await copying.save(job.id);
        this.say('hiring.duplicated', job);
        // Whoever has gone on meanwhile finds it in the list.
        if (this.stage.steps.shown !== shown || this.stage.company?.caid !== caid) return;
        this.stage.copies.add(copy.id);
        jobEvents.write(place, true);
        await this.stage.open('posting', copy.id);
      },
      (isDone) => jobEvents.choose('Duplicate', job, place, isDone),
    );
  }

  close(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    const jobAt = { caid, jobPostId: job.id };
    return this.act(
      'hiring.close.failed',
      job.title,
      async () => {
        await changeJob(jobAt, () => hiringService.close(jobAt), isClosed);
        this.say('hiring.closed.done', job);
      },
      (isDone) => jobEvents.choose('Close', job, place, isDone),
    );
  }

  async remove(job: JobRow): Promise<void> {
    const { caid, place } = this.here;
    jobEvents.askToDelete(job, place);
    const message = await questionToDelete(caid, job);
    const said = textOf(message.text as Key, ...argsOf(message));
    const answer = await showMessage(message);
    if (answer !== VandrelMessageConfirmDelete.DELETE)
      return jobEvents.keep(job, place, answer === VandrelMessageConfirmDelete.CANCEL, said);
    await this.act(
      'hiring.delete.failed',
      job.title,
      async () => {
        const look = async () => (await hiringService.postings({ caid })).some(({ id }) => id === job.id);
        await orGone(hiringService.remove({ caid, jobPostId: job.id }), look);
        this.say('hiring.deleted', job);
        const { step, of } = this.stage.steps.place;
        if (step === 'job' && of === job.id) await this.stage.open('jobs');
      },
      (isDone) => jobEvents.remove(job, place, isDone, said),
    );
  }

  private get here() {
    return { caid: this.stage.company!.caid, place: this.place() };
  }

  private say(text: Key, job: JobRow) {
    void toast(textOf(text, calledJob(job)));
  }

  /** For as long as what fails shows. */
  watch = (): (() => void) => {
    this.isWatched = true;
    return () => {
      this.isWatched = false;
    };
  };

  /** Once at a time. What fails stays in sight until the next try; whoever has left is told, with the job’s `title`. */
  async act(header: Key, title: string, work: () => Promise<unknown>, report?: (isDone: boolean) => void): Promise<void> {
    if (this.isOn) return;
    this.isOn = true;
    this.failed = undefined;
    try {
      await work();
      report?.(true);
    } catch (error) {
      report?.(false);
      if (!mustBeTold(error)) return;
      if (!this.isWatched) return inject(M3Service).tellFailure('', error, title);
      Tracker.errors.log(error);
      const retry = () => this.act(header, title, work, report);
      jobEvents.fail(this.place(), textOf(header), said(error));
      this.failed = { header, error, retry };
    } finally {
      this.isOn = false;
    }
  }
}
