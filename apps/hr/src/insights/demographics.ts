import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { liveReports } from '@vandrel/reporting/client';
import { reportTypes } from '@vandrel/reporting/codes';
import type {
  DemographicField,
  DemographicRow,
  LiveReportTemplate,
} from '@vandrel/reporting/records';
import { hrPreferences } from '../data/hr-preferences';
import type { Key } from '../texts/en';
import { loadTemplates } from './turnover';

interface Chart {
  /** The ID of the chart's element. */
  element: string;
  /** The field by which the service counts the employees. */
  field: DemographicField;
  text: Key;
  kind: 'columns' | 'parts';
}

/** The charts by which employees can be counted. The first one that has data is shown first. */
export const charts = {
  generation: {
    element: 'chart-employees-generation',
    field: 'wrkrGenrtn',
    text: 'vandrel.app.humanresources.demographicCharts.generation.title',
    kind: 'columns',
  },
  workCategoryType: {
    element: 'chart-employees-work-category',
    field: 'waWorkCatgTypeNm',
    text: 'hr.demographics.workCategory',
    kind: 'parts',
  },
  workerType: {
    element: 'chart-employees-worker-type',
    field: 'wrkrTypeNm',
    text: 'hr.demographics.workerType',
    kind: 'parts',
  },
  benefitClassType: {
    element: 'chart-employees-benefit-class-type',
    field: 'wrkrBenfClssTypeNm',
    text: 'hr.demographics.benefitClass',
    kind: 'parts',
  },
  gender: {
    element: 'chart-employees-gender',
    field: 'wrkrGender',
    text: 'hr.demographics.gender',
    kind: 'parts',
  },
  age: {
    element: 'chart-employees-age',
    field: 'wrkrAge',
    text: 'vandrel.app.humanresources.demographicCharts.age.title',
    kind: 'columns',
  },
} as const satisfies Record<string, Chart>;
export type ChartId = keyof typeof charts;
const chartIds = Object.keys(charts) as ChartId[];

interface StoredChart {
  chartField: string;
}
const tile = 'tile.demographics';
export const demographicsSwitch = 'HRC_DEMOGRAPHICS_TOGGLE';

export interface Demographics {
  /** Only the charts that have data. */
  rows: ReadonlyMap<ChartId, readonly DemographicRow[]>;
  averageAge: number | undefined;
  templates: readonly LiveReportTemplate[];
  /** The chart that is shown first. */
  chart: ChartId;
}

export async function loadDemographics({ caid }: ClientSelectionItem): Promise<Demographics> {
  const reports = liveReports();
  const [averageAge, templates, stored, ...rowsByChart] = await Promise.all([
    reports.averageAge(caid),
    loadTemplates(caid, reportTypes.employees, demographicsSwitch),
    hrPreferences.read<StoredChart>(tile),
    ...chartIds.map(async (id) => {
      const employees = await reports.employeesBy(caid, charts[id].field);
      return employees.filter(({ count }) => count !== undefined);
    }),
  ]);
  const rows = new Map<ChartId, readonly DemographicRow[]>();
  for (const [index, id] of chartIds.entries()) {
    const rowsOfChart = rowsByChart[index]!;
    if (rowsOfChart.length > 0) rows.set(id, rowsOfChart);
  }
  const [first] = rows.keys();
  if (!first) throw new DataError('Data not valid');
  const chosen = chartIds.find((id) => id === stored.chartField && rows.has(id));
  return { rows, averageAge, templates, chart: chosen ?? first };
}

export const keepChart = (chartField: ChartId): Promise<void> =>
  hrPreferences.write<StoredChart>(tile, { chartField });
