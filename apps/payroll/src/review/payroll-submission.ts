import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import type { SubmissionState, SubmitPayrollRequest } from '@vandrel/payroll/records';
import { loadSubmission } from '@vandrel/payroll/saving';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { ReviewPayrollStateManager } from './review-payroll-state-manager';

export type SubmissionPhase = RequestPhase;
type SubmissionOptions = Omit<SubmitPayrollRequest, 'submissionId'>;

/** Submits payrolls. Each is submitted only once, even if a response is lost. */
export class PayrollSubmission {
  static readonly registeredName = 'PayrollSubmission';
  private readonly requests: IdempotentRequests<PayrollKey, SubmissionOptions, SubmissionState>;

  constructor(
    service: Pick<typeof payrollService, 'submitPayroll'> & {
      submission: typeof loadSubmission;
    } = {
      ...payrollService,
      submission: loadSubmission,
    },
    review = inject(ReviewPayrollStateManager),
  ) {
    this.requests = new IdempotentRequests({
      nameOf: ({ clientId, payPeriodId }) => JSON.stringify([clientId, payPeriodId]),
      async findDone(key, options, submissionId) {
        const shownSubmission = review.submitPayrollResponse;
        const current = await service.submission(key);
        const { submission: currentSubmission } = current;
        if (currentSubmission?.submissionId === submissionId) return current;
        // A colleague may have submitted the payroll meanwhile, or chosen another payment method.
        const isReplaced =
          shownSubmission !== undefined && currentSubmission?.submissionId === options.replaces;
        if (currentSubmission && !isReplaced) throw objection('qel.core.edit.theirsToo');
        return undefined;
      },
      async send(key, options, submissionId) {
        const answer = await service.submitPayroll(key, { ...options, submissionId });
        const { submission, ...payPeriodWithTotals } = answer ?? (await service.submission(key));
        // Some services don't return the payment method.
        const paymentMethod = submission?.paymentMethod ?? options.paymentOverride;
        return {
          ...payPeriodWithTotals,
          submission: submission && { ...submission, paymentMethod },
        };
      },
      find: (key) => service.submission(key),
      hasArrived: ({ submission }, { replaces }) =>
        Boolean(submission) && (!replaces || submission?.submissionId !== replaces),
      onStanding(key, submissionState, hasArrived) {
        review.receive(key, submissionState);
        if (hasArrived) tellChange('PAYROLL_SUBMITTED');
      },
    });
  }

  phaseOf(key: PayrollKey): SubmissionPhase | undefined {
    return this.requests.phaseOf(key);
  }
  /**
   * Rejects if the service refuses the payroll, or if its status can't be loaded. It isn't submitted
   * then.
   */
  submit(key: PayrollKey, options: SubmissionOptions): Promise<void> {
    return this.requests.send(key, options);
  }
  /** Loads whether the payroll has been submitted. */
  findOut(key: PayrollKey): Promise<void> {
    return this.requests.findOut(key);
  }
}
