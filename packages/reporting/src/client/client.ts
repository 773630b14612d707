import type { Day } from '@vandrel/core/day';
import {
  done,
  ensureDeleted,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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

/** How long figures are cached, in milliseconds. Cards with the same figures share one request. */
const cache = 60_000;
/** Reported when a view was renamed or deleted. */
const VIEWS_CHANGED = 'vandrel.reporting.views.changed';

/** Some services send `{ templates }`, others the templates themselves. */
type Listed<Template> = { templates?: Template[] } | Template;
const templatesIn = <Template extends { id: string }>(
  entries: readonly Listed<Template>[],
): Template[] => entries.flatMap((entry) => ('id' in entry ? entry : (entry.templates ?? [])));

const calls = restService(
  'quon.reporting.remote.url',
  {
    // The parameters for lists are marked as optional, because only optional ones are repeated for
    // each element.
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
          { retryCount: 1, cache, follows: VIEWS_CHANGED },
        ),
      ),
      templatesIn<LiveReportView>,
    ),
    rename: done(
      post<unknown, Pick<LiveReportView, 'name'>>()(
        '/livereports-rem/internal/templates/:id?reportType=:type?&qelCaid=:caids?',
        {
          tells: VIEWS_CHANGED,
        },
      ),
    ),
    /** Only views that the user has saved can be changed. */
    remove: done(
      post<unknown, { metadata: object }>()(
        '/livereports-rem/internal/templates/:id?_method=delete',
        { tells: VIEWS_CHANGED },
      ),
    ),

    report: record(
      get<LiveReportRows>()('/livereports-rem/internal/templates/:id/rows?qelCaid=:caid', {
        retryCount: 1,
      }),
    ),
    summary: rows(
      post<any, TurnoverRequest | DemographicRequest>()(
        '/livereports-rem/internal/v2/datamart/:datamart/summary?qelCaid=:caid',
        {
          retryCount: 1,
          cache,
          headers: { Accept: 'application/vnd.vandrel-v1.0+json' },
        },
      ),
    ),
    bestBenchmark: optionalRecord(
      get<BestBenchmark>()(`${benchmarks}/best?qelCaid=:caid`, { retryCount: 1, cache }),
    ),
    benchmark: rows(
      get<BenchmarkValue>()(
        `${benchmarks}/data?preselectedDt=:day&qelCaid=:caid&industry=:industry`,
        { retryCount: 1, cache },
      ),
    ),
    readiness: optionalRecord(
      get<AnalyticsReadiness>()('/analytics-rem/isInitialLoadComplete?qelCaid=:caid'),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

export class LiveReports {
  static readonly registeredName = 'LiveReportsHRDataService';

  templates(caid: string, types: readonly ReportType[]): Promise<LiveReportTemplate[]> {
    const version = htmlregistry.versions?.['liveReportsTemplate'] ?? 4;
    return calls.templates({ types, lob: 'HRC', version, templateType: 'LOB_TEMPLATES', caid });
  }
  /** Returns the views of a live report, or of all reports if `type` is missing. */
  views(caids: readonly string[], type: string = 'all'): Promise<LiveReportView[]> {
    const groups = ['USER_TEMPLATES', 'SYSTEM_TEMPLATES', 'CLIENT_TEMPLATES'];
    return calls.views({ types: [type], groups, version: 8, caids });
  }
  renameView(
    caids: readonly string[],
    { id, reportType }: LiveReportView,
    name: string,
  ): Promise<unknown> {
    return calls.rename({ id, type: reportType, caids }, { name });
  }
  deleteView(
    caids: readonly string[],
    { id, shared, isOwner, isPrivate }: LiveReportView,
  ): Promise<unknown> {
    const isStillListed = async () => {
      const views = await this.views(caids);
      return views.some((view) => view.id === id);
    };
    return ensureDeleted(
      calls.remove({ id }, { metadata: { shared, isOwner, isPrivate, version: 0 } }),
      isStillListed,
    );
  }
  async rows(caid: string, id: string): Promise<LiveReportRows> {
    const report = await calls.report({ caid, id });
    return { ...report, rows: report.rows ?? [] };
  }
  /** Returns undefined if the company has no figures yet. */
  async recentTurnover(caid: string): Promise<RecentTurnover | undefined> {
    const [row] = await this.summary<RecentTurnover>(caid, datamarts.hiringAndTurnover, {
      period: 'LAST_30_DAYS',
    });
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

  /**
   * Returns the usual turnover in the company's industry, or undefined if there is no benchmark.
   */
  async benchmark(
    caid: string,
    day: Day,
  ): Promise<{ industry: string; values: number[] } | undefined> {
    const best = await calls.bestBenchmark({ caid });
    if (!best?.industry) return undefined;
    const { industry } = best;
    const months = await calls.benchmark({ caid, day, industry });
    const values = months.flatMap(({ value }) => value ?? []);
    // The values have to be complete, because each one belongs to a month.
    return values.length > 0 && values.length === months.length ? { industry, values } : undefined;
  }

  private summary<Row>(
    caid: string,
    datamart: string,
    request: TurnoverRequest | DemographicRequest,
  ): Promise<Row[]> {
    return calls.summary({ caid, datamart }, request);
  }
}

export const liveReports = (): LiveReports => inject(LiveReports);

/**
 * Returns whether the people analytics of a company are ready. For a new company, this takes some
 * days.
 */
export async function areAnalyticsReady(caid: string): Promise<boolean> {
  const readiness = await calls.readiness({ caid });
  return readiness?.isLoadComplete === true;
}

/**
 * `coming`: the data is still being prepared. `closed`: the data is ready, but the user has no
 * access.
 */
export type AnalyticsStatus = 'ready' | 'coming' | 'closed';

export async function loadAnalyticsStatus(caid: string): Promise<AnalyticsStatus> {
  const readiness = await calls.readiness({ caid });
  if (readiness?.loadCompleteStatus?.isLoadComplete !== true) return 'coming';
  return readiness.userProvisionedStatus?.isUserProvisioned === true ? 'ready' : 'closed';
}
