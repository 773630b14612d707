import { openOutside } from '@vandrel/framework/open-outside';
import { isStaff } from '@vandrel/framework/runtime-config';
import { ARTICLE_PANE } from '@vandrel/quon/help-pane';
import { quon } from '@vandrel/quon/quon';
import type { Offer, OfferAction } from '../records/offers';
import { referralAddress } from './offers-service';

/** Its partner sends people on by a referral, whatever the service says of it. */
const byReferral = 'paypaldirectdeposit';

/** What the card of an offer leads to, if anything. Staff only see what employees do. */
export function actionOf({ partnerResource, action }: Offer): OfferAction | undefined {
  if (partnerResource.localeKey === byReferral) return { type: 'NETWORK_CALL' };
  return isStaff() && action?.type !== 'NETWORK_CALL' ? undefined : action;
}

const partnerDrawer = 'vandrel.app.conappmgt.drawers.partnerDrawerV2';

async function openPartnerDrawer(offer: Offer): Promise<void> {
  try {
    await quon.api.loadDrawer(partnerDrawer, { offer });
  } catch (error) {
    quon.tracker.error(new Error(`Unable to open drawer with CTA: ${partnerDrawer}`));
    throw error;
  }
}

/** A window for what comes later has to open at the press itself. */
export function openOffer(offer: Offer): Promise<unknown> | undefined {
  const action = actionOf(offer);
  switch (action?.type) {
    case 'DRAWER':
      return openPartnerDrawer(offer);
    case 'HELPCENTER':
      return quon.api.loadBulldozer(ARTICLE_PANE, { id: action.target });
    case 'EXTERNAL_LINK':
      return openOutside(action.target);
    case 'NETWORK_CALL':
      return openOutside(referralAddress(offer.partnerResource.localeKey));
    default:
      return undefined;
  }
}
