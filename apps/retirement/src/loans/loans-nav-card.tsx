import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { rels, retirementApps } from '../shared/codes';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { ids } from './ids';
import type { Key } from './texts/en';
import { loansTitleFor } from './title';

/** Links from the employee list to the loans and distributions of the plan. */
export function LoansNavCard({ company }: { company: PlanCompany }) {
  const text = useText<Key>();
  if (!isAppAvailable(retirementApps.loansAndDistributions) || !can(company, rels.distributions))
    return null;
  return (
    <QuonNavContainer
      data-testid={ids.LOANS_AND_DISTRIBUTIONS.CARD}
      onQuonEventNavContainerAction={() => openApp(retirementApps.loansAndDistributions)}
    >
      <span slot="start">
        <QelIcon name="quon-i-money-transfer-01" />
      </span>
      <span slot="caption">{text(loansTitleFor(company))}</span>
      <span slot="description">{text('retirement.loansAndDistributionsCard.message')}</span>
    </QuonNavContainer>
  );
}
