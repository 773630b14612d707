import './loans.css';
import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import type { Distribution } from '../shared/account-records';
import { rels, retirementApps } from '../shared/codes';
import { OnlyLinked } from '../shared/only-linked';
import { RetirementPageFrame } from '../shared/page-frame';
import type { Participant } from '../shared/records';
import { asListColumns } from '../shared/typed-columns';
import { DistributionCard, typeColumn } from './distribution-cells';
import { distributionColumns, loadDistributions } from './distributions';
import { ids } from './ids';
import type { DistributionPageContext } from './owned-record';
import { shortNameOf } from './short-name';

/** The page with an employee's withdrawals and rollovers. */
export function RolloverAndWithdrawalApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame>
      {({ employee }) => (
        <>
          <PictureBanner
            icon="quon-i-money-transfer-01"
            title="retirement.rolloverAndWithdrawalBanner.title"
            text="retirement.rolloverAndWithdrawalBanner.message"
            data-testid={ids.ROLLOVER_AND_WITHDRAWAL.BANNER.CONTAINER}
          />
          <OnlyLinked record={employee} rel={rels.employeeDistributions}>
            <Distributions employee={employee!} />
          </OnlyLinked>
        </>
      )}
    </RetirementPageFrame>
  );
}

const listFor = (employee: Participant) =>
  list<Distribution>()({
    key: ({ distributionId }) => distributionId,
    subject: () => employee.employeeNumber,
    load: () => loadDistributions(employee),
    columns: { type: typeColumn, ...asListColumns(distributionColumns) },
    sortedBy: 'requestDate',
    size: 50,
  });

function Distributions({ employee }: { employee: Participant }) {
  const { employeeNumber } = employee;
  const distributions = useController(() => listFor(employee));
  const open = ({ distributionId, type }: Distribution) =>
    openApp(retirementApps.distribution, {
      employeeNumber,
      distributionId,
      type,
    } satisfies DistributionPageContext);
  return (
    <QelList
      list={distributions}
      label="retirement.rolloverAndWithdrawalBanner.title"
      autoId={ids.LOANS_AND_DISTRIBUTIONS.EMPLOYEE_DISTRIBUTIONS_GRID.TABLE}
      narrowRow={(row) => <DistributionCard row={row} />}
      onOpen={isAppAvailable(retirementApps.distribution) ? open : undefined}
      empty={
        <QelEmptyStateMessage
          autoId={ids.LOANS_AND_DISTRIBUTIONS.EMPLOYEE_DISTRIBUTIONS_GRID.NO_DISTRIBUTIONS}
          icon="quon-i-money-transfer-01"
          title="retirement.rolloverAndWithdrawal.employeeDistributionsGrid.noDistributionsText"
          description="retirement.rolloverAndWithdrawal.employeeDistributionsGrid.noDistributionsSubText"
          args={[shortNameOf(employee)]}
        />
      }
    />
  );
}
