import { httpStatusOf, isMissing } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { RowPage } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PayPeriod, WorkerRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import type { PayrollPayee } from '../model/payroll-payee';
import { ClientHelper } from '../state/client-helper';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import {
  hasLeft,
  loadTimeCardApprovals,
  timeCardApprovalOf,
  type UnpaidReason,
  unpaidReasonOf,
} from '../time-cards/time-cards';
import { ApprovalsDataService } from './approvals-data-service';
import { lacksWages } from './lacks-wages';
import { isReviewFeatureOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';
import type { Key } from './texts/en';

/**
 * Returns the text about changed bank accounts that wait for approval. With the feature switch, it
 * is about verification instead.
 */
export function dynamicPersonText(count: number, isAboutVerification: boolean): Key {
  const isOne = count === 1;
  if (isAboutVerification)
    return isOne ? 'payroll.review.alerts.PERSON' : 'payroll.review.alerts.PEOPLE_COUNT';
  return isOne ? 'payroll.review.alerts.PERSON_NEEDS' : 'payroll.review.alerts.PEOPLE_NEED';
}

export interface PersonWithMissingPay {
  worker: WorkerRecord;
  reason: UnpaidReason | 'changedTimeCard' | 'noWages' | undefined;
}

/**
 * The alerts about what the user may have forgotten. Each is loaded separately, and none prevents a
 * submission.
 */
export class ReviewAlerts {
  private readonly state = inject(PayrollState);
  /** The first page of workers without a check, with their total number. */
  readonly workersWithoutChecks: Load<RowPage<WorkerRecord>>;
  /**
   * Loads the payees again. They show whose check has no wages, or has other hours than the time
   * card.
   */
  readonly payees = new Load(() => inject(PayEntryStateManager).reloadPayees());
  /** Loads which time cards are approved. Until then, a check has the worker's standard hours. */
  readonly timeCards = new Load(loadTimeCardApprovals);
  readonly pendingDDApprovals: Load<number>;
  readonly unprinted: Load<readonly PayPeriod[]>;
  readonly hiddenChecks: Load<number>;

  constructor(payroll: ReviewedPayroll) {
    const { key, caid, userGuid } = payroll;
    const { clientId } = key;
    this.workersWithoutChecks = new Load(async () => {
      // In payrolls outside the schedule, such as bonuses, most workers get no check.
      if (!this.state.selectedPayPeriod?.frequencyType) return { rows: [] };
      return payrollService.workersWithoutChecks({
        ...key,
        page: 0,
        checkdate: payroll.checkDay || undefined,
      });
    });
    this.pendingDDApprovals = new Load(async () => {
      const approvals = inject(ApprovalsDataService);
      // Some changes may have been approved since the last review.
      approvals.clearCache(caid);
      const counts = await approvals.findPending(caid, clientId);
      return counts?.[0]?.count ?? 0;
    });
    this.unprinted = new Load(async () => {
      if (inject(ClientHelper).userInfoHelper.clientHasPeo(clientId)) return [];
      return payrollService.unprintedPayPeriods({ clientId, createdbyuserguids: userGuid });
    });
    this.hiddenChecks = new Load(async () => {
      const [rule] = await payrollService.checkStubBlocks({ ...key, userGuid });
      if (!rule?.checkStubRuleId) return 0;
      const hiddenChecks = await payrollService.hiddenWorkerChecks({
        ...key,
        userGuid,
        ruleId: rule.checkStubRuleId,
      });
      return hiddenChecks.total ?? 0;
    });
    observed(this);
  }

  get withoutCheckCount(): number {
    const { rows = [], total = rows.length } = this.workersWithoutChecks.value ?? {};
    return total;
  }
  /** The workers without a check. With thousands, only the first page. */
  get peopleWithoutCheck(): readonly PersonWithMissingPay[] {
    return (this.workersWithoutChecks.value?.rows ?? []).map((worker) => ({
      worker,
      reason: this.missingCheckReasonOf(worker),
    }));
  }
  /** True if a worker who isn't on leave has no check. */
  get isAnybodyLeftOut(): boolean {
    const peopleOnLeave = this.peopleWithoutCheck.filter(({ reason }) => reason === 'onLeave');
    return this.withoutCheckCount > peopleOnLeave.length;
  }
  private missingCheckReasonOf(worker: WorkerRecord): PersonWithMissingPay['reason'] {
    // Former employees aren't in the payroll unless the user adds them.
    if (hasLeft(worker)) return 'hasLeft';
    // The list of workers has no rates, so they are taken from the payroll.
    const payee = this.state.payeeList.find(
      (one) => one.worker?.workerID?.entityKey === worker.workerID?.entityKey,
    );
    return payee && unpaidReasonOf(payee, this.timeCards.value);
  }

  /** Workers whose check doesn't pay what they have earned. */
  get peopleWithDoubtfulCheck(): readonly PersonWithMissingPay[] {
    // Payrolls outside the schedule don't pay for hours.
    if (!this.state.selectedPayPeriod?.frequencyType) return [];
    return this.state.payeeList.flatMap((payee) => {
      const reason = this.doubtReasonOf(payee);
      return payee.worker && reason ? [{ worker: payee.worker, reason }] : [];
    });
  }
  private doubtReasonOf(payee: PayrollPayee): PersonWithMissingPay['reason'] {
    if (lacksWages(payee)) return 'noWages';
    if (payee.isTimeCardChanged) return 'changedTimeCard';
    const isTimeCardOpen = timeCardApprovalOf(payee, this.timeCards.value) === 'open';
    return payee.totals.checkCount > 0 && isTimeCardOpen ? 'openTimeCard' : undefined;
  }

  /** The requests that the alerts depend on. If one fails, an alert may be missing. */
  private get requiredLoads(): readonly Load<unknown>[] {
    return [this.workersWithoutChecks, this.pendingDDApprovals, this.unprinted, this.hiddenChecks];
  }
  get loads(): readonly Load<unknown>[] {
    return [...this.requiredLoads, this.payees, this.timeCards];
  }

  get isLoading(): boolean {
    return this.loads.some(({ state }) => state === 'loading');
  }
  get failedLoads(): readonly Load<unknown>[] {
    // Failures that a retry could fix. It can't if the firm doesn't have this service, or if the
    // user has no right to it.
    return this.requiredLoads.filter(
      ({ state, error }) => state === 'failed' && !isMissing(error) && httpStatusOf(error) !== 403,
    );
  }
  retry(): void {
    for (const load of this.failedLoads) void load.reload();
  }
  /** The number of alerts. */
  get count(): number {
    const alerts = [
      this.isAnybodyLeftOut,
      this.peopleWithDoubtfulCheck.length > 0,
      this.workersWithPendingDDApprovals > 0,
      this.showUnprintedChecksAlert,
    ];
    return alerts.filter(Boolean).length;
  }

  /** The text if there are no alerts. It only claims what could be checked. */
  get allClear(): Key {
    const isLoaded = ({ state }: Load<unknown>) => state === 'loaded';
    if (this.requiredLoads.every(isLoaded)) return 'payroll.review.alerts.nothing';
    return this.requiredLoads.some(isLoaded)
      ? 'payroll.review.alerts.nothingChecked'
      : 'payroll.review.alerts.unchecked';
  }

  get workersWithPendingDDApprovals(): number {
    return this.pendingDDApprovals.value ?? 0;
  }
  get dynamicPersonText(): Key {
    return dynamicPersonText(
      this.workersWithPendingDDApprovals,
      isReviewFeatureOn('ddVerificationMsgToggle'),
    );
  }
  get unPrintedOnsitePayperiods(): readonly PayPeriod[] {
    return this.unprinted.value ?? [];
  }
  get showUnprintedChecksAlert(): boolean {
    return this.unPrintedOnsitePayperiods.length > 0;
  }
  get hiddenChecksCount(): number {
    return this.hiddenChecks.value ?? 0;
  }
}
