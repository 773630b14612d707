import { EditForm } from '@vandrel/framework/edit-form';
import { objection } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { isEqual } from 'es-toolkit';
import { runInAction } from 'mobx';
import { createContext, useContext } from 'react';
import { awaitAllocation } from '../../allocations/await-allocation';
import type { PersonShare } from '../../allocations/rows';
import {
  type Allocation,
  type CorrectionOffer,
  testStatuses,
} from '../../shared/contribution-records';
import { ask } from '../../shared/remote';
import { complianceTests } from '../compliance';
import { Corrections, type FailedTest } from './corrections';
import { percentIn } from './profit-sharing';
import { toCorrectionRows, toTopHeavyCorrectionRows } from './rows';

type StepName = 'verify' | 'choose' | 'review';

/** The steps that correct a failed test. */
export class CorrectionWizard {
  private readonly corrections = inject(Corrections);
  readonly steps: Steps<StepName>;
  /** True if the user has confirmed that the employee data is correct. */
  isVerified = false;
  method: string | undefined = undefined;
  /** The allocation for a profit sharing percentage above the minimum. */
  private profitSharing: { percent: number; allocation: Allocation } | undefined = undefined;
  readonly percentEdit: EditForm<{ percent: string }, void>;
  private readonly leaving = new AbortController();

  constructor(
    readonly failed: FailedTest,
    public offer: CorrectionOffer,
  ) {
    const { isQnecToBeFunded } = this;
    if (isQnecToBeFunded) this.method = 'qnec';
    this.steps = new Steps<StepName>({
      address: `${failed.test}Correction`,
      views: {
        verify: {
          text: 'retirement.correction.step.verify',
          load: () =>
            import('./verify-step').then(({ CorrectionVerifyStep }) => CorrectionVerifyStep),
          faults: () => !this.isVerified,
        },
        choose: {
          text: isQnecToBeFunded
            ? 'retirement.correction.step.fund'
            : 'retirement.correction.step.choose',
          load: () =>
            isQnecToBeFunded
              ? import('./qnec-funding-step').then(({ QnecFundingStep }) => QnecFundingStep)
              : import('./choose-step').then(({ ChooseStep }) => ChooseStep),
          faults: () => this.method === undefined,
        },
        review: {
          text: 'retirement.correction.step.review',
          load: () => import('./review-step').then(({ ReviewStep }) => ReviewStep),
        },
      },
    });
    this.percentEdit = new EditForm({
      start: { percent: `${this.lowestPercent}` },
      isStored: true,
      save: ({ percent }) => this.changePercent(percentIn(percent)),
    });
    observed(this);
  }
  connect(place: Place) {
    return [...this.steps.connect(place), () => this.leaving.abort()];
  }

  /** True if it was already decided that an additional contribution (QNEC) corrects the test. */
  get isQnecToBeFunded(): boolean {
    const { test, year } = this.failed;
    return (
      test === 'adpAcp' &&
      (this.offer.isQnecToBeFunded ?? year.adpAcpStatus === testStatuses.QNEC_TO_BE_FUNDED)
    );
  }
  get phase() {
    return this.corrections.phaseOf(this.failed);
  }
  verify(): void {
    this.isVerified = !this.isVerified;
  }
  choose(method: string | undefined): void {
    this.method = method;
  }

  get lowestPercent(): number {
    return this.offer.minProfitSharingPercent ?? 0;
  }
  private get percent(): number {
    return this.profitSharing?.percent ?? this.lowestPercent;
  }
  private async changePercent(percent: number): Promise<void> {
    if (percent === this.percent) return;
    this.profitSharing = await this.calculateProfitSharing(percent);
  }
  private async calculateProfitSharing(percent: number) {
    const { year, test } = this.failed;
    const call = {
      method: 'POST',
      suffix: '/allocation',
      body: { profitSharingPercent: percent },
    } as const;
    const started = await ask.record<Allocation>(year, complianceTests[test].correctionRel, call);
    return { percent, allocation: await awaitAllocation(started, this.leaving.signal) };
  }

