import './review.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { payrollDrawer } from '../services/payroll-drawer-helper';
import type { PayrollDetailsContext } from './drawer-contexts';
import type { Key } from './texts/en';

class PayrollDetailsController {
  readonly drawer = new DrawerBase<PayrollDetailsContext>({ id: payrollDrawer('viewDetailsDrawer') });
  connect() {
    void this.drawer.register(this);
  }
}

/** Every reason for which a payroll is held. */
export const PayrollDetailsDrawer = observer(function PayrollDetailsDrawer() {
  const text = useText<Key>();
  const { context } = useController(() => new PayrollDetailsController()).drawer;
  const day = new Intl.DateTimeFormat(inject(LocaleService).getLocaleId(), { dateStyle: 'full' });
  if (!context) return <DrawerFrame title={text('payroll.review.details.title')} />;
  const { holds, payPeriod, clientInfo } = context;
  const information = [clientInfo.companyName, payPeriod.name, text('payroll.review.details.checkDate', day.format(payPeriod.checkDate))];
  return (
    <DrawerFrame title={text('payroll.review.details.title')} subtitle={information.filter(Boolean).join(' · ')}>
      <ul className="payroll-review-holds">
        {uniqBy([...holds], ({ message }) => message).map(({ message }) => (
          <li key={message}>{message}</li>
        ))}
      </ul>
      {holds.length === 0 && <p>{text('payroll.review.details.none')}</p>}
    </DrawerFrame>
  );
});
