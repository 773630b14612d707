import { IllegalArgumentError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import type { CustomReport, DeliveryInfoAnswer, PaymentMethod, ProcessingStatusAnswer, ReportFormat } from '@vandrel/payroll/records';
import { firstValueFrom, type Observable } from 'rxjs';
import { ClientHelper } from '../state/client-helper';
import { operations } from './operations';
import { type PayrollResponse, PayrollRestService } from './payroll-rest-service';

/** The firm's own reports, in the order in which they are listed. */
export const reportCodes = ['PYRJRN', 'PFEPREPRO', 'CASHREQ', 'EESHFLDEDNOTTKN', 'AGYVNDJRNL', 'JOB', 'LABOR'] as const;
export type ReportCode = (typeof reportCodes)[number];

/** The formats in which somebody wants a report. */
export interface FormatChoice {
  isPdf?: boolean;
  isXlsx?: boolean;
  isCsv?: boolean;
}
export type ReportPreference = Record<string, { selected: FormatChoice }>;

const onlyPdf = { isPdf: true, isXlsx: false, isCsv: false };
/** What applies until somebody chooses: every report as a PDF. */
export const defaultOptions = (): ReportPreference => Object.fromEntries(reportCodes.map((code) => [code, { selected: { ...onlyPdf } }]));

/** Which reports there are for a pay period, and in which formats. */
export class GetPreprocessReportsAndDeliveryInfoDataService extends PayrollRestService {
  static readonly registeredName = 'GetPreprocessReportsAndDeliveryInfoDataService';

  getPreprocessReportsAndDeliveryInfo(request: {
    clientId: string;
    payPeriodId: string;
    shortfalls: boolean;
    preview: boolean;
    /** Job costing and labor distribution. */
    jc: boolean;
    ld: boolean;
  }): Promise<DeliveryInfoAnswer> {
    return this.read(operations.deliveryInfo, request);
  }
}

export interface ReportToRun {
  reportId: string;
  availableFormats: readonly { format: string; hidden: boolean }[];
}

export class RunReportAsyncDataService extends PayrollRestService {
  static readonly registeredName = 'RunReportAsyncDataService';

  /** Resolves when the service has begun. */
  runReportAsync(
    reports: readonly ReportToRun[],
    clientID = '',
    caid = '',
    payrunID = '',
    _viewReports = true,
    paymentOverride: PaymentMethod | null = null,
  ): Promise<PayrollResponse> {
    const reportPref = reports.map(({ reportId, availableFormats }) => {
      const isWanted = (name: ReportFormat) => availableFormats.some(({ format, hidden }) => format === name && !hidden);
      return {
        id: reportId,
        ...(isWanted('PDF') && { pdfSelected: true }),
        ...(isWanted('CSV') && { csvSelected: true }),
        ...(isWanted('XLSX') && { excelSelected: true }),
      };
    });
    const body = {
      reportPref,
      _caid: caid,
      reportID: reports.map(({ reportId }) => reportId),
      clientID,
      payrunID,
      viewReports: true,
      paymentOverride,
    };
    return this.invokePost(operations.generateReports, { clientId: clientID }, body);
  }
}

export interface PreviewRequest {
  payrunID: string;
  reportKeys: readonly string[];
  viewReports?: boolean;
}

export class IsReportPreviewCompleteDataService extends PayrollRestService {
  static readonly registeredName = 'IsReportPreviewCompleteDataService';

  isMultipleReportPreviewComplete(
    requests: readonly PreviewRequest[],
    clientId: string,
  ): Promise<(PreviewRequest & { isPreviewComplete: boolean })[]> {
    for (const request of requests) request.viewReports ??= true;
    return this.read(
      operations.previewStatus,
      { clientId },
      requests.map((request) => ({ ...request })),
    );
  }
}

export class RestPreprocessingReportsService extends PayrollRestService {
  static readonly registeredName = 'RestPreprocessingReportsService';

  /** `reports`: report keys with commas. */
  getProcessingStatus(request: { clientId: string; payperiodId: string; reports: string }): Promise<ProcessingStatusAnswer> {
    return this.read(operations.processingStatus, request);
  }
  /** Opens a window. The browser allows that only right after a click. */
  openReport(request: {
    clientId: string;
    userGuid: string;
    payperiodId: string;
    report: string;
    reportDownloadName: string;
  }): Promise<unknown> {
    return this.invoke(operations.report, request);
  }
  /** All in one file. */
  downloadReports(request: {
    clientId: string;
    userGuid: string;
    payperiodId: string;
    reports: string;
    reportDownloadNames: string;
  }): Promise<unknown> {
    return this.invoke(operations.allReports, request);
  }
  getCustomReports(clientId: string): Promise<CustomReport[]> {
    return this.read(operations.customReports, { clientId });
  }
}

interface PayrollClientProfiles {
  payrollClientProfiles: { caClientAccountNumber: string; activeWorkerCount?: number }[];
}

export class PayrollClientProfileCachedService extends PayrollRestService {
  static readonly registeredName = 'PayrollClientProfileCachedService';
  private cached: Promise<PayrollClientProfiles> | undefined;

  constructor(private readonly clients = inject(ClientHelper)) {
    super();
  }

  /** Staff have to name a company; everybody else gets the profiles of their own. */
  fetchPayrollClientProfiles(_appCode: string, [clientId]: readonly string[] = []): Promise<PayrollClientProfiles> {
    const isForOne = this.clients.userInfoHelper.isInternalUser() && clientId;
    return isForOne ? this.read(operations.clientProfile, { clientId }) : this.read(operations.clientProfiles, {});
  }
  /** Asks the service once, even if that fails. `refresh` asks again. */
  getPayrollClientProfiles(appCode: string, refresh = false, clientIds: readonly string[] = []): Promise<PayrollClientProfiles> {
    if (!this.cached || refresh) this.cached = this.fetchPayrollClientProfiles(appCode, clientIds);
    return this.cached;
  }
  hasCacheAvailable(): boolean {
    return this.cached !== undefined;
  }
  invalidateCache(): void {
    this.cached = undefined;
  }
}

const isKey = (key: unknown) => typeof key === 'string' && key !== '';

/** The formats in which a user wants reports: for all companies, for one company, or for one pay period. */
export class ReportPreferencesService {
  static readonly registeredName = 'ReportPreferencesService';
  private readonly ofPayPeriods = new Map<string, ReportPreference>();

  constructor(private readonly preferences = inject(UserPreferencesService)) {}

  buildPreferencesPath(clientId?: string): string {
    return `apps.payroll.${clientId ? `${clientId}.` : ''}reportPreferences`;
  }
  getUserReportPreferences(): Observable<ReportPreference> {
    return this.preferences.get(this.buildPreferencesPath(), defaultOptions());
  }
  /** The user's choice for the company, else for all companies, else the default. A copy, which the caller may change. */
  getClientReportPreferences(clientId: string): Promise<ReportPreference> {
    if (!clientId) throw new IllegalArgumentError('get client report preference must be called with an client ID', { severity: 'NONE' });
    const stored = this.preferences.get<ReportPreference>(this.buildPreferencesPath(clientId), this.getUserReportPreferences());
    return firstValueFrom(stored).then((preference) => structuredClone(preference));
  }
  getPayPeriodReportPreference(clientId: string, payPeriodId: string): ReportPreference | Promise<ReportPreference> {
    return this.ofPayPeriods.get(keyOf(clientId, payPeriodId)) ?? this.getClientReportPreferences(clientId);
  }
  cachePayPeriodReportPreference(clientId: string, payPeriodId: string, preference: ReportPreference): void {
    if (!isKey(clientId) || !isKey(payPeriodId)) {
      const text = 'report preference must be provided with valid clientId and payPeriodId to cache';
      throw new IllegalArgumentError(text, { severity: 'NONE' });
    }
    this.ofPayPeriods.set(keyOf(clientId, payPeriodId), preference);
  }
  invalidateCache(clientId: string, payPeriodId: string): void {
    this.ofPayPeriods.delete(keyOf(clientId, payPeriodId));
  }
  setReportPreferences(preference: ReportPreference, clientId?: string): Promise<void> {
    return this.preferences.set(this.buildPreferencesPath(clientId), preference);
  }
}

const keyOf = (clientId: string, payPeriodId: string) => `${clientId}_${payPeriodId}`;
