import type { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Company } from '@vandrel/sandbox/world';
import type {
  CheckRecord,
  PayEntryPreferences,
  PayPeriod,
  PayrollStanding,
  PayTypeGroup,
  SubmitPayrollAnswer,
  TotalsRecord,
  WorkerNote,
} from '../src/records/records';
import { orZero, sumOf, wire } from './amounts';
import { calculate, grossOf, hoursOf } from './calculate';
import { checkTemplates, contractWork, earningsLayouts, payComponent, regular, salary } from './catalogue';
import { line, newCheck } from './checks';
import { Health } from './health';
import { hasBeenPaidOut } from './holds';
import { notesOf, type Payee, payeesOf, payPeriodsOf, periodsOfYear } from './sample';

const standardWeek = 40;
export const weeksOf = ({ startDate, endDate }: PayPeriod) =>
  Math.max(1, Math.round((endDate.getDate().getTime() - startDate.getDate().getTime()) / (7 * 86_400_000)));

const groups: readonly PayTypeGroup[] = ['HOURLY', 'SALARY', 'OTHER', 'VENDOR'];

/** The payrolls of one company: what the service keeps. */
export class Book {
  private readonly allPayPeriods: PayPeriod[];
  readonly payees: ReadonlyMap<string, Payee>;
  readonly earningsLayouts = earningsLayouts();
  readonly checkTemplates = checkTemplates();
  /** By person. */
  readonly notes: ReadonlyMap<string, WorkerNote[]>;
  preferences: PayEntryPreferences = {
    isAutoCheckForPaySalary: true,
    isAutoCheckForPayHourly: false,
    isAutoCheckForPaySalariedContractors: false,
    isAutoCheckForPayHourlyContractors: false,
    isAutoCheckForRecurringEarnings: true,
  };
  readonly health: Health;
  readonly submissions = new Map<PayPeriod, SubmitPayrollAnswer>();
  /** When each report is ready, by pay period and key. */
  private readonly reports = new Map<PayPeriod, Map<string, number>>();
  /** By pay period and payee. */
  private readonly checks = new Map<string, Map<string, CheckRecord[]>>();
  private lastId = 7000;
  private readonly changes = new Map<string, number>();

  constructor(
    company: Company,
    private readonly clock: () => Date,
  ) {
    const now = clock();
    this.payees = new Map(payeesOf(company).map((payee) => [payee.pk, payee]));
    this.allPayPeriods = payPeriodsOf(company, now);
    this.notes = notesOf(company);
    for (const payPeriod of this.allPayPeriods.filter((one) => one.payPeriodStatusType.id === 'RELEASED'))
      for (const payee of this.payees.values()) if (payee.worker) this.payStandard(payPeriod, payee);
    this.health = new Health(company, this, now);
  }

  /** As they stand by now. */
  get payPeriods(): PayPeriod[] {
    for (const one of this.allPayPeriods) {
      const status = one.payPeriodStatusType;
      if (status.id === 'SUBMITTED' && hasBeenPaidOut(this, one, this.clock())) status.id = 'RELEASED';
    }
    return this.allPayPeriods;
  }

  payPeriod(id: string): PayPeriod | undefined {
    return this.payPeriods.find((one) => one.primaryId.entityKey === id);
  }

  /** Another one after each change of its checks. */
  versionOf({ primaryId }: PayPeriod): string {
    return `${this.changes.get(primaryId.entityKey) ?? 0}`;
  }

  checksOf(payPeriod: PayPeriod, payee: Payee): readonly CheckRecord[] {
    return this.checks.get(payPeriod.primaryId.entityKey)?.get(payee.pk) ?? [];
  }

  /** In place of the one of the same id, if there is one: a save that is sent again changes nothing more. */
  keep(payPeriod: PayPeriod, payee: Payee, check: CheckRecord): CheckRecord {
    const checks = [...this.checksOf(payPeriod, payee)];
    const at = checks.findIndex((other) => other.id.correlationId === check.id.correlationId);
    check.id.entityKey ??= this.newId();
    check.alternateID ??= `ECS-${check.id.entityKey}`;
    check.checkSequenceNumber ||= Math.max(0, ...checks.map((other) => other.checkSequenceNumber)) + 1;
    for (const one of check.payComponents) one.id ??= this.newId();
    checks.splice(at < 0 ? checks.length : at, 1, check);
    this.write(payPeriod, payee, checks);
    const { payPeriodStatusType } = payPeriod;
    if (payPeriodStatusType.id === 'INITIAL') payPeriodStatusType.id = 'ENTRY';
    return check;
  }

