import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { payTypes } from '../src/codes/codes';
import type { Seconds } from '../src/records/records';
import type { AccrualType } from '../src/time-off/time-off';
import type { Localized } from './handlers';
import { userIdOf } from './schedule';

const hour = 3600;

/** How people come by a kind of time off. */
interface Earned {
  /** All at once on the first of January. */
  yearly: Seconds;
  /** For each day of a pay period, at its end, as long as there is less than `most`. */
  perDay: Seconds;
  most: Seconds;
  /** What may be left for the next year. The rest is lost. */
  kept: Seconds;
}

export interface TimeOffType {
  id: number;
  name: Localized;
  /** Left out, there is no end of it. */
  earned?: Earned;
  canBePaidOut?: boolean;
  /** In days before the first day off. */
  notice?: { days: number; isRequired: boolean };
  /** How far below nothing a request may lead; left out, as far as its person likes. */
  mostNegative?: Seconds;
  isBalanceHidden?: boolean;
}

const granted = (hours: number): Earned => ({ yearly: hours * hour, perDay: 0, most: 0, kept: 0 });

export const timeOffTypes: readonly TimeOffType[] = [
  {
    id: payTypes.VACATION,
    name: { en: 'Vacation', es: 'Vacaciones' },
    // 3.08 hours in two weeks.
    earned: { yearly: 0, perDay: 792, most: 120 * hour, kept: 80 * hour },
    canBePaidOut: true,
    notice: { days: 14, isRequired: true },
    mostNegative: 0,
  },
  { id: payTypes.SICK, name: { en: 'Sick time', es: 'Enfermedad' }, earned: granted(24), mostNegative: 0 },
  {
    id: payTypes.PERSONAL,
    name: { en: 'Personal day', es: 'Día personal' },
    earned: granted(16),
    notice: { days: 3, isRequired: false },
    mostNegative: 8 * hour,
  },
  { id: payTypes.BEREAVEMENT, name: { en: 'Bereavement', es: 'Duelo' }, earned: granted(24), isBalanceHidden: true },
  { id: payTypes.UNPAID, name: { en: 'Unpaid time off', es: 'Tiempo libre sin sueldo' }, notice: { days: 7, isRequired: false } },
];

/** What is taken from a balance. */
export interface Taken {
  day: Day;
  action: Extract<AccrualType, 'USED' | 'ADJUSTMENT'>;
  seconds: Seconds;
}
export interface LedgerEntry {
  day: Day;
  action: AccrualType;
  /** Below 0 for what has gone. */
  seconds: Seconds;
  /** What there was after it. */
  balance: Seconds;
}
interface Range {
  from: Day;
  to: Day;
}

/** A pay period that ends with its last day, from which all others are counted. */
interface PayRhythm {
  end: Day;
  length: number;
}

/** All lines of a range, in their order. Of several on one day, what is earned comes last. */
export function ledgerOf(person: Person, earned: Earned, { from, to }: Range, pays: PayRhythm, taken: readonly Taken[]): LedgerEntry[] {
  // Whoever has been there for long has saved more.
  const first = earned.yearly || (24 + ((userIdOf(person) * 16) % 80)) * hour;
  const entries: LedgerEntry[] = [{ day: from, action: 'ANCHORPOINT', seconds: 0, balance: first }];
  const balance = () => entries.at(-1)!.balance;
  const add = (day: Day, action: AccrualType, seconds: Seconds) => {
    if (seconds !== 0) entries.push({ day, action, seconds, balance: balance() + seconds });
  };
  const beginYear = (day: Day) => {
    add(day, 'ROLLOVER', Math.min(0, earned.kept - balance()));
    add(day, 'GRANTED', earned.yearly);
  };
  const endPeriod = (day: Day) => add(day, 'ACCRUAL', Math.min(pays.length * earned.perDay, Math.max(0, earned.most - balance())));

  const events: { day: Day; run(day: Day): void }[] = [];
  for (let year = Number(from.slice(0, 4)) + 1; `${year}-01-01` <= to; year += 1) events.push({ day: `${year}-01-01`, run: beginYear });
  for (const { day, action, seconds } of taken) if (day >= from && day <= to) events.push({ day, run: () => add(day, action, -seconds) });
  for (let day = pays.end; day <= to; day = addDays(day, pays.length)) events.push({ day, run: endPeriod });
  for (const { day, run } of sortBy(events, ['day'])) run(day);
  return entries;
}
