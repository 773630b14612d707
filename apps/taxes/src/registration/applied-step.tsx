import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { useGuide } from './guide';
import { stepId } from './ids';
import { numberNameOf } from './names';
import { useRegistration } from './registration';
import type { Key } from './texts/en';

/** The step that is shown while the company waits for its number. */
export const AppliedStep = observer(function AppliedStep() {
  const text = useText<Key>();
  const registration = useRegistration();
  const guide = useGuide();
  const { agency, step, middeskUrl } = guide;
  const isByMiddesk = step === 'appliedByMiddesk';
  const id = stepId(step);
  return (
    <div className="taxes-registration-step">
      <PictureBanner
        icon={isByMiddesk ? 'zarnet-g-glyph-thumb-up' : 'quon-i-time-calendar-01'}
        title={isByMiddesk ? 'taxes.registration.appliedByMiddesk' : 'taxes.registration.applied'}
        text={text('taxes.registration.appliedText', numberNameOf(agency))}
        partIds={{
          picture: `${id}.${isByMiddesk ? 'successThumbIcon' : 'calendarWithBellIcon'}`,
          text: `${id}.description`,
        }}
      >
        {isByMiddesk && middeskUrl && (
          <QelButton
            icon="link-out"
            text="taxes.registration.openMiddesk"
            autoId={`${id}.goToMiddeskButton`}
            onClick={() => followLink(middeskUrl)}
          />
        )}
      </PictureBanner>
      <AgencyDetailsCard agency={agency} collapsible />
      <StepFoot
        text="taxes.registration.leave"
        // Not awaited, because leaving the step waits for this action to finish.
        work={async () => void registration.steps.open()}
      >
        <QelButton
          text="taxes.registration.hasCome"
          waiting={guide.steps.isBusy}
          onClick={() => void guide.enterNumber()}
        />
      </StepFoot>
    </div>
  );
});
