import { isAppAvailable } from '@vandrel/framework/global-state';
import './payroll-dashboard.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { appIds } from '../shared/app-ids';
import { CurrentPayrollCard } from './current-payroll-card';
import { tryToOpenApp } from './open-payroll';
import { QuickLinks } from './quick-links';
import type { Key } from './texts/en';
import { PayrollTileController } from './tile-controller';
import { payrollTileChangeNames } from './tile-service';
import { UpcomingDatesTile } from './upcoming-dates';

/**
 * The payroll tile of the dashboard: the current payroll, links to other payrolls, and upcoming
 * dates.
 */
export function PayrollDashboardStandalone() {
  const text = useText<Key>();
  const { company } = usePlace();
  const controller = useController(() => new PayrollTileController(company?.caid ?? ''));
  const tile = useTile({ load: () => controller.load(), follows: payrollTileChangeNames });
  if (!tile) return null;
  const toTaxes = isAppAvailable(appIds.COMPANY) && (
    <ZrtButton
      data-variant="tertiary"
      onClick={() => tryToOpenApp(appIds.COMPANY, { tab: 'taxcenter' })}
    >
      {text('upcomingDates.taxCenter')}
    </ZrtButton>
  );
  return (
    <div className="payroll-dashboard">
      <QelCard header="payrollCard.title" actions={<QuickLinks tile={tile} />}>
        <CurrentPayrollCard tile={tile} />
      </QelCard>
      <QelCard header="upcomingDates.caption" actions={toTaxes}>
        <UpcomingDatesTile tile={tile} />
      </QelCard>
    </div>
  );
}
