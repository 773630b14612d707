import { useSubapp } from '@vandrel/framework/subapps';
import { retirementApps } from '../shared/codes';
import type { Current } from '../shared/current';
import { RetirementPageFrame } from '../shared/page-frame';
import { pagesBelow } from '../shared/pages';
import { PlanCard } from '../shared/plan-card';
import { WayCard } from '../shared/way-card';
import { isOffered } from '../shared/ways';
import { AmendmentBanner } from './amendment-banner';
import { ContactCard } from './contact-card';
import { EmployeesCard } from './employees-card';
import { DashboardMasonryGrid } from './masonry-grid';

/** What there is to see to in a company’s plan, and the ways to all the rest of it. */
export function RetirementDashboardApp() {
  useSubapp();
  return <RetirementPageFrame>{(current) => <Dashboard {...current} />}</RetirementPageFrame>;
}

function Dashboard({ plan, company }: Current) {
  const others = pagesBelow(retirementApps.dashboard).filter((id) => id !== retirementApps.employees && isOffered(id));
  return (
    <>
      <AmendmentBanner company={company} />
      <DashboardMasonryGrid>
        {isOffered(retirementApps.employees) && <EmployeesCard company={company} />}
        <PlanCard plan={plan} company={company} />
        {others.map((id) => (
          <WayCard key={id} id={id} context={{ caller: 'dashboard' }} />
        ))}
        <ContactCard company={company} />
      </DashboardMasonryGrid>
    </>
  );
}
