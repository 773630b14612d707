import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import type { IObservableValue } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId } from 'react';
import type { AccountEntry } from '../../shared/account-records';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { AccountEntryDetails, hasEntryDetails } from './detail-views';

const id = ids.ACCOUNT_ACTIVITY.EXPANDABLE_TABLE;

/** The id of the entry whose details are open. */
export type OpenEntryId = IObservableValue<string | undefined>;

export const dayOf = ({ createdDate }: AccountEntry) => createdDate?.slice(0, 10);

interface RowProps {
  row: AccountEntry;
  open: OpenEntryId;
}
interface FoldedProps extends RowProps {
  /** Added to the test id of the details. */
  layout?: 'MOBILE';
  children: ReactNode;
}

/** A row that shows its details after a click. Without details, it isn't a button. */
const Folded = observer(function Folded({ row, open, layout, children }: FoldedProps) {
  const details = useId();
  const { transactionId } = row;
  if (!hasEntryDetails(row)) return <div className="retirement-entry">{children}</div>;
  const isOpen = open.get() === transactionId;
  const toggle = () => open.set(isOpen ? undefined : transactionId);
  return (
    <div className="retirement-entry">
      <button type="button" aria-expanded={isOpen} aria-controls={details} onClick={toggle}>
        {children}
        <span data-testid={testId(id.SORT_ARROW, transactionId, isOpen ? 'expanded' : 'collapsed')}>
          <QelIcon name={isOpen ? 'arrow-line-up' : 'arrow-line-down'} />
        </span>
      </button>
      <div
        id={details}
        data-testid={testId(id.EXPANDED_CONTENT, transactionId, ...(layout ? [layout] : []))}
        hidden={!isOpen}
      >
        {isOpen && <AccountEntryDetails entry={row} />}
      </div>
    </div>
  );
});

export const AccountEntryCell = ({ row, open }: RowProps) => (
  <Folded row={row} open={open}>
    <span>{row.transactionDescription ?? '—'}</span>
  </Folded>
);

/** The entry as a card, for narrow screens. */
export function EntryCard({ row, open }: RowProps) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <div className="retirement-entry-card" data-testid={testId(id.ROW, row.transactionId)}>
      <Folded row={row} open={open} layout="MOBILE">
        <span className="retirement-entry-text">
          <strong>{dates.day(dayOf(row))}</strong>
          <span>{row.transactionDescription}</span>
          {row.confirmationCode && (
            <small>
              {text('retirement.employeeData.accountActivity.page.tableColumn.confirmationNumber')}{' '}
              {row.confirmationCode}
            </small>
          )}
        </span>
      </Folded>
    </div>
  );
}
