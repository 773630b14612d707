import type { ChartKind, ChartRow } from '@vandrel/framework/kit/chart';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { type AnalyticsStatus, analyticsStatusOf, liveReports } from '@vandrel/reporting/client';
import type { DemographicField, MonthlyTurnover, RecentTurnover } from '@vandrel/reporting/records';
import { range, sumBy } from 'es-toolkit';
import type { Key } from '../texts/en';

interface Measure {
  text: Key;
  kind: ChartKind;
  /** The field by which employees are counted. Without it, the measure is drawn over a year. */
  field?: DemographicField;
}
/** The measures, by the names that the path of a report uses. */
export const measures = {
  headcount: { text: 'reports.analytics.headcount', kind: 'lines' },
  turnover: { text: 'reports.analytics.turnover', kind: 'lines' },
  generation: { text: 'reports.analytics.generation', kind: 'columns', field: 'wrkrGenrtn' },
  age: { text: 'reports.analytics.age', kind: 'columns', field: 'wrkrAge' },
  category: { text: 'reports.analytics.category', kind: 'parts', field: 'waWorkCatgTypeNm' },
  type: { text: 'reports.analytics.type', kind: 'parts', field: 'wrkrTypeNm' },
  benefits: { text: 'reports.analytics.benefits', kind: 'parts', field: 'wrkrBenfClssTypeNm' },
  gender: { text: 'reports.analytics.gender', kind: 'parts', field: 'wrkrGender' },
} as const satisfies Record<string, Measure>;
export type MeasureId = keyof typeof measures;

export function measureIn(path = ''): MeasureId {
  const name = path.split('/').at(-1)!;
  return Object.hasOwn(measures, name) ? (name as MeasureId) : 'headcount';
}

function average<T>(
  all: readonly T[],
  figureOf: (one: T) => unknown,
  weightOf: (one: T) => number | undefined,
): number | undefined {
  const known = all.flatMap((one) => {
    const figure = Number(figureOf(one) ?? Number.NaN);
    return Number.isFinite(figure) ? { figure, weight: weightOf(one) || 1 } : [];
  });
  return known.length === 0
    ? undefined
    : sumBy(known, ({ figure, weight }) => figure * weight) / sumBy(known, ({ weight }) => weight);
}

export interface Figures {
  headcount: number | undefined;
  /** A fraction: 0.12 means 12 %. */
  turnover: number | undefined;
  age: number | undefined;
}

export async function loadPeopleFigures(caids: readonly string[]): Promise<Figures> {
  const found = await Promise.all(
    caids.map(async (caid): Promise<Partial<RecentTurnover> & { age?: number }> => {
      const [recent, age] = await Promise.all([
        liveReports().recentTurnover(caid),
        liveReports().averageAge(caid),
      ]);
      return { ...recent, age };
    }),
  );
  const known = found.filter(({ endingHeadcount }) => endingHeadcount !== undefined);
  return {
    headcount:
      known.length > 0
        ? Math.round(sumBy(known, ({ endingHeadcount = 0 }) => endingHeadcount))
        : undefined,
    turnover: average(
      found,
      ({ turnoverRatio }) => turnoverRatio,
      ({ averageHeadcount }) => averageHeadcount,
    ),
    age: average(
      found,
      ({ age }) => age,
      ({ endingHeadcount }) => endingHeadcount,
    ),
  };
}

/**
 * Returns the status of several companies together. If one isn't ready, none are shown, because
 * users would take the figures of the others for all.
 */
export async function loadCommonStanding(caids: readonly string[]): Promise<AnalyticsStatus> {
  const all = await Promise.all(caids.map(analyticsStatusOf));
  return (['coming', 'closed'] as const).find((one) => all.includes(one)) ?? 'ready';
}

/**
 * Returns one row for each month, ending with the current one. Companies can have different numbers
 * of months.
 */
export function monthlyChartRows(
  id: MeasureId,
  years: readonly (readonly MonthlyTurnover[])[],
  now = new Date(),
): ChartRow[] {
  const length = Math.max(0, ...years.map((year) => year.length));
  return range(length).flatMap((at) => {
    const back = length - at;
    const months = years
      .flatMap((year) => year.at(-back) ?? [])
      .filter(({ count }) => count !== undefined);
    const figure =
      id === 'turnover'
        ? average(
            months,
            ({ turnover }) => turnover,
            ({ count }) => count,
          )
        : months.length > 0 && sumBy(months, ({ count = 0 }) => count);
    const month = new Date(now.getFullYear(), now.getMonth() - back + 1, 1);
    return figure === undefined || figure === false
      ? []
      : { text: dateFormat({ month: 'short' }).format(month), values: [figure] };
  });
}

/** Returns the rows of a chart. `unknown` is the label for employees without a value. */
export async function loadChartRows(
  id: MeasureId,
  caids: readonly string[],
  unknown: string,
): Promise<ChartRow[]> {
  const { field }: Measure = measures[id];
  if (!field)
    return monthlyChartRows(id, await Promise.all(caids.map(liveReports().yearOfTurnover)));
  const counts = new Map<string, number>();
  for (const row of (
    await Promise.all(caids.map((caid) => liveReports().employeesBy(caid, field)))
  ).flat()) {
    const name = row[field] ?? unknown;
    counts.set(name, (counts.get(name) ?? 0) + (row.count ?? 0));
  }
  return [...counts].map(([text, count]) => ({ text, values: [count] }));
}
