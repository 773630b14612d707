import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useEffect, useState } from 'react';

const retryDelay = 30_000;

/** A message that the learning system is busy. Its retry button becomes active after a while. */
export function RetryLater({ onRetry }: { onRetry(): unknown }) {
  const [canRetry, setCanRetry] = useState(false);
  useEffect(() => {
    if (canRetry) return undefined;
    const timer = setTimeout(() => setCanRetry(true), retryDelay);
    return () => clearTimeout(timer);
  }, [canRetry]);
  const retry = () => {
    setCanRetry(false);
    onRetry();
  };
  return (
    <QelEmptyStateMessage
      icon="time-repeat"
      title="people.training.busy.title"
      description="people.training.busy.text"
    >
      {canRetry && <QelButton text="qel.core.label.retry" onClick={retry} />}
    </QelEmptyStateMessage>
  );
}
