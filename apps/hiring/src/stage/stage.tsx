import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { HiringHeader } from './header';
import { hasHiring, HiringStageController as Stage, StageContext } from './hiring-stage-controller';

export const HiringStage = observer(function HiringStage() {
  const stage = useController(() => new Stage());
  const { company } = stage;
  const [title, text] =
    company && !hasHiring(company)
      ? (['hiring.notSold', 'hiring.notSoldText'] as const)
      : (['hiring.closed', 'hiring.closedText'] as const);
  const closed = (
    <>
      <HiringHeader titleKey="hiring.title" />
      <QelEmptyStateMessage icon="lock-locked" title={title} description={text} />
    </>
  );
  return (
    <StageContext value={stage}>
      <QelSteps
        steps={stage.steps}
        header={!stage.steps.shown && <HiringHeader titleKey="hiring.title" />}
        otherwise={closed}
        failedHeader="hiring.failed"
      />
    </StageContext>
  );
});
