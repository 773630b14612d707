import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';

interface LockedCardProps extends Pick<QelCardProps, 'headerActions' | 'autoId'> {
  /** A key or a ready text. */
  header: string;
}

/** In place of what somebody could change who may only look. */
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
