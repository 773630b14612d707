import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useEffect, useState } from 'react';

const holdOff = 30_000;

/** A message that the learning system is busy. Its retry button becomes active after a while. */
export function RetryLater({ onRetry }: { onRetry(): unknown }) {
  const [isFree, setIsFree] = useState(false);
  useEffect(() => {
    if (isFree) return undefined;
    const timer = setTimeout(setIsFree, holdOff, true);
    return () => clearTimeout(timer);
  }, [isFree]);
  const retry = () => {
    setIsFree(false);
    onRetry();
  };
  return (
    <QelEmptyStateMessage
      icon="time-repeat"
      title="people.training.busy.title"
      description="people.training.busy.text"
    >
      {isFree && <QelButton text="qel.core.label.retry" onClick={retry} />}
    </QelEmptyStateMessage>
  );
}
