import type { Day } from '@vandrel/core/day';
import type { Books, Company, World } from '@vandrel/sandbox/world';
import { compact, groupBy, isEqual, sumBy } from 'es-toolkit';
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

/** The pay from a time card. Without hours, it has only the adjustments. */
export interface TimeCardPay {
  hours: WorkedHours | undefined;
  adjustments: PayAdjustments;
}

const isSame = (one: PayAdjustments[number], other: PayAdjustments[number]) =>
  (['PayAdjustmentDataID', 'PayAdjustmentID', 'Amount'] as const).every(
    (name) => one[name] === other[name],
  );

const rounded = (figure: number) => Math.round(figure * 100) / 100;

/**
 * Adds up hours, in total and for each place. The result is never negative, because workers don't
 * pay back hours.
 */
function sumOfHours(parts: readonly WorkedHours[]): WorkedHours {
  const sumOf = <T>(list: readonly T[], hoursOf: (part: T) => number) =>
    Math.max(0, rounded(sumBy(list, hoursOf)));
  const hoursByPlace = groupBy(
    parts.flatMap(({ elsewhere }) => elsewhere),
    ({ organization, job, laborAssignment }) => [organization, job, laborAssignment].join(),
  );
  return {
    regular: sumOf(parts, ({ regular }) => regular),
    overtime: sumOf(parts, ({ overtime }) => overtime),
    timeOff: sumOf(parts, ({ timeOff }) => timeOff),
    ofOtherRates: rounded(sumBy(parts, ({ ofOtherRates }) => ofOtherRates)),
    elsewhere: Object.values(hoursByPlace).map((atPlace) => ({
      ...atPlace[0]!,
      regular: sumOf(atPlace, ({ regular }) => regular),
      overtime: sumOf(atPlace, ({ overtime }) => overtime),
    })),
  };
}

const negativeHours = ({ elsewhere, ...hours }: WorkedHours): WorkedHours => ({
  regular: -hours.regular,
  overtime: -hours.overtime,
  timeOff: -hours.timeOff,
  ofOtherRates: -hours.ofOtherRates,
  elsewhere: elsewhere.map((place) => ({
    ...place,
    regular: -place.regular,
    overtime: -place.overtime,
  })),
});

/** Returns the hours on the checks, even if they were typed. */
function hoursOn(checks: readonly CheckRecord[]): WorkedHours {
  const lines = checks.flatMap(({ payComponents }) => payComponents);
  const hoursFor = (id: string) =>
    sumBy(
      lines.filter(({ clientPayCompId }) => clientPayCompId === id),
      ({ hours }) => Number(hours),
    );
  const overtime = hoursFor(overtimePayId);
  const timeOff = hoursFor(vacationPayId);
  const allHours = sumBy(checks, (check) => hoursOf(check).asNumber());
  return {
    regular: allHours - overtime - timeOff,
    overtime,
    timeOff,
    ofOtherRates: 0,
    elsewhere: [],
  };
}

