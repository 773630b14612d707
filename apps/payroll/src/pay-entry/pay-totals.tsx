import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

/** Four totals of the payroll, updated at every keystroke. */
export const PayTotals = observer(function PayTotals({
  layout,
}: {
  layout: PayrollEntryViewComponentMixin;
}) {
  const text = useText<Key>();
  const { totals, countedPayees, unpaidPayees } = layout;
  const attention = layout.needingAttention.length;
  return (
    <KeyFigures>
      <KeyFigure label="payroll.entry.total">
        <Money amount={totals.amount} />
      </KeyFigure>
      <KeyFigure label="payroll.entry.hoursTotal" isMinor>
        {inject(PayrollTimeFormatterService).textOf(totals.hours)}
      </KeyFigure>
      <KeyFigure label="payroll.entry.payees" isMinor>
        {countText(layout.paidCount)}{' '}
        <small>{text('payroll.entry.ofAll', countText(countedPayees.length))}</small>
        {unpaidPayees.length > 0 && layout.payrollState.isOpenForEntry && (
          <QelButton
            kind="tertiary"
            size="small"
            text="payroll.entry.showUnpaid"
            onClick={() => layout.revealNext(unpaidPayees)}
          />
        )}
      </KeyFigure>
      <KeyFigure label="payroll.entry.attention" isUrgent={attention > 0}>
        {countText(attention)}
        {attention > 0 && (
          <QelButton
            kind="tertiary"
            size="small"
            text="payroll.entry.show"
            onClick={() => layout.revealNext()}
          />
        )}
      </KeyFigure>
    </KeyFigures>
  );
});
