import { inject } from '@vandrel/framework/injector';
import type { PayrollHold, PayrollHoldsAnswer, SubmissionStanding, SubmitPayrollAnswer, WireTransfer } from '@vandrel/payroll/records';
import type { PayrollKey } from '@vandrel/payroll/service';
import { makeAutoObservable } from 'mobx';
import { PayrollState } from '../state/payroll-state';

/** The submission of the payroll under review, and what holds it up. Emptied when the review is left. */
export class ReviewPayrollStateManager {
  static readonly registeredName = 'ReviewPayrollStateManager';
  submitPayrollResponse: SubmitPayrollAnswer | undefined = undefined;
  payrollHoldsResponse: PayrollHoldsAnswer | undefined = undefined;
  private readonly initial = { ...this };

  constructor(readonly payrollState = inject(PayrollState)) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get clientHelper() {
    return this.payrollState.clientHelper;
  }
  get payrollHolds(): readonly PayrollHold[] {
    return this.payrollHoldsResponse?.payrollHolds ?? [];
  }
  /** Of the submission or, before there is one, the transfer that is expected. */
  get wireTransfer(): Partial<WireTransfer> | undefined {
    return this.submitPayrollResponse ? this.submitPayrollResponse.submitPayrollResponse : this.payrollHoldsResponse?.wireTransfer;
  }
  needWireTransfer(): boolean {
    return this.wireTransfer?.wireTransferType !== undefined;
  }
  isSubmitSuccessful(): boolean {
    return this.submitPayrollResponse !== undefined;
  }

  /** Ignored when another payroll has been opened meanwhile. */
  receive(key: PayrollKey, { payPeriod, holds, submission }: SubmissionStanding): void {
    if (!this.payrollState.isOpen(key)) return;
    this.payrollState.selectedPayPeriod = payPeriod;
    this.payrollHoldsResponse = holds;
    this.submitPayrollResponse = submission ?? undefined;
  }

  reset(): void {
    Object.assign(this, this.initial);
  }
}
