import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { LockedCard } from '../shared/locked-card';
import { GuideContext } from './guide';
import { ids, stepId } from './ids';
import { type PageProps, useRegistration } from './registration';

/** The guide to a number from an agency. Users who may not change it see a locked card. */
export function GuidePage({ canChange }: PageProps) {
  const { guide } = useRegistration();
  if (canChange) return <GuideSteps />;
  return (
    <div className="taxes-registration-step">
      <LockedCard header="taxes.registration.number" />
      <AgencyDetailsCard agency={guide!.agency} />
    </div>
  );
}

const GuideSteps = observer(function GuideSteps() {
  const registration = useRegistration();
  const guide = useController(() => registration.guide!);
  const { steps } = guide;
  return (
    <GuideContext value={guide}>
      <QelSteps
        steps={steps}
        autoId={steps.currentStep && stepId(steps.currentStep.id)}
        partsId={ids.TAX_AGENCY_FOOTER}
      />
    </GuideContext>
  );
});
