import type { Day } from '@vandrel/core/day';
import type { Books, Company, World } from '@vandrel/sandbox/world';
import { isEqual } from 'es-toolkit';
import type { CheckRecord } from '../src/records/records';
import type { Payee } from './companies/payees';
import { isOpen, isScheduled, type KeptPayPeriod } from './pay-periods';

type ApprovedPay = NonNullable<ReturnType<Books['time']['approvedPay']>>;
export type WorkedHours = NonNullable<ApprovedPay['hours']>;
export type PayAdjustments = ApprovedPay['adjustments'];

/** What a check has got from a time card. */
interface Taken {
  payPeriod: KeptPayPeriod;
  hours: WorkedHours | undefined;
  adjustments: PayAdjustments;
}

const isSame = (one: PayAdjustments[number], other: PayAdjustments[number]) =>
  (['PayAdjustmentDataID', 'PayAdjustmentID', 'Amount'] as const).every((name) => one[name] === other[name]);

/** What payroll takes over from time cards, and what it has. */
export class TimeCards {
  /** By the keys of the checks. */
  private readonly taken = new Map<string, Taken>();
  /** What is older was paid before the world began. */
  private readonly begin: Day;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    private readonly payPeriods: () => readonly KeptPayPeriod[],
  ) {
    this.begin = payPeriods().find((one) => isScheduled(one) && isOpen(one))?.startDate.day ?? '';
  }

  approvedPay(payPeriod: KeptPayPeriod, payee: Payee): ApprovedPay {
    return this.due(payPeriod, payee, this.approvedCard(payPeriod, payee));
  }
  /** None while one of its days is open. What is outside the schedule pays for nothing a second time. */
  private approvedCard(payPeriod: KeptPayPeriod, { person }: Payee): ApprovedPay | undefined {
    const { company, world } = this;
    if (!person || !isOpen(payPeriod) || !isScheduled(payPeriod) || !company.products.includes('TIME')) return undefined;
    return world.book('time', company).approvedPay(person, payPeriod.startDate.day, payPeriod.endDate.day);
  }
  private due(payPeriod: KeptPayPeriod, { workerPayType }: Payee, card: ApprovedPay | undefined): ApprovedPay {
    return {
      hours: workerPayType === 'HOURLY' ? card?.hours : undefined,
      adjustments: (card?.adjustments ?? []).filter((one) => this.isDue(one, payPeriod)),
    };
  }

  takeOver({ id }: CheckRecord, taken: Taken): void {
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
    const taken = checks.map(({ id }) => this.taken.get(id.entityKey!)).find((one) => one !== undefined);
    const card = taken && this.approvedCard(payPeriod, payee);
    if (!card) return false;
    const { hours, adjustments } = this.due(payPeriod, payee, card);
    const isThere = (one: PayAdjustments[number]) => adjustments.some((other) => isSame(one, other));
    return (hours !== undefined && !isEqual(hours, taken.hours)) || !taken.adjustments.every(isThere);
  }

  /** An adjustment that was approved too late for the payroll of its day is paid with the next one. */
  private isDue({ PayAdjustmentDataID: id, PayAdjustmentDate }: PayAdjustments[number], payPeriod: KeptPayPeriod): boolean {
    const day = PayAdjustmentDate!.slice(0, 10);
    if (day >= payPeriod.startDate.day) return true;
    const isStillOpen = this.payPeriods().some(
      (one) => isScheduled(one) && isOpen(one) && one.startDate.day <= day && day <= one.endDate.day,
    );
    const isPaid = () =>
      [...this.taken.values()].some(
        (one) => one.payPeriod !== payPeriod && one.adjustments.some(({ PayAdjustmentDataID }) => PayAdjustmentDataID === id),
      );
    return day >= this.begin && !isStillOpen && !isPaid();
  }
}
