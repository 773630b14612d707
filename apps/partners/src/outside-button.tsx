import type { OneOf } from '@vandrel/core/one-of';
import { followLink } from '@vandrel/framework/follow-link';
import { htmlregistry } from '@vandrel/framework/page';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { partnerSiteIds } from './records/codes';

type Site = OneOf<typeof partnerSiteIds>;

/** Returns the address of an outside site, if this portal has one. */
export const addressOf = (site: Site): string | undefined => htmlregistry.paths[site];

export const openSite = (site: Site) => {
  const address = addressOf(site);
  if (address) followLink(address);
};

interface OutsideButtonProps {
  site: Site;
  text: string;
  testId: string;
  /** True if it is shown as a link within a text instead of a button. */
  isLink?: boolean;
  onOpened?(): void;
}

/** A button that opens another site in a new window. */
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
