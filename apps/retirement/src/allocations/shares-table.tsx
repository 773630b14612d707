import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact } from '@vandrel/framework/kit/facts';
import { QelList } from '@vandrel/framework/kit/list';
import { type Columns, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { pick, sortBy } from 'es-toolkit';
import type { ReactNode } from 'react';
import { percentText } from '../account/account';
import { type Allocation, contributionTypes } from '../shared/contribution-records';
import { RowCard } from '../shared/row-card';
import { nameColumn, rowPersonWithNumber } from '../shared/row-person';
import { amountText } from '../shared/typed-cell';
import { ids } from './ids';
import { type PersonShare, sharesIn } from './rows';
import type { Key } from './texts/en';

interface RowProps {
  row: PersonShare;
}

const Person = rowPersonWithNumber('retirement.shares.id' satisfies Key);

type FigureName = {
  [Name in keyof PersonShare]-?: PersonShare[Name] extends number | undefined ? Name : never;
}[keyof PersonShare];

const amountColumn = (text: Key) => ({ text, money: true, sort: 'desc' }) as const;
const percentColumn = (text: Key, name: FigureName) =>
  ({
    text,
    sort: 'desc',
    align: 'end',
    draw: ({ row }: RowProps) => (row[name] === undefined ? '--' : percentText(row[name])),
  }) as const;

/** All columns with figures. */
const figures = {
  wages: amountColumn('retirement.shares.wages'),
  wagesPercent: percentColumn('retirement.shares.wagesPercent', 'wagesPercent'),
  deferral: amountColumn('retirement.shares.deferral'),
  deferralPercent: percentColumn('retirement.shares.deferralPercent', 'deferralPercent'),
  matchPercent: percentColumn('retirement.shares.matchPercent', 'matchPercent'),
  matchBefore: amountColumn('retirement.shares.matchBefore'),
  rate: percentColumn('retirement.shares.rate', 'rate'),
  total: amountColumn('retirement.shares.total'),
  matchAfter: amountColumn('retirement.shares.matchAfter'),
  forfeited: amountColumn('retirement.shares.forfeited'),
  funded: amountColumn('retirement.shares.funded'),
  room: amountColumn('retirement.shares.room'),
} as const satisfies Columns<PersonShare>;

const matchFigures = [
  'deferral',
  'deferralPercent',
  'matchPercent',
  'matchBefore',
  'total',
  'matchAfter',
  'forfeited',
  'funded',
  'room',
] as const;

/** Returns the columns for a type of contribution. */
function figuresFor(type: Allocation['type']): Columns<PersonShare> {
  if (type === contributionTypes.forfeiture)
    return pick(figures, ['wages', 'wagesPercent', 'total']);
  if (type === contributionTypes.discretionary_year_end_match) return pick(figures, matchFigures);
  return pick(figures, ['wages', 'rate', 'total', 'forfeited', 'funded', 'room']);
}

/** Replaces the table row on a phone. */
const Card = ({ row }: RowProps) => (
  <RowCard name={<Person row={row} />}>
    <Fact label={figures.total.text}>{amountText(row.total)}</Fact>
    <Fact label={figures.funded.text}>{amountText(row.funded)}</Fact>
    <Fact label={figures.room.text}>{amountText(row.room)}</Fact>
  </RowCard>
);

const listOf = (allocation: Allocation) =>
  list<PersonShare>()({
    key: ({ key }) => key,
    // Rows with equal values in the sorted column stay in this order.
    load: async () =>
      sortBy(sharesIn(allocation), [({ firstName = '' }) => firstName.toLocaleLowerCase()]),
    columns: {
      name: nameColumn('retirement.shares.name' satisfies Key, Person),
      payrollNumber: { text: 'retirement.shares.name', search: true, hidden: true },
      ...figuresFor(allocation.type),
    },
    sortedBy: 'name',
    size: 10,
    sizes: [10, 50, 500],
  });

interface SharesTableProps {
  allocation: Allocation;
  /** Shown next to the heading. */
  children?: ReactNode;
}

/**
 * The table with the amount for each employee. It doesn't update: give it a new `key` for another
 * allocation.
 */
export function SharesTable({ allocation, children }: SharesTableProps) {
  const text = useText<Key>();
  const shares = useController(() => listOf(allocation));
  return (
    <section className="retirement-part">
      <div className="retirement-contributions-head">
        <h2>{text('retirement.shares')}</h2>
        {children}
      </div>
      <QelList
        list={shares}
        label="retirement.shares"
        autoId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CALCULATED_PROFIT_SHARE_TABLE.TABLE}
        narrowRow={(row) => <Card row={row} />}
        empty={
          <QelEmptyStateMessage
            title="retirement.shares.none"
            description="retirement.shares.noneText"
          />
        }
      />
    </section>
  );
}
