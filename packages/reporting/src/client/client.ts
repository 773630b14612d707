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

const remote = restService(
  'quon.reporting.remote.url',
  {
    // Only what may be left out is repeated for each element of a list.
    templates: get<Answer<TemplateList>>()(
      '/livereports-rem/internal/templates?reportType=:types?&lob=:lob?&version=:version?&templateType=:templateType?&qelCaid=:caid?',
      { retryCount: 1 },
    ),
    views: get<Answer<{ templates: (LiveReportView | null)[] }>>()(
      '/livereports-rem/internal/templates?reportType[]=:types?&templateType[]=:groups?&version=:version?&qelCaid[]=:caids?',
      { retryCount: 1 },
    ),
    rows: get<Answer<LiveReportRows>>()('/livereports-rem/internal/templates/:id/rows?qelCaid=:caid', { retryCount: 1 }),
    summary: post<Answer<any>, TurnoverRequest | DemographicRequest>()(
      '/livereports-rem/internal/v2/datamart/:datamart/summary?qelCaid=:caid',
      {
        retryCount: 1,
        headers: { Accept: 'application/vnd.vandrel-v1.0+json' },
      },
    ),
    bestBenchmark: get<Answer<BestBenchmark>>()(`${benchmarks}/best?qelCaid=:caid`, { retryCount: 1 }),
    benchmark: get<Answer<BenchmarkValue>>()(`${benchmarks}/data?preselectedDt=:day&qelCaid=:caid&industry=:industry`, { retryCount: 1 }),
    readiness: get<Answer<AnalyticsReadiness>>()('/analytics-rem/isInitialLoadComplete?qelCaid=:caid'),
  },
  answers,
);

const changes = restService(
  'quon.reporting.remote.url',
  {
    rename: post<unknown, Pick<LiveReportView, 'name'>>()('/livereports-rem/internal/templates/:id?reportType=:type?&qelCaid=:caids?'),
    remove: post<unknown, { metadata: object }>()('/livereports-rem/internal/templates/:id?_method=delete'),
  },
  withoutAnswer,
);

/** In milliseconds: so long the figures of a company may be a little older than they could be. */
const lastsFor = 60_000;

/** A company's live reports. Cards that show the same ones ask for them together. */
export class LiveReports {
  static readonly registeredName = 'LiveReportsHRDataService';
  private readonly asked = new Map<string, { at: number; answer: Promise<unknown> }>();

  templates(caid: string, types: readonly ReportType[]): Promise<LiveReportTemplate[]> {
    return this.once(`templates ${caid} ${types}`, async () => {
      const version = htmlregistry.versions?.['liveReportsTemplate'] ?? 4;
      const [list] = rowsOf(await remote.templates({ types, lob: 'HRC', version, templateType: 'LOB_TEMPLATES', caid }));
      return compact(list?.templates ?? []);
    });
  }
  /** In which ways a live report can be looked at. Left out, those of all. */
  views(caids: readonly string[], type: string = 'all'): Promise<LiveReportView[]> {
    return this.once(`views ${caids} ${type}`, async () => {
      const groups = ['USER_TEMPLATES', 'SYSTEM_TEMPLATES', 'CLIENT_TEMPLATES'];
      const [list] = rowsOf(await remote.views({ types: [type], groups, version: 8, caids }));
      if (!list) throw new DataError('The service has not answered with the views.');
      return compact(list.templates ?? []);
    });
  }
  renameView(caids: readonly string[], { id, reportType }: LiveReportView, name: string): Promise<unknown> {
    return this.change(changes.rename({ id, type: reportType, caids }, { name }));
  }
  deleteView({ id, shared, isOwner, isPrivate }: LiveReportView): Promise<unknown> {
    return this.change(orGone(changes.remove({ id }, { metadata: { shared, isOwner, isPrivate, version: 0 } })));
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
    if (!best) return undefined;
    const { industry } = best;
    const values = rowsOf(await remote.benchmark({ caid, day, industry })).map(({ value }) => value);
    return values.length > 0 ? { industry, values } : undefined;
  }

  private summary<Row>(caid: string, datamart: string, request: TurnoverRequest | DemographicRequest): Promise<Row[]> {
    const ask = async () => rowsOf<Row>(await remote.summary({ caid, datamart }, request));
    return this.once(`${datamart} ${caid} ${JSON.stringify(request)}`, ask);
  }

  /** What is known is old then, also when only the answer was lost. */
  private change(sending: Promise<unknown>): Promise<unknown> {
    return sending.finally(() => this.asked.clear());
  }

  private once<T>(question: string, ask: () => Promise<T>): Promise<T> {
    const known = this.asked.get(question);
    if (known && Date.now() - known.at < lastsFor) return known.answer as Promise<T>;
    const answer = ask();
    this.asked.set(question, { at: Date.now(), answer });
    // So that another try can succeed.
    answer.catch(() => this.asked.delete(question));
    return answer;
  }
}

export const liveReports = (): LiveReports => inject(LiveReports);

/** Whether the people analytics of a company have come together: that takes some days at first. */
export async function areAnalyticsReady(caid: string): Promise<boolean> {
  const [readiness] = rowsOf(await remote.readiness({ caid }));
  return readiness?.isLoadComplete === true;
}
