import { isAppAvailable } from '@vandrel/framework/global-state';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { filingsRel, pooledReportRel } from '../form5500/records';
import { rels, retirementApps } from '../shared/codes';
import type { CurrentSelection } from '../shared/current-selection';
import { RetirementPageFrame } from '../shared/page-frame';
import { PageNavCard } from '../shared/page-nav-card';
import { PlanCard } from '../shared/plan-card';
import { can } from '../shared/remote';
import { AmendmentBanner } from './amendment-banner';
import { ComplianceNavCard } from './compliance-nav-card';
import { ContactCard } from './contact-card';
import { EmployeesCard } from './employees-card';
import { DashboardMasonryGrid } from './masonry-grid';

/** The start page of a company's plan. It shows open tasks, and links to all other pages. */
export function RetirementDashboardApp() {
  useSubappRegistration();
  return <RetirementPageFrame>{(current) => <Dashboard {...current} />}</RetirementPageFrame>;
}

/** The links that each page needs. A page is offered if the company has at least one of them. */
const relsByPage = {
  [retirementApps.planInfo]: [
    rels.planActivity,
    rels.planSummary,
    rels.lineup,
    rels.assets,
    rels.documents,
    rels.reports,
    rels.contributions,
    rels.billing,
  ],
  [retirementApps.payroll]: [rels.payrolls],
  [retirementApps.compliance]: [rels.compliance, filingsRel, pooledReportRel],
} as const;

function Dashboard({ plan, company }: CurrentSelection) {
  const canOpen = (id: keyof typeof relsByPage) =>
    isAppAvailable(id) && relsByPage[id].some((rel) => can(company, rel));
  return (
    <>
      <AmendmentBanner company={company} />
      <DashboardMasonryGrid>
        {isAppAvailable(retirementApps.employees) && <EmployeesCard company={company} />}
        <PlanCard plan={plan} company={company} />
        {canOpen(retirementApps.planInfo) && <PageNavCard id={retirementApps.planInfo} />}
        {canOpen(retirementApps.payroll) && <PageNavCard id={retirementApps.payroll} />}
        {canOpen(retirementApps.compliance) && <ComplianceNavCard company={company} />}
        <ContactCard company={company} />
      </DashboardMasonryGrid>
    </>
  );
}
