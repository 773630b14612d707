import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { readInvoice } from '@vandrel/payroll/invoice';
import { observer } from 'mobx-react-lite';
import type { Key } from './texts/en';

/**
 * Shows for example "Invoice 2026-118: $486.20". Staff see it too: they can't pay it, but can tell
 * the company what to pay. Shows nothing while it loads.
 */
export const UnpaidInvoiceText = observer(function UnpaidInvoiceText() {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce((company) => readInvoice(company?.caid ?? '')));
  const { value: invoice } = load;
  if (!invoice || invoice.paidAt) return null;
  return (
    <strong>
      {text('invoice.named', invoice.number ?? '', `$${qelCurrency(invoice.amount)}`)}
    </strong>
  );
});
