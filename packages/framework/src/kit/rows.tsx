import './rows.css';
import { Children, isValidElement, type ReactNode, useContext } from 'react';
import { FailedRowsNotice, RetryContext, RowFailureBoundary, useFailedRows } from './failed-rows';
import { type KitProps, outerProps } from './kit-props';

/**
 * Shows a few records in a card, with lines between them. Each child is an `li` that begins with
 * its title, or a `QelRow`. For many records, use `QelList`.
 *
 *     <QelCardList>{days.map((day) => <QelRow key={day.day} onOpen={() => openDay(day)}>…</QelRow>)}</QelCardList
 *
 * If each row is a component, an error in one row doesn't affect the others.
 */
export function QelCardList({ children, ...outer }: KitProps) {
  const rows: unknown[] = [];
  Children.forEach(children, (row) => rows.push(row));
  const { failedRows, onRowFailed } = useFailedRows(rows);
  const again = useContext(RetryContext);
  return (
    <ul {...outerProps('qel-rows', outer)}>
      {Children.map(children, (row) =>
        isValidElement(row) ? (
          <RowFailureBoundary row={row} onRowFailed={onRowFailed}>
            {row}
          </RowFailureBoundary>
        ) : (
          row
        ),
      )}
      {failedRows.length > 0 && (
        <li>
          <FailedRowsNotice count={failedRows.length} onRetry={again} />
        </li>
      )}
    </ul>
  );
}

export interface QelRowProps extends KitProps {
  /**
   * Called when the user clicks the row. Without it, the row isn't clickable, but looks the same.
   */
  onOpen?: () => void;
  isCurrent?: boolean;
  isFaulty?: boolean;
  /** Buttons beside the row, for actions that don't open it. */
  tools?: ReactNode;
}

/**
 * A row that is clickable as a whole. Its children are placed in a line. Give `flex: 1` to the one
 * that fills the free space.
 */
export function QelRow({ onOpen, isCurrent, isFaulty, tools, children, ...outer }: QelRowProps) {
  const row = { ...outerProps('qel-row', outer), 'data-faulty': isFaulty || undefined, children };
  return (
    <li>
      {onOpen ? (
        <button {...row} type="button" aria-current={isCurrent || undefined} onClick={onOpen} />
      ) : (
        <div {...row} />
      )}
      {tools}
    </li>
  );
}
