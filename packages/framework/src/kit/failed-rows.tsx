import './failed-rows.css';
import { createContext, type ReactNode, useState } from 'react';
import { FailureBoundary } from '../screens/failure-boundary';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { QelButton } from './button';

/** Loads the surrounding content again. Undefined if that isn't possible. */
export const RetryContext = createContext<(() => unknown) | undefined>(undefined);

/**
 * Returns those of the rows that could not be rendered, and a callback that reports another one.
 */
export function useFailedRows(rows: readonly unknown[]) {
  const [reportedRows, setMet] = useState<readonly unknown[]>([]);
  const currentRows = (some: readonly unknown[]) => some.filter((row) => rows.includes(row));
  return {
    failedRows: currentRows(reportedRows),
    onRowFailed: (row: unknown) => setMet((all) => [...currentRows(all), row]),
  };
}

interface RowFailureBoundaryProps {
  row: unknown;
  onRowFailed(row: unknown): void;
  /** Shown in place of a row that can't be rendered. */
  instead?: ReactNode;
  children: ReactNode;
}

/** Catches errors while a row is rendered, so that the other rows are still shown. */
export function RowFailureBoundary({
  row,
  onRowFailed,
  instead = null,
  children,
}: RowFailureBoundaryProps) {
  const fail = (error: unknown) => {
    Tracker.errors.log(error);
    onRowFailed(row);
  };
  return (
    <FailureBoundary resetKey={row} onFailure={fail} fallback={instead}>
      {children}
    </FailureBoundary>
  );
}

export function FailedRowsNotice({
  count,
  onRetry,
}: {
  count: number;
  onRetry: (() => unknown) | undefined;
}) {
  const own = useOwnText();
  return (
    <div className="qel-odd-rows" role="alert">
      {own(count === 1 ? 'qel.core.list.odd.one' : 'qel.core.list.odd', count)}
      {onRetry && (
        <QelButton
          kind="tertiary"
          size="small"
          text="qel.core.label.retry"
          onClick={() => void onRetry()}
        />
      )}
    </div>
  );
}
