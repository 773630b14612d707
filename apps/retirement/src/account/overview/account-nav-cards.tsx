import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { useText } from '@vandrel/framework/locale';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../../shared/codes';
import type { Participant } from '../../shared/records';
import { can } from '../../shared/remote';
import { ids } from '../ids';
import type { Key } from '../texts/en';

interface AccountPage {
  app: string;
  /** The card is only shown if the employee has this link. */
  rel: string;
  title: Key;
  message: Key;
  id: { CARD: string; CARD_TITLE: string; CARD_MESSAGE: string };
}

const accountPages: readonly AccountPage[] = [
  {
    app: retirementApps.transactions,
    rel: rels.participantActivity,
    id: ids.EMPLOYEE_TRANSACTIONS,
    title: 'retirement.employeeTransactionsCard.title',
    message: 'retirement.employeeTransactionsCard.message',
  },
  {
    app: retirementApps.investments,
    rel: rels.account,
    id: ids.EMPLOYEE_INVESTMENTS,
    title: 'retirement.employeeInvestmentsCard.title',
    message: 'retirement.employeeInvestmentsCard.message',
  },
  {
    app: retirementApps.eligibility,
    rel: rels.account,
    id: ids.CONTRIBUTIONS_AND_ELIGIBILITY,
    title: 'retirement.contributionsAndEligibilityCard.title',
    message: 'retirement.contributionsAndEligibilityCard.message',
  },
  {
    app: retirementApps.loans,
    rel: rels.employeeLoans,
    id: ids.EMPLOYEE_LOANS,
    title: 'retirement.employeeLoansCard.title',
    message: 'retirement.employeeLoansCard.message',
  },
  {
    app: retirementApps.withdrawals,
    rel: rels.employeeDistributions,
    id: ids.ROLLOVER_AND_WITHDRAWAL,
    title: 'retirement.rolloverAndWithdrawalCard.title',
    message: 'retirement.rolloverAndWithdrawalCard.message',
  },
  {
    app: retirementApps.accountActivity,
    rel: rels.activity,
    id: ids.ACCOUNT_ACTIVITY_WAY,
    title: 'retirement.accountActivityCard.title',
    message: 'retirement.accountActivityCard.message',
  },
];

/** Cards that lead to the other pages of an employee's account. */
export const AccountNavCards = observer(function AccountNavCards({
  employee,
}: {
  employee: Participant;
}) {
  const text = useText<Key>();
  const pages = accountPages.filter(({ app, rel }) => isAppAvailable(app) && can(employee, rel));
  if (pages.length === 0) return null;
  return (
    // biome-ignore lint/a11y/useSemanticElements: its items are elements of their own.
    <div
      className="quon-nav-container-group retirement-account-ways"
      role="list"
      aria-label={text('retirement.account.pages')}
    >
      {pages.map(({ app, title, message, id }) => (
        <QuonNavContainer
          key={app}
          role="listitem"
          data-testid={id.CARD}
          onQuonEventNavContainerAction={() => openApp(app)}
        >
          <span slot="caption" data-testid={id.CARD_TITLE}>
            {text(title)}
          </span>
          <span slot="description" data-testid={id.CARD_MESSAGE}>
            {text(message)}
          </span>
        </QuonNavContainer>
      ))}
    </div>
  );
});
