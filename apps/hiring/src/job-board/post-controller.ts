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
const maxClockDifference = 5 * 60_000;
/** True for a time without hours, because some services send only the day. */
const isDay = (ticks: number) => ticks > 0 && ticks % 86_400_000 === 0;

export class PostJobController {
  readonly edit = new EditForm<JobForm>({
    start: emptyJob(),
    // A new choice resets these fields. Otherwise, an email address could be sent as a web address,
    // for example.
    perChoice: () => ({ applyMethod: { applyAddress: '' }, hasSalary: noSalary }),
    save: (form) => this.post(form),
    nextRecord: emptyJob,
  });
  readonly drawer = new DrawerBase<PostJobDrawerContext>({
    forms: this.edit.formId,
    isSaving: () => this.edit.isSending,
    onLeaveQuestion: ({ cause = '' }) => jobBoardAnalytics.asked(cause),
    onLeaveAnswer: jobBoardAnalytics.answered,
    onLeave: ({ cause = '' }) => !this.postingResult && jobBoardAnalytics.cancel(cause, this.stage),
  });
  postingResult: PostingResult | undefined = undefined;
  /** The pay field that the user typed in last. */
  lastPay: PayField = 'minimumPay';
  private place!: PlaceInCompany;
  /** True if the user has already posted a job in this drawer. */
  private isNextJob = false;
  private creation: IdempotentSave<JobInput, SentJob> | undefined = undefined;

  constructor() {
    makeObservable(this, { postingResult: observableRef, lastPay: observableRef });
  }
  connect(place: PlaceInCompany) {
    this.place = place;
    this.creation = this.newCreation();
    this.drawer.connect(place);
  }

  get stage(): string | undefined {
    return this.isNextJob ? 'Post a Job Confirmation' : this.drawer.context?.stage;
  }
  typePay(field: PayField, typed: string): void {
    this.lastPay = field;
    this.edit.field(field).onChange(typed);
  }
  /** Starts a new job with an empty form. */
  startAgain(): void {
    this.creation = this.newCreation();
    this.isNextJob = true;
    this.postingResult = undefined;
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
    let sentJob: SentJob;
    try {
      sentJob = await this.creation!.save(job);
    } catch (error) {
      const errors = messagesIn(error).map((message) => ({
        id: message.messageId ?? '',
        text: messageTextOf(message),
      }));
      jobBoardAnalytics.save({ ...report, isPosted: false, errors });
      for (const shownError of errors)
        jobBoardAnalytics.showError(shownError, errors.length, error as RemoteOperationError);
      if (!isNotConnected(error)) throw error;
      // The form keeps its values while the user connects the company. Then the job is sent again.
      const canConnect = canConnectJobBoard(company) && boardPage('connect') !== '';
      const isConnectedNow = canConnect && (await connectBoard(company.caid));
      if (isConnectedNow) return this.post(form);
      throw notConnectedError();
    }
    jobBoardAnalytics.save({ ...report, isPosted: true, errors: [] });
    const sponsorshipResult = await this.sponsor(
      company.caid,
      sentJob.id,
      prepareBudgetDetails(form),
    );
    this.postingResult = {
      title: sentJob.title,
      isAsFirstSent: this.isAsFirstSent,
      ...sponsorshipResult,
    };
  }

  private isAsFirstSent = false;
  private newCreation(): IdempotentSave<JobInput, SentJob> {
    this.isAsFirstSent = false;
    const caid = () => this.place.company.caid;
    // The jobs that exist before the save. The company may have another job with the same title
    // from the same day.
    const jobsBefore = jobBoardService.list(caid()).catch(() => []);
    let postedSince = Number.POSITIVE_INFINITY;
    return new IdempotentSave<JobInput, SentJob>({
      create: async (job, requestId) => {
        postedSince = Math.min(postedSince, Date.now() - maxClockDifference);
        const id = await jobBoardService.post(caid(), { ...job, requestId });
        return { id, title: job.title };
      },
      find: async () => {
        const jobs = await jobBoardService.list(caid());
        const added = differenceBy(jobs, await jobsBefore, ({ id }) => id);
        const recent = added.filter(
          ({ dateTicks = 0 }) => dateTicks >= postedSince || isDay(dateTicks),
        );
        return recent.map(({ id, title = '', requestId }) => ({ id, title, requestId }));
      },
      isIt: (sent, job) => sent.title === job.title,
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
    const request = new IdempotentRequest();
    const isSponsored = async () => {
      const jobs = await jobBoardService.list(caid);
      return jobs.some((job) => job.id === id && job.budget?.amount === budget.amount);
    };
    try {
      await request.send(() => jobBoardService.sponsor(caid, id, budget), isSponsored);
      return {};
    } catch (error) {
      Tracker.errors.log(error);
      return { notSponsoredReasons: reasonsIn(error), maybeSponsored: request.isInDoubt };
    }
  }
}

const reasonsIn = (error: unknown) => messagesIn(error).map(messageTextOf);
const notConnectedError = () =>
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
