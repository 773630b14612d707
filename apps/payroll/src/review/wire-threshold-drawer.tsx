import './review.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { Money } from '../figures/money';
import { figureOf } from '../model/figures';
import { payrollDrawer } from '../services/payroll-drawer-helper';
import type { WireThresholdContext } from './drawer-contexts';
import type { Key } from './texts/en';
import { WireThresholdDrawerMessageHelper } from './wire-messages';

class WireThresholdController {
  readonly drawer = new DrawerBase<WireThresholdContext>({ id: payrollDrawer('wireThreshold') });
  connect() {
    void this.drawer.register(this);
  }
}

/** How the money for a payroll comes to the firm that pays it. */
export const WireThresholdDrawer = observer(function WireThresholdDrawer() {
  const text = useText<Key>();
  const { context } = useController(() => new WireThresholdController()).drawer;
  return (
    <DrawerFrame title={text('payroll.review.wire.title')}>
      {context?.wireTransferType ? <Instructions wire={context} /> : <p>{text('payroll.review.wire.unknown')}</p>}
    </DrawerFrame>
  );
});

function Instructions({ wire }: { wire: WireThresholdContext }) {
  const text = useText<Key>();
  const helper = inject(WireThresholdDrawerMessageHelper);
  const day = new Intl.DateTimeFormat(inject(LocaleService).getLocaleId(), { dateStyle: 'full' });
  const { wireTransferAmount, wireTransferDate, account } = wire;
  const isFetched = helper.isFetched(wire);
  const steps = isFetched ? helper.INSTRUCTIONS_VANDREL_INITIATED_STEPS : helper.INSTRUCTIONS_CLIENT_INITIATED_STEPS;
  return (
    <div className="payroll-review-drawer">
      <dl className="payroll-review-facts">
        <dt>{text('payroll.review.wire.amount')}</dt>
        <dd>
          <Money amount={figureOf(wireTransferAmount)} isTotal />
        </dd>
        <dt>{text(isFetched ? 'payroll.review.wire.dateVandrel' : 'payroll.review.wire.date')}</dt>
        <dd>{wireTransferDate && day.format(wireTransferDate.getDate())}</dd>
        {account && !isFetched && (
          <>
            <dt>{text('payroll.review.wire.bank')}</dt>
            <dd>{account.bankName}</dd>
            <dt>{text('payroll.review.wire.routing')}</dt>
            <dd>{account.routingNumber}</dd>
            <dt>{text('payroll.review.wire.account')}</dt>
            <dd>{account.accountNumber}</dd>
            <dt>{text('payroll.review.wire.reference')}</dt>
            <dd>{account.reference}</dd>
          </>
        )}
      </dl>
      <h3>{text('payroll.review.wire.steps')}</h3>
      <ol>
        {steps.map((step) => (
          <li key={step}>{text(step)}</li>
        ))}
      </ol>
    </div>
  );
}
