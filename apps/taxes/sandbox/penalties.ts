import { addDays, type Day, yearOf } from '@vandrel/core/day';
import type { Company } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { quarterOf } from '../src/shared/days';
import type { Penalty } from '../src/shared/records';

type Row = [
  daysAgo: number,
  status: string,
  agencyName: string,
  taxName: string,
  amount: string,
  daysOpen?: number,
];

const bakeryRows: readonly Row[] = [
  [6, 'Open', 'Internal Revenue Service', 'Federal Unemployment', '84.5'],
  [41, 'IN REVIEW', 'Ohio Department of Taxation', 'Ohio Income Tax', '1312.07'],
  [97, 'open', 'City of Columbus', 'Columbus City Tax', '218'],
  [58, 'Closed', 'Ohio Department of Job and Family Services', 'Ohio Unemployment', '960.4', 31],
  [133, 'CLOSED', 'Internal Revenue Service', 'Federal Income Tax', '12850.75', 90],
  [214, 'closed', 'City of Columbus', 'Columbus City Tax', '47.1', 12],
  [330, 'cLosed', 'Ohio Department of Taxation', 'Ohio Income Tax', '205.33', 64],
  [402, 'CLOSED', 'Internal Revenue Service', 'Federal Unemployment', '1040', 77],
  [
    655,
    'Closed',
    'Ohio Bureau of Workers’ Compensation',
    'Ohio Workers’ Compensation',
    '3300.9',
    120,
  ],
];

const agencies = [
  'Kentucky Department of Revenue',
  'Pennsylvania Department of Revenue',
  'Colorado Department of Revenue',
];
/** A company that pays taxes in many towns gets many notices. */
const larkspurRows = range(72).map((index): Row => {
  const isClosed = index % 3 !== 0;
  const digits = 2 + (index % 6);
  const dollars = (index * 7919) % 10 ** digits;
  const amount = `${dollars + 0.25 * (index % 4)}`;
  return [
    index * 10 + 3,
    isClosed ? 'Closed' : 'Open',
    agencies[index % agencies.length]!,
    'Income Tax',
    amount,
    isClosed ? index % 9 : undefined,
  ];
});
const rowsByCompany: Readonly<Record<string, readonly Row[]>> = {
  A10071: bakeryRows,
  A10120: larkspurRows,
};

/** Returns the quarter before the given day, which is the one that the notice is about. */
function periodBefore(day: Day): string {
  const year = yearOf(day);
  const quarter = quarterOf(day) - 1;
  return quarter === 0 ? `Q4 ${year - 1}` : `Q${quarter} ${year}`;
}

/**
 * Returns the penalties of the last two years, relative to the day on which the sandbox started.
 */
export const penaltiesOf = ({ caid, today }: Company): Penalty[] =>
  (rowsByCompany[caid] ?? []).map(
    ([daysAgo, status, agencyName, taxName, amount, daysOpen], index) => {
      const createdDate = addDays(today, -daysAgo);
      return {
        id: `P-${caid}-${index + 1}`,
        status,
        agencyName,
        taxName,
        amount,
        createdDate,
        period: periodBefore(createdDate),
        ...(daysOpen !== undefined && { lastModifiedDate: addDays(createdDate, daysOpen) }),
      };
    },
  );
