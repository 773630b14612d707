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
import { hasLeft, loadTimeCardApprovals, timeCardApprovalOf, type UnpaidReason, whyUnpaid } from '../time-cards/time-cards';
import { ApprovalsDataService } from './approvals-data-service';
import { lacksWages } from './lacks-wages';
import { isReviewFeatureOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';
import type { Key } from './texts/en';

/** The text about changed bank accounts that wait for approval or, with the switch, for verification. */
export function dynamicPersonText(count: number, isAboutVerification: boolean): Key {
  const name = isAboutVerification ? (count === 1 ? 'PERSON' : 'PEOPLE_COUNT') : count === 1 ? 'PERSON_NEEDS' : 'PEOPLE_NEED';
  return `payroll.review.alerts.${name}`;
}

/** Somebody whose pay is missing, and why, as far as that is known. */
export interface PersonWithMissingPay {
  worker: WorkerRecord;
  reason: UnpaidReason | 'changedTimeCard' | 'noWages' | undefined;
}

/** What may have been forgotten. Each is loaded by itself, and none of them holds up a submission. */
export class ReviewAlerts {
  private readonly state = inject(PayrollState);
  /** The first of them, and how many there are. */
  readonly workersWithoutChecks: Load<RowPage<WorkerRecord>>;
  /** They tell whose check lacks their wages, or has other hours than their time card. */
  readonly payees = new Load(() => inject(PayEntryStateManager).renewPayees());
  /** Until somebody has approved what people worked, a check has their standard hours. */
  readonly timeCards = new Load(loadTimeCardApprovals);
  readonly pendingDDApprovals: Load<number>;
  readonly unprinted: Load<readonly PayPeriod[]>;
  readonly hiddenChecks: Load<number>;

  constructor(payroll: ReviewedPayroll) {
    const { key, caid, userGuid } = payroll;
    const { clientId } = key;
    this.workersWithoutChecks = new Load(async () => {
      // Outside the schedule, as for bonuses, most people get none.
      if (!this.state.selectedPayPeriod?.frequencyType) return { rows: [] };
      return payrollService.workersWithoutChecks({ ...key, page: 0, checkdate: payroll.checkDay || undefined });
    });
    this.pendingDDApprovals = new Load(async () => {
      const approvals = inject(ApprovalsDataService);
      // Some may have been approved since the last review.
      approvals.clearCache(caid);
      return (await approvals.findPending(caid, clientId))?.[0]?.count ?? 0;
    });
    this.unprinted = new Load(async () => {
      if (inject(ClientHelper).userInfoHelper.clientHasPeo(clientId)) return [];
      return payrollService.unprintedPayPeriods({ clientId, createdbyuserguids: userGuid });
    });
    this.hiddenChecks = new Load(async () => {
      const [rule] = await payrollService.checkStubBlocks({ ...key, userGuid });
      if (!rule?.checkStubRuleId) return 0;
      return (await payrollService.hiddenWorkerChecks({ ...key, userGuid, ruleId: rule.checkStubRuleId })).total ?? 0;
    });
    observed(this);
  }

  get withoutCheckCount(): number {
    const { rows = [], total = rows.length } = this.workersWithoutChecks.value ?? {};
    return total;
  }
  /** The first of them: of thousands, a page. */
  get peopleWithoutCheck(): readonly PersonWithMissingPay[] {
    return (this.workersWithoutChecks.value?.rows ?? []).map((worker) => ({ worker, reason: this.whyWithoutCheck(worker) }));
  }
  /** Whoever is on leave is due none. */
  get isAnybodyLeftOut(): boolean {
    return this.withoutCheckCount > this.peopleWithoutCheck.filter(({ reason }) => reason === 'onLeave').length;
  }
  private whyWithoutCheck(worker: WorkerRecord): PersonWithMissingPay['reason'] {
    // They aren't in the payroll, unless somebody adds them.
    if (hasLeft(worker)) return 'hasLeft';
    // The list of them says nothing of rates, which payroll knows.
    const payee = this.state.payeeList.find((one) => one.worker?.workerID?.entityKey === worker.workerID?.entityKey);
    return payee && whyUnpaid(payee, this.timeCards.value);
  }

  /** Whose check doesn’t pay what they have earned. */
  get peopleWithDoubtfulCheck(): readonly PersonWithMissingPay[] {
    // Outside the schedule nobody is paid for their time.
    if (!this.state.selectedPayPeriod?.frequencyType) return [];
    return this.state.payeeList.flatMap((payee) => {
      const reason = this.whyDoubtful(payee);
      return payee.worker && reason ? [{ worker: payee.worker, reason }] : [];
    });
  }
  private whyDoubtful(payee: PayrollPayee): PersonWithMissingPay['reason'] {
    if (lacksWages(payee)) return 'noWages';
    if (payee.isTimeCardChanged) return 'changedTimeCard';
    return payee.totals.checkCount > 0 && timeCardApprovalOf(payee, this.timeCards.value) === 'open' ? 'openTimeCard' : undefined;
  }

  /** Without an answer to one of these something may stay unsaid. */
  private get checks(): readonly Load<unknown>[] {
    return [this.workersWithoutChecks, this.pendingDDApprovals, this.unprinted, this.hiddenChecks];
  }
  get loads(): readonly Load<unknown>[] {
    return [...this.checks, this.payees, this.timeCards];
  }

  get isLoading(): boolean {
    return this.loads.some(({ state }) => state === 'loading');
  }
  get failed(): readonly Load<unknown>[] {
    // Where the firm has no such check, or the user no right to it, another try brings the same.
    return this.checks.filter(({ state, error }) => state === 'failed' && !isMissing(error) && httpStatusOf(error) !== 403);
  }
  retry(): void {
    for (const load of this.failed) void load.again();
  }
  /** How many things there are to look at. */
  get count(): number {
    const found = [
      this.isAnybodyLeftOut,
      this.peopleWithDoubtfulCheck.length,
      this.workersWithPendingDDApprovals,
      this.unPrintedOnsitePayperiods.length,
    ];
    return found.filter(Boolean).length;
  }

  /** What to say when there is nothing to look at: it goes only for what has been checked. */
  get allClear(): Key {
    const checked = this.checks.filter(({ state }) => state === 'loaded').length;
    if (checked === this.checks.length) return 'payroll.review.alerts.nothing';
    return checked > 0 ? 'payroll.review.alerts.nothingChecked' : 'payroll.review.alerts.unchecked';
  }

  get workersWithPendingDDApprovals(): number {
    return this.pendingDDApprovals.value ?? 0;
  }
  get dynamicPersonText(): Key {
    return dynamicPersonText(this.workersWithPendingDDApprovals, isReviewFeatureOn('ddVerificationMsgToggle'));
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