/** Tracks which hours and adjustments payroll takes from time cards, and which it has paid. */
export class TimeCardPayBook {
  /** What was taken from time cards, by check key. */
  private readonly takenPayByCheck = new Map<string, TimeCardPay>();
  /** The hours that submitted payrolls have paid, by payee key. */
  private readonly paidHoursByPayee = new Map<
    string,
    { payPeriod: KeptPayPeriod; hours: WorkedHours }[]
  >();
  /** Everything before this day was paid before the sample data begins. */
  private readonly firstUnpaidDay: Day;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    private readonly payPeriods: () => readonly KeptPayPeriod[],
  ) {
    this.firstUnpaidDay =
      payPeriods().find((one) => isScheduled(one) && isOpen(one))?.startDate.day ?? '';
  }

  /**
   * Returns the approved pay for an open payroll. `checks` are the checks that get it. Undefined
   * until every day is approved. Payrolls outside the schedule pay no hours, and each adjustment is
   * paid on one check only.
   */
  approvedPay(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    checks: readonly CheckRecord[] = [],
  ): ApprovedPay | undefined {
    const card = isOpen(payPeriod) ? this.cardOf(payPeriod, payee) : undefined;
    if (!card) return undefined;
    const unpaidHours = compact([card.hours, ...this.lateHours(payee)]);
    return {
      hours: unpaidHours.length > 0 ? sumOfHours(unpaidHours) : undefined,
      adjustments: card.adjustments.filter(
        (adjustment) =>
          this.isDue(adjustment, payPeriod) && !this.isOnOtherCheck(adjustment, checks),
      ),
    };
  }
  private cardOf(
    { startDate, endDate, frequencyType }: KeptPayPeriod,
    { person, workerPayType }: Payee,
  ): ApprovedPay | undefined {
    const { company, world } = this;
    if (!person || !frequencyType || !company.products.includes('TIME')) return undefined;
    const card = world.book('time', company).approvedPay(person, startDate.day, endDate.day);
    return card && { ...card, hours: workerPayType === 'HOURLY' ? card.hours : undefined };
  }

  /**
   * Records the hours that a submitted payroll has paid: those from the time card, or else those
   * that were typed.
   */
  markHoursAsPaid(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): void {
    if (!isScheduled(payPeriod)) return;
    const timeCardPay =
      this.takenPayOf(checks).find(({ hours }) => hours) ?? this.cardOf(payPeriod, payee);
    const hours = (checks.some(paysWages) && timeCardPay?.hours) || hoursOn(checks);
    const paidBefore = this.paidHoursByPayee.get(payee.pk) ?? [];
    this.paidHoursByPayee.set(payee.pk, [...paidBefore, { payPeriod, hours }]);
  }
  /**
   * Returns hours that were approved or corrected after their payroll was submitted. The next
   * payroll pays the difference.
   */
  private lateHours(payee: Payee): WorkedHours[] {
    return (this.paidHoursByPayee.get(payee.pk) ?? []).flatMap(({ payPeriod, hours: paid }) => {
      const { hours } = this.cardOf(payPeriod, payee) ?? {};
      return hours && !isEqual(hours, paid) ? [hours, negativeHours(paid)] : [];
    });
  }
  /** True if the payee worked more hours than they were paid for. */
  isOwed(payee: Payee): boolean {
    const { regular, overtime, timeOff } = sumOfHours(this.lateHours(payee));
    return regular + overtime + timeOff > 0;
  }

  recordTakenPay({ id }: CheckRecord, pay: TimeCardPay): void {
    // A copy, because a user may correct an adjustment later.
    this.takenPayByCheck.set(id.entityKey!, {
      ...pay,
      adjustments: structuredClone(pay.adjustments),
    });
  }
  private takenPayOf(checks: readonly CheckRecord[]): TimeCardPay[] {
    return checks.flatMap(({ id }) => this.takenPayByCheck.get(id.entityKey!) ?? []);
  }
  adjustmentsOn(check: CheckRecord): PayAdjustments {
    return this.takenPayOf([check]).flatMap(({ adjustments }) => adjustments);
  }
  forget(checkId: string): void {
    this.takenPayByCheck.delete(checkId);
  }

  /**
   * True if the time card has changed since it was copied to the checks: other hours were approved,
   * or an adjustment was deleted or corrected. A new adjustment doesn't count, because the next
   * payroll pays it.
   */
  isChanged(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]): boolean {
    const taken = this.takenPayOf(checks);
    // Without a rate the hours pay nothing, so copying them again wouldn't help.
    if (taken.length === 0 || !hasRate(payee)) return false;
    const currentPay = this.approvedPay(payPeriod, payee, checks);
    if (!currentPay) return false;
    const hasSameHours =
      currentPay.hours === undefined || taken.some(({ hours }) => isEqual(hours, currentPay.hours));
    const takenAdjustments = taken.flatMap(({ adjustments }) => adjustments);
    const hasSameAdjustments = takenAdjustments.every((adjustment) =>
      currentPay.adjustments.some((current) => isSame(current, adjustment)),
    );
    return !hasSameHours || !hasSameAdjustments;
  }

  /**
   * True if this payroll pays the adjustment. One that was approved too late for its own payroll is
   * paid with the next.
   */
  private isDue({ PayAdjustmentDate }: PayAdjustments[number], payPeriod: KeptPayPeriod): boolean {
    const day = PayAdjustmentDate!.slice(0, 10);
    if (day >= payPeriod.startDate.day) return true;
    const isStillOpen = this.payPeriods().some(
      (one) =>
        isScheduled(one) && isOpen(one) && one.startDate.day <= day && day <= one.endDate.day,
    );
    return day >= this.firstUnpaidDay && !isStillOpen;
  }
  private isOnOtherCheck(
    { PayAdjustmentDataID: id }: PayAdjustments[number],
    checks: readonly CheckRecord[],
  ): boolean {
    const ownKeys = checks.map((check) => check.id.entityKey);
    const takenByOthers = [...this.takenPayByCheck].filter(([key]) => !ownKeys.includes(key));
    return takenByOthers.some(([, { adjustments }]) =>
      adjustments.some(({ PayAdjustmentDataID }) => PayAdjustmentDataID === id),
    );
  }
}
