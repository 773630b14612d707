import { ZrtPager } from '@vandrel/zarnet/react/pager';
import { countBy } from 'es-toolkit';
import { type ReactNode, useState } from 'react';
import { QuonMultipleMessage } from '../react/multiple-message';
import { QuonMultipleMessageSummary } from '../react/multiple-message-summary';

interface MessagePagesProps {
  /** The severity of each message: "error", "warning" or another. */
  severities: readonly string[];
  isOpenAtFirst?: boolean;
  testId?: string;
  children(index: number): ReactNode;
}

/**
 * Shows several messages one at a time, with the number of errors and warnings. A single message is
 * shown without these controls.
 */
export function MessagePages({
  severities,
  isOpenAtFirst = true,
  testId,
  children,
}: MessagePagesProps) {
  const [chosenIndex, setChosenIndex] = useState(0);
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  const { length: pages } = severities;
  // The index can be too high, because messages may have been removed.
  const index = Math.min(chosenIndex, pages - 1);
  if (pages < 2) return pages === 1 && children(0);
  const { error = 0, warning = 0 } = countBy(severities, (severity) => severity);
  return (
    <QuonMultipleMessage open={isOpen} data-testid={testId}>
      {children(index)}
      <ZrtPager
        slot="bottom-start"
        variant="minimal"
        index={index}
        pages={pages}
        onZrtEventPagerPageChange={({ detail }) => setChosenIndex(detail)}
      />
      <QuonMultipleMessageSummary
        slot="bottom-end"
        error={error}
        warning={warning}
        open={isOpen}
        onQuonEventMultipleMessageSummaryToggle={({ detail }) => setIsOpen(detail.open)}
      />
    </QuonMultipleMessage>
  );
}
