import { useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { compact } from 'es-toolkit';
import type { EmployeeLoans } from '../shared/account-records';
import type { loanObstacles } from '../shared/codes';
import { ids } from './ids';
import type { Key } from './texts/en';

const obstacles = {
  maxLoans: 'retirement.employeeLoans.obstacle.maxLoans',
  lateLoan: 'retirement.employeeLoans.obstacle.lateLoan',
  balanceTooLow: 'retirement.employeeLoans.obstacle.balanceTooLow',
  notEmployed: 'retirement.employeeLoans.obstacle.notEmployed',
} as const satisfies Record<(typeof loanObstacles)[number], Key>;

const loanCounts: Readonly<Record<number, Key>> = {
  1: 'retirement.employeeLoans.banner.oneLoan',
  2: 'retirement.employeeLoans.banner.twoLoans',
};

interface EligibilityBannerProps {
  eligibility: NonNullable<EmployeeLoans['eligibility']>;
  name: string;
}

/** Shows whether an employee can take a loan, and how much. */
export function EligibilityBanner({ eligibility, name }: EligibilityBannerProps) {
  const text = useText<Key>();
  const { ineligibleReasons = [], maxLoansAllowedByPlan = 0, maximumLoanAmount } = eligibility;
  const isEligible = ineligibleReasons.length === 0;
  const loanCount = loanCounts[maxLoansAllowedByPlan];
  const eligibleMessage =
    loanCount && text('retirement.employeeLoans.banner.eligible.message', name, text(loanCount));
  const reasons = compact(
    ineligibleReasons.map((reason) => obstacles[reason as keyof typeof obstacles]),
  );
  const ineligibleMessage = [
    text('retirement.employeeLoans.banner.ineligible', name),
    ...reasons.map((reason) => text(reason)),
  ].join(' ');
  const amount = isEligible ? maximumLoanAmount : 0;
  return (
    <PictureBanner
      icon="quon-i-money-coins-01"
      title="retirement.employeeLoans.banner.title"
      text={isEligible ? eligibleMessage : ineligibleMessage}
      data-testid={ids.EMPLOYEE_LOANS.BANNER.CONTAINER}
    >
      {(amount || !isEligible) && (
        <dl className="retirement-may-borrow" data-eligible={isEligible}>
          <dt>{text('retirement.employeeLoans.banner.eligibleAmount.name')}</dt>
          <dd data-testid={ids.EMPLOYEE_LOANS.BANNER.ELIGIBLE_AMOUNT.VALUE}>
            {formats.currency.display(amount ?? 0)}
          </dd>
        </dl>
      )}
    </PictureBanner>
  );
}
