import './review.css';
import { useDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { figureOf } from '../model/figures';
import { PayrollState } from '../state/payroll-state';
import type { WireThresholdContext } from './drawer-contexts';
import type { Key } from './texts/en';
import { WireThresholdDrawerMessageHelper } from './wire-messages';

/** The instructions for the wire transfer that a payroll needs. */
export function WireThresholdDrawer() {
  const text = useText<Key>();
  const context: WireThresholdContext | undefined = useDrawer()?.context;
  return (
    <DrawerFrame title={text('payroll.review.wire.title')}>
      {context?.wireTransferType ? <Instructions wire={context} /> : <p>{text('payroll.review.wire.unknown')}</p>}
    </DrawerFrame>
  );
}

const Instructions = observer(function Instructions({ wire }: { wire: WireThresholdContext }) {
  const text = useText<Key>();
  const helper = inject(WireThresholdDrawerMessageHelper);
  const dates = useDates();
  const { wireTransferAmount, wireTransferDate, account } = wire;
  const isFetched = helper.isFetched(wire);
  const steps = isFetched ? helper.INSTRUCTIONS_VANDREL_INITIATED_STEPS : helper.INSTRUCTIONS_CLIENT_INITIATED_STEPS;
  return (
    <div className="payroll-review-drawer">
      <dl className="payroll-review-facts">
        <dt>{text('payroll.review.wire.amount')}</dt>
        <dd>
          <Money amount={figureOf(wireTransferAmount)} access={inject(PayrollState).totalsAccess} />
        </dd>
        <dt>{text(isFetched ? 'payroll.review.wire.dateVandrel' : 'payroll.review.wire.date')}</dt>
        <dd>{wireTransferDate && dates.day(wireTransferDate, 'full')}</dd>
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
});
