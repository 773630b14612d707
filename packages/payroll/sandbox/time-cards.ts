import type { Day } from '@vandrel/core/day';
import type { Books, Company, World } from '@vandrel/sandbox/world';
import { groupBy, isEqual, sumBy } from 'es-toolkit';
import type { CheckRecord } from '../src/records/records';
import { hoursOf } from './calculate';
import { overtimePayId, vacationPayId } from './companies/catalogue';
import type { Payee } from './companies/payees';
import { hasRate } from './health';
import { isOpen, isScheduled, type KeptPayPeriod } from './pay-periods';
import { paysWages } from './wages';

type ApprovedPay = NonNullable<ReturnType<Books['time']['approvedPay']>>;
export type WorkedHours = NonNullable<ApprovedPay['hours']>;
export type PayAdjustments = ApprovedPay['adjustments'];

/** What somebody gets without anybody entering anything. Without hours, nothing but what they get each time. */
export interface TimeCardPay {
  hours: WorkedHours | undefined;
  adjustments: PayAdjustments;
}

const isSame = (one: PayAdjustments[number], other: PayAdjustments[number]) =>
  (['PayAdjustmentDataID', 'PayAdjustmentID', 'Amount'] as const).every((name) => one[name] === other[name]);

const rounded = (figure: number) => Math.round(figure * 100) / 100;

/** In each place and altogether. Nobody pays back hours that they don’t get. */
function sumOfHours(all: readonly WorkedHours[]): WorkedHours {
  const sumOf = <T>(some: readonly T[], figure: (one: T) => number) => Math.max(0, rounded(sumBy(some, figure)));
  const places = groupBy(
    all.flatMap(({ elsewhere }) => elsewhere),
    ({ organization, job, laborAssignment }) => [organization, job, laborAssignment].join(),
  );
  return {
    regular: sumOf(all, (one) => one.regular),
    overtime: sumOf(all, (one) => one.overtime),
    timeOff: sumOf(all, (one) => one.timeOff),
    ofOtherRates: rounded(sumBy(all, (one) => one.ofOtherRates)),
    elsewhere: Object.values(places).map((some) => ({
      ...some[0]!,
      regular: sumOf(some, (one) => one.regular),
      overtime: sumOf(some, (one) => one.overtime),
    })),
  };
}

const takenBack = ({ elsewhere, ...hours }: WorkedHours): WorkedHours => ({
  regular: -hours.regular,
  overtime: -hours.overtime,
  timeOff: -hours.timeOff,
  ofOtherRates: -hours.ofOtherRates,
  elsewhere: elsewhere.map((one) => ({ ...one, regular: -one.regular, overtime: -one.overtime })),
});

/** Whatever was typed on them. */
function hoursOn(checks: readonly CheckRecord[]): WorkedHours {
  const of = (id: string) =>
    sumBy(
      checks.flatMap(({ payComponents }) => payComponents),
      ({ clientPayCompId, hours }) => (clientPayCompId === id ? Number(hours) : 0),
    );
  const extra = of(overtimePayId);
  const timeOff = of(vacationPayId);
  const all = sumBy(checks, (check) => hoursOf(check).asNumber());
  return { regular: all - extra - timeOff, overtime: extra, timeOff, ofOtherRates: 0, elsewhere: [] };
}

/** What payroll takes over from time cards, and what it has. */
export class TimeCardPayBook {
  /** What checks have got, by their keys. */
  private readonly taken = new Map<string, TimeCardPay>();
  /** What submitted payrolls have paid for, by the keys of payees. */
  private readonly paid = new Map<string, { payPeriod: KeptPayPeriod; hours: WorkedHours }[]>();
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
  approvedPay(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[] = []): ApprovedPay | undefined {
    const card = isOpen(payPeriod) ? this.cardOf(payPeriod, payee) : undefined;
    if (!card) return undefined;
    const hours = [...(card.hours ? [card.hours] : []), ...this.lateHours(payee)];
    return {
      hours: hours.length > 0 ? sumOfHours(hours) : undefined,
      adjustments: card.adjustments.filter((one) => this.isDue(one, payPeriod) && !this.isOnOther(one, checks)),
    };
  }
  private cardOf({ startDate, endDate, frequencyType }: KeptPayPeriod, { person, workerPayType }: Payee): ApprovedPay | undefined {
    const { company, world } = this;
    if (!person || !frequencyType || !company.products.includes('TIME')) return undefined;
    const card = world.book('time', company).approvedPay(person, startDate.day, endDate.day);
    return card && { ...card, hours: workerPayType === 'HOURLY' ? card.hours : undefined };
  }

  /** A payroll that is submitted pays for the hours that it has taken over, or else for those that somebody has typed beside the time card. */
  markHoursAsPaid(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): void {
    if (!isScheduled(payPeriod)) return;
    const taken = this.takenBy(checks).find(({ hours }) => hours) ?? this.cardOf(payPeriod, payee);
    const hours = (checks.some(paysWages) && taken?.hours) || hoursOn(checks);
    this.paid.set(payee.pk, [...(this.paid.get(payee.pk) ?? []), { payPeriod, hours }]);
  }
  /** What was approved, or corrected, only once its payroll had been submitted: the next one pays the difference. */
  private lateHours(payee: Payee): WorkedHours[] {
    return (this.paid.get(payee.pk) ?? []).flatMap(({ payPeriod, hours: paid }) => {
      const { hours } = this.cardOf(payPeriod, payee) ?? {};
      return hours && !isEqual(hours, paid) ? [hours, takenBack(paid)] : [];
    });
  }
  /** More than they have got. */
  isOwed(payee: Payee): boolean {
    const { regular, overtime: extra, timeOff } = sumOfHours(this.lateHours(payee));
    return regular + extra + timeOff > 0;
  }

  takeOver({ id }: CheckRecord, pay: TimeCardPay): void {
    // As they are now: somebody may correct one.
    this.taken.set(id.entityKey!, { ...pay, adjustments: structuredClone(pay.adjustments) });
  }
  private takenBy(checks: readonly CheckRecord[]): TimeCardPay[] {
    return checks.flatMap(({ id }) => this.taken.get(id.entityKey!) ?? []);
  }
  adjustmentsOn(check: CheckRecord): PayAdjustments {
    return this.takenBy([check]).flatMap(({ adjustments }) => adjustments);
  }
  forget(checkId: string): void {
    this.taken.delete(checkId);
  }

  /**
   * Somebody has approved other hours since then, or only since then; or has deleted or corrected an adjustment. A further one is paid
   * with the next payroll.
   */
  isChanged(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): boolean {
    const taken = this.takenBy(checks);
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
    return [...this.taken].some(([key, { adjustments }]) => !isOwn(key) && adjustments.some((one) => one.PayAdjustmentDataID === id));
  }
}
