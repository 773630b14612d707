import './registration.css';
import '../shared/guide.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { TaxPage } from '../shared/tax-page';
import { AgencyList } from './agency-list';
import { ids } from './ids';
import { RegistrationContext, RegistrationController, useRegistration } from './registration';
import type { Key } from './texts/en';

const title: Key = 'taxes.registration.title';

/** The test ids of the header and of the last part of its back link. */
const headerIds = {
  list: { testId: `${ids.TAX_AGENCY_LIST}.header`, backId: 'breadcrumb.taxesLink' },
  agency: { testId: `${ids.TAX_AGENCY}.header`, backId: 'exitButton' },
  guide: { testId: ids.REGISTRATION_GUIDE_HEADER, backId: 'backButton' },
};

/** The page with the state tax agencies of a company, and the guide to a number from each. */
export const TaxCenterAgencyGuideApp = observer(function TaxCenterAgencyGuideApp() {
  const registration = useController(() => new RegistrationController());
  const { steps, agency, guide } = registration;
  const openAgency = steps.currentStep && agency;
  const agencyPage = guide ? 'guide' : 'agency';
  const { testId, backId } = headerIds[openAgency ? agencyPage : 'list'];
  const step = guide?.steps.currentStep?.id;
  const canFinishLater = step && !['applied', 'appliedByMiddesk', 'done'].includes(step);
  const finishLater = (
    <QelButton
      kind="tertiary"
      text="taxes.registration.finishLater"
      waiting={steps.isBusy}
      autoId={`${ids.REGISTRATION_GUIDE_HEADER}.finishLaterButton`}
      onClick={() => void steps.open()}
    />
  );
  return (
    <RegistrationContext value={registration}>
      <TaxPage
        title={openAgency?.agencyName ?? title}
        testId={testId}
        back={openAgency && { text: title, open: () => void steps.open() }}
        backId={backId}
        actions={openAgency && canFinishLater && finishLater}
      >
        {({ isEnabled }) => <Contents canChange={isEnabled} />}
      </TaxPage>
    </RegistrationContext>
  );
});

function Contents({ canChange }: { canChange: boolean }) {
  const registration = useRegistration();
  useController(() => ({ connect: registration.loadAgencies }));
  return (
    <QelSteps
      className="taxes-guide"
      steps={registration.steps}
      props={{ canChange }}
      otherwise={<AgencyList />}
    />
  );
}
