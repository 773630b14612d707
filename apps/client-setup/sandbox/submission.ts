import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Submission } from '../src/signing/signing-service';
import { setupMessage } from './messages';

/** How long the firm takes to process a submission, in milliseconds. */
const processingTime = 5000;

/** Keeps the state of the whole set-up after the client has submitted it. */
export class SubmissionBook {
  private sentAt: number | undefined;
  private hasPriorWages: boolean | undefined;
  /** True if staff submitted it again after a failure. */
  private isRepeated = false;
  private isCompleted = false;

  constructor(
    private readonly now: () => number,
    private readonly isFaulty: boolean,
  ) {}

  get status(): Submission['overallStatus'] {
    if (this.isRepeated) return 'SUCCESS';
    if (this.sentAt === undefined) return undefined;
    if (this.now() < this.sentAt + processingTime) return 'PENDING';
    return this.isFaulty ? 'FAILED' : 'SUCCESS';
  }
  /**
   * A submission that succeeds at the first try is done. After a repeated one, staff have to
   * complete it.
   */
  get isDone(): boolean {
    return this.status === 'SUCCESS' && (this.isCompleted || !this.isRepeated);
  }
  /** Why the last task of the set-up is on hold. */
  get holdReason(): string | undefined {
    if (!this.status) return undefined;
    return this.status === 'FAILED' ? 'SUBMIT_FAIL' : 'SUBMIT_SUCCESS';
  }

  submit({ hasPriorWages }: Pick<Submission, 'hasPriorWages'>): void {
    this.sentAt = this.now();
    this.hasPriorWages = hasPriorWages;
  }
  repeat(): void {
    this.isRepeated = true;
  }
  complete(): void {
    this.isCompleted = true;
  }

  record(language: string): Submission {
    const { status: overallStatus, hasPriorWages } = this;
    const errorDescription = setupMessage({ id: 'SETUP341' }, language).messageText;
    return {
      overallStatus,
      ...(overallStatus === 'FAILED' && { errors: [{ errorCode: 'SETUP341', errorDescription }] }),
      hasPriorWages,
      ...(this.isRepeated && sandboxOnly({ isCompletionDue: !this.isCompleted })),
    };
  }
}
