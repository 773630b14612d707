import { latest, OVERTAKEN } from '@vandrel/core/latest';
import type { RemoteOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import type { SubmissionStanding, SubmitPayrollRequest } from '@vandrel/payroll/records';
import { isEqual, memoize, omit } from 'es-toolkit';
import { makeAutoObservable, observable } from 'mobx';
import type { PayrollKey } from '../data/payroll-data-service';
import { PayrollSubmissionService } from '../data/payroll-submission-service';
import { payrollEvents } from './payroll-events';
import { ReviewPayrollStateManager } from './review-payroll-state-manager';

/**
 * - sending: it is on its way.
 * - findingOut: its answer was lost, and the service is being asked what has become of it.
 * - unknown: the service could not be reached for that either. The payroll may have been submitted.
 * - notArrived: the service knows nothing of it.
 */
export type SubmissionPhase = 'sending' | 'findingOut' | 'unknown' | 'notArrived';

/**
 * Hands payrolls in: each once, whatever is pressed and whatever gets lost on the way. It lives as long as the page, so that
 * whoever leaves the review and comes back finds a submission where it is.
 */
export class PayrollSubmission {
  static readonly registeredName = 'PayrollSubmission';
  /** Submissions by payroll, until the service has accepted or refused them. */
  private readonly attempts = observable.map<string, { phase: SubmissionPhase; request: SubmitPayrollRequest }>([], { deep: false });
  /** By payroll, too, so that a question about one does not drop the answer about another. */
  private readonly questionsOf = memoize((_name: string) => latest());

  constructor(
    private readonly service: Pick<PayrollSubmissionService, 'getStanding' | 'submit'> = inject(PayrollSubmissionService),
    private readonly review = inject(ReviewPayrollStateManager),
  ) {
    makeAutoObservable<this, 'questionsOf'>(this, { questionsOf: false }, { autoBind: true, deep: false });
  }

  phaseOf(key: PayrollKey): SubmissionPhase | undefined {
    return this.attempts.get(nameOf(key))?.phase;
  }

  /** Rejects when the service refuses the payroll: then nothing has happened. */
  async submit(key: PayrollKey, order: Omit<SubmitPayrollRequest, 'submissionId'>): Promise<void> {
    const name = nameOf(key);
    const former = this.attempts.get(name);
    if (former && former.phase !== 'notArrived') return;
    // The same order goes under the same id, in case the first one arrives after all.
    const isRepeated = former && isEqual(omit(former.request, ['submissionId']), order);
    const request = isRepeated ? former.request : { ...order, submissionId: Tracker.generateUUID() };
    this.attempts.set(name, { phase: 'sending', request });
    // An answer to an earlier question cannot know of this submission.
    this.questionsOf(name).end();
    try {
      const standing = await this.service.submit(key, request);
      this.settle(key, standing);
    } catch (error) {
      if (isRefusal(error)) {
        this.forget(name);
        throw error;
      }
      Tracker.errors.log(error);
      this.enter(name, 'findingOut');
      // The page shows that it is unknown.
      await this.findOut(key).catch(Tracker.errors.log);
    }
  }

  /** Asks the service whether the payroll has been submitted. Not while it is being sent: that brings the answer itself. */
  async findOut(key: PayrollKey): Promise<void> {
    const name = nameOf(key);
    if (this.phaseOf(key) === 'sending') return;
    this.enter(name, 'findingOut');
    try {
      const standing = await this.questionsOf(name).take(this.service.getStanding(key));
      if (standing !== OVERTAKEN) this.settle(key, standing);
    } catch (error) {
      this.enter(name, 'unknown');
      throw error;
    }
  }

  private enter(name: string, phase: SubmissionPhase) {
    const attempt = this.attempts.get(name);
    if (attempt) this.attempts.set(name, { ...attempt, phase });
  }
  private forget(name: string) {
    this.attempts.delete(name);
  }

  private settle(key: PayrollKey, standing: SubmissionStanding) {
    const name = nameOf(key);
    const attempt = this.attempts.get(name);
    const isAsBefore = standing.submission?.submissionId === attempt?.request.replaces;
    if (attempt && isAsBefore) this.enter(name, 'notArrived');
    else this.forget(name);
    this.review.receive(key, standing);
    if (attempt && !isAsBefore) payrollEvents.PAYROLL_SUBMITTED.onNext();
  }
}

const nameOf = ({ clientId, payPeriodId }: PayrollKey) => JSON.stringify([clientId, payPeriodId]);

/** The service itself has refused it. After a lost connection or a gateway's timeout the payroll may have arrived all the same. */
const isRefusal = (error: unknown) => {
  const { status = 0 } = (error as RemoteOperationError).causedBy ?? {};
  return status >= 400 && status < 500 && status !== 408;
};
