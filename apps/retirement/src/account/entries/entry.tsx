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
  openId: OpenEntryId;
}
interface FoldableEntryProps extends RowProps {
  /** Added to the test id of the details. */
  layout?: 'MOBILE';
  children: ReactNode;
}

/** A row that shows its details after a click. Without details, it isn't a button. */
const FoldableEntry = observer(function FoldableEntry({
  row,
  openId,
  layout,
  children,
}: FoldableEntryProps) {
  const detailsId = useId();
  const { transactionId } = row;
  if (!hasEntryDetails(row)) return <div className="retirement-entry">{children}</div>;
  const isOpen = openId.get() === transactionId;
  const toggle = () => openId.set(isOpen ? undefined : transactionId);
  return (
    <div className="retirement-entry">
      <button type="button" aria-expanded={isOpen} aria-controls={detailsId} onClick={toggle}>
        {children}
        <span data-testid={testId(id.SORT_ARROW, transactionId, isOpen ? 'expanded' : 'collapsed')}>
          <QelIcon name={isOpen ? 'arrow-line-up' : 'arrow-line-down'} />
        </span>
      </button>
      <div
        id={detailsId}
        data-testid={testId(id.EXPANDED_CONTENT, transactionId, ...(layout ? [layout] : []))}
        hidden={!isOpen}
      >
        {isOpen && <AccountEntryDetails entry={row} />}
      </div>
    </div>
  );
});

export const AccountEntryCell = ({ row, openId }: RowProps) => (
  <FoldableEntry row={row} openId={openId}>
    <span>{row.transactionDescription ?? '—'}</span>
  </FoldableEntry>
);

/** The entry as a card, for narrow screens. */
export function EntryCard({ row, openId }: RowProps) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <div className="retirement-entry-card" data-testid={testId(id.ROW, row.transactionId)}>
      <FoldableEntry row={row} openId={openId} layout="MOBILE">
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
      </FoldableEntry>
    </div>
  );
}
