import { idProps } from '@vandrel/framework/auto-id';
import '../setup.css';
import { companyOf } from '@vandrel/company/identity';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { usePlace } from '@vandrel/framework/place';
import { useSubapp } from '@vandrel/framework/subapps';
import { dashboard, openSetup } from '../open';
import { HistoryView } from './history-view';

/** Earlier payrolls on a page of their own, for whoever comes only for them. */
export function HistoryPage() {
  useSubapp();
  const { company } = usePlace();
  return (
    <div className="setup-home">
      <QelUnifiedHeader
        titleKey="setup.history"
        autoId="vandrel.cso.priorPayroll.stage"
        breadcrumb={
          <span {...idProps('vandrel.cso.priorPayroll.stage.backButton')}>
            <BackLink text="setup.dashboard" onClick={() => openSetup(dashboard)} />
          </span>
        }
      />
      {company && <HistoryView key={company.caid} company={companyOf(company)} />}
    </div>
  );
}
