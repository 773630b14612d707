import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import type { Audience, ViewId } from '../views';
import { HrStage, StageContext } from './hr-stage';

function Stage({ audience, first }: { audience: Audience; first?: ViewId }) {
  const stage = useController(() => new HrStage(audience, first));
  return (
    <StageContext value={stage}>
      <QelSteps steps={stage.steps} />
    </StageContext>
  );
}

export const AdministratorsStage = () => <Stage audience="administrators" />;
/** The HR Center that starts with the performance reviews. */
export const ReviewsStage = () => <Stage audience="administrators" first="prPerformanceView" />;
export const EmployeesStage = () => <Stage audience="employees" />;
