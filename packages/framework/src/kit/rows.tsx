import './rows.css';
import { Children, isValidElement, type ReactNode, useContext } from 'react';
import { FailedRowsNotice, RetryContext, RowFailureBoundary, useFailedRows } from './failed-rows';
import { type KitProps, outerProps } from './kit-props';

/**
 * Few records in a card, with lines between them: an `li` each, first what it is about, or a `QelRow`. For many there is `QelList`.
 *
 *     <QelRows>{days.map((day) => <QelRow key={day.day} onOpen={() => openDay(day)}>…</QelRow>)}</QelRows>
 *
 * A row that is a component of its own may fail by itself.
 */
export function QelRows({ children, ...outer }: KitProps) {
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
  /** Somebody has pressed it. Left out, it cannot be pressed, and looks the same beside those that can. */
  onOpen?: () => void;
  /** It is the one that is chosen now. */
  isCurrent?: boolean;
  /** Something in it has to be put right. */
  isFaulty?: boolean;
  /** Beside it: what is done there without opening it. */
  tools?: ReactNode;
}

/** A row that is pressed as a whole. Its parts begin one beside the other: give `flex: 1` to the one that takes the room between them. */
export function QelRow({ onOpen, isCurrent, isFaulty, tools, children, ...outer }: QelRowProps) {
  const row = { ...outerProps('qel-row', outer), 'data-faulty': isFaulty || undefined, children };
  return (
    <li>
      {onOpen ? <button {...row} type="button" aria-current={isCurrent || undefined} onClick={onOpen} /> : <div {...row} />}
      {tools}
    </li>
  );
}
