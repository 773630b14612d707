import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { Directory } from './directory';
import { DirectoryStage, StageContext } from './directory-stage';

const views = {
  onboarding: () => import('./onboarding-view').then(({ OnboardingView }) => OnboardingView),
};

export function DirectoryApplication() {
  const stage = useController(() => new DirectoryStage(views));
  return (
    <StageContext value={stage}>
      <QelSteps steps={stage.steps} otherwise={<Directory />} />
    </StageContext>
  );
}
