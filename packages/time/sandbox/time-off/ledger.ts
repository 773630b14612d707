import { addDays, type Day, type DayRange, daysFrom, yearOf } from '@vandrel/core/day';
import { range, sortBy, sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { Seconds } from '../../src/records/records';
import { type AccrualType, unlimitedBalance } from '../../src/time-off/time-off';
import type { Localized } from '../handlers';

const hour = 3600;
const { VACATION, SICK, PERSONAL, BEREAVEMENT, UNPAID } = payTypes;

export interface TimeOffType {
  id: number;
  name: Localized;
  canBePaidOut?: boolean;
  /** How many days in advance it has to be requested. */
  notice?: { days: number; isRequired: boolean };
  /** How far below 0 a request may bring the balance. If missing, there is no limit. */
  mostNegative?: Seconds;
  isBalanceHidden?: boolean;
}

export const timeOffTypes: readonly TimeOffType[] = [
  {
    id: VACATION,
    name: { en: 'Vacation', es: 'Vacaciones' },
    canBePaidOut: true,
    notice: { days: 14, isRequired: true },
    mostNegative: 0,
  },
  { id: SICK, name: { en: 'Sick time', es: 'Enfermedad' }, mostNegative: 0 },
  {
    id: PERSONAL,
    name: { en: 'Personal day', es: 'Día personal' },
    notice: { days: 3, isRequired: false },
    mostNegative: 8 * hour,
  },
  { id: BEREAVEMENT, name: { en: 'Bereavement', es: 'Duelo' }, isBalanceHidden: true },
  {
    id: UNPAID,
    name: { en: 'Unpaid time off', es: 'Tiempo libre sin sueldo' },
    notice: { days: 7, isRequired: false },
  },
];

// ---- policies

interface AccrualRule {
  /** Granted at once on January 1. */
  yearly: Seconds;
  /**
   * Earned for each day of a pay period, and added at its end. Stops when the balance reaches
   * `most`.
   */
  perDay: Seconds;
  most: Seconds;
  /** After this many months of service, the employee earns more. */
  later?: { months: number; perDay: Seconds };
  /**
   * The hours that can be kept for the next year. The rest expires, or becomes another kind of time
   * off.
   */
  carriedOver: Seconds;
  transferredTo?: number;
}
export interface TimeOffPolicy {
  id: number;
  name: string;
  /** By kind of time off. Employees don't get kinds that are missing. */
  earned: Partial<Record<number, AccrualRule | 'unlimited'>>;
  /**
   * The part of the available balance that can be paid out, in percent. If missing, the limit is a
   * number of hours.
   */
  mostPaidOut?: { percent: number };
}

const grantedYearly = (hours: number): AccrualRule => ({
  yearly: hours * hour,
  perDay: 0,
  most: 0,
  carriedOver: 0,
});
const earnedDaily = (
  perDay: Seconds,
  { mostHours, carriedOverHours }: { mostHours: number; carriedOverHours: number },
): AccrualRule => ({
  yearly: 0,
  perDay,
  most: mostHours * hour,
  carriedOver: carriedOverHours * hour,
});

export const policies: readonly TimeOffPolicy[] = [
  {
    id: 1,
    name: 'Standard',
    earned: {
      // This gives 3.08 hours every two weeks.
      [VACATION]: earnedDaily(792, { mostHours: 120, carriedOverHours: 80 }),
      [SICK]: grantedYearly(24),
      [PERSONAL]: grantedYearly(16),
      [BEREAVEMENT]: grantedYearly(24),
      [UNPAID]: 'unlimited',
    },
  },
  {
    id: 2,
    name: 'Senior staff',
    earned: {
      [VACATION]: {
        ...earnedDaily(1188, { mostHours: 160, carriedOverHours: 120 }),
        later: { months: 120, perDay: 1584 },
      },
      [SICK]: grantedYearly(40),
      [PERSONAL]: { ...grantedYearly(24), transferredTo: VACATION },
      [BEREAVEMENT]: grantedYearly(24),
      [UNPAID]: 'unlimited',
    },
    mostPaidOut: { percent: 25 },
  },
  {
    id: 3,
    name: 'Flexible time off',
    earned: {
      [VACATION]: 'unlimited',
      [SICK]: grantedYearly(40),
      [BEREAVEMENT]: grantedYearly(24),
      [UNPAID]: 'unlimited',
    },
  },
];

// ---- the ledger

export interface LedgerLine {
  day: Day;
  action: AccrualType;
  /** Negative if the balance is reduced. For an anchor point, it is the new balance. */
  seconds: Seconds;
  /** Only for lines that a user has entered. */
  id?: number;
  note?: string;
  /** The last day of a pause. */
  until?: Day;
}
export interface LedgerEntry extends LedgerLine {
  /** The balance after this line. */
  balance: Seconds;
}

/** The rules by which one employee earns one kind of time off. */
export interface AccrualRules {
  openingBalance: Seconds;
  changes: readonly Day[];
  accrualOn(day: Day): AccrualRule | 'unlimited' | undefined;
  /** 0 while accruals are paused. */
  earnedOn(day: Day): Seconds;
}
/** The last day and the length of a pay period. All other pay periods are calculated from it. */
interface PayPeriod {
  end: Day;
  length: number;
}

const payPeriodDays = new Map<string, readonly Day[]>();
/** Cached, as the pay periods are the same for all employees. */
function daysOfPayPeriod(lastDay: Day, length: number): readonly Day[] {
  const key = `${lastDay} ${length}`;
  const days = payPeriodDays.get(key) ?? daysFrom(addDays(lastDay, 1 - length), lastDay);
  payPeriodDays.set(key, days);
  return days;
}

const isLimited = (accrual: ReturnType<AccrualRules['accrualOn']>): accrual is AccrualRule =>
  typeof accrual === 'object';

/** The order of events on the same day. */
const eventOrder = { start: 0, newYear: 1, anchorPoint: 2, other: 3, payPeriodEnd: 4 } as const;

/** Returns all lines of a range in their order. */
export function ledgerOf(
  rules: AccrualRules,
  { from, to }: DayRange,
  payPeriod: PayPeriod,
  lines: readonly LedgerLine[],
): LedgerEntry[] {
  const entries: LedgerEntry[] = [];
  let balance = 0;
  let isCapped = false;
  const add = (line: LedgerLine) => {
    balance = line.action === 'ANCHORPOINT' ? line.seconds : balance + line.seconds;
    entries.push({
      ...line,
      balance: rules.accrualOn(line.day) === 'unlimited' ? unlimitedBalance : balance,
    });
  };
  const addUnlessZero = (day: Day, action: AccrualType, seconds: Seconds) =>
    seconds !== 0 && add({ day, action, seconds });

  const begin = (day: Day) => {
    const accrual = rules.accrualOn(day);
    if (!isLimited(accrual)) return;
    const openingBalance = day === from ? rules.openingBalance : 0;
    add({ day, action: 'ANCHORPOINT', seconds: accrual.yearly || openingBalance });
  };
  const beginYear = (day: Day) => {
    const accrual = rules.accrualOn(day);
    if (!isLimited(accrual) || !isLimited(rules.accrualOn(addDays(day, -1)))) return;
    const action = accrual.transferredTo ? 'ROLLOVERTRANSFEROUT' : 'ROLLOVER';
    addUnlessZero(day, action, Math.min(0, accrual.carriedOver - balance));
    addUnlessZero(day, 'GRANTED', accrual.yearly);
  };
  const endPeriod = (day: Day) => {
    const accrual = rules.accrualOn(day);
    if (!isLimited(accrual) || accrual.perDay === 0) return;
    const earned = sumBy(daysOfPayPeriod(day, payPeriod.length), rules.earnedOn);
    const leftToCap = Math.max(0, accrual.most - balance);
    const wasCapped = isCapped;
    isCapped = earned > leftToCap;
    addUnlessZero(day, 'ACCRUAL', Math.min(earned, leftToCap));
    if (isCapped && !wasCapped) add({ day, action: 'ACCRUALCAPREACHED', seconds: 0 });
  };

  const events: { day: Day; order: number; run(day: Day): void }[] = [
    { day: from, order: eventOrder.start, run: begin },
  ];
  for (const day of rules.changes)
    if (from < day && day <= to && !isLimited(rules.accrualOn(addDays(day, -1))))
      events.push({ day, order: eventOrder.start, run: begin });
  for (const year of range(yearOf(from) + 1, yearOf(to) + 1))
    events.push({ day: `${year}-01-01`, order: eventOrder.newYear, run: beginYear });
  for (const line of lines)
    if (from <= line.day && line.day <= to)
      events.push({
        day: line.day,
        order: line.action === 'ANCHORPOINT' ? eventOrder.anchorPoint : eventOrder.other,
        run: () => add(line),
      });
  for (let day = payPeriod.end; day <= to; day = addDays(day, payPeriod.length))
    events.push({ day, order: eventOrder.payPeriodEnd, run: endPeriod });

  for (const { day, run } of sortBy(events, ['day', 'order'])) run(day);
  return entries;
}
