import './failed-rows.css';
import { createContext, type ReactNode, useState } from 'react';
import { FailureBoundary } from '../screens/failure-boundary';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { QelButton } from './button';

/** Loads anew what stands around, where something does. */
export const RetryContext = createContext<(() => unknown) | undefined>(undefined);

/** Those of the rows that could not be drawn, and who is told of them. */
export function useFailedRows(rows: readonly unknown[]) {
  const [met, setMet] = useState<readonly unknown[]>([]);
  const among = (some: readonly unknown[]) => some.filter((row) => rows.includes(row));
  return { failedRows: among(met), onRowFailed: (row: unknown) => setMet((all) => [...among(all), row]) };
}

interface RowFailureBoundaryProps {
  row: unknown;
  onRowFailed(row: unknown): void;
  /** In its place. */
  instead?: ReactNode;
  children: ReactNode;
}

/** One odd row is no reason to go without the others. */
export function RowFailureBoundary({ row, onRowFailed, instead = null, children }: RowFailureBoundaryProps) {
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

/** Nobody goes missing in silence. */
export function FailedRowsNotice({ count, onRetry }: { count: number; onRetry: (() => unknown) | undefined }) {
  const own = useOwnText();
  return (
    <div className="qel-odd-rows" role="alert">
      {own(count === 1 ? 'qel.core.list.odd.one' : 'qel.core.list.odd', count)}
      {onRetry && <QelButton kind="tertiary" size="small" text="qel.core.label.retry" onClick={() => void onRetry()} />}
    </div>
  );
}
