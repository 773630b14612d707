import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { figureText } from './figure-text';
import { Money } from './money';
import type { PayrollGroupedViewComponent } from './payroll-grouped-view-component';
import type { Key } from './texts/en';

/** The whole payroll in four figures, which follow each keystroke. */
export const PayTotals = observer(function PayTotals({ layout }: { layout: PayrollGroupedViewComponent }) {
  const text = useText<Key>();
  const { payPeriodTotals, getTotalWorkerCount } = layout.payEntryStateManager;
  const attention = layout.needingAttention.length;
  return (
    <dl className="payroll-totals">
      <Total label="payroll.entry.total">
        <Money amount={payPeriodTotals.amount} isTotal />
      </Total>
      <Total label="payroll.entry.hoursTotal" isMinor>
        {figureText(payPeriodTotals.hours)}
      </Total>
      <Total label="payroll.entry.payees" isMinor>
        {layout.paidCount} <small>{text('payroll.entry.ofAll', getTotalWorkerCount())}</small>
      </Total>
      <Total label="payroll.entry.attention" isUrgent={attention > 0}>
        {attention}
        {attention > 0 && (
          <QelButton kind="tertiary" size="small" text={text('payroll.entry.showNext')} onClick={() => layout.revealNext()} />
        )}
      </Total>
    </dl>
  );
});

interface TotalProps {
  label: Key;
  isUrgent?: boolean;
  /** Left out where there is little room. */
  isMinor?: boolean;
  children: ReactNode;
}

function Total({ label, isUrgent, isMinor, children }: TotalProps) {
  const text = useText<Key>();
  return (
    <div data-urgent={isUrgent || undefined} data-minor={isMinor}>
      <dt>{text(label)}</dt>
      <dd>{children}</dd>
    </div>
  );
}
