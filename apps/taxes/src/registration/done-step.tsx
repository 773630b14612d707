import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { isInReview } from '../enrolment/way';
import { taxApps } from '../shared/codes';
import { useGuide } from './guide';
import { stepId } from './ids';
import { numberNameOf } from './names';
import { useRegistration } from './registration';
import type { Key } from './texts/en';

const banner = `${stepId('done')}.fiskonBanner`;

/**
 * The last step, which confirms that the number is saved. It offers that the firm pays the agency.
 */
export const DoneStep = observer(function DoneStep() {
  const text = useText<Key>();
  const registration = useRegistration();
  const { agency } = useGuide();
  const { agencyId, agencyName, taxpayerIdNumber, fiskon } = agency;
  const canBePaid =
    fiskon && fiskon.status !== 'ACTIVE' && !isInReview(fiskon) && isAppAvailable(taxApps.payments);
  return (
    <div className="taxes-registration-step">
      <PictureBanner
        icon="quon-i-shape-starshining-01"
        title={text('taxes.registration.done', taxpayerIdNumber)}
        text={text('taxes.registration.doneText', numberNameOf(agency), agencyName)}
      />
      {canBePaid && (
        <PictureBanner
          icon="quon-i-money-coins-01"
          title="taxes.registration.pay"
          text="taxes.registration.payText"
          data-testid={banner}
          partIds={{ picture: `${banner}.moneyIllustration` }}
        >
          <QelButton
            kind="primary"
            text="taxes.registration.setUp"
            autoId={`${banner}.beginSetupButton`}
            onClick={() => openApp(taxApps.payments, { agencyId })}
          />
        </PictureBanner>
      )}
      <div className="qel-step-foot">
        <QelButton
          text="taxes.registration.others"
          onClick={() => void registration.steps.open()}
        />
      </div>
    </div>
  );
});
