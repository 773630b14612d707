import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';

interface LockedCardProps extends Pick<QelCardProps, 'headerActions' | 'autoId'> {
  /** A text key, or the text itself. */
  header: string;
}

/** Shown instead of a form to users who may not change the data. */
export function LockedCard({ header, ...card }: LockedCardProps) {
  return (
    <QelCard {...card} header={header}>
      <QelEmptyStateMessage
        autoId={card.autoId && `${card.autoId}.locked`}
        icon="lock-locked"
        title="taxes.locked"
        description="taxes.lockedText"
      />
    </QelCard>
  );
}
