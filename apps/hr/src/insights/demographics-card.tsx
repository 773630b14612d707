import './insights.css';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelChart } from '@vandrel/framework/kit/chart';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { liveReportTemplates } from '@vandrel/reporting/codes';
import { openReports } from '@vandrel/reporting/open-report';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { cardAnalytics, cardTimings } from '../analytics/card-analytics';
import type { Key } from '../texts/en';
import {
  type ChartId,
  charts,
  type Demographics,
  demographicsSwitch,
  keepChart,
  loadDemographics,
} from './demographics';
import { roundHalfUp } from './figures';
import { LoadCard } from './load-card';
import { ViewMenu } from './view-menu';
import { wayBackFromReports } from './way-back-from-reports';

export async function loadAndTrackDemographics(
  company: ClientSelectionItem,
  { isMainDashboard }: { isMainDashboard: boolean },
): Promise<Demographics> {
  cardTimings.beginDemographics();
  let isSuccess = false;
  try {
    const found = await loadDemographics(company);
    isSuccess = true;
    return found;
  } finally {
    cardTimings.endDemographics();
    cardAnalytics.demographicsLoaded(isMainDashboard, isSuccess);
  }
}

export const DashboardDemographicsCard = observer(function DashboardDemographicsCard() {
  const { load } = useController(() =>
    loadOnce((company: ClientSelectionItem) =>
      loadAndTrackDemographics(company, { isMainDashboard: false }),
    ),
  );
  if (load.state === 'failed' && !isSwitchedOn(demographicsSwitch)) return null;
  return (
    <LoadCard title="hr.demographics.title" load={load} autoId="demographics-error">
      {(found) => <DemographicsCard found={found} />}
    </LoadCard>
  );
});

/**
 * Shows how many employees are in each group, such as a generation. The user can choose the kind of
 * groups.
 */
export function DemographicsCard({
  found,
  isMainDashboard = false,
}: {
  found: Demographics;
  isMainDashboard?: boolean;
}) {
  const text = useText<Key>();
  const [shown, setShown] = useState(found.chart);
  const { rows, averageAge, templates } = found;
  const { element, field, kind, text: title } = charts[shown];
  const templateId =
    shown === 'workerType' ? liveReportTemplates.employeesByType : liveReportTemplates.employees;
  const template = templates.find((one) => one.templateId === templateId);
  const change = (next: ChartId) => {
    cardAnalytics.chooseView(isMainDashboard, 'Demographics', next, shown);
    setShown(next);
    void keepChart(next);
  };
  const openReport = ({ id, templateType }: NonNullable<typeof template>) => {
    cardAnalytics.openDemographics(isMainDashboard);
    openReports(isMainDashboard ? 'hr.toDashboard' : 'vandrel.app.humanresources.title', {
      currentView: 'liveReport',
      liveReport: {
        id: 'employeelist',
        name: 'Employee Listings',
        templateMeta: { id, templateType, name: 'Employee Age Demographics' },
      },
      breadcrumb: wayBackFromReports(isMainDashboard),
    });
  };
  return (
    <QelCard
      header="hr.demographics.title"
      description={
        averageAge === undefined
          ? undefined
          : text('hr.demographics.averageAge', roundHalfUp(averageAge))
      }
      autoId="vandrel.app.humanresources.demographics"
      headerActions={
        <ViewMenu
          views={[...rows.keys()].map((id) => ({ id, text: charts[id].text }))}
          value={shown}
          onChange={change}
          onCloseWithoutChoice={() =>
            cardAnalytics.keepView(isMainDashboard, 'Demographics', shown)
          }
          autoId="vandrel.app.humanresources.demographics.views"
        />
      }
      actions={
        template && (
          <QelButton
            kind="tertiary"
            text="hr.insights.report"
            onClick={() => openReport(template)}
          />
        )
      }
    >
      <h3 className="hr-chart-title">{text(title)}</h3>
      <div id={element}>
        <QelChart
          key={shown}
          kind={kind}
          label={text(title)}
          rows={rows.get(shown)!.map((row) => ({
            text: row[field] ?? text('hr.demographics.unknown'),
            values: [row.count ?? 0],
          }))}
          series={[text('hr.demographics.employees')]}
          format={(count) => `${count}`}
        />
      </div>
    </QelCard>
  );
}
