import {
  type FigureVisibility,
  hubFigures,
  longAnalyticsNameOf,
  visibleFiguresOf,
} from './figures';
import type { Key } from './texts/en';
import type { SummaryPeriod } from './time-summary';

export const summaryPeriodTexts = {
  currentWeek: 'vandrel.app.time.admin.hub.summary.currentWeek',
  lastWeek: 'vandrel.app.time.admin.hub.summary.lastWeek',
  custom:
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.durationCard.radioButton.custom.label',
} as const satisfies Record<SummaryPeriod['kind'], Key>;

export const summaryPeriodAnalyticsNames: Record<SummaryPeriod['kind'], string> = {
  currentWeek: 'Current Week',
  lastWeek: 'Previous Week',
  custom: 'Custom Range',
};
export const shortFigureNamesText = (choice: Partial<FigureVisibility>): string =>
  visibleFiguresOf(hubFigures, choice)
    .map(({ analyticsName }) => analyticsName)
    .sort()
    .join(', ');
export const longFigureNamesText = (choice: Partial<FigureVisibility>): string =>
  visibleFiguresOf(hubFigures, choice).map(longAnalyticsNameOf).join(', ');
