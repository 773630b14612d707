import './codes.css';
import { openSettings } from '@vandrel/company/open-settings';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { taxSwitches } from '../shared/codes';
import { TaxPage } from '../shared/tax-page';
import { CodesGuide, GuideContext } from './codes-guide';
import { ids } from './ids';

/** The page that lists workers without an occupation code and lets the user enter one. */
export function TaxCenterMissingSOCCodeApp() {
  const isOn = isSwitchedOn(taxSwitches.occupationCodes);
  useEffect(() => {
    if (!isOn) openSettings('taxes');
  }, [isOn]);
  return isOn ? <OccupationCodes /> : <div data-testid={ids.off} />;
}

const OccupationCodes = observer(function OccupationCodes() {
  const guide = useController(() => new CodesGuide());
  const { steps, workers } = guide;
  const step = steps.currentStep?.id;
  const canFinishLater = workers.length > 0 && step !== 'workers' && step !== 'done';
  const finishLater = (
    <QelButton
      kind="tertiary"
      text="taxes.codes.finishLater"
      waiting={steps.isBusy}
      autoId={`${ids.guide}.finishLaterButton`}
      onClick={() => void guide.leave()}
    />
  );
  return (
    <TaxPage
      title="taxes.codes.title"
      testId={workers.length > 0 ? ids.guide : ids.page}
      actions={canFinishLater && finishLater}
    >
      {({ isEnabled }) => (
        <GuideContext value={guide}>
          <QelSteps
            steps={steps}
            partsId={ids.guide}
            props={{ canGiveCodes: isEnabled }}
            className="taxes-codes"
          />
        </GuideContext>
      )}
    </TaxPage>
  );
});
