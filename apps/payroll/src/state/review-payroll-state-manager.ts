import { inject } from '@vandrel/framework/injector';
import { makeAutoObservable } from 'mobx';
import type { PayrollKey } from '../data/payroll-data-service';
import type { PayrollHold, PayrollHoldsAnswer, SubmissionStanding, SubmitPayrollAnswer, WireTransfer } from '../remote';
import { PayrollState } from './payroll-state';

/** What the review of a payroll has found out, and what has become of its submission. It ends with the review. */
export class ReviewPayrollStateManager {
  static readonly registeredName = 'ReviewPayrollStateManager';
  submitPayrollResponse: SubmitPayrollAnswer | undefined = undefined;
  payrollHoldsResponse: PayrollHoldsAnswer | undefined = undefined;
  private readonly initial = { ...this };

  constructor(readonly payrollState = inject(PayrollState)) {
    makeAutoObservable<this, 'initial'>(this, { payrollState: false, initial: false }, { autoBind: true, deep: false });
  }

  get clientHelper() {
    return this.payrollState.clientHelper;
  }
  get payrollHolds(): readonly PayrollHold[] {
    return this.payrollHoldsResponse?.payrollHolds ?? [];
  }
  /** As the submission has it or, before there is one, as is to be expected. */
  get wireTransfer(): Partial<WireTransfer> | undefined {
    return this.submitPayrollResponse ? this.submitPayrollResponse.submitPayrollResponse : this.payrollHoldsResponse?.wireTransfer;
  }
  needWireTransfer(): boolean {
    return this.wireTransfer?.wireTransferType !== undefined;
  }
  isSubmitSuccessful(): boolean {
    return this.submitPayrollResponse !== undefined;
  }

  /** Nothing, when another payroll has been opened meanwhile. */
  receive(key: PayrollKey, { payPeriod, holds, submission }: SubmissionStanding): void {
    const { client, selectedPayPeriod } = this.payrollState;
    if (client?.displayId !== key.clientId || selectedPayPeriod?.primaryId.entityKey !== key.payPeriodId) return;
    this.payrollState.selectedPayPeriod = payPeriod;
    this.payrollHoldsResponse = holds;
    this.submitPayrollResponse = submission ?? undefined;
  }

  reset(): void {
    Object.assign(this, this.initial);
  }
}
