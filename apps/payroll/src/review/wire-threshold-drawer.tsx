import './review.css';
import { useDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { bigDecimalOrHidden } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import type { WireThresholdContext } from './drawer-contexts';
import type { Key } from './texts/en';
import { WireThresholdDrawerMessageHelper } from './wire-messages';

export function WireThresholdDrawer() {
  const text = useText<Key>();
  const context: WireThresholdContext | undefined = useDrawer()?.context;
  return (
    <DrawerFrame title="payroll.review.wire.title">
      {context?.wireTransferType ? (
        <Instructions wire={context} />
      ) : (
        <p>{text('payroll.review.wire.unknown')}</p>
      )}
    </DrawerFrame>
  );
}

const Instructions = observer(function Instructions({ wire }: { wire: WireThresholdContext }) {
  const text = useText<Key>();
  const helper = inject(WireThresholdDrawerMessageHelper);
  const dates = useDates();
  const { wireTransferAmount, wireTransferDate, account } = wire;
  const isCollectedByFirm = helper.isCollectedByFirm(wire);
  const steps = isCollectedByFirm
    ? helper.INSTRUCTIONS_VANDREL_INITIATED_STEPS
    : helper.INSTRUCTIONS_CLIENT_INITIATED_STEPS;
  return (
    <div className="payroll-review-drawer">
      <Facts>
        <Fact label="payroll.review.wire.amount">
          <Money amount={bigDecimalOrHidden(wireTransferAmount)} />
        </Fact>
        <Fact
          label={isCollectedByFirm ? 'payroll.review.wire.dateVandrel' : 'payroll.review.wire.date'}
        >
          {dates.day(wireTransferDate, 'full')}
        </Fact>
        {account && !isCollectedByFirm && (
          <>
            <Fact label="payroll.review.wire.bank">{account.bankName}</Fact>
            <Fact label="payroll.review.wire.routing">{account.routingNumber}</Fact>
            <Fact label="payroll.review.wire.account">{account.accountNumber}</Fact>
            <Fact label="payroll.review.wire.reference">{account.reference}</Fact>
          </>
        )}
      </Facts>
      <h3>{text('payroll.review.wire.steps')}</h3>
      <ol>
        {steps.map((step) => (
          <li key={step}>{text(step)}</li>
        ))}
      </ol>
    </div>
  );
});
