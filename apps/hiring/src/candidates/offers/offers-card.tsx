import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isMissing } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { Load } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Pay } from '../../posting/facts';
import { CANDIDATES_CHANGED } from '../client';
import { offerStates } from '../codes';
import { type OpenedCandidate, useOpenedCandidate } from '../opened/opened-candidate';
import type { Offer } from '../records';
import { isLate, isOpenOrAccepted, loadOffers, withdrawOffer } from './offers';
import type { Key } from './texts/en';

const messageArea = 'candidate.offers';

class Offers {
  readonly load = new Load(loadOffers, { follows: CANDIDATES_CHANGED });
  readonly withdrawing = new Action((offer: Offer) => this.withdraw(offer), messageArea);

  constructor(private readonly opened: OpenedCandidate) {}

  connect() {
    return this.load.start(this.opened.subject);
  }

  private async withdraw(offer: Offer) {
    const { subject, candidate } = this.opened;
    const isConfirmed = await agreedTo({
      header: 'offer.withdraw.header',
      text: 'offer.withdraw.text',
      args: candidate.applicant.firstName,
      yes: 'offer.withdraw',
      isDestructive: true,
    });
    if (isConfirmed) await withdrawOffer(subject, offer);
  }
}

const statusTypes: Readonly<Record<string, string>> = {
  [offerStates.sent]: 'WAITING',
  [offerStates.accepted]: 'SUCCESS',
  [offerStates.declined]: 'ERROR',
};

export const OffersCard = observer(function OffersCard() {
  const text = useText<Key>();
  const openedCandidate = useOpenedCandidate();
  const offers = useController(() => new Offers(openedCandidate));
  const { candidate, rights } = openedCandidate;
  // Some companies don't send offers in this portal.
  if (isMissing(offers.load.error)) return null;
  const canChange = rights.hire && !candidate.hired;
  const hasNoOffer = offers.load.value?.some(isOpenOrAccepted) === false;
  return (
    <QelCard
      header="offers"
      headerActions={
        canChange &&
        hasNoOffer && (
          <QelButton
            kind="tertiary"
            size="small"
            text="offer.send"
            onClick={() => void openedCandidate.openOffer()}
          />
        )
      }
    >
      <QelMessages id={messageArea} />
      <QelLoad load={offers.load} header="offers.failed">
        {(all) =>
          all.length === 0 ? (
            <p className="candidate-hint">{text('offers.none')}</p>
          ) : (
            <QelCardList>
              {all.map((offer) => (
                <OfferRow
                  key={offer.id}
                  offer={offer}
                  withdrawing={canChange ? offers.withdrawing : undefined}
                />
              ))}
            </QelCardList>
          )
        }
      </QelLoad>
    </QelCard>
  );
});

const OfferRow = observer(function OfferRow({
  offer,
  withdrawing,
}: {
  offer: Offer;
  withdrawing?: Action<[Offer]>;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { created, state, text: letter, salary, startDate, answerBy } = offer;
  const isOpen = state === offerStates.sent;
  const isExpired = isLate(offer);
  const facts = compact([
    startDate && text('offer.beginning', dates.day(startDate)),
    isOpen && answerBy && text('offer.until', dates.day(answerBy)),
  ]);
  return (
    <li>
      <div>
        <strong>{text('offer.made', dates.day(created))}</strong>
        <p className="candidate-hint">
          {salary?.minimumPay && <Pay {...salary} />}
          {salary?.minimumPay && facts.length > 0 && ' · '}
          {facts.join(' · ')}
        </p>
        {letter && (
          <details>
            <summary>{text('offer.text')}</summary>
            <p className="candidate-words">{letter}</p>
          </details>
        )}
      </div>
      <div className="candidate-tools">
        <QelStatusIndicator
          statusType={isExpired ? 'ERROR' : (statusTypes[state] ?? '')}
          text={isExpired ? 'offer.late' : codeText('offer.state.', state)}
        />
        {isOpen && withdrawing && (
          <QelButton
            kind="tertiary"
            size="small"
            text="offer.withdraw"
            loading={withdrawing.isRunningFor(offer)}
            onClick={() => void withdrawing.run(offer)}
          />
        )}
      </div>
    </li>
  );
});
