import type { Company, Person } from '@vandrel/sandbox/world';
import { subDays } from 'date-fns';
import type { BankAccount, BankChange } from '../../src/records/records';

/**
 * The positions of workers who have changed their bank account, by company. Most other companies
 * have one.
 */
const movers: Readonly<Record<string, readonly number[]>> = {
  A10071: [12],
  A10088: [],
  A10120: [11, 16, 21],
  A10140: [],
};

const account = (bankName: string, digits: number, percent = 100): BankAccount => ({
  bankName,
  accountType: 'Checking',
  accountNumber: `•••• ${digits}`,
  percent,
});

function changeOf({ weid }: Person, at: number, now: Date): BankChange {
  const digits = 5100 + at * 7;
  return {
    changeRequestId: `${8000 + at}`,
    weid,
    requestedAt: subDays(now, 1 + (at % 4)).toISOString(),
    present: at % 4 === 3 ? [] : [account('Harbor Savings', 4200 + at)],
    wished:
      at % 2 === 0
        ? [account('Lakeside Credit Union', digits)]
        : [account('First Orchard Bank', digits, 80), account('Harbor Savings', digits + 1, 20)],
  };
}

export const bankChangesOf = ({ caid, people, isNew }: Company, now: Date): BankChange[] =>
  (movers[caid] ?? (isNew ? [] : [0])).flatMap((at) =>
    people[at] ? [changeOf(people[at], at, now)] : [],
  );
