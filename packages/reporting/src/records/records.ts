import type { OneOf } from '@vandrel/core/one-of';
import type { liveReportTemplates, reportTypes } from '../codes/codes';

/** Whatever the live reports answer. Where there is nothing, the list is empty. */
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

/** Of the datamart `hiringandturnover`. The first answers one `RecentTurnover`, the second a `MonthlyTurnover` for each month, the present one last. */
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
export type DemographicRow = { count?: number } & Partial<Record<DemographicField, string>>;
export interface AverageAge {
  avg?: number;
}

export interface BestBenchmark {
  industry?: string;
}
/** Of one month: there are twelve, that of the day which was asked for last. */
export interface BenchmarkValue {
  /** 0.12 is 12 %. */
  value?: number;
}

export interface AnalyticsReadiness {
  isLoadComplete?: boolean;
  /** The same, for the analytics themselves. */
  loadCompleteStatus?: { isLoadComplete?: boolean };
  /** Whether they are open to the user. */
  userProvisionedStatus?: { isUserProvisioned?: boolean };
}

/** A way in which a live report can be looked at. */
export interface LiveReportView {
  id: string;
  name: string;
  /** `USER` is what somebody has saved for themselves. */
  templateType: 'USER' | 'SYSTEM' | 'CLIENT';
  isOwner?: boolean;
  shared?: boolean;
  isPrivate?: boolean;
  reportType: ReportType;
}

/** The live report itself, as one of its templates lays it out. */
export interface LiveReportRows {
  name?: string;
  /** In their order. */
  columns?: { id: string; name?: string; dataType?: 'TEXT' | 'DATE' | 'NUMBER' }[];
  rows: LiveReportRow[];
}
export interface LiveReportRow {
  /** Of the person that it is about. */
  weid?: string;
  /** By the ids of the columns. Where nothing is known, there is none. */
  cells?: Record<string, string | number>;
}
