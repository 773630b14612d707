import './enrolment.css';
import '../shared/guide.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { TaxPage } from '../shared/tax-page';
import { EnrolmentAgencies } from './enrolment-agencies';
import { EnrolmentGuide, GuideContext } from './guide';
import { ids } from './ids';
import type { Key } from './texts/en';

const title: Key = 'taxes.payments.title';

/**
 * The page with the agencies that the firm pays or could pay for a company, and the guide that sets
 * up the payments.
 */
export const TaxCenterFiskonEligibleAgenciesApp = observer(
  function TaxCenterFiskonEligibleAgenciesApp() {
    const guide = useController(() => new EnrolmentGuide());
    const { steps, agency, canChange, leavingForLater } = guide;
    const step = agency && steps.currentStep?.id;
    const agencyPage = step && {
      title: step === 'active' ? 'taxes.payments.paid' : 'taxes.payments.setUp',
      information: guide.name,
      showsEmployerNumber: true,
      back: { text: title, open: () => void guide.leave() },
      testId: ids.guide,
    };
    const canFinishLater = step && canChange && step !== 'review' && step !== 'active';
    const finishLater = (
      <QelButton
        kind="tertiary"
        text="taxes.payments.finishLater"
        loading={leavingForLater.isRunning}
        waiting={steps.isBusy}
        autoId={`${ids.guide}.finishLaterButton`}
        onClick={() => void leavingForLater.run()}
      />
    );
    return (
      <GuideContext value={guide}>
        <TaxPage
          title={title}
          testId={ids.page}
          {...agencyPage}
          actions={canFinishLater && finishLater}
        >
          <QelSteps
            steps={steps}
            partsId={ids.guide}
            className="taxes-payments taxes-guide"
            otherwise={<EnrolmentAgencies />}
          />
        </TaxPage>
      </GuideContext>
    );
  },
);
