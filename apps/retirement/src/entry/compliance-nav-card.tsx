import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import {
  COMPLIANCE_CHANGED,
  isFailed,
  loadCompliance,
  priorYearIn,
} from '../compliance/compliance';
import { retirementApps } from '../shared/codes';
import { PageNavCard } from '../shared/page-nav-card';
import type { PlanCompany } from '../shared/records';
import type { Key } from './texts/en';

async function hasFailedTest(company: PlanCompany): Promise<boolean> {
  const year = priorYearIn(await loadCompliance(company));
  if (!year || year.testsRunning) return false;
  return isFailed(year, 'adpAcp') || isFailed(year, 'topHeavy');
}

/** Links to the yearly tests, and says if one has failed. */
export const ComplianceNavCard = observer(function ComplianceNavCard({
  company,
}: {
  company: PlanCompany;
}) {
  const { load } = useController(() =>
    loadOnce(() => hasFailedTest(company), { follows: COMPLIANCE_CHANGED }),
  );
  const description = load.value ? ('retirement.failedTest' satisfies Key) : undefined;
  return (
    <PageNavCard
      id={retirementApps.compliance}
      description={description}
      context={{ caller: 'dashboard' }}
    />
  );
});
