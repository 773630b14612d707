import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import type { Offer } from '../records/offers';
import { setConsent } from './offers-service';
import type { Key } from './texts/en';

export interface PartnerDrawerContext {
  offer: Offer;
}
const failure = 'myOffers.consent';

class PartnerDrawerController {
  readonly drawer = new DrawerBase<PartnerDrawerContext>();
  readonly deciding = new Action((offer: Offer) => this.decide(offer), failure);

  connect({ id }: Place) {
    void this.drawer.register(this, { id });
  }

  private async decide({ partnerResource, isConnected }: Offer) {
    await setConsent({ applicationLocaleKey: partnerResource.localeKey, isGiven: !isConnected });
    void toast(isConnected ? 'myOffers.consent.withdrawn' : 'myOffers.consent.agreed');
    await this.drawer.close();
  }
}

/**
 * The drawer in which an employee allows a partner to get their data. Without that, the partner
 * can't offer anything.
 */
export const PartnerDrawer = observer(function PartnerDrawer() {
  const text = useText<Key>();
  const { drawer, deciding } = useController(() => new PartnerDrawerController());
  const offer = drawer.context?.offer;
  if (!offer) return null;
  const { partnerName, partnerPublisher } = offer.partnerResource;
  const step = offer.isConnected ? 'withdraw' : 'agree';
  return (
    <DrawerFrame
      title={partnerName}
      subtitle={partnerPublisher}
      actions={
        <QelButton
          kind={offer.isConnected ? 'secondary' : 'primary'}
          text={`myOffers.consent.${step}` satisfies Key}
          loading={deciding.isRunning}
          onClick={() => void deciding.run(offer)}
        />
      }
    >
      <QelReusableError id={failure}>
        <h3>{text(`myOffers.consent.${step}Title`)}</h3>
        <p>{text(`myOffers.consent.${step}Text`, partnerPublisher)}</p>
      </QelReusableError>
    </DrawerFrame>
  );
});
