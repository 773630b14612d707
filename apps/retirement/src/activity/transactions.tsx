import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { Transaction } from '../shared/account-records';
import { asListColumns, TypedCard, type TypedColumns } from '../shared/typed-columns';
import { ids } from './ids';
import { activityName } from './names';
import type { Scope } from './plan-activity';
import type { Key } from './texts/en';

const nameOf = ({ activity, description }: Transaction) => activityName(activity, description);

function Name({ row }: { row: Transaction }) {
  return <span className="qel-list-name">{nameOf(row)}</span>;
}

const person = {
  employeeName: {
    text: 'retirement.transaction.person',
    type: 'textCell',
    sort: 'asc',
    search: true,
  },
} as const satisfies TypedColumns<Transaction>;
const details = {
  date: { text: 'retirement.transaction.date', type: 'dateCell', sort: 'desc' },
  fund: { text: 'retirement.transaction.fund', type: 'textCell', sort: 'asc', search: true },
  amount: { text: 'retirement.transaction.amount', type: 'currencyCell', sort: 'desc' },
} as const satisfies TypedColumns<Transaction>;

const columnsFor = (scope: Scope) => (scope === 'CLIENT' ? { ...person, ...details } : details);

const transactionList = (transactions: readonly Transaction[], scope: Scope) =>
  list<Transaction>()({
    key: ({ transactionId }) => transactionId,
    subject: () => scope,
    load: async () => transactions,
    columns: {
      activity: {
        text: 'retirement.transaction.activity',
        sort: 'asc',
        search: true,
        draw: Name,
        value: nameOf,
      },
      ...asListColumns(columnsFor(scope)),
    },
    sortedBy: 'date',
    size: 50,
  });

interface TransactionsProps {
  transactions: readonly Transaction[];
  scope: Scope;
}

export function Transactions({ transactions, scope }: TransactionsProps) {
  const text = useText<Key>();
  const shown = useController(() => transactionList(transactions, scope));
  return (
    <section className="retirement-part">
      <h2>{text('retirement.transactions')}</h2>
      <QelList
        list={shown}
        label="retirement.transactions"
        autoId={ids.PLAN_ACTIVITY.TRANSACTIONS}
        narrowRow={(row) => (
          <TypedCard row={row} columns={columnsFor(scope)}>
            <Name row={row} />
          </TypedCard>
        )}
        empty={<QelEmptyStateMessage title="retirement.transactions.none" />}
      />
    </section>
  );
}
