import type { OneOf } from '@vandrel/core/one-of';
import type { liveReportTemplates, reportTypes } from '../codes/codes';

/** The response to every request for live reports. The list is empty if there is no data. */
export interface LiveReportAnswer<Content> {
  content: Content[];
}

export type ReportType = OneOf<typeof reportTypes>;

export interface TemplateList {
  templates?: LiveReportTemplate[];
}
export interface LiveReportTemplate {
  id: string;
  templateId: OneOf<typeof liveReportTemplates> | (string & {});
  templateType: string;
}

/**
 * The request for `hiringandturnover`. "LAST_30_DAYS" returns one `RecentTurnover`.
 * "LAST_12_MONTHS" returns a `MonthlyTurnover` for each month, the current one last.
 */
export type TurnoverRequest = { period: 'LAST_30_DAYS' } | { period: 'LAST_12_MONTHS' };
export interface RecentTurnover {
  averageHeadcount?: number;
  endingHeadcount?: number;
  /** 0.12 is 12 %. A string is shown unchanged. */
  turnoverRatio?: number | string;
}
export interface MonthlyTurnover {
  /** Such as "2026-03". Some services don't send it. */
  month?: string;
  count?: number;
  /** 0.12 is 12 %. */
  turnover?: number;
}

/** The fields by which a company's employees can be counted. */
export type DemographicField =
  | 'wrkrGenrtn'
  | 'waWorkCatgTypeNm'
  | 'wrkrTypeNm'
  | 'wrkrBenfClssTypeNm'
  | 'wrkrGender'
  | 'wrkrAge';
/**
 * The request for `employeelist`. `groupBy` returns a `DemographicRow` for each value. `average`
 * returns one `AverageAge`, or nothing if no age is known.
 */
export type DemographicRequest = { groupBy: DemographicField } | { average: 'wrkrAge' };
/** The row without the field counts the employees whose value isn't known. */
export type DemographicRow = { count?: number } & Partial<Record<DemographicField, string>>;
export interface AverageAge {
  avg?: number;
}

export interface BestBenchmark {
  industry?: string;
}
/**
 * The benchmark for one month. The service sends twelve. The last one is the month of the requested
 * day.
 */
export interface BenchmarkValue {
  /** 0.12 is 12 %. */
  value?: number;
}

export interface AnalyticsReadiness {
  isLoadComplete?: boolean;
  /** Contains the same value for the people analytics. */
  loadCompleteStatus?: { isLoadComplete?: boolean };
  /** Whether the user has access to them. */
  userProvisionedStatus?: { isUserProvisioned?: boolean };
}

export interface LiveReportView {
  id: string;
  name: string;
  /** `USER` is a view that a user has saved for themselves. */
  templateType: 'USER' | 'SYSTEM' | 'CLIENT';
  isOwner?: boolean;
  shared?: boolean;
  isPrivate?: boolean;
  reportType: ReportType;
}

export interface LiveReportRows {
  name?: string;
  /** In the order in which they are shown. */
  columns?: { id: string; name?: string; dataType?: 'TEXT' | 'DATE' | 'NUMBER' }[];
  rows: LiveReportRow[];
}
export interface LiveReportRow {
  /** The id of the person whom the row is about. */
  weid?: string;
  /** The values by column id. Unknown values are missing. */
  cells?: Record<string, string | number>;
}
