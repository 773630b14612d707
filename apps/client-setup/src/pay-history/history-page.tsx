import '../setup.css';
import { companyOf } from '@vandrel/company/identity';
import { idProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { openApp } from '@vandrel/framework/global-state';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { usePlace } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { useSubapp } from '@vandrel/framework/subapps';
import { rights } from '../codes';
import { progressOf } from '../frame/progress';
import { dashboard } from '../open';
import { hasPart } from '../roles/roles';
import { setups } from '../setups';
import { HistoryView } from './history-view';

/** As in the area that asks for them: with the company, or with its payroll. */
async function mayTell(company: ClientSelectionItem | undefined): Promise<boolean> {
  if (!company) return false;
  const [{ templates }, { payroll }] = await Promise.all([progressOf(company.caid), rightsOf(company.caid, rights)]);
  const { CsoFullServiceCompanyApp: whole } = setups;
  return templates.some(({ name }) => name === whole.template) ? hasPart(company, whole) : payroll.isEnabled;
}

/** Earlier payrolls on a page of their own, for whoever comes only for them. */
export function HistoryPage() {
  useSubapp();
  const { company } = usePlace();
  const { load } = useController(() => loadOnce(mayTell));
  return (
    <div className="setup-home">
      <QelUnifiedHeader
        titleKey="setup.history"
        autoId="vandrel.cso.priorPayroll.stage"
        breadcrumb={
          <span {...idProps('vandrel.cso.priorPayroll.stage.backButton')}>
            <BackLink text="setup.dashboard" onClick={() => openApp(dashboard)} />
          </span>
        }
      />
      <QelLoad load={load} header="setup.failed">
        {(isOpen) =>
          isOpen ? (
            <HistoryView key={company!.caid} company={companyOf(company!)} />
          ) : (
            <QelEmptyStateMessage icon="lock-locked" title="setup.locked" />
          )
        }
      </QelLoad>
    </div>
  );
}
