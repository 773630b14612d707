import './review.css';
import { useDrawer } from '@vandrel/framework/drawers';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { uniqBy } from 'es-toolkit';
import type { PayrollDetailsContext } from './drawer-contexts';
import type { Key } from './texts/en';
import { UnpaidInvoice } from './unpaid-invoice';

export function PayrollDetailsDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const context: PayrollDetailsContext | undefined = useDrawer()?.context;
  if (!context) return <DrawerFrame title="payroll.review.details.title" />;
  const { holds, payPeriod, clientInfo } = context;
  const information = [
    clientInfo.companyName,
    payPeriod.name,
    text('payroll.review.details.checkDate', dates.day(payPeriod.checkDate, 'full')),
  ];
  return (
    <DrawerFrame
      title="payroll.review.details.title"
      subtitle={information.filter(Boolean).join(' · ')}
    >
      <ul className="payroll-review-holds">
        {uniqBy(holds, ({ message }) => message).map(({ message }) => (
          <li key={message}>{message}</li>
        ))}
      </ul>
      {holds.length > 0 && <UnpaidInvoice />}
      {holds.length === 0 && <p>{text('payroll.review.details.none')}</p>}
    </DrawerFrame>
  );
}
