import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { CustomReport, ReportFormat, ReportStatus } from '@vandrel/payroll/records';
import { observable } from 'mobx';
import type { Key } from '../texts/en';
import {
  defaultOptions,
  type FormatChoice,
  type ReportCode,
  type ReportPreference,
  reportCodes,
} from './report-services';

export interface ReportFormatEntry {
  format: ReportFormat;
  /** True if the user doesn't want the report in this format. */
  hidden: boolean;
  status: ReportStatus;
  isLoading: boolean;
  hasFailed: boolean;
}
export interface Report {
  reportId: string;
  reportName: string;
  isCustom: boolean;
  availableFormats: readonly ReportFormatEntry[];
}

interface OfferedReport {
  reportId: string;
  reportName: string;
  isCustom: boolean;
  formats: readonly ReportFormat[];
}
type Progress = Pick<ReportFormatEntry, 'status' | 'isLoading' | 'hasFailed'>;
const notStarted: Progress = { status: 'INIT', isLoading: false, hasFailed: false };

/** The names under which a user's choice of formats is stored. */
export const formatFlags: Record<ReportFormat, keyof FormatChoice> = {
  PDF: 'isPdf',
  CSV: 'isCsv',
  XLSX: 'isXlsx',
};
export const reportKey = (reportId: string, format: string) => `${reportId}_${format}`;
export const visibleFormats = (reports: readonly Report[]) =>
  reports.flatMap((report) => report.availableFormats.filter(({ hidden }) => !hidden));

/** The reports that the user may see, with the selected formats and their progress. */
export class PreprocessingReportHelper {
  private formats: Readonly<Partial<Record<ReportCode, readonly ReportFormat[]>>> = {};
  private preference: ReportPreference = defaultOptions();
  customReports: readonly CustomReport[] = [];
  private readonly progress = observable.map<string, Progress>([], { deep: false });

  constructor() {
    observed(this);
  }

  /** The firm's reports, with all available formats. */
  get preprocessingReports(): readonly Report[] {
    const { text } = inject(LocaleService);
    return reportCodes.flatMap((reportId) => {
      const formats = this.formats[reportId];
      const reportName = text(`payroll.review.reports.${reportId}` satisfies Key);
      return formats ? this.reportOf({ reportId, reportName, formats, isCustom: false }) : [];
    });
  }
  /** The firm's reports, followed by the company's own. */
  get preprocessingReportsMerged(): readonly Report[] {
    const customReports = this.customReports.map(({ reportId, reportName, formats }) =>
      this.reportOf({
        reportId,
        reportName: reportName ?? reportId,
        formats: formats ?? [],
        isCustom: true,
      }),
    );
    return [...this.preprocessingReports, ...customReports];
  }
  isKnown(reportId: string): reportId is ReportCode {
    return reportCodes.includes(reportId as ReportCode);
  }
  pushAvailableFormat(reportId: ReportCode, format: ReportFormat): void {
    this.formats = { ...this.formats, [reportId]: [...(this.formats[reportId] ?? []), format] };
  }

  /** Returns the reports with at least one selected format. */
  getAvailableReports(): readonly Report[] {
    return this.preprocessingReportsMerged.filter((report) => visibleFormats([report]).length > 0);
  }
  removeCustomReports(reports: readonly Report[]): readonly Report[] {
    return reports.filter((report) => !report.isCustom);
  }
  getSelectedReportsWithCPPRCheck(isEligible: boolean): readonly Report[] {
    const reports = this.getAvailableReports();
    return isEligible ? reports : this.removeCustomReports(reports);
  }
  /** Returns the reports with this status. Each has only its selected formats with this status. */
  getReportsByStatus(status: ReportStatus): readonly Report[] {
    const reports = this.getAvailableReports().map((report) => ({
      ...report,
      availableFormats: visibleFormats([report]).filter((format) => format.status === status),
    }));
    return reports.filter((report) => report.availableFormats.length > 0);
  }
  getIsPreprocessingReportsComplete(): boolean {
    return visibleFormats(this.getAvailableReports()).every((one) => one.status === 'COMPLETE');
  }
  getCompletedReportIdsAndFormatsWithCPPRAccessCheck(isEligible: boolean): string[] {
    const complete = this.getReportsByStatus('COMPLETE');
    return keysOf(isEligible ? complete : this.removeCustomReports(complete));
  }
  splitRestReportNameToIdAndFormat(key: string): { reportId: string; format: string } {
    const separatorIndex = key.indexOf('_');
    return { reportId: key.slice(0, separatorIndex), format: key.slice(separatorIndex + 1) };
  }
  getNameOfTheReport(reportId: string): string {
    const report = this.preprocessingReportsMerged.find((one) => one.reportId === reportId);
    return report?.reportName ?? reportId;
  }

  resetCompleteToInit(): void {
    for (const [key, { status }] of this.progress)
      if (status === 'COMPLETE') this.progress.delete(key);
  }
  updateLoadingStatus(
    reports: readonly Report[],
    { status, isLoading }: { status: ReportStatus; isLoading: boolean },
  ): void {
    for (const key of keysOf(reports))
      this.progress.set(key, { status, isLoading, hasFailed: false });
  }
  /** Updates the status of one report in one format. */
  receive(key: string, status: 'STARTED' | 'COMPLETE' | 'FAILED'): void {
    if (status === 'STARTED') return;
    const hasFailed = status === 'FAILED';
    this.progress.set(key, {
      status: hasFailed ? 'INIT' : 'COMPLETE',
      isLoading: false,
      hasFailed,
    });
  }

  mergeClientReportPreference(preference: ReportPreference): void {
    this.preference = { ...this.preference, ...preference };
  }
  mergeCustomReports(reports: readonly CustomReport[]): void {
    this.customReports = reports;
  }
  resetPreprocessingReports(): void {
    this.formats = {};
    this.progress.clear();
  }

  private reportOf({ reportId, reportName, isCustom, formats }: OfferedReport): Report {
    const selected: FormatChoice = this.preference[reportId]?.selected ?? { isPdf: true };
    const availableFormats = formats.map((format) => ({
      format,
      hidden: !selected[formatFlags[format]],
      ...(this.progress.get(reportKey(reportId, format)) ?? notStarted),
    }));
    return { reportId, reportName, isCustom, availableFormats };
  }
}

/** Returns the keys of all selected formats. */
export const keysOf = (reports: readonly Report[]): string[] =>
  reports.flatMap((report) =>
    visibleFormats([report]).map(({ format }) => reportKey(report.reportId, format)),
  );
