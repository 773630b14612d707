import './loans.css';
import { useText } from '@vandrel/framework/locale';
import { useSubapp } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { rels } from '../shared/codes';
import type { Current } from '../shared/current';
import { OnlyLinked } from '../shared/only-linked';
import { RetirementPageFrame } from '../shared/page-frame';
import { can } from '../shared/remote';
import { AutomaticRollovers } from './automatic-rollovers';
import { ids } from './ids';
import { PlanDistributions, PlanLoans } from './plan-lists';
import { titleFor } from './title';

/** What everybody in the plan has borrowed and taken out. */
export function LoansAndDistributionsApp() {
  const text = useText();
  useSubapp();
  const title = ({ company }: Current) => text(titleFor(company));
  return (
    <RetirementPageFrame title={title} step={title}>
      {(current) => (
        <>
          <PictureBanner
            icon="quon-i-money-transfer-01"
            title={titleFor(current.company)}
            text="retirement.loansAndDistributions.banner.message"
            data-testid={ids.LOANS_AND_DISTRIBUTIONS.BANNER.MAIN_SECTION}
          />
          {can(current.company, rels.loans) && <PlanLoans current={current} />}
          <OnlyLinked of={current.company} rel={rels.distributions}>
            <PlanDistributions current={current} />
            <AutomaticRollovers />
          </OnlyLinked>
        </>
      )}
    </RetirementPageFrame>
  );
}
