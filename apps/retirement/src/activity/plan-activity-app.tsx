import { useController } from '@vandrel/framework/controller';
import { useSubapp } from '@vandrel/framework/subapps';
import { RetirementPageFrame } from '../shared/page-frame';
import { ActivityPage } from './activity-page';
import { PeriodButton } from './period-dialog';
import { ActivityStage } from './stage';

/** What has moved in the whole plan. */
export function PlanActivityApp() {
  useSubapp();
  const page = useController(() => new ActivityPage('CLIENT'));
  return (
    <RetirementPageFrame actions={({ company }) => <PeriodButton page={page} of={company} />}>
      {({ company }) => <ActivityStage page={page} of={company} />}
    </RetirementPageFrame>
  );
}
