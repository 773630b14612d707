import { QelLoad } from '@vandrel/framework/kit/load';
import { CompanyDirectoryOnboardingTrackerStandalone } from '../onboarding/onboarding-tracker';
import { useStage } from './directory-stage';

export function OnboardingView() {
  const { known, openDirectory } = useStage();
  return (
    <QelLoad load={known}>
      {(companies) => <CompanyDirectoryOnboardingTrackerStandalone companies={companies} onBack={openDirectory} />}
    </QelLoad>
  );
}
