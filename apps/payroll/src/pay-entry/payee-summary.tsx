import { inject } from '@vandrel/framework/injector';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { isNonZero } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { mostUrgentStatusOf, Status } from './check-status';
import type { PayeeRowController } from './payee-row-controller';
import type { Key } from './texts/en';

interface SummaryProps {
  id: string;
  row: PayeeRowController;
  isOpen: boolean;
  onClick(): void;
}

/** A payee on a narrow screen: their totals, and the button to expand the fields. */
export const PayeeSummary = observer(function PayeeSummary({
  id,
  row,
  isOpen,
  onClick,
}: SummaryProps) {
  const text = useText<Key>();
  const { payee } = row;
  const { hours, amount, checkCount } = payee.totals;
  const status = mostUrgentStatusOf(payee.checks ?? []);
  const [name, ...others] = row.lines;
  const hasPay = checkCount > 0 || isNonZero(amount);
  const hasHours = isNonZero(hours);
  const isStatusShown = status === 'saving' || status === 'attention' || status === 'unsaved';
  return (
    <button type="button" className="payroll-summary" aria-expanded={isOpen} onClick={onClick}>
      <QelAvatar {...row.avatar} />
      <span>
        <strong id={id}>{name}</strong>
        <small>
          {hasHours
            ? text('payroll.entry.hoursShort', inject(PayrollTimeFormatterService).textOf(hours))
            : others.join(' · ')}
        </small>
      </span>
      <span>
        {hasPay ? <Money amount={amount} /> : <span aria-hidden="true">—</span>}
        {isStatusShown && <Status status={status} />}
      </span>
      <QelIcon name="arrow-line-down" />
    </button>
  );
});
