import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { CompanyDirectoryOnboardingTrackerStandalone } from '../onboarding/onboarding-tracker';
import { useStage } from './directory-stage';

export const OnboardingView = observer(function OnboardingView() {
  const { companyDetails, openDirectory } = useStage();
  return (
    <>
      {/* The tracker has its own header, which also says how many people there are. */}
      {!companyDetails.value && (
        <QelUnifiedHeader
          titleKey="people.onboarding.title"
          breadcrumb={<BackLink text="people.title" onClick={openDirectory} />}
        />
      )}
      <QelLoad load={companyDetails}>
        {(companies) => (
          <CompanyDirectoryOnboardingTrackerStandalone
            companies={companies}
            onBack={openDirectory}
          />
        )}
      </QelLoad>
    </>
  );
});