  remove(payPeriod: PayPeriod, payee: Payee, checkId: string): void {
    const others = this.checksOf(payPeriod, payee).filter((check) => check.id.entityKey !== checkId);
    this.write(payPeriod, payee, others);
  }

  calculate(payPeriod: PayPeriod, payee: Payee, check: CheckRecord): void {
    calculate(check, payee, { periods: periodsOfYear(payPeriod), yearToDate: this.paidBefore(payPeriod, payee) });
  }

  /** What the payee gets without anybody entering anything: the salary or the usual hours, and what every check of theirs has. */
  payStandard(payPeriod: PayPeriod, payee: Payee, hasStandardPay = true): CheckRecord {
    const first = this.checksOf(payPeriod, payee).find(({ checkType }) => checkType.value === 'REGULAR');
    const check = structuredClone(first) ?? newCheck(payee, firstCheckId(payPeriod, payee));
    const recurring = check.payComponents.filter((one) => one.kind !== 'earning' || one.recurring);
    check.payComponents = hasStandardPay ? [this.standardPay(payPeriod, payee, check), ...recurring] : recurring;
    Object.assign(check, { overdStartDate: null, overdEndDate: null });
    this.calculate(payPeriod, payee, check);
    return this.keep(payPeriod, payee, check);
  }

  reportsOf(payPeriod: PayPeriod): Map<string, number> {
    const reports = this.reports.get(payPeriod) ?? new Map<string, number>();
    this.reports.set(payPeriod, reports);
    return reports;
  }

  totalsOf(payPeriod: PayPeriod, payees: Iterable<Payee>): TotalsRecord {
    const checks = Array.from(payees, (payee) => this.checksOf(payPeriod, payee)).flat();
    return { amount: wire(sumOf(checks.map(grossOf))), hours: wire(sumOf(checks.map(hoursOf))), checkCount: checks.length };
  }

  standing(payPeriod: PayPeriod): PayrollStanding {
    const all = [...this.payees.values()];
    const ofGroup = (group: PayTypeGroup) =>
      this.totalsOf(
        payPeriod,
        all.filter((payee) => payee.workerPayType === group),
      );
    const totals = Object.fromEntries(groups.map((group) => [group, ofGroup(group)])) as PayrollStanding['totals'];
    return { payPeriod, totals };
  }

  private standardPay(payPeriod: PayPeriod, payee: Payee, { id: { correlationId } }: CheckRecord) {
    const hours = weeksOf(payPeriod) * standardWeek;
    const [id, values] = {
      HOURLY: [regular, { hours }] as const,
      SALARY: [salary, { amount: payee.worker?.rate }] as const,
      OTHER: [contractWork, { units: 1 }] as const,
    }[payee.workerPayType as Exclude<PayTypeGroup, 'VENDOR'>];
    return line(payComponent(id)!, payee, `${correlationId}-${id}`, values);
  }

  private paidBefore(payPeriod: PayPeriod, payee: Payee): BigDecimal {
    const { year } = payPeriod.checkDate;
    const day = payPeriod.checkDate.getDate();
    const earlier = this.allPayPeriods.filter(({ checkDate }) => checkDate.year === year && checkDate.getDate() < day);
    return sumOf(earlier.flatMap((one) => this.checksOf(one, payee)).map((check) => orZero(check.grossAmount)));
  }

  private write(payPeriod: PayPeriod, payee: Payee, checks: CheckRecord[]) {
    const id = payPeriod.primaryId.entityKey;
    const byPayee = this.checks.get(id) ?? new Map<string, CheckRecord[]>();
    payPeriod.checkCount += checks.length - (byPayee.get(payee.pk)?.length ?? 0);
    this.checks.set(id, byPayee.set(payee.pk, checks));
    this.changes.set(id, (this.changes.get(id) ?? 0) + 1);
  }

  private newId() {
    this.lastId += 1;
    return `${this.lastId}`;
  }
}

/** The same each time: a payee has one first check, however often the page asks for it. */
export const firstCheckId = (payPeriod: PayPeriod, payee: Payee) => `first-${payPeriod.primaryId.entityKey}-${payee.pk}`;
