import { type Day, today } from '@vandrel/core/day';
import { isMissing, statusOf } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PayPeriod, WorkerRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import type { ChecksItem } from '../model/checks-item';
import { ClientHelper } from '../state/client-helper';
import { PayrollState } from '../state/payroll-state';
import { openPayrollsTimeCards, type Unpaid, whyUnpaid } from '../time-cards/time-cards';
import { ApprovalsDataService } from './approvals-data-service';
import { isOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';
import type { Key } from './texts/en';

/** The text about changed bank accounts that wait for approval or, with the switch, for verification. */
export function dynamicPersonText(count: number, isAboutVerification: boolean): Key {
  const name = isAboutVerification ? (count === 1 ? 'PERSON' : 'PEOPLE_COUNT') : count === 1 ? 'PERSON_NEEDS' : 'PEOPLE_NEED';
  return `payroll.review.alerts.${name}`;
}

type WhyWithoutCheck = Unpaid | 'noHours' | 'noPay';

export interface WithoutChecks {
  count: number;
  /** The first of them: of thousands, a page. */
  workers: readonly WorkerRecord[];
}

/** What may have been forgotten. Each is loaded by itself, and none of them holds up a submission. */
export class ReviewAlerts {
  readonly workersWithoutChecks: Load<WithoutChecks>;
  /** They tell why somebody gets no check, and whose hours nobody stands by any more. */
  readonly timeCards = new Load(() => openPayrollsTimeCards());
  readonly pendingDDApprovals: Load<number>;
  readonly unprinted: Load<readonly PayPeriod[]>;
  readonly hiddenChecks: Load<number>;

  constructor(
    payroll: ReviewedPayroll,
    private readonly state = inject(PayrollState),
  ) {
    const { key, caid, userGuid } = payroll;
    const { clientId } = key;
    this.workersWithoutChecks = new Load(async () => {
      const { rows, total } = await payrollService.workersWithoutChecks({ ...key, page: 0, checkdate: payroll.checkDay || undefined });
      void this.timeCards.run();
      return { count: total ?? rows.length, workers: rows };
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

  /** Why somebody gets no check. The list of them says nothing of rates, which payroll knows. */
  whyWithoutCheck({ workerID }: WorkerRecord): WhyWithoutCheck | undefined {
    const payee = this.state.payeeList.find(({ worker }) => worker?.workerID?.entityKey === workerID?.entityKey);
    if (!payee) return undefined;
    const isHourly = payee.workerPayType === 'HOURLY';
    const isKnown = !isHourly || this.timeCards.state !== 'loading';
    return whyUnpaid(payee.worker, this.timeCards.value) ?? (isKnown ? (isHourly ? 'noHours' : 'noPay') : undefined);
  }

  /** Who is paid by the hour without an approved time card: it may have been approved until its hours were taken over. */
  get paidUnapproved(): readonly ChecksItem[] {
    const { value: cards } = this.timeCards;
    const isOpen = (payee: ChecksItem) => cards?.[payee.getEmploymentId()] === 'open';
    return this.state.payeeList.filter((payee) => payee.workerPayType === 'HOURLY' && payee.totals.checkCount > 0 && isOpen(payee));
  }

  /** The last day of the pay period, while people may still work in it. Outside the schedule nobody is paid for their time. */
  get openUntil(): Day | undefined {
    const { endDate, frequencyType } = this.state.selectedPayPeriod ?? {};
    return frequencyType && endDate && endDate.day >= today() ? endDate.day : undefined;
  }

  /** Who began after the first day of the pay period, and is paid: a salary or standard hours are those of the whole period. */
  get beginners(): readonly ChecksItem[] {
    const { startDate, frequencyType } = this.state.selectedPayPeriod ?? {};
    if (!frequencyType || !startDate) return [];
    return this.state.payeeList.filter(({ worker, totals }) => totals.checkCount > 0 && (worker?.firstDay ?? '') > startDate.day);
  }

  get loads(): readonly Load<unknown>[] {
    return [this.workersWithoutChecks, this.pendingDDApprovals, this.unprinted, this.hiddenChecks];
  }

  get isLoading(): boolean {
    const areCardsAsked = this.workersWithoutChecks.state === 'loaded';
    return this.loads.some(({ state }) => state === 'loading') || (areCardsAsked && this.timeCards.state === 'loading');
  }
  get failed(): readonly Load<unknown>[] {
    // Where the firm has no such check, or the user no right to it, another try brings the same.
    return this.loads.filter(({ state, error }) => state === 'failed' && !isMissing(error) && statusOf(error) !== 403);
  }
  retry(): void {
    for (const load of this.failed) void load.again();
  }
  /** How many things there are to look at. */
  get count(): number {
    const found = [
      this.openUntil,
      this.beginners.length,
      this.workersWithoutChecks.value?.count,
      this.paidUnapproved.length,
      this.workersWithPendingDDApprovals,
      this.unPrintedOnsitePayperiods.length,
      this.hiddenChecksCount,
    ];
    return found.filter(Boolean).length;
  }

  /** What to say when there is nothing to look at: it goes only for what has been checked. */
  get allClear(): Key {
    const checked = this.loads.filter(({ state }) => state === 'loaded').length;
    if (checked === this.loads.length) return 'payroll.review.alerts.nothing';
    return checked > 0 ? 'payroll.review.alerts.nothingChecked' : 'payroll.review.alerts.unchecked';
  }

  get workersWithPendingDDApprovals(): number {
    return this.pendingDDApprovals.value ?? 0;
  }
  get dynamicPersonText(): Key {
    return dynamicPersonText(this.workersWithPendingDDApprovals, isOn('ddVerificationMsgToggle'));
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
