import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { PayrollInfo } from '../records';
import { hasTimeDelay } from '../rules';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';
import { accountNumberText, holdReasonText, payrollStatusText } from './cells';
import { RowActions } from './row-actions';

interface RowProps {
  row: PayrollInfo;
}

export const CompanyCell = ({ row }: RowProps) => (
  <span className="psm-company">
    <span>
      <span className="qel-list-name">{row.client.name}</span>
      <small>
        {accountNumberText(row.client.accountNumber)}
        <RowState row={row} />
      </small>
    </span>
    <RowActions payroll={row} />
  </span>
);

const RowState = observer(function RowState({ row }: RowProps) {
  const text = useText<Key>();
  if (useStatusManager().isPending(row)) return <em data-pending>{text('psm.pending')}</em>;
  return hasTimeDelay(row) && <em>{text('psm.delayed')}</em>;
});

/** Shows the main columns of a row as a card, for phones. */
export function PayrollCard({ row }: RowProps) {
  const dates = useDates();
  return (
    <div className="psm-card">
      <CompanyCell row={row} />
      <p>
        {[dates.day(row.payPeriodCheckDate), payrollStatusText(row), holdReasonText(row)]
          .filter(Boolean)
          .join(' · ')}
      </p>
    </div>
  );
}
