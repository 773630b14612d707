import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { figureText } from '../figures/figure-text';
import { Money } from '../figures/money';
import { isNonZero } from '../model/figures';
import { PayEntryStateManager, type Section } from '../state/pay-entry-state-manager';
import type { Key } from './texts/en';

/** The head of a section, with the totals of all its payees, also while a search shows only some. */
export const GroupTotals = observer(function GroupTotals({ workerPayType }: { workerPayType: Section }) {
  const text = useText<Key>();
  const entry = inject(PayEntryStateManager);
  const { hours, amount } = entry.totals[workerPayType];
  return (
    <div className="payroll-group">
      <h2>
        {text(`payroll.entry.section.${workerPayType}`)} <small>{entry.workers[workerPayType].length}</small>
      </h2>
      <span className="payroll-group-hours">
        {isNonZero(hours) && (
          <>
            <span className="payroll-figure-label">{text('payroll.entry.hoursTotal')}</span>
            {figureText(hours)}
          </>
        )}
      </span>
      <span className="payroll-group-amount">
        <span className="payroll-figure-label">{text('payroll.entry.total')}</span>
        <Money amount={amount} isTotal />
      </span>
    </div>
  );
});
