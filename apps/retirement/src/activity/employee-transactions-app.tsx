import { useController } from '@vandrel/framework/controller';
import { useSubapp } from '@vandrel/framework/subapps';
import { RetirementPageFrame } from '../shared/page-frame';
import { ActivityPage } from './activity-page';
import { PeriodButton } from './period-dialog';
import { ActivityStage } from './stage';
import { StatementsButton } from './statements-dialog';

/** What has moved in somebody’s account, what is in it, and their statements. */
export function EmployeeTransactionDetailsApp() {
  useSubapp();
  const page = useController(() => new ActivityPage('EMPLOYEE'));
  return (
    <RetirementPageFrame
      actions={({ employee }) =>
        employee && (
          <>
            <StatementsButton employee={employee} />
            <PeriodButton page={page} of={employee} />
          </>
        )
      }
    >
      {({ employee }) => <ActivityStage page={page} of={employee!} />}
    </RetirementPageFrame>
  );
}
