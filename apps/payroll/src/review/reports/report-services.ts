import { IllegalArgumentError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import type {
  PaymentMethod,
  PreviewStatus,
  PreviewStatusRequest,
  ReportFormat,
} from '@vandrel/payroll/records';
import { type PayrollClientProfile, payrollService } from '@vandrel/payroll/service';
import { firstValueFrom, type Observable } from 'rxjs';
import { ClientHelper } from '../../state/client-helper';

/** The codes of the firm's reports, in the order of the list. */
export const reportCodes = [
  'PYRJRN',
  'PFEPREPRO',
  'CASHREQ',
  'EESHFLDEDNOTTKN',
  'AGYVNDJRNL',
  'JOB',
  'LABOR',
] as const;
export type ReportCode = (typeof reportCodes)[number];

export interface FormatChoice {
  isPdf?: boolean;
  isXlsx?: boolean;
  isCsv?: boolean;
}
export type ReportPreference = Record<string, { selected: FormatChoice }>;

const onlyPdf = { isPdf: true, isXlsx: false, isCsv: false };
/** Returns the default selection: every report as a PDF. */
export const defaultOptions = (): ReportPreference =>
  Object.fromEntries(reportCodes.map((code) => [code, { selected: { ...onlyPdf } }]));

interface ReportToRun {
  reportId: string;
  availableFormats: readonly { format: string; hidden: boolean }[];
}

export class RunReportAsyncDataService {
  static readonly registeredName = 'RunReportAsyncDataService';

  /** Resolves when the service has started to create the reports. */
  runReportAsync(
    reports: readonly ReportToRun[],
    clientID = '',
    caid = '',
    payrunID = '',
    _viewReports = true,
    paymentOverride: PaymentMethod | null = null,
  ): Promise<unknown> {
    const reportPref = reports.map(({ reportId, availableFormats }) => {
      const isSelected = (name: ReportFormat) =>
        availableFormats.some(({ format, hidden }) => format === name && !hidden);
      return {
        id: reportId,
        ...(isSelected('PDF') && { pdfSelected: true }),
        ...(isSelected('CSV') && { csvSelected: true }),
        ...(isSelected('XLSX') && { excelSelected: true }),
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
    return payrollService.generateReports({ clientId: clientID }, body);
  }
}

export class IsReportPreviewCompleteDataService {
  static readonly registeredName = 'IsReportPreviewCompleteDataService';

  isMultipleReportPreviewComplete(
    requests: readonly PreviewStatusRequest[],
    clientId: string,
  ): Promise<PreviewStatus[]> {
    for (const request of requests) request.viewReports ??= true;
    return payrollService.previewStatus(
      { clientId },
      requests.map((request) => ({ ...request })),
    );
  }
}

export class PayrollClientProfileCachedService {
  static readonly registeredName = 'PayrollClientProfileCachedService';
  private readonly clients = inject(ClientHelper);
  private cached: Promise<PayrollClientProfile[]> | undefined;

  fetchPayrollClientProfiles(
    _appCode: string,
    [clientId]: readonly string[] = [],
  ): Promise<PayrollClientProfile[]> {
    const isStaff = this.clients.userInfoHelper.isInternalUser();
    if (isStaff && clientId) return payrollService.clientProfile({ clientId });
    return payrollService.clientProfiles();
  }
  /** Asks the service only once, even if that fails. `refresh` asks again. */
  getPayrollClientProfiles(
    appCode: string,
    refresh = false,
    clientIds: readonly string[] = [],
  ): Promise<PayrollClientProfile[]> {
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

/** The user's report formats: for all companies, for one company, or for one pay period. */
export class ReportPreferencesService {
  static readonly registeredName = 'ReportPreferencesService';
  private readonly preferences = inject(UserPreferencesService);
  private readonly preferenceByPayPeriod = new Map<string, ReportPreference>();

  buildPreferencesPath(clientId?: string): string {
    return `apps.payroll.${clientId ? `${clientId}.` : ''}reportPreferences`;
  }
  getUserReportPreferences(): Observable<ReportPreference> {
    return this.preferences.get(this.buildPreferencesPath(), defaultOptions());
  }
  /**
   * Returns the user's choice for the company, or else for all companies, or else the default. It
   * is a copy, so the caller may change it.
   */
  getClientReportPreferences(clientId: string): Promise<ReportPreference> {
    if (!clientId)
      throw new IllegalArgumentError(
        'get client report preference must be called with an client ID',
        { severity: 'NONE' },
      );
    const preference = this.preferences.get<ReportPreference>(
      this.buildPreferencesPath(clientId),
      this.getUserReportPreferences(),
    );
    return firstValueFrom(preference).then((stored) => structuredClone(stored));
  }
  getPayPeriodReportPreference(
    clientId: string,
    payPeriodId: string,
  ): ReportPreference | Promise<ReportPreference> {
    return (
      this.preferenceByPayPeriod.get(keyOf(clientId, payPeriodId)) ??
      this.getClientReportPreferences(clientId)
    );
  }
  cachePayPeriodReportPreference(
    clientId: string,
    payPeriodId: string,
    preference: ReportPreference,
  ): void {
    if (!isKey(clientId) || !isKey(payPeriodId)) {
      const text =
        'report preference must be provided with valid clientId and payPeriodId to cache';
      throw new IllegalArgumentError(text, { severity: 'NONE' });
    }
    this.preferenceByPayPeriod.set(keyOf(clientId, payPeriodId), preference);
  }
  invalidateCache(clientId: string, payPeriodId: string): void {
    this.preferenceByPayPeriod.delete(keyOf(clientId, payPeriodId));
  }
  setReportPreferences(preference: ReportPreference, clientId?: string): Promise<void> {
    return this.preferences.set(this.buildPreferencesPath(clientId), preference);
  }
}

const keyOf = (clientId: string, payPeriodId: string) => `${clientId}_${payPeriodId}`;
