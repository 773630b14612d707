import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { isNonZero } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';
import type { ReviewTotals } from './totals';

export const TotalsCard = observer(function TotalsCard({
  page,
}: {
  page: ReviewPayrollViewController;
}) {
  const text = useText<Key>();
  return (
    <QelCard header="payroll.review.totals.title">
      <QelLoad
        load={page.totals}
        header="payroll.review.totals.failed"
        text="payroll.review.totals.failedText"
      >
        {(totals) => <Totals totals={totals} />}
      </QelLoad>
      {page.isVandrelPreCheckAvailable && (
        <p className="payroll-review-note">{text('payroll.review.totals.preCheck')}</p>
      )}
    </QelCard>
  );
});

function Totals({ totals }: { totals: ReviewTotals }) {
  const text = useText<Key>();
  // The service sends only the total pay for all hours, so it can be shown only if there is one
  // kind.
  const isOneKind = totals.hours.length === 1;
  const nameOf = ({ payComponentName, isMemoHours }: ReviewTotals['hours'][number]) => {
    const name = payComponentName ? text(payComponentName as Key) : '–';
    // The same earning may also exist as a paid one, so the name says that these hours aren't paid.
    return isMemoHours ? text('payroll.review.totals.memo', name) : name;
  };
  return (
    <table className="payroll-review-table">
      <thead>
        <tr>
          <th scope="col">{text('payroll.review.totals.name')}</th>
          <th scope="col">{text('payroll.review.totals.hours')}</th>
          <th scope="col">{text('payroll.review.totals.amount')}</th>
        </tr>
      </thead>
      <tbody>
        {totals.hours.map((one, index) => (
          <Row
            key={index}
            name={nameOf(one)}
            hours={one.hours}
            amount={isOneKind ? totals.payForHours : undefined}
          />
        ))}
        {totals.hours.length > 1 && (
          <Row name={text('payroll.review.totals.payForHours')} amount={totals.payForHours} />
        )}
        {totals.miscellaneous.map(({ payComponentName, amount }, index) => (
          <Row key={index} name={payComponentName || '–'} amount={amount} />
        ))}
      </tbody>
      <tfoot>
        <Row
          name={text('payroll.review.totals.workers')}
          hours={totals.totalHours}
          amount={totals.earnings}
        />
        {totals.hasVendors && (
          <Row name={text('payroll.review.totals.vendors')} amount={totals.vendors} />
        )}
        <Row name={text('payroll.review.totals.total')} amount={totals.totalEarningsAmount} isSum />
      </tfoot>
    </table>
  );
}

interface RowProps {
  name: string;
  hours?: BigDecimal;
  amount?: BigDecimal | null;
  isSum?: boolean;
}

const Row = observer(function Row({ name, hours, amount, isSum }: RowProps) {
  return (
    <tr data-sum={isSum || undefined}>
      <th scope="row">{name}</th>
      <td>{isNonZero(hours) && inject(PayrollTimeFormatterService).textOf(hours)}</td>
      <td>
        <Money amount={amount} />
      </td>
    </tr>
  );
});
