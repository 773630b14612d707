import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { insightsSections, loadInsights } from './insights';
import { InsightsPanel } from './insights-panel';
import type { SummaryHost } from './summary-controller';
import { SummaryMeasurements } from './summary-measurements';

/** The insights for a host page that has its own list of time cards. */
export function PeriodInsights({ host, period }: { host: SummaryHost; period: ShownPeriod }) {
  const { load } = useController(() =>
    loadOnce(() => loadInsights({ ...host, measurements: new SummaryMeasurements() }, period)),
  );
  return (
    <div className="time-cards-drawer">
      <QelLoad load={load} header="vandrel.app.time.cards.insights.failed">
        {(insights) => (
          <InsightsPanel
            sections={insightsSections(insights, host.preference, host.rights.adjustments)}
            testIdPrefix="vandrel.app.time.timecardsummary.insights"
          />
        )}
      </QelLoad>
    </div>
  );
}
