import { type Day, today } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isMissing, logAndSwallow, statusOf } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { RowPage } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { figureOf } from '@vandrel/payroll/figures';
import type { PayPeriod, WorkerRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { compact, sortBy, uniq, uniqBy } from 'es-toolkit';
import type { ChecksItem } from '../model/checks-item';
import { ClientHelper } from '../state/client-helper';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { hasLeft, openPayrollsTimeCards, type TimeCards, type Unpaid, whyUnpaid } from '../time-cards/time-cards';
import { ApprovalsDataService } from './approvals-data-service';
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
  why: Unpaid | 'approvedHours' | 'noHours' | 'noSalary' | Doubt | NonNullable<ChecksItem['late']>['why'] | undefined;
  /** So many. */
  hours?: BigDecimal;
}
/** Why somebody’s check may pay the wrong amount: what is surest first, since only the first names show. */
const doubts = [
  'farAbove',
  'noPay',
  'extraWages',
  'belowSalary',
  'oneRate',
  'changedTimeCard',
  'openTimeCard',
  'unpaidStart',
  'unpaidSalary',
  'isNew',
] as const;
type Doubt = (typeof doubts)[number];

const getsNothing = ({ totals }: ChecksItem) => totals.amount?.equals(BigDecimal.ZERO) ?? false;

/** So many times what somebody usually gets: a rate or an amount may lack its point. */
const farAbove = new BigDecimal(5);
const workweek = new BigDecimal(40);
/** Who has worked little may get a bonus with it: their usual pay is that of a week at least. */
export function isFarAboveUsual({ totals: { amount, hours }, worker }: Pick<ChecksItem, 'totals' | 'worker'>): boolean {
  const { AMOUNT, HOUR } = worker?.allPayRates ?? {};
  const usual = figureOf(AMOUNT) ?? figureOf(HOUR)?.times(hours?.isGreaterThan(workweek) ? hours : workweek);
  return Boolean(usual?.isGreaterThan(BigDecimal.ZERO) && amount?.isGreaterThan(usual.times(farAbove)));
}

/** Vendors are named like companies. */
const payeeAsWorker = ({ id, worker, agencyInfo }: ChecksItem): WorkerRecord =>
  worker ?? { workerID: { entityKey: id }, demographics: { companyName: agencyInfo?.name } };

/** What may have been forgotten. Each is loaded by itself, and none of them holds up a submission. */
export class ReviewAlerts {
  /** The first of them, and how many there are. */
  readonly workersWithoutChecks: Load<RowPage<WorkerRecord>>;
  /** They tell why somebody gets no check, and whose hours nobody stands by any more. */
  readonly timeCards: Load<TimeCards | undefined>;
  /** Payroll knows whose time cards have changed since it took over their hours, and who has nothing but extra pay. */
  readonly payees: Load<void>;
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
      // Without hours, or pay, they may only make up for a check that is voided in the same payroll.
      const untold = this.paid.filter(
        (payee) => getsNothing(payee) || (this.lacksWordOfHours(payee) && !payee.totals.hours?.isGreaterThan(BigDecimal.ZERO)),
      );
      const withRaise = this.paid.filter(this.hasRaise);
      await entry
        .reloadPayeesChecks(uniq([...unread, ...untold, ...withRaise]))
        .catch(logAndSwallow('Nobody is named whose pay may be wrong:'));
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
  get withoutCheck(): readonly Named[] {
    return (this.workersWithoutChecks.value?.rows ?? []).map((worker) => ({ worker, why: this.whyWithoutCheck(worker) }));
  }
  private whyWithoutCheck(worker: WorkerRecord): Named['why'] {
    // They aren't in the payroll, unless somebody adds them.
    if (hasLeft(worker)) return 'hasLeft';
    // The list of them says nothing of rates, which payroll knows.
    const payee = this.state.payeeList.find((one) => one.worker?.workerID?.entityKey === worker.workerID?.entityKey);
    return payee && this.whyWithoutPay(payee);
  }
  private whyWithoutPay(payee: ChecksItem): Named['why'] {
    const why = whyUnpaid(payee, this.timeCards.value);
    if (why) return why;
    // Nobody is to enter their wages a second time.
    if (!this.state.selectedPayPeriod?.frequencyType) return 'noPay';
    if (payee.workerPayType === 'SALARY') return 'noSalary';
    if (payee.workerPayType !== 'HOURLY') return payee.totals.checkCount > 0 ? undefined : 'noPay';
    // Their time card may still say why.
    if (this.timeCards.state === 'loading') return undefined;
    return this.timeCards.value?.[payee.getEmploymentId()] === 'approved' ? 'approvedHours' : 'noHours';
  }

