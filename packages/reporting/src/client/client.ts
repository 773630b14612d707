import type { Day } from '@vandrel/core/day';
import { done, ensureDeleted, idsAsStrings, inLanguage, mapAnswer, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { datamarts } from '../codes/codes';
import type {
  AnalyticsReadiness,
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
  TurnoverRequest,
} from '../records/records';

const benchmarks = '/livereports-rem/internal/datamart/hiringandturnover/benchmark';

/** In milliseconds: so long the figures of a company may be a little older than they could be. Cards that show the same ones share them. */
const cache = 60_000;
/** Somebody has renamed or deleted a view. */
const VIEWS = 'vandrel.reporting.views.changed';

/** `{ templates }`, or the list itself. */
type Listed<Template> = { templates?: Template[] } | Template;
const templatesIn = <Template extends { id: string }>(found: readonly Listed<Template>[]): Template[] =>
  found.flatMap((one) => ('id' in one ? one : (one.templates ?? [])));

const remote = restService(
  'quon.reporting.remote.url',
  {
    // Only what may be left out is repeated for each element of a list.
    templates: mapAnswer(
      rows(
        get<Listed<LiveReportTemplate>>()(
          '/livereports-rem/internal/templates?reportType=:types?&lob=:lob?&version=:version?&templateType=:templateType?&qelCaid=:caid?',
          { retryCount: 1, cache },
        ),
      ),
      templatesIn<LiveReportTemplate>,
    ),
    views: mapAnswer(
      rows(
        get<Listed<LiveReportView>>()(
          '/livereports-rem/internal/templates?reportType[]=:types?&templateType[]=:groups?&version=:version?&qelCaid[]=:caids?',
          { retryCount: 1, cache, follows: VIEWS },
        ),
      ),
      templatesIn<LiveReportView>,
    ),
    rename: done(
      post<unknown, Pick<LiveReportView, 'name'>>()('/livereports-rem/internal/templates/:id?reportType=:type?&qelCaid=:caids?', {
        tells: VIEWS,
      }),
    ),
    /** Only what the user has saved. */
    remove: done(post<unknown, { metadata: object }>()('/livereports-rem/internal/templates/:id?_method=delete', { tells: VIEWS })),

    report: record(get<LiveReportRows>()('/livereports-rem/internal/templates/:id/rows?qelCaid=:caid', { retryCount: 1 })),
    summary: rows(
      post<any, TurnoverRequest | DemographicRequest>()('/livereports-rem/internal/v2/datamart/:datamart/summary?qelCaid=:caid', {
        retryCount: 1,
        cache,
        headers: { Accept: 'application/vnd.vandrel-v1.0+json' },
      }),
    ),
    bestBenchmark: optionalRecord(get<BestBenchmark>()(`${benchmarks}/best?qelCaid=:caid`, { retryCount: 1, cache })),
    benchmark: rows(
      get<BenchmarkValue>()(`${benchmarks}/data?preselectedDt=:day&qelCaid=:caid&industry=:industry`, { retryCount: 1, cache }),
    ),
    readiness: optionalRecord(get<AnalyticsReadiness>()('/analytics-rem/isInitialLoadComplete?qelCaid=:caid')),
  },
  { ...inLanguage, ...idsAsStrings },
);

/** A company's live reports. */
export class LiveReports {
  static readonly registeredName = 'LiveReportsHRDataService';

  templates(caid: string, types: readonly ReportType[]): Promise<LiveReportTemplate[]> {
    const version = htmlregistry.versions?.['liveReportsTemplate'] ?? 4;
    return remote.templates({ types, lob: 'HRC', version, templateType: 'LOB_TEMPLATES', caid });
  }
  /** In which ways a live report can be looked at. Left out, those of all. */
  views(caids: readonly string[], type: string = 'all'): Promise<LiveReportView[]> {
    const groups = ['USER_TEMPLATES', 'SYSTEM_TEMPLATES', 'CLIENT_TEMPLATES'];
    return remote.views({ types: [type], groups, version: 8, caids });
  }
  renameView(caids: readonly string[], { id, reportType }: LiveReportView, name: string): Promise<unknown> {
    return remote.rename({ id, type: reportType, caids }, { name });
  }
  deleteView(caids: readonly string[], { id, shared, isOwner, isPrivate }: LiveReportView): Promise<unknown> {
    const look = async () => (await this.views(caids)).some((view) => view.id === id);
    return ensureDeleted(remote.remove({ id }, { metadata: { shared, isOwner, isPrivate, version: 0 } }), look);
  }
  /** As it is now. */
  async rows(caid: string, id: string): Promise<LiveReportRows> {
    const report = await remote.report({ caid, id });
    return { ...report, rows: report.rows ?? [] };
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
    const best = await remote.bestBenchmark({ caid });
    if (!best?.industry) return undefined;
    const { industry } = best;
    const months = await remote.benchmark({ caid, day, industry });
    const values = months.flatMap(({ value }) => value ?? []);
    // Each belongs to its month.
    return values.length > 0 && values.length === months.length ? { industry, values } : undefined;
  }

  private summary<Row>(caid: string, datamart: string, request: TurnoverRequest | DemographicRequest): Promise<Row[]> {
    return remote.summary({ caid, datamart }, request);
  }
}

export const liveReports = (): LiveReports => inject(LiveReports);

/** Whether the people analytics of a company have come together: that takes some days at first. */
export async function areAnalyticsReady(caid: string): Promise<boolean> {
  const readiness = await remote.readiness({ caid });
  return readiness?.isLoadComplete === true;
}

/** `coming`: they are still coming together. `closed`: they have, but not for this user. */
export type AnalyticsStatus = 'ready' | 'coming' | 'closed';

export async function analyticsStatusOf(caid: string): Promise<AnalyticsStatus> {
  const readiness = await remote.readiness({ caid });
  if (readiness?.loadCompleteStatus?.isLoadComplete !== true) return 'coming';
  return readiness.userProvisionedStatus?.isUserProvisioned === true ? 'ready' : 'closed';
}
