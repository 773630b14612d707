import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { HiringHeader } from './header';
import { HiringStageController, hasHiring, StageContext } from './hiring-stage-controller';

export const HiringStage = observer(function HiringStage() {
  const stage = useController(() => new HiringStageController());
  const { company } = stage;
  const isNotSold = company !== undefined && !hasHiring(company);
  const noAccess = (
    <>
      <HiringHeader titleKey="hiring.title" />
      <QelEmptyStateMessage
        icon="lock-locked"
        title={isNotSold ? 'hiring.notSold' : 'hiring.closed'}
        description={isNotSold ? 'hiring.notSoldText' : 'hiring.closedText'}
      />
    </>
  );
  return (
    <StageContext value={stage}>
      <QelSteps
        steps={stage.steps}
        header={!stage.steps.currentStep && <HiringHeader titleKey="hiring.title" />}
        otherwise={noAccess}
        failedHeader="hiring.failed"
      />
    </StageContext>
  );
});
