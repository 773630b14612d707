import './loans.css';
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rels } from '../shared/codes';
import { RetirementPageFrame } from '../shared/page-frame';
import type { Participant } from '../shared/records';
import { EligibilityBanner } from './eligibility-banner';
import { loadLoans } from './loans';
import { LoansCard } from './loans-card';
import { shortNameOf } from './short-name';

/** The page with an employee's loans, and whether they can take another one. */
export function EmployeeLoansApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.employeeLoans}>
      {({ employee }) => <Loans employee={employee!} />}
    </RetirementPageFrame>
  );
}

function Loans({ employee }: { employee: Participant }) {
  const { load } = useController(() => loadOnce(() => loadLoans(employee)));
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {({ eligibility, pastLoans = [] }) => (
        <>
          {eligibility && (
            <EligibilityBanner eligibility={eligibility} name={shortNameOf(employee)} />
          )}
          <LoansCard employee={employee} loans={pastLoans} />
        </>
      )}
    </QelLoad>
  );
}
