import { openOutside } from '@vandrel/framework/open-outside';
import { isStaff } from '@vandrel/framework/runtime-config';
import { ARTICLE_PANE } from '@vandrel/quon/help-pane';
import { quon } from '@vandrel/quon/quon';
import type { Offer, OfferAction } from '../records/offers';
import { referralAddress } from './offers-service';

/** The locale key of a partner that always needs a referral, whatever action the service sends. */
const byReferral = 'paypaldirectdeposit';

/**
 * Returns the action of an offer's card, if it has one. Staff can see the offers, but can only open
 * those with a referral.
 */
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

/**
 * Opens an offer. New windows have to open directly in the click handler, because browsers block
 * them after a request.
 */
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
