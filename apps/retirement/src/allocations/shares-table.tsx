import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact } from '@vandrel/framework/kit/facts';
import { QelList } from '@vandrel/framework/kit/list';
import { type Column, type Columns, list } from '@vandrel/framework/list';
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

interface Figure extends Column<PersonShare> {
  value(share: PersonShare): number | undefined;
}
const amount = (text: Key, value: Figure['value']): Figure => ({ text, value, money: true, sort: 'desc' });
const percent = (text: Key, value: Figure['value']): Figure => ({
  text,
  value,
  sort: 'desc',
  align: 'end',
  draw: ({ row }) => percentOf(value(row)),
});
const percentOf = (figure: number | undefined) => (figure === undefined ? '--' : percentText(figure));

const figures = {
  wages: amount('retirement.shares.wages', ({ wages }) => wages),
  percentTotalWages: percent('retirement.shares.percentTotalWages', ({ wagesPercent }) => wagesPercent),
  employeeDeferralAmountDollar: amount('retirement.shares.deferral', ({ deferral }) => deferral),
  employeeDeferralAmountPercentage: percent('retirement.shares.deferralPercent', ({ deferralPercent }) => deferralPercent),
  employerMatchPercent: percent('retirement.shares.matchPercent', ({ matchPercent }) => matchPercent),
  ytdMatch: amount('retirement.shares.ytdMatch', ({ matchSoFar }) => matchSoFar),
  wageAllocation: percent('retirement.shares.wageAllocation', ({ rate }) => rate),
  theyWillGet: amount('retirement.shares.theyWillGet', ({ total }) => total),
  finalMatch: amount('retirement.shares.finalMatch', ({ matchThen }) => matchThen),
  forfeitures: amount('retirement.shares.forfeitures', ({ forfeited }) => forfeited),
  youWillFund: amount('retirement.shares.youWillFund', ({ funded }) => funded),
  limit415: amount('retirement.shares.limit415', ({ room }) => room),
} as const;

/** The columns for most types of contribution. */
const usual = ['wages', 'wageAllocation', 'theyWillGet', 'forfeitures', 'youWillFund', 'limit415'] as const;
const shownFor: Partial<Record<string, readonly (keyof typeof figures)[]>> = {
  [contributionTypes.forfeiture]: ['wages', 'percentTotalWages', 'theyWillGet'],
  [contributionTypes.discretionary_year_end_match]: [
    ...(['employeeDeferralAmountDollar', 'employeeDeferralAmountPercentage', 'employerMatchPercent', 'ytdMatch'] as const),
    ...(['theyWillGet', 'finalMatch', 'forfeitures', 'youWillFund', 'limit415'] as const),
  ],
};
const onPhone = ['theyWillGet', 'youWillFund', 'limit415'] as const;

const Card = ({ row }: RowProps) => (
  <RowCard name={<Person row={row} />}>
    {onPhone.map((name) => (
      <Fact key={name} label={figures[name].text}>
        {amountText(figures[name].value(row))}
      </Fact>
    ))}
  </RowCard>
);

const listOf = (allocation: Allocation) =>
  list<PersonShare>()({
    key: ({ key }) => key,
    // Rows with equal values are sorted by first name.
    load: async () => sortBy(sharesIn(allocation), [({ firstName = '' }) => firstName.toLocaleLowerCase()]),
    columns: {
      name: nameColumn('retirement.shares.name' satisfies Key, Person),
      payrollNumber: { text: 'retirement.shares.name', search: true, hidden: true },
      ...(pick(figures, shownFor[allocation.type ?? ''] ?? usual) as Columns<PersonShare>),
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

/** The table with the amount for each employee. It doesn't update: give it a new `key` for another allocation. */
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
        empty={<QelEmptyStateMessage title="retirement.shares.none" description="retirement.shares.noneText" />}
      />
    </section>
  );
}
