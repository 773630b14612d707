import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { readInvoice } from '@vandrel/payroll/invoice';
import { observer } from 'mobx-react-lite';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/**
 * Shows the firm's unpaid invoice if it puts payrolls on hold, with its amount and a link to pay
 * it. After the payment, the payrolls are released on the dashboard.
 */
export const UnpaidInvoice = observer(function UnpaidInvoice() {
  const text = useText<Key>();
  const { client, key } = inject(PayrollState);
  const { load } = useController(() => loadOnce(() => readInvoice(client?.caid ?? '')));
  const { value: invoice } = load;
  if (!invoice) return null;
  if (invoice.paidAt) {
    return (
      <div className="payroll-review-invoice">
        <QelAppButton
          app="DASHBOARD_ADM"
          from="payroll.center.title"
          text="payroll.review.toDashboard"
        />
      </div>
    );
  }
  const wayBack = {
    isFromPayrollTileView: true,
    payPeriod: { payPeriodId: key.payPeriodId },
    destination: 'Review Payroll',
  };
  return (
    <div className="payroll-review-invoice">
      <strong>
        {text('payroll.review.invoice', invoice.number ?? '', `$${qelCurrency(invoice.amount)}`)}
      </strong>
      <QelAppButton
        app="MakeAPaymentApp"
        from="payroll.center.title"
        context={wayBack}
        text="payroll.review.payInvoice"
      />
    </div>
  );
});
