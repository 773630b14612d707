import type { Day } from '@vandrel/core/day';
import type { Books, Company, World } from '@vandrel/sandbox/world';
import { isEqual } from 'es-toolkit';
import type { CheckRecord } from '../src/records/records';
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

/** What payroll takes over from time cards, and what it has. */
export class TimeCards {
  /** What checks have got, by their keys. */
  private readonly taken = new Map<string, StandardPay>();
  /** What is older was paid before the world began. */
  private readonly begin: Day;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    private readonly payPeriods: () => readonly KeptPayPeriod[],
  ) {
    this.begin = payPeriods().find((one) => isScheduled(one) && isOpen(one))?.startDate.day ?? '';
  }

  /**
   * What a payroll that nobody has submitted yet is to pay; `checks`: those whose pay it is. None while one of its days is open. What is
   * outside the schedule pays for nothing a second time, nor does any check for an adjustment that another one has taken over.
   */
  approvedPay(payPeriod: KeptPayPeriod, { person, workerPayType }: Payee, checks: readonly CheckRecord[] = []): ApprovedPay | undefined {
    const { company, world } = this;
    if (!person || !isOpen(payPeriod) || !isScheduled(payPeriod) || !company.products.includes('TIME')) return undefined;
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
  forget(checkId: string): void {
    this.taken.delete(checkId);
  }

  /**
   * Somebody has approved other hours since then, or only since then; or has deleted or corrected an adjustment. A further one is paid
   * with the next payroll.
   */
  isChanged(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): boolean {
    const taken = checks.flatMap(({ id }) => this.taken.get(id.entityKey!) ?? []);
    // Who has no rate gets nothing for their hours, however often they are filled in.
    const pay = taken.length > 0 && hasRate(payee) ? this.approvedPay(payPeriod, payee, checks) : undefined;
    if (!pay) return false;
    const isThere = (one: PayAdjustments[number]) => pay.adjustments.some((other) => isSame(one, other));
    const hasHours = pay.hours === undefined || taken.some((one) => isEqual(one.hours, pay.hours));
    return !hasHours || !taken.flatMap((one) => one.adjustments).every(isThere);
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
