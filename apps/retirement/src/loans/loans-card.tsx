import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Loan } from '../shared/account-records';
import { retirementApps } from '../shared/codes';
import type { Participant } from '../shared/records';
import { ids } from './ids';
import { LoanStatus } from './loan-status';
import type { LoanPageContext } from './owned-record';
import { shortNameOf } from './short-name';
import type { Key } from './texts/en';

const id = ids.EMPLOYEE_LOANS.PAST_LOANS;

interface LoansCardProps {
  employee: Participant;
  loans: readonly Loan[];
}

/** Shows all loans of an employee, including those that are paid back. */
export function LoansCard({ employee, loans }: LoansCardProps) {
  return (
    <QelCard
      autoId={id.COLLAPSE}
      header="retirement.employeeLoans.pastLoans.title"
      collapsible={loans.length > 0}
    >
      {loans.length > 0 ? (
        <QelCardList>
          {loans.map((loan) => (
            <LoanRow key={loan.order} loan={loan} employee={employee} />
          ))}
        </QelCardList>
      ) : (
        <QelEmptyStateMessage
          autoId={id.EMPTY}
          icon="quon-i-money-coins-01"
          title="retirement.employeeLoans.pastLoans.empty.title"
          description="retirement.employeeLoans.pastLoans.empty.subtext"
          args={[shortNameOf(employee)]}
        />
      )}
    </QelCard>
  );
}

function LoanRow({ loan, employee: { employeeNumber } }: { loan: Loan; employee: Participant }) {
  const text = useText<Key>();
  const { order, totalPayments, paymentsLeft } = loan;
  const name = text('retirement.employeeLoans.pastLoan.title', order);
  return (
    <li className="retirement-loan" data-testid={testId(id.LOAN.CARD, `${order}`)}>
      <div>
        <h3>{name}</h3>
        {totalPayments !== undefined && paymentsLeft !== undefined && (
          <p>
            {text(
              'retirement.employeeLoans.pastLoan.payments',
              totalPayments - paymentsLeft,
              totalPayments,
            )}
          </p>
        )}
      </div>
      <div className="retirement-loan-end">
        <span data-testid={testId(id.LOAN.STATUS, `${order}`)}>
          <LoanStatus loan={loan} />
        </span>
        {isAppAvailable(retirementApps.loan) && (
          <ZrtButton
            className="qel-button"
            data-variant="tertiary"
            data-testid={testId(id.LOAN.VIEW_DETAILS, `${order}`)}
            onClick={() =>
              openApp(retirementApps.loan, { employeeNumber, order } satisfies LoanPageContext)
            }
          >
            {text('retirement.employeeLoans.pastLoans.viewDetails.button.text')}
            <span className="sr-only">{name}</span>
          </ZrtButton>
        )}
      </div>
    </li>
  );
}
