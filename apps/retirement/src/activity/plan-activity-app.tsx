import { useController } from '@vandrel/framework/controller';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { RetirementPageFrame } from '../shared/page-frame';
import { ActivityFilterController } from './activity-filter-controller';
import { ActivityView } from './activity-view';
import { PeriodButton } from './period-dialog';

export function PlanActivityApp() {
  useSubappRegistration();
  const page = useController(() => new ActivityFilterController('CLIENT'));
  return (
    <RetirementPageFrame actions={({ company }) => <PeriodButton page={page} of={company} />}>
      {({ company }) => <ActivityView filterController={page} linkedRecord={company} />}
    </RetirementPageFrame>
  );
}
