import { useController } from '@vandrel/framework/controller';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { RetirementPageFrame } from '../shared/page-frame';
import { ActivityFilterController } from './activity-filter-controller';
import { ActivityView } from './activity-view';
import { PeriodButton } from './period-dialog';
import { StatementsButton } from './statements-dialog';

/** The page with an employee's transactions, balance and statements. */
export function EmployeeTransactionDetailsApp() {
  useSubappRegistration();
  const filterController = useController(() => new ActivityFilterController('EMPLOYEE'));
  return (
    <RetirementPageFrame
      actions={({ employee }) =>
        employee && (
          <>
            <StatementsButton employee={employee} />
            <PeriodButton filterController={filterController} linkedRecord={employee} />
          </>
        )
      }
    >
      {({ employee }) => (
        <ActivityView filterController={filterController} linkedRecord={employee!} />
      )}
    </RetirementPageFrame>
  );
}
