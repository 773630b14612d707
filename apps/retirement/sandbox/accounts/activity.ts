/*
 * Turns ledger entries into balances, a period summary and a list of transaction rows. A balance
 * is never stored: it is the sum of all entries up to a day, valued at that day's prices. The
 * period summary compares two such balances with the entries between them, and passes the same
 * filtered entries on to build the rows. Sums are kept in cents and ledger units, and become
 * dollars and shares only in the results.
 */
import { addDays, type Day } from '@vandrel/core/day';
import { mapValues, orderBy, sum, sumBy } from 'es-toolkit';
import type { ActivitySum, PlanActivity, Transaction } from '../../src/shared/account-records';
import { dollarsOf } from './cents';
import { type Fund, priceOf } from './funds';
import { type ActivityCode, type LedgerEntry, unitsPerShare, worthOf } from './ledger';
import { type Language, movementTexts } from './movement-texts';

export interface PersonEntries {
  employeeNumber: number;
  employeeName?: string;
  entries: readonly LedgerEntry[];
}

/** The shares of one fund at the end of a day, and their value in cents. */
export interface Holding {
  fund: Fund;
  /**
   * Counted in ledger units, of which unitsPerShare make one share.
   */
  shares: number;
  cents: number;
}
export function holdingsOn(day: Day, entries: readonly LedgerEntry[]): Holding[] {
  const shares = new Map<Fund, number>();
  for (const entry of entries)
    if (entry.day <= day) shares.set(entry.fund, (shares.get(entry.fund) ?? 0) + entry.shares);
  // A fund whose purchases and sales cancel out is dropped, so it gives no holding with zero
  // shares.
  return [...shares]
    .filter(([, held]) => held !== 0)
    .map(([fund, held]) => ({ fund, shares: held, cents: worthOf(held, priceOf(fund, day)) }));
}
export const balanceOn = (day: Day, entries: readonly LedgerEntry[]): number =>
  sumBy(holdingsOn(day, entries), ({ cents }) => cents);

const sharesOf = (units: number) => units / unitsPerShare;

/**
 * Returns one row for each movement and fund, with all sources added up. The latest comes first.
 */
function transactionsIn(
  people: readonly PersonEntries[],
  entries: ReadonlyMap<PersonEntries, readonly LedgerEntry[]>,
  language: Language,
): Transaction[] {
  const rows: (Transaction & { date: Day; amount: number; shares: number })[] = [];
  for (const person of people) {
    const rowsOfPerson = new Map<string, (typeof rows)[number]>();
    for (const { day, activity, kind, number, fund, cents, shares } of entries.get(person)!) {
      // The source is not part of the id, so entries that differ only in it meet in one row. With
      // 300 cents from one source and 150 from another, the row shows 4.5 dollars.
      const transactionId = `${person.employeeNumber}-${day}-${kind}${number ?? ''}-${fund.fundId}`;
      const existingRow = rowsOfPerson.get(transactionId);
      if (existingRow) {
        // This row is already in the result list, so changing it in place is enough.
        existingRow.amount += cents;
        existingRow.shares += shares;
        continue;
      }
      const row = {
        transactionId,
        date: day,
        activity,
        description: `${movementTexts[kind][language]}${number ? ` ${number}` : ''}`,
        fund: fund.description,
        amount: cents,
        shares,
        ...(person.employeeName && { employeeName: person.employeeName }),
      };
      rowsOfPerson.set(transactionId, row);
      rows.push(row);
    }
  }
  return orderBy(rows, ['date'], ['desc']).map((row) => ({
    ...row,
    amount: dollarsOf(row.amount),
    shares: sharesOf(row.shares),
  }));
}

/**
 * Returns the activity of a period, including its first and last day. Gains and losses are what
 * deposits and withdrawals don't explain.
 */
export function activityIn(
  [from, to]: readonly [Day, Day],
  people: readonly PersonEntries[],
  language: Language,
): PlanActivity {
  // Keyed by the person objects themselves, so the rows must be built from the same objects.
  const inPeriod = new Map(
    people.map((person) => [person, person.entries.filter(({ day }) => day >= from && day <= to)]),
  );
  const all = [...inPeriod.values()].flat();
  // The balance of the day before, so that entries on the first day count as activity of the
  // period.
  const start = sum(people.map(({ entries }) => balanceOn(addDays(from, -1), entries)));
  const end = sum(people.map(({ entries }) => balanceOn(to, entries)));

  const sums = new Map<ActivityCode, { cents: number; shares: number }>();
  const sources: Record<string, number> = {};
  for (const { activity, cents, shares, source } of all) {
    // Without an activity code, an entry gets no summary line, and its effect ends up in the
    // gains. It still appears among the transactions.
    if (!activity) continue;
    const known = sums.get(activity) ?? { cents: 0, shares: 0 };
    sums.set(activity, { cents: known.cents + cents, shares: known.shares + shares });
    if (activity === 'CONTRIBUTIONS') sources[source] = (sources[source] ?? 0) + cents;
    if (activity === 'LOAN_REPAYMENTS') sources['loan'] = (sources['loan'] ?? 0) + cents;
  }
  // From 100,000 to 108,000 cents with 5,000 contributed, the gains are 3,000.
  const gains = end - start - sumBy([...sums.values()], ({ cents }) => cents);
  const summary: ActivitySum[] = [
    { activity: 'STARTING_BALANCE', value: dollarsOf(start) },
    ...[...sums].map(([activity, { cents, shares }]) => ({
      activity,
      value: dollarsOf(cents),
      shares: sharesOf(shares),
    })),
    ...(start || all.length > 0
      ? [{ activity: 'GAINS_LOSSES', value: dollarsOf(gains), shares: 0 }]
      : []),
    { activity: 'ENDING_BALANCE', value: dollarsOf(end) },
  ];
  return {
    summary,
    transactionHistoryList: transactionsIn(people, inPeriod, language),
    contributionsByFundSource: mapValues(sources, dollarsOf),
  };
}
