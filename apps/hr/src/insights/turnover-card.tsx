import './insights.css';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelChart } from '@vandrel/framework/kit/chart';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { liveReportTemplates } from '@vandrel/reporting/codes';
import { openReports } from '@vandrel/reporting/open-report';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { cardAnalytics, cardTimings } from '../analytics/card-analytics';
import type { Key } from '../texts/en';
import { percentText, roundHalfUp } from './figures';
import { LoadCard } from './load-card';
import {
  keepView,
  loadTurnover,
  type TurnoverFigures,
  type TurnoverKind,
  type TurnoverView,
  trendOf,
} from './turnover';
import { ViewMenu } from './view-menu';
import { wayBackFromReports } from './way-back-from-reports';

const names = { headcount: 'Headcount', turnover: 'Turnover' } as const;
const titles = {
  headcount: 'hr.headcount.title',
  turnover: 'hr.turnover.title',
} as const satisfies Record<TurnoverKind, Key>;
const views = [
  { id: 'recent', text: 'hr.insights.recent' },
  { id: 'trend', text: 'hr.insights.trend' },
] as const;
/** The names of the views in analytics. */
const viewNames = { recent: 'Last 30 Days', trend: '12 Month Trend' } as const;

/** Returns the visible figures in the words of the reports. */
function selectedViewOf(kind: TurnoverKind, recent: TurnoverFigures['recent']): string | undefined {
  const { turnoverRatio, endingHeadcount, averageHeadcount } = recent ?? {};
  if (kind === 'turnover')
    return turnoverRatio === undefined ? undefined : `${percentText(turnoverRatio)} Last 30 Days`;
  if (endingHeadcount === undefined || averageHeadcount === undefined) return undefined;
  return `${roundHalfUp(endingHeadcount)} Current, ${roundHalfUp(averageHeadcount)} Last 30 days`;
}

export const loadAndTrackTurnover = (
  kind: TurnoverKind,
  company: ClientSelectionItem,
  { isMainDashboard }: { isMainDashboard: boolean },
) =>
  trackOutcome(loadTurnover(kind, company), (isDone, figures) =>
    cardAnalytics.figuresLoaded(
      isMainDashboard,
      isDone,
      names[kind],
      figures && selectedViewOf(kind, figures.recent),
    ),
  );

export function DashboardTurnoverCard({ kind }: { kind: TurnoverKind }) {
  const { load } = useController(() =>
    loadOnce(async (company: ClientSelectionItem) => {
      const figures = await loadAndTrackTurnover(kind, company, { isMainDashboard: false });
      cardTimings.endFigures(kind === 'headcount');
      return figures;
    }),
  );
  return (
    <LoadCard title={titles[kind]} load={load} autoId={`${kind}-error`}>
      {(figures) => <TurnoverCard kind={kind} figures={figures} />}
    </LoadCard>
  );
}

interface TurnoverCardProps {
  kind: TurnoverKind;
  figures: TurnoverFigures;
  /** True if the card is on the administrators' main dashboard. */
  isMainDashboard?: boolean;
}

/** Shows the figures of the last 30 days, or the trend of the last 12 months. */
export const TurnoverCard = observer(function TurnoverCard({
  kind,
  figures,
  isMainDashboard = false,
}: TurnoverCardProps) {
  const text = useText<Key>();
  const { company } = usePlace();
  const [view, setView] = useState(figures.view);
  const { year, benchmark, templates } = figures;
  // A trend needs at least two months.
  const hasTrend = year.length > 1;
  const shownView = hasTrend ? view : 'recent';
  const templateId =
    shownView === 'recent'
      ? liveReportTemplates.recentTurnover
      : liveReportTemplates.yearOfTurnover;
  const template = templates.find((one) => one.templateId === templateId);
  const change = (next: TurnoverView) => {
    cardAnalytics.chooseView(isMainDashboard, names[kind], viewNames[next], viewNames[view]);
    setView(next);
    void keepView(kind, next);
  };
  const openReport = ({ id, templateType }: NonNullable<typeof template>) => {
    cardAnalytics.openFigures(kind, isMainDashboard);
    openReports(isMainDashboard ? 'hr.toDashboard' : 'vandrel.app.humanresources.title', {
      currentView: 'liveReport',
      liveReport: {
        id: 'hiringandturnover',
        name: 'New Hires & Turnover',
        templateMeta: { id, templateType, name: 'Recent Hires & Terminations' },
      },
      breadcrumb: wayBackFromReports(isMainDashboard),
    });
  };
  const format = (value: number) => (kind === 'turnover' ? `${value}%` : `${value}`);
  const ownSeries = benchmark ? (company?.displayName ?? '') : text(titles[kind]);
  return (
    <QelCard
      header={titles[kind]}
      description={shownView === 'recent' ? 'hr.insights.recent' : 'hr.insights.trend'}
      autoId={`vandrel.app.humanresources.${kind}`}
      headerActions={
        <ViewMenu
          views={hasTrend ? views : []}
          value={shownView}
          onChange={change}
          onCloseWithoutChoice={() =>
            cardAnalytics.keepView(isMainDashboard, names[kind], viewNames[shownView])
          }
          autoId={`vandrel.app.humanresources.${kind}.views`}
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
      {shownView === 'trend' ? (
        <QelChart
          kind="lines"
          label={text(titles[kind])}
          rows={trendOf(kind, figures)}
          series={
            benchmark ? [ownSeries, text('hr.turnover.industry', benchmark.industry)] : [ownSeries]
          }
          format={format}
        />
      ) : (
        <RecentFigures kind={kind} figures={figures} />
      )}
    </QelCard>
  );
});

/** The figures of the last 30 days. */
function RecentFigures({ kind, figures }: Pick<TurnoverCardProps, 'kind' | 'figures'>) {
  const text = useText<Key>();
  const { recent, benchmark } = figures;
  if (!recent) return <small>{text('hr.insights.none')}</small>;
  const { turnoverRatio, endingHeadcount, averageHeadcount } = recent;
  if (kind === 'headcount')
    return (
      <Facts className="hr-figures">
        <Fact label="hr.headcount.now">
          {endingHeadcount !== undefined && roundHalfUp(endingHeadcount)}
        </Fact>
        <Fact label="hr.headcount.average">
          {averageHeadcount !== undefined && roundHalfUp(averageHeadcount)}
        </Fact>
      </Facts>
    );
  return (
    <Facts className="hr-figures">
      <Fact label="hr.turnover.rate">
        {turnoverRatio !== undefined && percentText(turnoverRatio)}
      </Fact>
      <Fact label="hr.turnover.average">{benchmark && percentText(benchmark.values.at(-1)!)}</Fact>
    </Facts>
  );
}
