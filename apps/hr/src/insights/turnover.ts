import { today } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { liveReports } from '@vandrel/reporting/client';
import { reportTypes } from '@vandrel/reporting/codes';
import { canOpenReports } from '@vandrel/reporting/open-report';
import type {
  LiveReportTemplate,
  MonthlyTurnover,
  RecentTurnover,
  ReportType,
} from '@vandrel/reporting/records';
import { type Month, moveMonth, yearMonthOf } from '@vandrel/schedule-grid/month-grid';
import { parseISO } from 'date-fns';
import { hrPreferences } from '../data/hr-preferences';
import { percent, roundHalfUp } from './figures';

/** `headcount` is how many employees a company has, and `turnover` how many leave it. */
export type TurnoverKind = 'headcount' | 'turnover';
export type TurnoverView = 'recent' | 'trend';

interface StoredView {
  showRecentHistory: boolean;
  showSparklineTrend: boolean;
}

export interface TurnoverFigures {
  recent: RecentTurnover | undefined;
  year: readonly MonthlyTurnover[];
  benchmark?: { industry: string; values: readonly number[] };
  templates: readonly LiveReportTemplate[];
  view: TurnoverView;
}

const switches = { headcount: 'HRC_HEADCOUNT_TOGGLE', turnover: 'HRC_TURNOVER_TOGGLE' } as const;
const tileOf = (kind: TurnoverKind) => `tile.${kind}`;

/**
 * Loads the templates of live reports. Returns none if the user can't open reports, or if the
 * request fails, because the card works without them.
 */
export async function loadTemplates(
  caid: string,
  type: ReportType,
  featureSwitch: string,
): Promise<readonly LiveReportTemplate[]> {
  if (!canOpenReports()) return [];
  const { employees, hiringAndTurnover, performance } = reportTypes;
  const types = isSwitchedOn(featureSwitch) ? [employees, hiringAndTurnover, performance] : [type];
  const templates = await liveReports()
    .templates(caid, types)
    .catch(logAndSwallow('The templates of the reports are not known.'));
  return templates ?? [];
}

export async function loadTurnover(
  kind: TurnoverKind,
  { caid }: ClientSelectionItem,
): Promise<TurnoverFigures> {
  const reports = liveReports();
  const [recent, year, benchmark, templates, stored] = await Promise.all([
    reports.recentTurnover(caid),
    reports.yearOfTurnover(caid),
    kind === 'turnover'
      ? reports.benchmark(caid, today()).catch(logAndSwallow('Others are not known.'))
      : undefined,
    loadTemplates(caid, reportTypes.hiringAndTurnover, switches[kind]),
    hrPreferences.read<StoredView>(tileOf(kind)),
  ]);
  return {
    recent,
    year,
    benchmark,
    templates,
    view: stored.showSparklineTrend ? 'trend' : 'recent',
  };
}

export const keepView = (kind: TurnoverKind, view: TurnoverView): Promise<void> =>
  hrPreferences.write<StoredView>(tileOf(kind), {
    showRecentHistory: view === 'recent',
    showSparklineTrend: view === 'trend',
  });

/** The short name of a month, such as "Dec". */
const monthName = (month: Month) => dateFormat({ month: 'short' }).format(parseISO(`${month}-01`));

/**
 * Returns a row for each month that has a figure. Turnover is in percent, next to the usual value
 * of the industry.
 */
export function trendOf(
  kind: TurnoverKind,
  { year, benchmark }: Pick<TurnoverFigures, 'year' | 'benchmark'>,
) {
  return year.flatMap(({ count, turnover }, index) => {
    const figure = kind === 'headcount' ? count : turnover;
    if (figure === undefined) return [];
    // Both lists end with the current month, but can start in different months.
    const monthsAfterThis = index - year.length + 1;
    const usual = benchmark?.values.at(monthsAfterThis - 1);
    const own = kind === 'headcount' ? roundHalfUp(figure, 2) : percent(figure, 2);
    return {
      text: monthName(moveMonth(yearMonthOf(today()), monthsAfterThis)),
      values: usual === undefined ? [own] : [own, percent(usual, 2)],
    };
  });
}
