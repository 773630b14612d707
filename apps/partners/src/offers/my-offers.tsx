import './offers.css';
import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelLocalize } from '@vandrel/framework/kit/localize';
import { useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ReactNode } from 'react';
import { IllustratedMessage } from '../illustrated-message';
import type { Offer } from '../records/offers';
import { footnotes } from './footnotes';
import { OfferCard } from './offer-card';
import { type MyOffers as Found, OffersController } from './offers-controller';
import type { Key } from './texts/en';

const ids = 'vandrel.benefits.offers';
const preferences = 'USRPREFS_EMP';

function Page() {
  const { load } = useController(() => new OffersController());
  return (
    <QelLoad load={load}>
      {(offers) => (offers.all.length > 0 ? <Offers offers={offers} /> : <NoOffers />)}
    </QelLoad>
  );
}

const Offers = ({ offers: { all, connected, notConnected } }: { offers: Found }) => (
  <section className="offers">
    <Group title="myOffers.connected" offers={connected} />
    <Group title="myOffers.notConnected" offers={notConnected} />
    <ManagePreferences testId={`${ids}.preferences.button`} />
    <Disclaimers offers={all} />
  </section>
);

function Group({ title, offers }: { title: Key; offers: readonly Offer[] }) {
  const text = useText<Key>();
  if (offers.length === 0) return null;
  return (
    <>
      <h2>{text(title)}</h2>
      <ul className="offer-cards">
        {/* The key has the index, because a partner may have several offers. */}
        {offers.map((offer, index) => (
          <OfferCard key={`${offer.partnerResource.localeKey} ${index}`} offer={offer} />
        ))}
      </ul>
    </>
  );
}

function Disclaimers({ offers }: { offers: readonly Offer[] }) {
  const notes = offers.flatMap(
    ({ partnerResource }) => footnotes.get(partnerResource.localeKey) ?? [],
  );
  if (notes.length === 0) return null;
  return (
    <ol id="disclaimer_footer" className="offers-notes" data-testid={`${ids}.disclaimerfooter`}>
      {notes.map(({ number, text }, index) => (
        <li key={index} value={number}>
          <QelLocalize text={text} />
        </li>
      ))}
    </ol>
  );
}

function NoOffers() {
  return (
    <div className="zrt-container">
      <IllustratedMessage
        testId={`${ids}.noOffers.main`}
        glyph="quon-g-app-glyph-offers"
        caption="myOffers.noOffers.title"
        description="myOffers.noOffers.subTitle"
      >
        <ManagePreferences testId={`${ids}.noOffers.preferences.button`} />
      </IllustratedMessage>
    </div>
  );
}

function ManagePreferences({ testId }: { testId: string }) {
  const text = useText<Key>();
  // The portal's own preferences page has no settings for offers, so the button needs this outside
  // application.
  if (!isAppAvailable(preferences)) return null;
  return (
    <ZrtButton
      data-variant="tertiary"
      data-testid={testId}
      onClick={() => openApp(preferences, { startingTab: '1' })}
    >
      {text('myOffers.managePreferences')}
    </ZrtButton>
  );
}

function Frame({ children }: { children?: ReactNode }) {
  const text = useText<Key>();
  return (
    <div className="offers-page" data-testid={`${ids}.myOffers.main`}>
      <header id="full_Banner" data-testid={`${ids}.banner.main`}>
        <h1 data-testid={`${ids}.banner.title`}>{text('myOffers.banner.title')}</h1>
        <p data-testid={`${ids}.banner.subtitle`}>{text('myOffers.banner.subTitle')}</p>
      </header>
      {children}
    </div>
  );
}

/** The page with the offers of the firm's partners to employees. */
export const MyOffers = withLazyloadBoundary(Page, { Frame });
