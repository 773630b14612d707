import { useMedia } from '@vandrel/framework/device';
import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';
import { translatedContent } from '@vandrel/framework/kit/localize';
import { phoneQuery } from '@vandrel/zarnet/widths';

interface FoldableCardProps extends Pick<QelCardProps, 'headerActions' | 'children'> {
  title: string;
  id: { CARD: string; CARD_TITLE?: string };
}

/** A card that can be collapsed on a phone. */
export const FoldableCard = ({ title, id, ...card }: FoldableCardProps) => (
  <QelCard
    {...card}
    autoId={id.CARD}
    header={<span data-testid={id.CARD_TITLE}>{translatedContent(title)}</span>}
    collapsible={useMedia(phoneQuery)}
  />
);
