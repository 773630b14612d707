import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { Loan, LoanPayment } from '../shared/account-records';
import { rels } from '../shared/codes';
import type { StatusVariant } from '../shared/records';
import { ask, can } from '../shared/remote';
import { asListColumns, TypedCard, type TypedColumns } from '../shared/typed-columns';
import { ids } from './ids';
import type { Key } from './texts/en';

const texts = {
  paid: 'retirement.payment.paid',
  late: 'retirement.payment.late',
  due: 'retirement.payment.due',
  missed: 'retirement.payment.missed',
} as const satisfies Record<string, Key>;
const looks: Readonly<Record<string, StatusVariant>> = {
  paid: 'affirmative',
  late: 'warning',
  due: 'neutral',
  missed: 'danger',
};

const columns = {
  dueDate: { text: 'retirement.payment.dueDate', type: 'dateCell' },
  status: { text: 'retirement.payment.status', type: 'statusCell', texts, looks },
  paidDate: { text: 'retirement.payment.paidDate', type: 'dateCell' },
  amount: { text: 'retirement.payment.amount', type: 'currencyCell' },
  principal: { text: 'retirement.payment.principal', type: 'currencyCell' },
  interest: { text: 'retirement.payment.interest', type: 'currencyCell' },
  balance: { text: 'retirement.payment.balance', type: 'currencyCell' },
} as const satisfies TypedColumns<LoanPayment>;

const scheduleOf = (loan: Loan) =>
  list<LoanPayment>()({
    key: ({ number }) => `${number}`,
    subject: () => loan.order,
    load: () => ask.rows<LoanPayment>(loan, rels.schedule),
    columns: { number: { text: 'retirement.payment.number' }, ...asListColumns(columns) },
    size: 26,
  });

/** Shows the payments of a loan with their due dates and statuses. */
export function Schedule({ loan }: { loan: Loan }) {
  const text = useText<Key>();
  const none: Key =
    loan.status === 'requested'
      ? 'retirement.payments.none'
      : 'retirement.loanDetails.paymentSchedule.error.description';
  return (
    <section className="retirement-part">
      <h2>{text('retirement.payments')}</h2>
      {can(loan, rels.schedule) ? (
        <Payments loan={loan} />
      ) : (
        <QelEmptyStateMessage
          className="zrt-container"
          autoId={ids.LOAN_DETAILS.PAYMENT_SCHEDULE.ERROR}
          title={none}
        />
      )}
    </section>
  );
}

function Payments({ loan }: { loan: Loan }) {
  const payments = useController(() => scheduleOf(loan));
  const text = useText<Key>();
  return (
    <QelList
      list={payments}
      label="retirement.payments"
      autoId={ids.LOAN_DETAILS.PAYMENT_SCHEDULE.TABLE}
      narrowRow={(row) => (
        <TypedCard row={row} columns={columns}>
          <strong>{text('retirement.payment', row.number)}</strong>
        </TypedCard>
      )}
    />
  );
}
