import { isOffered } from '@vandrel/framework/global-state';
import { useSubapp } from '@vandrel/framework/subapps';
import { filingsRel, pooledReportRel } from '../form5500/records';
import { rels, retirementApps } from '../shared/codes';
import type { Current } from '../shared/current';
import { RetirementPageFrame } from '../shared/page-frame';
import { PlanCard } from '../shared/plan-card';
import { can } from '../shared/remote';
import { WayCard } from '../shared/way-card';
import { AmendmentBanner } from './amendment-banner';
import { ComplianceWay } from './compliance-way';
import { ContactCard } from './contact-card';
import { EmployeesCard } from './employees-card';
import { DashboardMasonryGrid } from './masonry-grid';

/** What there is to see to in a company’s plan, and the ways to all the rest of it. */
export function RetirementDashboardApp() {
  useSubapp();
  return <RetirementPageFrame>{(current) => <Dashboard {...current} />}</RetirementPageFrame>;
}

/** Any of these links of a company leads to something there. */
const ways = {
  [retirementApps.planInfo]: [
    ...[rels.planActivity, rels.planSummary, rels.lineup, rels.assets, rels.documents, rels.reports, rels.contributions, rels.billing],
  ],
  [retirementApps.payroll]: [rels.payrolls],
  [retirementApps.compliance]: [rels.compliance, filingsRel, pooledReportRel],
} as const;

function Dashboard({ plan, company }: Current) {
  const isOpen = (id: keyof typeof ways) => isOffered(id) && ways[id].some((rel) => can(company, rel));
  return (
    <>
      <AmendmentBanner company={company} />
      <DashboardMasonryGrid>
        {isOffered(retirementApps.employees) && <EmployeesCard company={company} />}
        <PlanCard plan={plan} company={company} />
        {isOpen(retirementApps.planInfo) && <WayCard id={retirementApps.planInfo} />}
        {isOpen(retirementApps.payroll) && <WayCard id={retirementApps.payroll} />}
        {isOpen(retirementApps.compliance) && <ComplianceWay company={company} />}
        <ContactCard company={company} />
      </DashboardMasonryGrid>
    </>
  );
}
