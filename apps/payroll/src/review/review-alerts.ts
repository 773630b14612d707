import { type Day, today } from '@vandrel/core/day';
import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { isMissing, logAndSwallow, statusOf } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { RowPage } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PayPeriod, WorkerRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { partition, sortBy, union } from 'es-toolkit';
import type { ChecksItem } from '../model/checks-item';
import { ClientHelper } from '../state/client-helper';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';
import { countUndecidedTimeOff, hasLeft, openPayrollsTimeCards, type TimeCards, type Unpaid, whyUnpaid } from '../time-cards/time-cards';
import { ApprovalsDataService } from './approvals-data-service';
import { type Doubt, doubtAbout, doubts, getsOnlyExtraPay, needsChecks } from './doubts';
import { isOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';
import type { Key } from './texts/en';

/** The text about changed bank accounts that wait for approval or, with the switch, for verification. */
export function dynamicPersonText(count: number, isAboutVerification: boolean): Key {
  const name = isAboutVerification ? (count === 1 ? 'PERSON' : 'PEOPLE_COUNT') : count === 1 ? 'PERSON_NEEDS' : 'PEOPLE_NEED';
  return `payroll.review.alerts.${name}`;
}

/** Somebody whose pay is missing or may be wrong, and why, as far as that is known. */
export interface Named {
  worker: WorkerRecord;
  why: Unpaid | 'approvedHours' | 'onePeriod' | 'noHours' | 'noSalary' | Doubt | NonNullable<ChecksItem['late']>['why'] | undefined;
  /** So many. */
  hours?: BigDecimal;
}

/** Vendors are named like companies. */
const payeeAsWorker = ({ id, worker, agencyInfo }: ChecksItem): WorkerRecord =>
  worker ?? { workerID: { entityKey: id }, demographics: { companyName: agencyInfo?.name } };

/** They are paid when they have done something, and not in each payroll. */
const isContractor = ({ workerPayType }: ChecksItem) => workerPayType === 'OTHER';

/** What may have been forgotten. Each is loaded by itself, and none of them holds up a submission. */
export class ReviewAlerts {
  /** The first of them, and how many there are. */
  readonly workersWithoutChecks: Load<RowPage<WorkerRecord>>;
  /** They tell why somebody gets no check, and whose hours nobody stands by any more. */
  readonly timeCards: Load<TimeCards | undefined>;
  /** Payroll knows whose time cards have changed since it took over their hours, and who has nothing but extra pay. */
  readonly payees: Load<void>;
  /** The keys of those whom the last payroll of the same schedule has paid, where a vendor or contractor may have been forgotten. */
  readonly paidLast: Load<readonly string[]>;
  /** Once they are approved, only the next payroll can pay them. */
  readonly undecidedTimeOff: Load<number>;
  readonly pendingDDApprovals: Load<number>;
  readonly unprinted: Load<readonly PayPeriod[]>;
  readonly hiddenChecks: Load<number>;

  constructor(
    payroll: ReviewedPayroll,
    private readonly state = inject(PayrollState),
  ) {
    const { key, caid, userGuid } = payroll;
    const { clientId } = key;
    this.workersWithoutChecks = new Load(() =>
      payrollService.workersWithoutChecks({ ...key, page: 0, checkdate: payroll.checkDay || undefined }),
    );
    this.timeCards = new Load(() => openPayrollsTimeCards(state));
    this.payees = new Load(async () => {
      const entry = inject(PayEntryStateManager);
      await entry.renewPayees();
      const unread = state.payeeList.filter(({ worker, checks, totals }) => worker && !checks && totals.hours === undefined);
      const unclear = this.paid.filter((payee) => needsChecks(payee, this.payPeriod));
      await entry.reloadPayeesChecks(union(unread, unclear)).catch(logAndSwallow('Nobody is named whose pay may be wrong:'));
    });
    this.paidLast = new Load(async () => {
      const { frequencyType, description } = this.payPeriod;
      if (!frequencyType || this.unpaidByInvoice.length === 0) return [];
      const data = inject(PayrollDataService);
      const submitted = await data.getPayPeriods(clientId, ['SUBMITTED', 'RELEASED']);
      const last = submitted.findLast((one) => one.frequencyType && one.description === description);
      const payees = last ? await data.getPayees({ clientId, payPeriodId: last.primaryId.entityKey }) : [];
      return payees.flatMap(({ pk, totals }) => (totals?.checkCount ? [pk] : []));
    });
    this.undecidedTimeOff = new Load(() => countUndecidedTimeOff(state));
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
    return total - this.notDue.length;
  }
  /** The first of them: of thousands, a page. Who is usually paid comes before contractors. */
  get withoutCheck(): readonly Named[] {
    return sortBy(this.unpaid[0], [({ why }) => why === 'noPay']);
  }
  /** Who gets no check either, as is to be expected. */
  get notDue(): readonly Named[] {
    return this.unpaid[1];
  }
  private get unpaid() {
    const rows = this.workersWithoutChecks.value?.rows ?? [];
    return partition(
      rows.map((worker) => this.whyWithoutCheck(worker)),
      ({ isDue }) => isDue,
    );
  }
  private whyWithoutCheck(worker: WorkerRecord): Named & { isDue: boolean } {
    // The list of them says nothing of rates, which payroll knows.
    const payee = this.state.payeeList.find((one) => one.worker?.workerID?.entityKey === worker.workerID?.entityKey);
    // Whoever has left isn't in the payroll, unless somebody adds them.
    const why = hasLeft(worker) ? 'hasLeft' : payee && this.whyWithoutPay(payee);
    const isIdle = payee && isContractor(payee) && this.paidLast.value?.includes(payee.id) === false;
    return { worker, why, isDue: Boolean(this.payPeriod.frequencyType) && why !== 'onLeave' && !isIdle };
  }
  private whyWithoutPay(payee: ChecksItem): Named['why'] {
    const why = whyUnpaid(payee, this.timeCards.value);
    if (why) return why;
    // Nobody is to enter their wages a second time.
    if (!this.payPeriod.frequencyType) return 'noPay';
    if (payee.workerPayType === 'SALARY') return 'noSalary';
    if (payee.workerPayType !== 'HOURLY') return payee.totals.checkCount > 0 ? undefined : 'noPay';
    // Their time card may still say why.
    if (this.timeCards.state === 'loading') return undefined;
    return this.timeCards.value?.[payee.getEmploymentId()] === 'approved' ? 'approvedHours' : 'noHours';
  }

  private get payPeriod(): Partial<PayPeriod> {
    return this.state.selectedPayPeriod ?? {};
  }
  private get paid(): readonly ChecksItem[] {
    return this.state.payeeList.filter(({ totals }) => totals.checkCount > 0);
  }
  private get unpaidByInvoice(): readonly ChecksItem[] {
    return this.state.payeeList.filter((payee) => (payee.isVendor || isContractor(payee)) && !payee.totals.checkCount);
  }
  /** Vendors who get nothing, though the last payroll has paid them: what was taken off people’s pay for them may stay with the company. */
  get vendorsLeftOut(): readonly Named[] {
    const paidLast = this.paidLast.value ?? [];
    const forgotten = this.unpaidByInvoice.filter(({ isVendor, id }) => isVendor && paidLast.includes(id));
    return forgotten.map((one) => ({ worker: payeeAsWorker(one), why: undefined }));
  }
  /** Who gets a bonus or the like, and neither salary nor hours. */
  get withExtraPay(): readonly Named[] {
    return this.paid
      .filter((payee) => getsOnlyExtraPay(payee, this.payPeriod))
      .map((payee) => ({ worker: payee.worker!, why: this.whyWithoutPay(payee) }));
  }

  /** Who gets a check for nothing, for far too much, or for hours that may not be theirs. */
  get doubtful(): readonly Named[] {
    const found = this.paid.map((payee) => ({
      worker: payeeAsWorker(payee),
      why: doubtAbout(payee, this.payPeriod, this.timeCards.value),
    }));
    return doubts.flatMap((why) => found.flatMap(({ worker, why: own }) => (own === why ? { worker, why } : [])));
  }

  /** Whose last payroll was submitted before their time card was approved or corrected: nothing pays the difference by itself. */
  get late(): readonly Named[] {
    const found = this.state.payeeList.flatMap((payee): Named[] => {
      const { worker, late } = payee;
      return worker && late ? [{ worker, ...late, ...(this.paysOnePeriod(payee) && { why: 'onePeriod' }) }] : [];
    });
    // Only the first names show.
    return sortBy(found, [({ hours }) => -Number(hours)]);
  }
  /** Whoever has typed the late hours may have forgotten those of this payroll, which no later one names. */
  private paysOnePeriod(payee: ChecksItem): boolean {
    const { late, totals } = payee;
    const paysOnlyThese = late?.why === 'moreHours' && totals.hours?.equals(late.hours);
    return Boolean(paysOnlyThese) && this.timeCards.value?.[payee.getEmploymentId()] === 'approved';
  }

  /** The last day of the pay period, while people may still work in it. Outside the schedule nobody is paid for their time. */
  get openUntil(): Day | undefined {
    const { endDate, frequencyType } = this.payPeriod;
    return frequencyType && endDate && endDate.day >= today() ? endDate.day : undefined;
  }

  /** The check date, once it has passed: nobody can be paid on it any more. */
  get missedPayday(): Day | undefined {
    const { day } = this.payPeriod.checkDate ?? {};
    return day && day < today() ? day : undefined;
  }

  /** Without an answer to one of these something may stay unsaid. */
  private get checks(): readonly Load<unknown>[] {
    return [this.workersWithoutChecks, this.pendingDDApprovals, this.unprinted, this.hiddenChecks];
  }
  get loads(): readonly Load<unknown>[] {
    return [...this.checks, this.timeCards, this.payees, this.paidLast, this.undecidedTimeOff];
  }

  get isLoading(): boolean {
    return this.loads.some(({ state }) => state === 'loading');
  }
  get failed(): readonly Load<unknown>[] {
    // Where the firm has no such check, or the user no right to it, another try brings the same.
    return this.checks.filter(({ state, error }) => state === 'failed' && !isMissing(error) && statusOf(error) !== 403);
  }
  retry(): void {
    for (const load of this.failed) void load.again();
  }
  /** How many things there are to look at. */
  get count(): number {
    const found = [
      this.missedPayday,
      this.openUntil,
      this.withoutCheckCount,
      this.vendorsLeftOut.length,
      this.withExtraPay.length,
      this.doubtful.length,
      this.late.length,
      this.undecidedTimeOff.value,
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
