import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { figureText } from '../figures/figure-text';
import { Money } from '../figures/money';
import { figureOf, isNonZero } from '../model/figures';
import { LoadFrame } from './load-frame';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** What is paid, by what it is paid for. */
export const TotalsCard = observer(function TotalsCard({ page }: { page: ReviewPayrollViewController }) {
  const text = useText<Key>();
  return (
    <QelCard header={text('payroll.review.totals.title')}>
      <LoadFrame load={page.totals} header="payroll.review.totals.failed" text="payroll.review.totals.failedText">
        <Totals page={page} />
      </LoadFrame>
      {page.isVandrelPreCheckAvailable && <p className="payroll-review-note">{text('payroll.review.totals.preCheck')}</p>}
    </QelCard>
  );
});

const Totals = observer(function Totals({ page }: { page: ReviewPayrollViewController }) {
  const text = useText<Key>();
  const { value } = page.totals;
  if (!value) return null;
  const isHidden = page.isTotalSectionMasked;
  const shown = (amount: BigDecimal | undefined) => (isHidden ? undefined : amount);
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
        {value.hours.map(({ payComponentName, hours }) => (
          <Row key={`${payComponentName}${hours}`} name={text(payComponentName as Key)} hours={hours} />
        ))}
        {value.miscellaneous.map(({ payComponentName, amount }) => (
          <Row key={payComponentName} name={payComponentName} amount={shown(figureOf(amount))} hasAmount />
        ))}
      </tbody>
      <tfoot>
        <Row name={text('payroll.review.totals.workers')} hours={value.totalHours} amount={shown(value.earnings)} hasAmount />
        {value.hasVendors && <Row name={text('payroll.review.totals.vendors')} amount={shown(value.vendors)} hasAmount />}
        <Row name={text('payroll.review.totals.total')} amount={shown(value.totalEarningsAmount)} hasAmount isSum />
      </tfoot>
    </table>
  );
});

interface RowProps {
  name: string;
  hours?: BigDecimal;
  amount?: BigDecimal;
  /** One that is not there is hidden from the user. */
  hasAmount?: boolean;
  isSum?: boolean;
}

function Row({ name, hours, amount, hasAmount, isSum }: RowProps) {
  return (
    <tr data-sum={isSum || undefined}>
      <th scope="row">{name}</th>
      <td>{isNonZero(hours) && figureText(hours)}</td>
      <td>{hasAmount && <Money amount={amount} isTotal />}</td>
    </tr>
  );
}
