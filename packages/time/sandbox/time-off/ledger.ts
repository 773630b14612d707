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

interface Earned {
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
  kept: Seconds;
  becomes?: number;
}
export interface TimeOffPolicy {
  id: number;
  name: string;
  /** By kind of time off. Employees don't get kinds that are missing. */
  earned: Partial<Record<number, Earned | 'unlimited'>>;
  /**
   * The part of the available balance that can be paid out, in percent. If missing, the limit is a
   * number of hours.
   */
  mostPaidOut?: { percent: number };
}

const granted = (hours: number): Earned => ({ yearly: hours * hour, perDay: 0, most: 0, kept: 0 });
const saved = (perDay: Seconds, most: number, kept: number): Earned => ({
  yearly: 0,
  perDay,
  most: most * hour,
  kept: kept * hour,
});

export const policies: readonly TimeOffPolicy[] = [
  {
    id: 1,
    name: 'Standard',
    earned: {
      // This gives 3.08 hours every two weeks.
      [VACATION]: saved(792, 120, 80),
      [SICK]: granted(24),
      [PERSONAL]: granted(16),
      [BEREAVEMENT]: granted(24),
      [UNPAID]: 'unlimited',
    },
  },
  {
    id: 2,
    name: 'Senior staff',
    earned: {
      [VACATION]: { ...saved(1188, 160, 120), later: { months: 120, perDay: 1584 } },
      [SICK]: granted(40),
      [PERSONAL]: { ...granted(24), becomes: VACATION },
      [BEREAVEMENT]: granted(24),
      [UNPAID]: 'unlimited',
    },
    mostPaidOut: { percent: 25 },
  },
  {
    id: 3,
    name: 'Flexible time off',
    earned: {
      [VACATION]: 'unlimited',
      [SICK]: granted(40),
      [BEREAVEMENT]: granted(24),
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
  accrualOn(day: Day): Earned | 'unlimited' | undefined;
  /** 0 while accruals are paused. */
  earnedOn(day: Day): Seconds;
}
/** The last day and the length of a pay period. All other pay periods are calculated from it. */
interface PayRhythm {
  end: Day;
  length: number;
}

const periods = new Map<string, readonly Day[]>();
/** Cached, as the pay periods are the same for all employees. */
function daysUntil(last: Day, length: number): readonly Day[] {
  const key = `${last} ${length}`;
  const days = periods.get(key) ?? daysFrom(addDays(last, 1 - length), last);
  periods.set(key, days);
  return days;
}

const isCounted = (earned: ReturnType<AccrualRules['accrualOn']>): earned is Earned =>
  typeof earned === 'object';

/**
 * Returns all lines of a range in their order. On the same day, a new year comes first, then anchor
 * points, and earned hours come last.
 */
export function ledgerOf(
  rules: AccrualRules,
  { from, to }: DayRange,
  pays: PayRhythm,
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
  const earn = (day: Day, action: AccrualType, seconds: Seconds) =>
    seconds !== 0 && add({ day, action, seconds });

  const begin = (day: Day) => {
    const earned = rules.accrualOn(day);
    if (isCounted(earned))
      add({
        day,
        action: 'ANCHORPOINT',
        seconds: earned.yearly || (day === from ? rules.openingBalance : 0),
      });
  };
  const beginYear = (day: Day) => {
    const earned = rules.accrualOn(day);
    if (!isCounted(earned) || !isCounted(rules.accrualOn(addDays(day, -1)))) return;
    earn(
      day,
      earned.becomes ? 'ROLLOVERTRANSFEROUT' : 'ROLLOVER',
      Math.min(0, earned.kept - balance),
    );
    earn(day, 'GRANTED', earned.yearly);
  };
  const endPeriod = (day: Day) => {
    const earned = rules.accrualOn(day);
    if (!isCounted(earned) || earned.perDay === 0) return;
    const full = sumBy(daysUntil(day, pays.length), rules.earnedOn);
    const left = Math.max(0, earned.most - balance);
    earn(day, 'ACCRUAL', Math.min(full, left));
    if (full > left && !isCapped) add({ day, action: 'ACCRUALCAPREACHED', seconds: 0 });
    isCapped = full > left;
  };

  const events: { day: Day; order: number; run(day: Day): void }[] = [
    { day: from, order: 0, run: begin },
  ];
  for (const day of rules.changes)
    if (from < day && day <= to && !isCounted(rules.accrualOn(addDays(day, -1))))
      events.push({ day, order: 0, run: begin });
  for (const year of range(yearOf(from) + 1, yearOf(to) + 1))
    events.push({ day: `${year}-01-01`, order: 1, run: beginYear });
  for (const line of lines)
    if (from <= line.day && line.day <= to)
      events.push({
        day: line.day,
        order: line.action === 'ANCHORPOINT' ? 2 : 3,
        run: () => add(line),
      });
  for (let day = pays.end; day <= to; day = addDays(day, pays.length))
    events.push({ day, order: 4, run: endPeriod });

  for (const { day, run } of sortBy(events, ['day', 'order'])) run(day);
  return entries;
}
