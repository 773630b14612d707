import { openDrawer } from '@vandrel/framework/drawers';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { ActivityCard } from '../activity/activity-card';
import { rels, retirementApps } from '../shared/codes';
import { RetirementPageFrame } from '../shared/page-frame';
import { pageIdsBelow } from '../shared/pages';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { ids } from './ids';
import { PageNavCards } from './page-nav-cards';
import type { Key } from './texts/en';

const pages = [...pageIdsBelow(retirementApps.planInfo), ...pageIdsBelow(retirementApps.lineup)];

/** The page with links to the plan's rules, investments and activity. */
export function RetirementPlanInfoApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame>
      {({ company }) => (
        <>
          <PageNavCards company={company} pages={pages}>
            {can(company, rels.billing) && <BillingNavCard company={company} />}
          </PageNavCards>
          {can(company, rels.planActivity) && <ActivityCard company={company} />}
        </>
      )}
    </RetirementPageFrame>
  );
}

function BillingNavCard({ company }: { company: PlanCompany }) {
  const text = useText<Key>();
  return (
    <QuonNavContainer
      data-testid={ids.PLAN_INFO.BILLING}
      onQuonEventNavContainerAction={() =>
        openDrawer('BillingStatementDeliveryReportsDrawer', { company })
      }
    >
      <span slot="caption">{text('retirement.billingStatementDeliveryReports.drawer')}</span>
      <span slot="description">{text('retirement.planInfo.billing')}</span>
    </QuonNavContainer>
  );
}
