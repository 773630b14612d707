import './loans.css';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { rels } from '../shared/codes';
import type { CurrentSelection } from '../shared/current-selection';
import { OnlyLinked } from '../shared/only-linked';
import { RetirementPageFrame } from '../shared/page-frame';
import { can } from '../shared/remote';
import { AutomaticRollovers } from './automatic-rollovers';
import { ids } from './ids';
import { PlanDistributionList, PlanLoanList } from './plan-lists';
import { loansTitleFor } from './title';

export function LoansAndDistributionsApp() {
  const text = useText();
  useSubappRegistration();
  const title = ({ company }: CurrentSelection) => text(loansTitleFor(company));
  return (
    <RetirementPageFrame title={title} step={title}>
      {(current) => (
        <>
          <PictureBanner
            icon="quon-i-money-transfer-01"
            title={loansTitleFor(current.company)}
            text="retirement.loansAndDistributions.banner.message"
            data-testid={ids.LOANS_AND_DISTRIBUTIONS.BANNER.MAIN_SECTION}
          />
          {can(current.company, rels.loans) && <PlanLoanList current={current} />}
          <OnlyLinked record={current.company} rel={rels.distributions}>
            <PlanDistributionList current={current} />
            <AutomaticRollovers />
          </OnlyLinked>
        </>
      )}
    </RetirementPageFrame>
  );
}
