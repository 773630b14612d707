import './loans.css';
import { useText } from '@vandrel/framework/locale';
import { useSubapp } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { rels } from '../shared/codes';
import type { Current } from '../shared/current';
import { OnlyLinked } from '../shared/only-linked';
import { RetirementPageFrame } from '../shared/page-frame';
import { can } from '../shared/remote';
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
      {({ company }) => (
        <>
          <PictureBanner
            icon="quon-i-money-transfer-01"
            title={text(titleFor(company))}
            text={text('retirement.loansAndDistributions.banner.message')}
            data-testid={ids.LOANS_AND_DISTRIBUTIONS.BANNER.MAIN_SECTION}
          />
          {can(company, rels.loans) && <PlanLoans company={company} />}
          <OnlyLinked of={company} rel={rels.distributions}>
            <PlanDistributions company={company} />
          </OnlyLinked>
        </>
      )}
    </RetirementPageFrame>
  );
}
