import { inject } from '@vandrel/framework/injector';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { isNonZero } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import { SectionEarningsChoice } from '../arrange/section-earnings-choice';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { PayEntryStateManager, type Section } from '../state/pay-entry-state-manager';
import type { Key as SharedKey } from '../texts/en';
import type { Key } from './texts/en';

interface GroupTotalsProps {
  workerPayType: Section;
  /** The payees who match the search. */
  payees: readonly PayrollPayee[];
}

/** The heading of a section, with the totals of its payees. */
export const GroupTotals = observer(function GroupTotals({
  workerPayType,
  payees,
}: GroupTotalsProps) {
  const text = useText<Key | SharedKey>();
  const entry = inject(PayEntryStateManager);
  const isWhole = payees.length === entry.workers[workerPayType].length;
  const { hours, amount } = isWhole ? entry.totals[workerPayType] : entry.totalsOf(payees);
  return (
    <div className="payroll-group">
      <div className="payroll-group-name">
        <h2>
          {text(`payroll.section.${workerPayType}`)} <small>{countText(payees.length)}</small>
        </h2>
        <SectionEarningsChoice section={workerPayType} />
      </div>
      <span className="payroll-group-hours">
        {isNonZero(hours) && (
          <>
            <span className="payroll-figure-label">{text('payroll.entry.hoursTotal')}</span>
            {inject(PayrollTimeFormatterService).textOf(hours)}
          </>
        )}
      </span>
      <span className="payroll-group-amount">
        <span className="payroll-figure-label">{text('payroll.entry.total')}</span>
        <Money amount={amount} />
      </span>
    </div>
  );
});
