import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditForm } from '@vandrel/framework/edit-form';
import { type RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { messageTextOf, VandrelMessage } from '@vandrel/framework/messages';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { differenceBy } from 'es-toolkit';
import { makeObservable, observableRef } from 'mobx';
import { boardPage, canConnectJobBoard } from './board';
import { connectBoard } from './connect-dialog';
import { jobBoardAnalytics } from './job-board-analytics';
import { isNotConnected, jobBoardService, messagesIn } from './job-board-service';
import {
  emptyJob,
  type JobForm,
  noSalary,
  type PayField,
  prepareBudgetDetails,
  prepareJobDetails,
} from './job-form';
import type { BudgetInput, JobInput } from './records';
import type { Key } from './texts/en';

export interface PostJobDrawerContext {
  /** The page from which the drawer was opened, as the reports name it. */
  stage?: string;
}

/** The result of posting a job. */
export interface PostingResult {
  title: string;
  /**
   * Set if the job is posted, but couldn't be sponsored. Empty if the job board gives no reasons.
   */
  notSponsoredReasons?: readonly string[];
  /** True if the response was lost, so that the job may be sponsored after all. */
  maybeSponsored?: boolean;
  /** True if an earlier try was saved. Later changes in the form aren't in that job. */
  isAsFirstSent: boolean;
}

interface SentJob {
  id: string;
  title: string;
  requestId?: string;
}
/** How far the job board's clock may be behind the browser's, in milliseconds. */
const drift = 5 * 60_000;
/** True for a time without hours, because some services send only the day. */
const isDay = (ticks: number) => ticks > 0 && ticks % 86_400_000 === 0;

export class PostJobController {
  readonly edit = new EditForm<JobForm>({
    start: emptyJob(),
    // A new choice resets these fields. Otherwise, an email address could be sent as a web address,
    // for example.
    perChoice: () => ({ applyMethod: { applyAddress: '' }, hasSalary: noSalary }),
    save: (form) => this.post(form),
    next: emptyJob,
  });
  readonly drawer = new DrawerBase<PostJobDrawerContext>({
    forms: this.edit.formId,
    isSaving: () => this.edit.isSending,
    onAsked: ({ cause = '' }) => jobBoardAnalytics.asked(cause),
    onAnswered: jobBoardAnalytics.answered,
    onLeft: ({ cause = '' }) => !this.posted && jobBoardAnalytics.cancel(cause, this.stage),
  });
  posted: PostingResult | undefined = undefined;
  /** The pay field that the user typed in last. */
  lastPay: PayField = 'minimumPay';
  private place!: PlaceInCompany;
  private isNext = false;
  private entry: IdempotentSave<JobInput, SentJob> | undefined = undefined;

  constructor() {
    makeObservable(this, { posted: observableRef, lastPay: observableRef });
  }
  connect(place: PlaceInCompany) {
    this.place = place;
    this.entry = this.newEntry();
    this.drawer.connect(place);
  }

  get stage(): string | undefined {
    return this.isNext ? 'Post a Job Confirmation' : this.drawer.context?.stage;
  }
  typePay(field: PayField, typed: string): void {
    this.lastPay = field;
    this.edit.field(field).onChange(typed);
  }
  /** Starts a new job with an empty form. */
  startAgain(): void {
    this.entry = this.newEntry();
    this.isNext = true;
    this.posted = undefined;
  }

  private async post(form: JobForm): Promise<void> {
    const { company } = this.place;
    const job = prepareJobDetails(form, company.displayName);
    const report = {
      hasSalary: form.hasSalary,
      title: job.title,
      applyMethod: form.applyMethod,
      isResumeRequired: form.isResumeRequired,
      stage: this.stage,
    };
    let sent: SentJob;
    try {
      sent = await this.entry!.save(job);
    } catch (error) {
      const errors = messagesIn(error).map((message) => ({
        id: message.messageId ?? '',
        text: messageTextOf(message),
      }));
      jobBoardAnalytics.save({ ...report, isPosted: false, errors });
      for (const one of errors)
        jobBoardAnalytics.showError(one, errors.length, error as RemoteOperationError);
      if (!isNotConnected(error)) throw error;
      // The form keeps its values while the user connects the company. Then the job is sent again.
      if (canConnectJobBoard(company) && boardPage('connect') && (await connectBoard(company.caid)))
        return this.post(form);
      throw notConnected();
    }
    jobBoardAnalytics.save({ ...report, isPosted: true, errors: [] });
    const sponsoring = await this.sponsor(company.caid, sent.id, prepareBudgetDetails(form));
    this.posted = { title: sent.title, isAsFirstSent: this.isAsFirstSent, ...sponsoring };
  }

  private isAsFirstSent = false;
  private newEntry(): IdempotentSave<JobInput, SentJob> {
    this.isAsFirstSent = false;
    const caid = () => this.place.company.caid;
    // The jobs that exist before the save. The company may have another job with the same title
    // from the same day.
    const before = jobBoardService.list(caid()).catch(() => []);
    let since = Number.POSITIVE_INFINITY;
    return new IdempotentSave<JobInput, SentJob>({
      create: async (job, requestId) => {
        since = Math.min(since, Date.now() - drift);
        return { id: await jobBoardService.post(caid(), { ...job, requestId }), title: job.title };
      },
      find: async () => {
        const added = differenceBy(
          await jobBoardService.list(caid()),
          await before,
          ({ id }) => id,
        );
        const recent = added.filter(({ dateTicks = 0 }) => dateTicks >= since || isDay(dateTicks));
        return recent.map(({ id, title = '', requestId }) => ({ id, title, requestId }));
      },
      isIt: (one, { title }) => one.title === title,
      // Posted jobs can only be changed on the job board, so the earlier one stays as it is.
      change: async (sent) => {
        this.isAsFirstSent = true;
        return sent;
      },
    });
  }

  /**
   * Sponsors a job that is already posted. An error here doesn't change that, so it is returned and
   * not thrown.
   */
  private async sponsor(
    caid: string,
    id: string,
    budget: BudgetInput,
  ): Promise<Pick<PostingResult, 'notSponsoredReasons' | 'maybeSponsored'>> {
    if (!budget.amount) return {};
    const entry = new IdempotentRequest();
    const isThere = async () => {
      const jobs = await jobBoardService.list(caid);
      return jobs.some((job) => job.id === id && job.budget?.amount === budget.amount);
    };
    try {
      await entry.send(() => jobBoardService.sponsor(caid, id, budget), isThere);
      return {};
    } catch (error) {
      Tracker.errors.log(error);
      return { notSponsoredReasons: reasonsIn(error), maybeSponsored: entry.isInDoubt };
    }
  }
}

const reasonsIn = (error: unknown) => messagesIn(error).map(messageTextOf);
const notConnected = () =>
  new ValidationError('The job board is not connected.', {
    messageGroup: {
      messages: [
        new VandrelMessage(
          undefined,
          'jobs.connect.again' satisfies Key,
          'ERROR',
          [],
          'jobs.runOut' satisfies Key,
        ),
      ],
    },
  });
