import { useController } from '@vandrel/framework/controller';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { RetirementPageFrame } from '../shared/page-frame';
import { ActivityFilterController } from './activity-filter-controller';
import { ActivityView } from './activity-view';
import { PeriodButton } from './period-dialog';

export function PlanActivityApp() {
  useSubappRegistration();
  const filterController = useController(() => new ActivityFilterController('CLIENT'));
  return (
    <RetirementPageFrame
      actions={({ company }) => (
        <PeriodButton filterController={filterController} linkedRecord={company} />
      )}
    >
      {({ company }) => <ActivityView filterController={filterController} linkedRecord={company} />}
    </RetirementPageFrame>
  );
}
