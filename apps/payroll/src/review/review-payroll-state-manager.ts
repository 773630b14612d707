import { inject } from '@vandrel/framework/injector';
import type { ServerMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import type {
  PayrollHold,
  PayrollHoldsAnswer,
  SubmissionState,
  SubmitPayrollAnswer,
  WireTransfer,
} from '@vandrel/payroll/records';
import type { PayrollKey } from '@vandrel/payroll/service';
import { PayrollState } from '../state/payroll-state';

/**
 * The submission of the reviewed payroll, and what delays it. Cleared when the user leaves the
 * review.
 */
export class ReviewPayrollStateManager {
  static readonly registeredName = 'ReviewPayrollStateManager';
  readonly payrollState = inject(PayrollState);
  submitPayrollResponse: SubmitPayrollAnswer | undefined = undefined;
  payrollHoldsResponse: PayrollHoldsAnswer | undefined = undefined;
  private readonly initialValues = { ...this };

  constructor() {
    observed(this);
  }

  get clientHelper() {
    return this.payrollState.clientHelper;
  }
  get payrollHolds(): readonly PayrollHold[] {
    return this.payrollHoldsResponse?.payrollHolds ?? [];
  }
  /** The wire transfer that the payroll needs. Before the submission, it is the expected one. */
  get wireTransfer(): WireTransfer | undefined {
    const { submitPayrollResponse: submitted, payrollHoldsResponse: expected } = this;
    return (submitted ? submitted.submitPayrollResponse : expected?.wireTransfer) ?? undefined;
  }
  needWireTransfer(): boolean {
    return Boolean(this.wireTransfer?.wireTransferType);
  }
  get messages(): readonly ServerMessage[] {
    const { messages, responsibilityToRemitMessages } = this.submitPayrollResponse ?? {};
    return [...(messages ?? []), ...(responsibilityToRemitMessages ?? [])];
  }
  isSubmitSuccessful(): boolean {
    return this.submitPayrollResponse !== undefined;
  }

  /** Stores the state of the payroll. Ignored if another payroll has been opened meanwhile. */
  receive(key: PayrollKey, { payPeriod, holds, submission }: SubmissionState): void {
    if (!this.payrollState.isOpen(key)) return;
    this.payrollState.storePayPeriod(payPeriod);
    this.payrollHoldsResponse = holds ?? undefined;
    this.submitPayrollResponse = submission ?? undefined;
  }

  reset(): void {
    Object.assign(this, this.initialValues);
  }
}
