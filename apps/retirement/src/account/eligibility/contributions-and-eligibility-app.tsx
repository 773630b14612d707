import '../account.css';
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import type { RetirementAccount } from '../../shared/account-records';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { Participant } from '../../shared/records';
import { amountText } from '../../shared/typed-cell';
import { accountLoadOf } from '../account';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { ContributionsCard } from './contributions-card';
import { EligibilityCard } from './eligibility-card';
import { IncreaseCard } from './increase-card';
import { VestingCard } from './vesting-card';

const id = ids.CONTRIBUTIONS_AND_ELIGIBILITY.BANNER;

/** The page with the contributions to an employee's account, and the rules for them. */
export function ContributionsAndEligibilityApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.account}>
      {({ employee }) => <Rules employee={employee!} />}
    </RetirementPageFrame>
  );
}

function Rules({ employee }: { employee: Participant }) {
  const { load } = useController(() => accountLoadOf(employee));
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(account) => (
        <>
          <Banner {...account} />
          <div className="retirement-account-cards">
            <ContributionsCard {...account} />
            {account.contributionAutoIncreasePreference && (
              <IncreaseCard preference={account.contributionAutoIncreasePreference} />
            )}
            <EligibilityCard {...account} />
            <VestingCard {...account} />
          </div>
        </>
      )}
    </QelLoad>
  );
}

/** Employees who get a W-2 form have exact wages, so no estimated income is shown. */
function Banner({ wageEarnerType, annualSalary }: RetirementAccount) {
  const text = useText<Key>();
  return (
    <PictureBanner
      icon="quon-i-money-coins-01"
      title="retirement.contributionsAndEligibility.banner.title"
      text="retirement.contributionsAndEligibility.banner.message"
      partIds={id.PARTS}
      data-testid={id.CARD}
    >
      {wageEarnerType !== 'w2' && (
        <div className="retirement-income">
          <span data-testid={id.ESTIMATED_INCOME.TITLE}>
            {text('retirement.contributionsAndEligibility.banner.estimatedIncome.title')}
          </span>
          <strong data-testid={id.ESTIMATED_INCOME.VALUE}>{amountText(annualSalary)}</strong>
        </div>
      )}
    </PictureBanner>
  );
}