  /** Continues to the review. A new percentage is used even if the user hasn't clicked “Update”. */
  async continueToReview(): Promise<void> {
    const { steps, percentEdit, method } = this;
    const hasNewPercent = method === 'profit_share' && percentEdit.isDirty();
    if (!hasNewPercent) {
      await steps.next();
      return;
    }
    const isValid = inject(FormManager).checkForm(percentEdit.formId);
    if (isValid) await steps.next(() => percentEdit.store());
  }

  amountFor(method: string | undefined): number | undefined {
    return this.optionFor(method)?.amount;
  }
  allocationFor(method: string | undefined): Allocation | undefined {
    if (method === 'profit_share' && this.profitSharing) return this.profitSharing.allocation;
    return this.optionFor(method)?.allocation;
  }
  /**
   * Returns the allocation when the service has calculated it. Returns null for refunds, which have
   * none.
   */
  async loadAllocation(): Promise<Allocation | null> {
    const allocation = this.allocationFor(this.method);
    return allocation ? awaitAllocation(allocation, this.leaving.signal) : null;
  }
  rowsOf(allocation: Allocation): PersonShare[] {
    if (this.failed.test === 'adpAcp') return toCorrectionRows(allocation);
    return toTopHeavyCorrectionRows(allocation, {
      keyAllocPct: this.offer.keyAllocPct,
      isTopHeavyContrib: this.method === 'minimum',
    });
  }

  private optionFor(method: string | undefined) {
    return this.offer.options?.find(({ correctionMethod }) => correctionMethod === method);
  }

  /**
   * Sends the correction. Nothing is sent if the amounts or the status of the test have changed in
   * the meantime, or can't be loaded. `showNewAmounts` is called if they have changed, as the user
   * hasn't seen them.
   */
  async save(showNewAmounts: () => Promise<void>): Promise<void> {
    const { failed, method, offer } = this;
    if (!method) return;
    const hasArrived = await this.corrections.hasArrived(failed);
    if (hasArrived) return;
    const hasNewAmounts = await this.reloadAmounts();
    if (hasNewAmounts) {
      await showNewAmounts();
      throw objection('retirement.correction.changed');
    }
    const { adpAllocationId, acpAllocationId } = offer;
    await this.corrections.send(failed, {
      planYear: failed.year.clientInfo.planYear,
      correctionMethod: method,
      adpAllocationId,
      acpAllocationId,
      ...(method === 'profit_share' && { profitSharingPercent: this.percent }),
    });
  }
  /**
   * Loads the amounts again, and returns true if they have changed. This happens if another
   * correction used the forfeitures, or if missing employee data was added.
   */
  private async reloadAmounts(): Promise<boolean> {
    const { failed, offer } = this;
    const newOffer = await ask.record<CorrectionOffer>(
      failed.year,
      complianceTests[failed.test].correctionRel,
    );
    if (isEqual(amountsIn(newOffer), amountsIn(offer))) return false;
    const percent = Math.max(this.percent, newOffer.minProfitSharingPercent ?? 0);
    const profitSharing = this.profitSharing && (await this.calculateProfitSharing(percent));
    runInAction(() => Object.assign(this, { offer: newOffer, profitSharing }));
    return true;
  }
  findOut(): Promise<void> {
    return this.corrections.findOut(this.failed);
  }
}

const amountsIn = ({ options = [], forfeitureAmount, maskedAccountNbr }: CorrectionOffer) => [
  options.map(({ correctionMethod, amount }) => [correctionMethod, amount]),
  forfeitureAmount,
  maskedAccountNbr,
];

export const WizardContext = createContext<CorrectionWizard | undefined>(undefined);
/** Only available inside the steps of the correction. */
export const useCorrection = (): CorrectionWizard => useContext(WizardContext)!;
