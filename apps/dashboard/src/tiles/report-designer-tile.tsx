import './tiles.css';
import { type ClientSelectionItem, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useTile } from '@vandrel/framework/tile';
import { areAnalyticsReady, liveReports } from '@vandrel/reporting/client';
import { analyticsProducts } from '@vandrel/reporting/codes';
import { canOpenReports, openReports } from '@vandrel/reporting/open-report';
import type { LiveReportView } from '@vandrel/reporting/records';
import { sortBy } from 'es-toolkit';
import type { Key } from './texts/en';

const shownAtOnce = 4;

async function loadReports(company: ClientSelectionItem) {
  const { caid } = company;
  const products = company.getClientPlatformGroup().products ?? {};
  const hasAnalytics = Object.values(analyticsProducts).some((code) =>
    Object.hasOwn(products, code),
  );
  const [views, isReady] = await Promise.all([
    liveReports().views([caid]),
    // If the check fails, analytics count as not ready.
    hasAnalytics ? areAnalyticsReady(caid).catch(() => false) : true,
  ]);
  const ownReportsFirst = sortBy(views, [({ templateType }) => templateType !== 'USER']);
  return { isReady, views: ownReportsFirst.slice(0, shownAtOnce) };
}

function openView({ id, name, templateType, reportType }: LiveReportView) {
  const title = 'reportDesigner.back' satisfies Key;
  openReports(title, {
    currentView: 'liveReport',
    liveReport: { id: reportType, name, templateMeta: { id, templateType, name } },
    breadcrumb: { app: 'DASHBOARD_ADM', title },
  });
}

/** The tile with live reports that the user can start from. Their own reports come first. */
export function ReportDesignerTile() {
  const found = useTile({ canDisplay: canOpenReports, load: loadReports });
  if (!found) return null;
  const showAll = () => openApp('ReportingApp');
  return (
    <QelCard
      header="reportDesigner.title"
      description={found.isReady ? 'reportDesigner.text' : 'reportDesigner.analyticsSoon'}
      actions={<QelButton kind="tertiary" text="reportDesigner.all" onClick={showAll} />}
    >
      <QelCardList>
        {found.views.map((view) => (
          <QelRow key={view.id} onOpen={() => openView(view)}>
            {view.name || '–'}
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
}
