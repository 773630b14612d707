import type { Day } from '@vandrel/core/day';
import { answers, orGone, rowsOf, withoutAnswer } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { compact } from 'es-toolkit';
import { datamarts } from '../codes/codes';
import type {
  AnalyticsReadiness,
  Answer,
  AverageAge,
  BenchmarkValue,
  BestBenchmark,
  DemographicField,
  DemographicRequest,
  DemographicRow,
  LiveReportRows,
  LiveReportTemplate,
  LiveReportView,
  MonthlyTurnover,
  RecentTurnover,
  ReportType,
  TemplateList,
  TurnoverRequest,
} from '../records/records';

const benchmarks = '/livereports-rem/internal/datamart/hiringandturnover/benchmark';

/** In milliseconds: so long the figures of a company may be a little older than they could be. Cards that show the same ones share them. */
const cache = 60_000;
/** Somebody has renamed or deleted a view. */
const VIEWS = 'vandrel.reporting.views.changed';

const remote = restService(
  'quon.reporting.remote.url',
  {
    // Only what may be left out is repeated for each element of a list.
    templates: get<Answer<TemplateList>>()(
      '/livereports-rem/internal/templates?reportType=:types?&lob=:lob?&version=:version?&templateType=:templateType?&qelCaid=:caid?',
      { retryCount: 1, cache },
    ),
    views: get<Answer<{ templates: (LiveReportView | null)[] }>>()(
      '/livereports-rem/internal/templates?reportType[]=:types?&templateType[]=:groups?&version=:version?&qelCaid[]=:caids?',
      { retryCount: 1, cache, follows: VIEWS },
    ),
    rows: get<Answer<LiveReportRows>>()('/livereports-rem/internal/templates/:id/rows?qelCaid=:caid', { retryCount: 1 }),
    summary: post<Answer<any>, TurnoverRequest | DemographicRequest>()(
      '/livereports-rem/internal/v2/datamart/:datamart/summary?qelCaid=:caid',
      {
        retryCount: 1,
        cache,
        headers: { Accept: 'application/vnd.vandrel-v1.0+json' },
      },
    ),
    bestBenchmark: get<Answer<BestBenchmark>>()(`${benchmarks}/best?qelCaid=:caid`, { retryCount: 1, cache }),
    benchmark: get<Answer<BenchmarkValue>>()(`${benchmarks}/data?preselectedDt=:day&qelCaid=:caid&industry=:industry`, {
      retryCount: 1,
      cache,
    }),
    readiness: get<Answer<AnalyticsReadiness>>()('/analytics-rem/isInitialLoadComplete?qelCaid=:caid'),
  },
  answers,
);

const changes = restService(
  'quon.reporting.remote.url',
  {
    rename: post<unknown, Pick<LiveReportView, 'name'>>()('/livereports-rem/internal/templates/:id?reportType=:type?&qelCaid=:caids?', {
      tells: VIEWS,
    }),
    remove: post<unknown, { metadata: object }>()('/livereports-rem/internal/templates/:id?_method=delete', { tells: VIEWS }),
  },
  withoutAnswer,
);

/** A company's live reports. */
export class LiveReports {
  static readonly registeredName = 'LiveReportsHRDataService';

  async templates(caid: string, types: readonly ReportType[]): Promise<LiveReportTemplate[]> {
    const version = htmlregistry.versions?.['liveReportsTemplate'] ?? 4;
    const [list] = rowsOf(await remote.templates({ types, lob: 'HRC', version, templateType: 'LOB_TEMPLATES', caid }));
    return compact(list?.templates ?? []);
  }
  /** In which ways a live report can be looked at. Left out, those of all. */
  async views(caids: readonly string[], type: string = 'all'): Promise<LiveReportView[]> {
    const groups = ['USER_TEMPLATES', 'SYSTEM_TEMPLATES', 'CLIENT_TEMPLATES'];
    const [list] = rowsOf(await remote.views({ types: [type], groups, version: 8, caids }));
    if (!list) throw new DataError('The service has not answered with the views.');
    return compact(list.templates ?? []);
  }
  renameView(caids: readonly string[], { id, reportType }: LiveReportView, name: string): Promise<unknown> {
    return changes.rename({ id, type: reportType, caids }, { name });
  }
  deleteView({ id, shared, isOwner, isPrivate }: LiveReportView): Promise<unknown> {
    return orGone(changes.remove({ id }, { metadata: { shared, isOwner, isPrivate, version: 0 } }));
  }
  /** As it is now. */
  async rows(caid: string, id: string): Promise<LiveReportRows> {
    const [report] = rowsOf(await remote.rows({ caid, id }));
    if (!report) throw new DataError('The service has not answered with the live report.');
    return { ...report, rows: compact(report.rows ?? []) };
  }
  /** None where the company has no figures yet. */
  async recentTurnover(caid: string): Promise<RecentTurnover | undefined> {
    const [row] = await this.summary<RecentTurnover>(caid, datamarts.hiringAndTurnover, { period: 'LAST_30_DAYS' });
    return row;
  }
  yearOfTurnover = (caid: string): Promise<MonthlyTurnover[]> =>
    this.summary(caid, datamarts.hiringAndTurnover, { period: 'LAST_12_MONTHS' });
  employeesBy = (caid: string, groupBy: DemographicField): Promise<DemographicRow[]> =>
    this.summary(caid, datamarts.employees, { groupBy });
  async averageAge(caid: string): Promise<number | undefined> {
    const [row] = await this.summary<AverageAge>(caid, datamarts.employees, { average: 'wrkrAge' });
    return row?.avg;
  }

  /** What is usual in the company's trade; none where nothing compares. */
  async benchmark(caid: string, day: Day): Promise<{ industry: string; values: number[] } | undefined> {
    const [best] = rowsOf(await remote.bestBenchmark({ caid }));
    if (!best?.industry) return undefined;
    const { industry } = best;
    const months = rowsOf(await remote.benchmark({ caid, day, industry }));
    const values = months.flatMap(({ value }) => value ?? []);
    // Each belongs to its month.
    return values.length > 0 && values.length === months.length ? { industry, values } : undefined;
  }

  private async summary<Row>(caid: string, datamart: string, request: TurnoverRequest | DemographicRequest): Promise<Row[]> {
    return rowsOf<Row>(await remote.summary({ caid, datamart }, request));
  }
}

export const liveReports = (): LiveReports => inject(LiveReports);

/** Whether the people analytics of a company have come together: that takes some days at first. */
export async function areAnalyticsReady(caid: string): Promise<boolean> {
  const [readiness] = rowsOf(await remote.readiness({ caid }));
  return readiness?.isLoadComplete === true;
}

/** `coming`: they are still coming together. `closed`: they have, but not for this user. */
export type AnalyticsStanding = 'ready' | 'coming' | 'closed';

export async function analyticsStanding(caid: string): Promise<AnalyticsStanding> {
  const [readiness] = rowsOf(await remote.readiness({ caid }));
  if (readiness?.loadCompleteStatus?.isLoadComplete !== true) return 'coming';
  return readiness.userProvisionedStatus?.isUserProvisioned === true ? 'ready' : 'closed';
}