  private get paid(): readonly ChecksItem[] {
    return this.state.payeeList.filter(({ totals }) => totals.checkCount > 0);
  }
  /** Who gets a bonus or the like, and neither salary nor hours. */
  get withExtraPay(): readonly Named[] {
    return this.paid.filter(this.hasOnlyExtraPay).map((payee) => ({ worker: payee.worker!, why: this.whyWithoutPay(payee) }));
  }
  private hasOnlyExtraPay(payee: ChecksItem): boolean {
    const isWithoutHours = () => this.lacksWordOfHours(payee) && payee.ownChecks?.every((check) => !check.paysTime);
    return payee.hasOnlyExtraPay ?? isWithoutHours() ?? false;
  }
  /** Where the service doesn't say it, the checks of people paid by the hour do. */
  private lacksWordOfHours(payee: ChecksItem): boolean {
    return payee.workerPayType === 'HOURLY' && this.isUntold(payee);
  }
  /** Outside the schedule nobody is paid for their time. */
  private isUntold({ hasOnlyExtraPay }: ChecksItem): boolean {
    return hasOnlyExtraPay === undefined && Boolean(this.state.selectedPayPeriod?.frequencyType);
  }
  /** A salary looks like any other amount: all that can be told is that theirs can’t be among what they get. */
  private isBelowSalary(payee: ChecksItem): boolean {
    const salary = payee.workerPayType === 'SALARY' && this.isUntold(payee) && figureOf(payee.worker?.allPayRates?.AMOUNT);
    return Boolean(salary && payee.totals.amount?.isLessThan(salary));
  }

  private hasRaise = ({ worker }: ChecksItem): boolean =>
    Boolean(worker?.defaultSplitPayRate && this.state.selectedPayPeriod?.frequencyType);
  /** Their pay has changed within the pay period, as on January 1, and all of it is a whole salary, or hours at a rate that nobody has typed. */
  private isAtOneRate(payee: ChecksItem): boolean {
    const { worker, ownChecks } = payee;
    if (!ownChecks || !this.hasRaise(payee)) return false;
    const { payRateTypeId, rate: former } = worker!.defaultSplitPayRate!;
    if (payRateTypeId === 'AMOUNT') {
      const salaries = compact([former, worker!.allPayRates?.AMOUNT].map(figureOf));
      const amounts = ownChecks.flatMap((check) => check.addsToPayEarnings.map((line) => line.total));
      return amounts.some((amount) => amount && salaries.some((salary) => salary.equals(amount)));
    }
    const lines = ownChecks.flatMap((check) => check.hourlyLines.filter((line) => !line.overtimeFactor?.isGreaterThan(new BigDecimal(1))));
    return lines.every(({ overrideRate }) => !overrideRate) && uniqBy(lines, ({ rate }) => `${rate}`).length === 1;
  }

  /** Who gets a check for nothing, for far too much, or for hours that may not be theirs. */
  get doubtful(): readonly Named[] {
    const found = this.paid.map((payee) => ({ worker: payeeAsWorker(payee), why: this.doubtAbout(payee) }));
    return doubts.flatMap((why) => found.flatMap(({ worker, why: own }) => (own === why ? { worker, why } : [])));
  }
  private doubtAbout(payee: ChecksItem): Doubt | undefined {
    const { startDate, frequencyType } = this.state.selectedPayPeriod ?? {};
    if (isFarAboveUsual(payee)) return 'farAbove';
    if (this.hasOnlyExtraPay(payee)) return undefined;
    // All that it paid was taken off it.
    if (getsNothing(payee) && payee.ownChecks?.some((check) => check.isEmptied)) return 'noPay';
    // They come with the regular payroll, too.
    if (!frequencyType && payee.hasWages) return 'extraWages';
    const card = payee.workerPayType === 'HOURLY' ? this.timeCards.value?.[payee.getEmploymentId()] : undefined;
    if (this.isBelowSalary(payee)) return 'belowSalary';
    if (this.isAtOneRate(payee)) return 'oneRate';
    // It may have been approved until its hours were taken over.
    if (card === 'open') return 'openTimeCard';
    if (payee.isTimeCardChanged) return 'changedTimeCard';
    if (payee.hasUnpaidStart) return 'unpaidStart';
    if (payee.isLastSalaryUnpaid) return 'unpaidSalary';
    // A salary and standard hours are those of the whole pay period.
    const isNew = frequencyType && startDate && (payee.worker?.firstDay ?? '') > startDate.day;
    return isNew && card !== 'approved' ? 'isNew' : undefined;
  }

  /** Whose last payroll was submitted before their time card was approved or corrected: nothing pays the difference by itself. */
  get late(): readonly Named[] {
    const found = this.state.payeeList.flatMap(({ worker, late }) => (worker && late ? { worker, ...late } : []));
    // Only the first names show.
    return sortBy(found, [({ hours }) => -Number(hours)]);
  }

  /** The last day of the pay period, while people may still work in it. Outside the schedule nobody is paid for their time. */
  get openUntil(): Day | undefined {
    const { endDate, frequencyType } = this.state.selectedPayPeriod ?? {};
    return frequencyType && endDate && endDate.day >= today() ? endDate.day : undefined;
  }

  /** The check date, once it has passed: nobody can be paid on it any more. */
  get missedPayday(): Day | undefined {
    const { day } = this.state.selectedPayPeriod?.checkDate ?? {};
    return day && day < today() ? day : undefined;
  }

  /** Without an answer to one of these something may stay unsaid. */
  private get checks(): readonly Load<unknown>[] {
    return [this.workersWithoutChecks, this.pendingDDApprovals, this.unprinted, this.hiddenChecks];
  }
  get loads(): readonly Load<unknown>[] {
    return [...this.checks, this.timeCards, this.payees];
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
      this.withExtraPay.length,
      this.doubtful.length,
      this.late.length,
      this.workersWithPendingDDApprovals,
      this.unPrintedOnsitePayperiods.length,
      this.hiddenChecksCount,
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
