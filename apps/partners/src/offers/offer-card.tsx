import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { Load } from '@vandrel/framework/load';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { compact } from 'es-toolkit';
import { makeObservable, observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Offer, OfferPartner } from '../records/offers';
import { type Balance, balanceOf } from './balance';
import { actionOf, openOffer } from './card-actions';
import { footnotes } from './footnotes';
import { accessibleBalances } from './offers-service';
import type { Key } from './texts/en';

const testId = (part: string, { localeKey }: OfferPartner) =>
  `vandrel.benefits.offers.genericCard.${part}.${localeKey}`;

const isPayOnDemand = ({ partnerResource }: Offer) => partnerResource.localeKey === 'payactiv';

class CardController {
  hasFailed = false;
  readonly opening = new Action(async (offer: Offer) => {
    this.hasFailed = false;
    try {
      await openOffer(offer);
    } catch (error) {
      if (isQuiet(error)) return;
      Tracker.errors.log(error);
      this.hasFailed = true;
    }
  });
  /**
   * The amounts that the employee can get early. Empty if the partner doesn't respond, and the card
   * then shows no amount.
   */
  readonly amounts = new Load(async (): Promise<readonly number[]> => {
    const label = 'Pay on Demand Remote Accessible Balance Call';
    try {
      const caids = this.offer.partnerResource.caids ?? [];
      return await measured(label, {}, () => accessibleBalances(caids));
    } catch (error) {
      Tracker.errors.log(error);
      return [];
    }
  });

  constructor(private readonly offer: Offer) {
    makeObservable(this, { hasFailed: observable });
  }
  connect() {
    return isPayOnDemand(this.offer) && this.amounts.start();
  }
}

export const OfferCard = observer(function OfferCard({ offer }: { offer: Offer }) {
  const text = useText<Key>();
  const { amounts, opening, hasFailed } = useController(() => new CardController(offer));
  const { partnerResource: partner } = offer;
  const isWaiting = isPayOnDemand(offer) && !amounts.value;
  const locale = inject(LocaleService).getLocaleId() === 'es' ? 'es' : 'en';
  const balance = amounts.value?.length ? balanceOf(amounts.value, locale) : undefined;
  const button = buttonText(offer, balance);
  const note = footnotes.get(partner.localeKey);
  return (
    <li className="zrt-container offer-card" aria-busy={isWaiting || undefined}>
      <CardHeader partner={partner} />
      <div className="offer-card-text">
        {isWaiting ? <ZrtSkeletalBone data-size="s" /> : <Info offer={offer} balance={balance} />}
        {note && <sup>{note.number}</sup>}
      </div>
      {hasFailed && <QelAlert status="ERROR" text="myOffers.referralFailed" />}
      {actionOf(offer) && (
        <ZrtButton
          data-variant="secondary"
          aria-busy={opening.isRunning}
          aria-label={compact([partner.partnerName, text(button)]).join(': ')}
          data-testid={testId('button', partner)}
          onClick={() => void opening.run(offer)}
        >
          {text(button)}
        </ZrtButton>
      )}
    </li>
  );
});

function buttonText(offer: Offer, balance: Balance | undefined): Key {
  if (!offer.isConnected) return 'myOffers.open';
  if (isPayOnDemand(offer) && (!balance || balance.isZero)) return 'myOffers.payactiv.getDetails';
  return offer.action?.type === 'DRAWER' ? 'myOffers.manage' : 'myOffers.open';
}

function Info({ offer, balance }: { offer: Offer; balance: Balance | undefined }): ReactNode {
  const text = useText<Key>();
  const { partnerResource: partner, isConnected } = offer;
  const earnings = balance && (
    <span data-testid={testId('earningsAvailable', partner)}>
      {text('myOffers.payactiv.earningsAvailable', balance.text)}
    </span>
  );
  if (isConnected && earnings) return earnings;
  const description = `myOffers.partners.${partner.localeKey}`;
  return (
    <>
      {/* The portal has no description of partners that it doesn't know yet. */}
      {inject(LocaleService).has(description) && text(description as Key)}
      {earnings && <br />}
      {earnings}
    </>
  );
}

function CardHeader({ partner }: { partner: OfferPartner }) {
  const text = useText<Key>();
  const { localeKey, partnerName, partnerPublisher } = partner;
  const logo = partnerPublisher && (
    <span className="offer-logo">
      <QelAvatar round={false} size="small" color={2} initials={partnerPublisher.charAt(0)} />
      {partnerPublisher}
    </span>
  );
  if (localeKey === 'paypaldirectdeposit') return <h3 className="quon-heading-03">{logo}</h3>;
  return (
    <div>
      <h3 className="quon-heading-03" data-testid={testId('partnerName', partner)}>
        {partnerName}
      </h3>
      {logo && (
        <small className="offer-powered" data-testid={testId('poweredBy', partner)}>
          {text('myOffers.poweredBy')} {logo}
        </small>
      )}
    </div>
  );
}
