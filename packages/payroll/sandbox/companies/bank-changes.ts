import type { Company, Person } from '@vandrel/sandbox/world';
import { subDays } from 'date-fns';
import type { BankAccount, BankChange } from '../../src/records/records';

/**
 * The positions of workers who have changed their bank account, by company. Most other companies
 * have one.
 */
const positionsByCompany: Readonly<Record<string, readonly number[]>> = {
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

function changeOf({ weid }: Person, position: number, now: Date): BankChange {
  const digits = 5100 + position * 7;
  return {
    changeRequestId: `${8000 + position}`,
    weid,
    requestedAt: subDays(now, 1 + (position % 4)).toISOString(),
    present: position % 4 === 3 ? [] : [account('Harbor Savings', 4200 + position)],
    wished:
      position % 2 === 0
        ? [account('Lakeside Credit Union', digits)]
        : [account('First Orchard Bank', digits, 80), account('Harbor Savings', digits + 1, 20)],
  };
}

export function bankChangesOf({ caid, people, isNew }: Company, now: Date): BankChange[] {
  const usualPositions = isNew ? [] : [0];
  const positions = positionsByCompany[caid] ?? usualPositions;
  return positions.flatMap((position) => {
    const person = people[position];
    return person ? [changeOf(person, position, now)] : [];
  });
}
