import '../setup.css';
import { workingCompanyOf } from '@vandrel/company/identity';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { openApp } from '@vandrel/framework/global-state';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { usePlace } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rights } from '../codes';
import { loadProgress } from '../frame/progress';
import { dashboardAppId } from '../open';
import { canWorkOn } from '../roles/roles';
import { setupAreas } from '../setups';
import { HistoryView } from './history-view';

/**
 * Full-service clients enter earlier payrolls in the company's area, all others in the payroll
 * area. The user needs access to that area.
 */
async function checkCanTellPayHistory(company: ClientSelectionItem | undefined): Promise<boolean> {
  if (!company) return false;
  const [{ templates }, { payroll }] = await Promise.all([
    loadProgress(company.caid),
    loadRights(company.caid, rights),
  ]);
  const fullServiceArea = setupAreas.CsoFullServiceCompanyApp;
  const isFullService = templates.some(({ name }) => name === fullServiceArea.templateName);
  return isFullService ? canWorkOn(company, fullServiceArea) : payroll.isEnabled;
}

/** The page for earlier payrolls, for users who open it directly instead of from an activity. */
export function HistoryPage() {
  useSubappRegistration();
  const { company } = usePlace();
  const { load } = useController(() => loadOnce(checkCanTellPayHistory));
  return (
    <div className="setup-home">
      <QelUnifiedHeader
        titleKey="setup.history"
        autoId="vandrel.cso.priorPayroll.stage"
        breadcrumb={
          <span {...autoIdProps('vandrel.cso.priorPayroll.stage.backButton')}>
            <BackLink text="setup.dashboard" onClick={() => openApp(dashboardAppId)} />
          </span>
        }
      />
      <QelLoad load={load} header="setup.failed">
        {(isOpen) =>
          isOpen ? (
            <HistoryView key={company!.caid} company={workingCompanyOf(company!)} />
          ) : (
            <QelEmptyStateMessage icon="lock-locked" title="setup.locked" />
          )
        }
      </QelLoad>
    </div>
  );
}
