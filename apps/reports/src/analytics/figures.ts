import type { ChartKind, ChartRow } from '@vandrel/framework/kit/chart';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { type AnalyticsStatus, liveReports, loadAnalyticsStatus } from '@vandrel/reporting/client';
import type { DemographicField, MonthlyTurnover, RecentTurnover } from '@vandrel/reporting/records';
import { sum, sumBy } from 'es-toolkit';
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

interface WeightedValue {
  /** Not a number if the service doesn't know it. */
  value: unknown;
  weight: number | undefined;
}

/** Returns the weighted average of the known values, or `undefined` if there are none. */
function averageOf(values: readonly WeightedValue[]): number | undefined {
  const known = values.flatMap(({ value, weight }) => {
    const figure = Number(value ?? Number.NaN);
    return Number.isFinite(figure) ? { figure, weight: weight || 1 } : [];
  });
  if (known.length === 0) return undefined;
  const weightedSum = sumBy(known, ({ figure, weight }) => figure * weight);
  return weightedSum / sumBy(known, ({ weight }) => weight);
}

export interface Figures {
  headcount: number | undefined;
  /** A fraction: 0.12 means 12 %. */
  turnover: number | undefined;
  age: number | undefined;
}

export async function loadPeopleFigures(caids: readonly string[]): Promise<Figures> {
  const companies = await Promise.all(
    caids.map(async (caid): Promise<Partial<RecentTurnover> & { age?: number }> => {
      const [recent, age] = await Promise.all([
        liveReports().recentTurnover(caid),
        liveReports().averageAge(caid),
      ]);
      return { ...recent, age };
    }),
  );
  const headcounts = companies
    .map(({ endingHeadcount }) => endingHeadcount)
    .filter((headcount) => headcount !== undefined);
  return {
    headcount: headcounts.length > 0 ? Math.round(sum(headcounts)) : undefined,
    turnover: averageOf(
      companies.map(({ turnoverRatio, averageHeadcount }) => ({
        value: turnoverRatio,
        weight: averageHeadcount,
      })),
    ),
    age: averageOf(
      companies.map(({ age, endingHeadcount }) => ({ value: age, weight: endingHeadcount })),
    ),
  };
}

/**
 * Returns the status of several companies together. If one isn't ready, none are shown, because
 * users would take the figures of the others for all.
 */
export async function loadCommonStatus(caids: readonly string[]): Promise<AnalyticsStatus> {
  const statuses = await Promise.all(caids.map(loadAnalyticsStatus));
  if (statuses.includes('coming')) return 'coming';
  return statuses.includes('closed') ? 'closed' : 'ready';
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
  const monthCount = Math.max(0, ...years.map((year) => year.length));
  const rows: ChartRow[] = [];
  // The last month of each company is the current one.
  for (let monthsAgo = monthCount - 1; monthsAgo >= 0; monthsAgo -= 1) {
    const companies = years.flatMap((year) => year.at(-monthsAgo - 1) ?? []);
    const figure = monthlyFigureOf(id, companies);
    if (figure === undefined) continue;
    const month = new Date(now.getFullYear(), now.getMonth() - monthsAgo, 1);
    rows.push({ text: dateFormat({ month: 'short' }).format(month), values: [figure] });
  }
  return rows;
}

/** Returns the figure of several companies for one month, or `undefined` if none is known. */
function monthlyFigureOf(id: MeasureId, companies: readonly MonthlyTurnover[]) {
  const known = companies.filter(({ count }) => count !== undefined);
  if (id === 'turnover')
    return averageOf(known.map(({ turnover, count }) => ({ value: turnover, weight: count })));
  return known.length > 0 ? sumBy(known, ({ count = 0 }) => count) : undefined;
}

/** Returns the rows of a chart. `unknown` is the label for employees without a value. */
export async function loadChartRows(
  id: MeasureId,
  caids: readonly string[],
  unknown: string,
): Promise<ChartRow[]> {
  const { field }: Measure = measures[id];
  if (!field) {
    const years = await Promise.all(caids.map(liveReports().yearOfTurnover));
    return monthlyChartRows(id, years);
  }
  const rowsByCompany = await Promise.all(
    caids.map((caid) => liveReports().employeesBy(caid, field)),
  );
  const counts = new Map<string, number>();
  for (const row of rowsByCompany.flat()) {
    const name = row[field] ?? unknown;
    counts.set(name, (counts.get(name) ?? 0) + (row.count ?? 0));
  }
  return [...counts].map(([text, count]) => ({ text, values: [count] }));
}
