import type { Day } from '@vandrel/core/day';
import type { Books, Company, World } from '@vandrel/sandbox/world';
import { isEqual } from 'es-toolkit';
import type { CheckRecord } from '../src/records/records';
import { sumOf, zero } from './amounts';
import { hoursOf } from './calculate';
import type { Payee } from './companies/payees';
import { hasRate } from './health';
import { isOpen, isScheduled, type KeptPayPeriod } from './pay-periods';

type ApprovedPay = NonNullable<ReturnType<Books['time']['approvedPay']>>;
export type WorkedHours = NonNullable<ApprovedPay['hours']>;
export type PayAdjustments = ApprovedPay['adjustments'];

/** What somebody gets without anybody entering anything. Without hours, nothing but what they get each time. */
export interface StandardPay {
  hours: WorkedHours | undefined;
  adjustments: PayAdjustments;
}

const isSame = (one: PayAdjustments[number], other: PayAdjustments[number]) =>
  (['PayAdjustmentDataID', 'PayAdjustmentID', 'Amount'] as const).every((name) => one[name] === other[name]);

const allOf = (hours?: WorkedHours) => (hours ? hours.regular + hours.overtime + hours.timeOff : 0);

/** Below zero where the checks pay more than is approved. */
const unpaidHours = ({ hours }: ApprovedPay, checks: readonly CheckRecord[]) =>
  Number((allOf(hours) - sumOf(checks.map(hoursOf)).asNumber()).toFixed(2));

/** What payroll takes over from time cards, and what it has. */
export class TimeCards {
  /** What checks have got, by their keys. */
  private readonly taken = new Map<string, StandardPay>();
  /** Checks whose hours somebody has typed while the time card was open: what is approved later may be more, or less. */
  private readonly typedEarly = new Set<string>();
  /** What is older was paid before the world began. */
  private readonly begin: Day;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    private readonly payPeriods: () => readonly KeptPayPeriod[],
  ) {
    this.begin = payPeriods().find((one) => isScheduled(one) && isOpen(one))?.startDate.day ?? '';
  }

  /** What a payroll that nobody has submitted yet is to pay. `checks`: those whose pay it is. */
  approvedPay(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[] = []): ApprovedPay | undefined {
    return isOpen(payPeriod) ? this.payOfCard(payPeriod, payee, checks) : undefined;
  }
  /**
   * None while one of its days is open. What is outside the schedule pays for nothing a second time, nor does any check for an adjustment
   * that another one has taken over.
   */
  private payOfCard(payPeriod: KeptPayPeriod, { person, workerPayType }: Payee, checks: readonly CheckRecord[]): ApprovedPay | undefined {
    const { company, world } = this;
    if (!person || !isScheduled(payPeriod) || !company.products.includes('TIME')) return undefined;
    const card = world.book('time', company).approvedPay(person, payPeriod.startDate.day, payPeriod.endDate.day);
    return (
      card && {
        hours: workerPayType === 'HOURLY' ? card.hours : undefined,
        adjustments: card.adjustments.filter((one) => this.isDue(one, payPeriod) && !this.isOnOther(one, checks)),
      }
    );
  }

  takeOver({ id }: CheckRecord, taken: StandardPay): void {
    // As they are now: somebody may correct one.
    this.taken.set(id.entityKey!, { ...taken, adjustments: structuredClone(taken.adjustments) });
  }
  adjustmentsOn({ id }: CheckRecord): PayAdjustments {
    return this.taken.get(id.entityKey!)?.adjustments ?? [];
  }
  /** Whoever types hours beside an approved time card means them. */
  type(payPeriod: KeptPayPeriod, payee: Payee, check: CheckRecord): void {
    const key = check.id.entityKey!;
    if (!hoursOf(check).equals(zero) && this.isCardOpen(payPeriod, payee)) this.typedEarly.add(key);
    else this.typedEarly.delete(key);
  }
  forget(checkId: string): void {
    this.taken.delete(checkId);
    this.typedEarly.delete(checkId);
  }

  /**
   * Somebody has approved other hours since then, or only since then; or has deleted or corrected an adjustment. A further one is paid
   * with the next payroll.
   */
  isChanged(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): boolean {
    const taken = this.takenBy(checks);
    const isTyped = this.isTypedEarly(checks, taken);
    // Who has no rate gets nothing for their hours, however often they are filled in.
    const pay = (isTyped || taken.length > 0) && hasRate(payee) ? this.approvedPay(payPeriod, payee, checks) : undefined;
    if (!pay) return false;
    return isTyped ? unpaidHours(pay, checks) !== 0 : this.differs(taken, pay);
  }
  private isTypedEarly(checks: readonly CheckRecord[], taken: readonly StandardPay[]): boolean {
    return taken.length === 0 && checks.some(({ id }) => this.typedEarly.has(id.entityKey!));
  }
  private takenBy(checks: readonly CheckRecord[]): readonly StandardPay[] {
    return checks.flatMap(({ id }) => this.taken.get(id.entityKey!) ?? []);
  }
  private differs(taken: readonly StandardPay[], { hours, adjustments }: ApprovedPay): boolean {
    const isThere = (one: PayAdjustments[number]) => adjustments.some((other) => isSame(one, other));
    const hasHours = hours === undefined || taken.some((one) => isEqual(one.hours, hours));
    return !hasHours || !taken.flatMap((one) => one.adjustments).every(isThere);
  }

  /**
   * How many more hours than a submitted payroll has paid are approved by now; 0 where only what they are worth has changed, or an
   * adjustment. None where it has paid what the time card says, or what somebody has typed beside it. Until its hours are approved, it is open.
   */
  lateHours(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): number | 'open' | undefined {
    const taken = this.takenBy(checks);
    if (this.isTypedEarly(checks, taken)) {
      const pay = this.payOfCard(payPeriod, payee, checks);
      return (pay && unpaidHours(pay, checks)) || undefined;
    }
    if ((checks.length > 0 && taken.length === 0) || payPeriod.startDate.day < this.begin) return undefined;
    const pay = this.payOfCard(payPeriod, payee, checks);
    if (!pay) return this.isCardOpen(payPeriod, payee) ? 'open' : undefined;
    if (!this.differs(taken, pay)) return undefined;
    const paid = pay.hours && taken.find(({ hours }) => hours)?.hours;
    return Number((allOf(pay.hours) - allOf(paid)).toFixed(2));
  }

  private isCardOpen({ startDate, endDate }: KeptPayPeriod, { person, workerPayType }: Payee): boolean {
    const { company, world } = this;
    if (!person || workerPayType !== 'HOURLY' || !company.products.includes('TIME')) return false;
    return world.book('time', company).hasOpenDays(person, startDate.day, endDate.day);
  }

  /** An adjustment that was approved too late for the payroll of its day is paid with the next one. */
  private isDue({ PayAdjustmentDate }: PayAdjustments[number], payPeriod: KeptPayPeriod): boolean {
    const day = PayAdjustmentDate!.slice(0, 10);
    if (day >= payPeriod.startDate.day) return true;
    const isStillOpen = this.payPeriods().some(
      (one) => isScheduled(one) && isOpen(one) && one.startDate.day <= day && day <= one.endDate.day,
    );
    return day >= this.begin && !isStillOpen;
  }
  private isOnOther({ PayAdjustmentDataID: id }: PayAdjustments[number], checks: readonly CheckRecord[]): boolean {
    const isOwn = (key: string) => checks.some((check) => check.id.entityKey === key);
    return [...this.taken].some(([key, taken]) => taken.adjustments.some((one) => one.PayAdjustmentDataID === id) && !isOwn(key));
  }
}
