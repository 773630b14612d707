import { inject } from '@vandrel/framework/injector';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { isNonZero } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import { SectionLayout } from '../arrange/section-layout';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { PayEntryStateManager, type Section } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/** The head of a section, with the totals of all its payees, also while a search shows only some. */
export const GroupTotals = observer(function GroupTotals({ workerPayType }: { workerPayType: Section }) {
  const text = useText<Key>();
  const entry = inject(PayEntryStateManager);
  const { hours, amount } = entry.totals[workerPayType];
  return (
    <div className="payroll-group">
      <div className="payroll-group-name">
        <h2>
          {text(`payroll.entry.section.${workerPayType}`)} <small>{countText(entry.workers[workerPayType].length)}</small>
        </h2>
        <SectionLayout section={workerPayType} />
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
        <Money amount={amount} access={inject(PayrollState).totalsAccess} />
      </span>
    </div>
  );
});
