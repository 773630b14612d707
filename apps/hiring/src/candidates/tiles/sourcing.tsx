import './sourcing.css';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { serviceBase } from '@vandrel/framework/page';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import type { Key } from '../texts/en';

/** Partners that search for candidates outside the company's own job postings. */
const partners = { jazzhr: 'JazzHR', probo: 'Probo Talent', getro: 'Getro' } as const;
export type SourcingPartner = keyof typeof partners;

/** The address of a partner's website. Empty if this portal doesn't work with the partner. */
export const partnerSite = (partner: SourcingPartner): string =>
  serviceBase(`tovlik.hiring.remote.partner.${partner}.url`);

export function SourcingTile({ partner }: { partner: SourcingPartner }) {
  const text = useText<Key>();
  const name = partners[partner];
  const site = partnerSite(partner);
  return (
    <QelCard
      className="candidate-sourcing"
      header={
        <>
          {text('candidates.sourcing', name)}{' '}
          <ZrtTag data-variant="blue">{text('candidates.sourcing.partner')}</ZrtTag>
        </>
      }
      actions={
        site && (
          <QelButton
            icon="link-out"
            text={text('candidates.sourcing.open', name)}
            onClick={() => followLink(site)}
          />
        )
      }
    >
      <QelIcon name="quon-i-people-people-01" />
      <ul>
        <li>{text('candidates.sourcing.find')}</li>
        <li>{text('candidates.sourcing.write')}</li>
        <li>{text('candidates.sourcing.invite')}</li>
      </ul>
    </QelCard>
  );
}

interface Flags {
  showJazzHRTile?: boolean;
  showProboTalentTile?: boolean;
}
export function partnerFor({ showJazzHRTile, showProboTalentTile }: Flags = {}): SourcingPartner {
  if (showJazzHRTile) return 'jazzhr';
  return showProboTalentTile ? 'probo' : 'getro';
}

/** The tile as a component for other pages, which choose the partner. */
export const CandidateSourcingTiles = withLazyloadBoundary(SourcingTile, {
  mapLoadToProps: (flags?: Flags) => ({ partner: partnerFor(flags) }),
});
