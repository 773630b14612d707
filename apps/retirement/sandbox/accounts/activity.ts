import { addDays, type Day } from '@vandrel/core/day';
import { sum, sumBy } from 'es-toolkit';
import type { ActivitySum, PlanActivity, Transaction } from '../../src/shared/account-records';
import { money } from './cents';
import { type Fund, priceOf } from './funds';
import { type Activity, type Entry, shareUnits, worthOf } from './ledger';
import { type Language, notes } from './notes';

/** Whose entries they are. */
export interface Booked {
  employeeNumber: number;
  employeeName?: string;
  entries: readonly Entry[];
}

/** What is held of each fund at the end of a day, in cents: shares by their price. */
export interface Holding {
  fund: Fund;
  shares: number;
  cents: number;
}
export function holdingsOn(day: Day, entries: readonly Entry[]): Holding[] {
  const shares = new Map<Fund, number>();
  for (const entry of entries) if (entry.day <= day) shares.set(entry.fund, (shares.get(entry.fund) ?? 0) + entry.shares);
  return [...shares]
    .filter(([, held]) => held !== 0)
    .map(([fund, held]) => ({ fund, shares: held, cents: worthOf(held, priceOf(fund, day)) }));
}
export const balanceOn = (day: Day, entries: readonly Entry[]): number => sumBy(holdingsOn(day, entries), ({ cents }) => cents);

const sharesOf = (units: number) => units / shareUnits;

/** A row for each movement of each fund, whatever the sources: the latest first. */
function transactionsIn(booked: readonly Booked[], entries: ReadonlyMap<Booked, readonly Entry[]>, language: Language): Transaction[] {
  const rows: (Transaction & { date: Day; amount: number; shares: number })[] = [];
  for (const one of booked) {
    const own = new Map<string, (typeof rows)[number]>();
    for (const { day, activity, note, number, fund, cents, shares } of entries.get(one)!) {
      const transactionId = `${one.employeeNumber}-${day}-${note}${number ?? ''}-${fund.fundId}`;
      const known = own.get(transactionId);
      if (known) {
        known.amount += cents;
        known.shares += shares;
        continue;
      }
      const row = {
        transactionId,
        date: day,
        activity,
        description: `${notes[note][language]}${number ? ` ${number}` : ''}`,
        fund: fund.description,
        amount: cents,
        shares,
        ...(one.employeeName && { employeeName: one.employeeName }),
      };
      own.set(transactionId, row);
      rows.push(row);
    }
  }
  rows.sort((one, other) => (one.date < other.date ? 1 : one.date > other.date ? -1 : 0));
  return rows.map((row) => ({ ...row, amount: money(row.amount), shares: sharesOf(row.shares) }));
}

/** Both days are in it. What is neither paid in nor out is won or lost by the prices. */
export function activityIn([from, to]: readonly [Day, Day], booked: readonly Booked[], language: Language): PlanActivity {
  const inPeriod = new Map(booked.map((one) => [one, one.entries.filter(({ day }) => day >= from && day <= to)]));
  const all = [...inPeriod.values()].flat();
  const start = sum(booked.map(({ entries }) => balanceOn(addDays(from, -1), entries)));
  const end = sum(booked.map(({ entries }) => balanceOn(to, entries)));

  const sums = new Map<Activity, { cents: number; shares: number }>();
  const sources: Record<string, number> = {};
  for (const { activity, cents, shares, source } of all) {
    if (!activity) continue;
    const known = sums.get(activity) ?? { cents: 0, shares: 0 };
    sums.set(activity, { cents: known.cents + cents, shares: known.shares + shares });
    const from = activity === 'CONTRIBUTIONS' ? source : activity === 'LOAN_REPAYMENTS' ? 'loan' : undefined;
    if (from) sources[from] = (sources[from] ?? 0) + cents;
  }
  const gains = end - start - sumBy([...sums.values()], ({ cents }) => cents);
  const summary: ActivitySum[] = [
    { activity: 'STARTING_BALANCE', value: money(start) },
    ...[...sums].map(([activity, { cents, shares }]) => ({ activity, value: money(cents), shares: sharesOf(shares) })),
    ...(start || all.length > 0 ? [{ activity: 'GAINS_LOSSES', value: money(gains), shares: 0 }] : []),
    { activity: 'ENDING_BALANCE', value: money(end) },
  ];
  return {
    summary,
    transactionHistoryList: transactionsIn(booked, inPeriod, language),
    contributionsByFundSource: Object.fromEntries(Object.entries(sources).map(([source, cents]) => [source, money(cents)])),
  };
}
