import './range-bar.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import type { ReactNode } from 'react';
import { useGridText } from '../texts/texts';

interface RangeBarProps {
  /** The visible days. */
  title: string;
  /** The label of the button for screen readers. */
  previous: string;
  next: string;
  onMove(by: -1 | 1): void;
  onToday(): void;
  isLoading?: boolean;
  children?: ReactNode;
}

export function RangeBar({
  title,
  previous,
  next,
  onMove,
  onToday,
  isLoading = false,
  children,
}: RangeBarProps) {
  const text = useGridText();
  return (
    <div className="range-bar">
      <IconButton icon="chevron-left" label={previous} onClick={() => onMove(-1)} />
      <h3 aria-live="polite">{title}</h3>
      <IconButton icon="chevron-right" label={next} onClick={() => onMove(1)} />
      <QelButton
        kind="tertiary"
        size="small"
        text={text('schedule.grid.today')}
        onClick={onToday}
      />
      <ZrtBusyIndicator busy={isLoading} />
      {children && <div>{children}</div>}
    </div>
  );
}
