import type { Day } from '@vandrel/core/day';
import type { datamarts, liveReportTemplates, reportTypes } from '../codes/codes';

type OneOf<Codes> = Codes[keyof Codes];

/** Whatever the live reports answer. Where there is nothing, the list is empty. */
export interface Answer<Content> {
  content: Content[];
}

export type ReportType = OneOf<typeof reportTypes>;

/**
 * GET /livereports-rem/internal/templates?reportType=…&lob=HRC&version=4&templateType=LOB_TEMPLATES&qelCaid=:caid answers one
 * `TemplateList`. `reportType` may be there several times.
 */
export interface TemplateList {
  templates: LiveReportTemplate[];
}
export interface LiveReportTemplate {
  id: string;
  templateId: OneOf<typeof liveReportTemplates> | (string & {});
  templateType: string;
}

/**
 * POST /livereports-rem/internal/v2/datamart/:datamart/summary?qelCaid=:caid, with one of the requests below, and
 * `accept: application/vnd.vandrel-v1.0+json`.
 */
export type Datamart = OneOf<typeof datamarts>;

/** Of `hiringandturnover`. The first answers one `RecentTurnover`, the second a `MonthlyTurnover` for each month, the present one last. */
export type TurnoverRequest = { period: 'LAST_30_DAYS' } | { period: 'LAST_12_MONTHS' };
export interface RecentTurnover {
  averageHeadcount?: number;
  endingHeadcount?: number;
  /** 0.12 is 12 %. A text is to be shown as it is. */
  turnoverRatio?: number | string;
}
export interface MonthlyTurnover {
  /** "2026-03". Not every service says so. */
  month?: string;
  count?: number;
  /** 0.12 is 12 %. */
  turnover?: number;
}

/** By what the employees of a company can be counted. */
export type DemographicField = 'wrkrGenrtn' | 'waWorkCatgTypeNm' | 'wrkrTypeNm' | 'wrkrBenfClssTypeNm' | 'wrkrGender' | 'wrkrAge';
/** Of `employeelist`. The first answers a `DemographicRow` for each value, the second one `AverageAge`, or none where no age is known. */
export type DemographicRequest = { groupBy: DemographicField } | { average: 'wrkrAge' };
/** Those of whom it is not known are counted without the field. */
export type DemographicRow = { count: number } & Partial<Record<DemographicField, string>>;
export interface AverageAge {
  avg: number;
}

/** GET /livereports-rem/internal/datamart/hiringandturnover/benchmark/best?qelCaid=:caid answers one, or none where nothing compares. */
export interface BestBenchmark {
  industry: string;
}
/**
 * GET …/benchmark/data?preselectedDt=:day&qelCaid=:caid&industry=:industry answers a value for each of twelve months, that of the day
 * last.
 */
export interface BenchmarkValue {
  /** 0.12 is 12 %. */
  value: number;
}
export interface BenchmarkQuery {
  caid: string;
  preselectedDt: Day;
  industry: string;
}

/** GET /analytics-rem/isInitialLoadComplete?qelCaid=:caid answers one. */
export interface AnalyticsReadiness {
  isLoadComplete: boolean;
}
