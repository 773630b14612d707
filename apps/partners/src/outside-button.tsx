import type { OneOf } from '@vandrel/core/one-of';
import { followLink } from '@vandrel/framework/follow-link';
import { htmlregistry } from '@vandrel/framework/page';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { partnerSiteIds } from './records/codes';

type Site = OneOf<typeof partnerSiteIds>;

/** Where this portal works with such a site. */
export const addressOf = (site: Site): string | undefined => htmlregistry.paths[site];

export const openSite = (site: Site) => {
  const address = addressOf(site);
  if (address) followLink(address);
};

interface OutsideButtonProps {
  site: Site;
  text: string;
  testId: string;
  /** Among what is said, in place of a button of its own. */
  isLink?: boolean;
  /** Once its reader has gone there. */
  onOpened?(): void;
}

/** Leads to another site, in a window of its own. */
export const OutsideButton = ({ site, text, testId, isLink, onOpened }: OutsideButtonProps) =>
  addressOf(site) && (
    <ZrtButton
      role={isLink ? 'link' : undefined}
      data-variant={isLink ? undefined : 'primary'}
      data-testid={testId}
      onClick={() => {
        openSite(site);
        onOpened?.();
      }}
    >
      {text}
      <svg zrt-glyph="" aria-hidden="true">
        <use href="#zarnet-g-glyph-link-out" />
      </svg>
    </ZrtButton>
  );
