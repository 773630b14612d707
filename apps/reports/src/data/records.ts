/**
 * An entry of the report library. The records for the rows of live reports are in
 * `@vandrel/reporting/records`.
 */

export interface ReportArtifact {
  id: string;
  /**
   * The id with which runs are requested. Without it, that is the `id`. Several entries can share
   * it.
   */
  reportTypeID?: string;
  artifactType: 'REPORT_TYPE' | 'SET' | 'COMPENSATION_SUMMARY' | 'VISIER';
  /** Set if the entry only contains runs, which are part of the record. */
  type?: 'REPORT_GROUP';
  childReports?: ReportResult[];
  name: string;
  keywords?: string | string[];
  /**
   * The forms in which the report can run. Users can start it if one of them is in
   * `options/option-forms.ts`. There, `RNGRPT`, `SGLDAY` and `CMPRPT` fit any report that only
   * needs two dates, one day, or just a company.
   */
  renditionIds: string[];
  /**
   * True if users can customize the report. It then runs in its `customRendition`. If that is the
   * only rendition, the company has created the whole report.
   */
  customizable?: boolean;
  customRendition?: string;
  /** The user's last download, in milliseconds since 1970. */
  lastOpenedDate?: number;
  isFavorite?: boolean;
  /** True if the report shows current data in the page, without files. */
  liveReport?: boolean;
  /** The views of a live report. The search finds them as well. */
  livereportTemplates?: { name: string }[];
  /** The content of the report. Only the sandbox sends it. */
  description?: string;
  /**
   * The display ids of the selected companies that have the report, as in its runs. Only the
   * sandbox sends them.
   */
  clientIds?: string[];
  /** The ids of the rights that a user needs to read the report. Only the sandbox sends them. */
  securityGuids?: string[];
  /** The path that the people analytics open. */
  reportPath?: string;
  /**
   * The type of a set. It is `customSet` if a user has created it. The firm's own sets contain
   * folders by date.
   */
  typeCode?: string;
  packageId?: string;
  /**
   * The saved options with which a report runs in a set, while it is being added there.
   * `selectedTemplates` are the views of a live report.
   */
  presetId?: string;
  selectedTemplates?: { id: string }[];
}
export const customSet = 'CUSTOM_SET';
/**
 * The feature switch that lets users create sets in the page. Sets then also contain live reports.
 */
export const setsSwitch = 'RPTCTR_CUSTOM_SETS';
/** The feature switch that adds groups of companies to the people analytics. */
export const groupsSwitch = 'HR_ANALYTICS_BETA_TOGGLE';

export type ReportStatus = 'COMPLETE' | 'PROCESSING' | 'ERROR' | (string & {});
/** Only PDF files can be merged. */
export type FileFormat = 'PDF' | 'XLSX' | 'XLS' | 'CSV';

export interface ReportResult {
  /** The id of the run. `reportId` is the rendition, which many runs share. */
  id: string;
  reportId?: string;
  reportName?: string;
  customInfo?: { name?: string; customReport?: boolean; reportStatus?: ReportStatus };
  /**
   * The moment of the run, such as "2026-03-07T09:12:00.000Z". `null` if the report hasn't run yet.
   */
  runDate?: string | null;
  /** The `displayId` of each company that the run includes. */
  clientIds?: string[];
  hasFiles?: boolean;
  fileFormat?: FileFormat;
  /** Set if the entry is a group of runs. The group itself has no file. */
  type?: 'REPORT_GROUP';
  childReports?: ReportResult[];
  /**
   * The saved options of the run. A set can contain the same report twice with different options.
   */
  presetId?: string;
  /** The ids of the rights that a user needs to read the run. Only the sandbox sends them. */
  securityGuids?: string[];
  /**
   * The first day of the run's data, as midnight in UTC. It comes from the options or the pay
   * period. For a single day, both fields are equal. A missing field means an open end. Only the
   * sandbox sends them.
   */
  startDateMs?: number;
  endDateMs?: number;
  quickAnswers?: RunKeyFigure[];
}
/**
 * The run of an entry in a set. The entry shows the last run with a file. `later` is a newer run
 * without one, such as a failed one.
 */
export interface EntryRun extends ReportResult {
  later?: ReportResult;
}

/**
 * A key figure of a run. Each `PRIM` figure is a column. The `DETL` figure names the transactions
 * behind it.
 */
export interface RunKeyFigure {
  screenLabelName: QuickAnswerName;
  value?: string | number;
  typeCode: 'PRIM' | 'DETL';
  dataTypeCode?: 'CURR' | 'DATE' | 'TEXT';
}
export type QuickAnswerName =
  | 'CHECK_DATE'
  | 'TOTAL_HOURS'
  | 'OVERTIME_HOURS'
  | 'TOTAL_GROSS'
  | 'TOTAL_TAXES'
  | 'TOTAL_DEDUCTIONS'
  | 'TOTAL_NET'
  | 'EMPLOYEE_COUNT'
  | 'EMPLOYEE_NAME'
  | 'CHECKS'
  | 'DEDUCTIONS';

/** One of the transactions behind the `DETL` figure of a run. */
export interface ReportTransaction {
  quickAnswerFields?: (Omit<RunKeyFigure, 'typeCode'> & {
    displayPosition?: number;
    displayOrder?: number;
  })[];
}

export interface WantedFiles {
  ids: string[];
  merge: boolean;
}
export type RefusalId =
  | 'REPORT_NOT_READY'
  | 'REPORT_FAILED'
  | 'REPORT_HAS_NO_FILE'
  | 'REPORT_FILE_EXPIRED'
  | 'REPORT_DELETED'
  | 'REPORT_NOT_CUSTOM';

export interface ReportClient {
  caid: string;
  /** The company's display id. */
  companyId: string;
  companyName: string;
  displayName: string;
  id?: string;
  /**
   * The group of the company. A run can include companies of groups, or companies without a group,
   * but not both.
   */
  accessGroupId?: string;
  relationType?: 'PARENT';
}
/** A choice in a list, such as a job. */
export interface Choice {
  id: string;
  displayName: string;
}
export interface UnitChoice extends Choice {
  children?: UnitChoice[];
}

/**
 * The choices that the form offers, and the saved options of the last run or of an entry in a set.
 * The name of a saved option ends in "Value", such as `startDateMsValue`.
 */
export interface ReportInputs {
  renditionId: string;
  reportNameValue?: string;
  clients: ReportClient[];
  employees?: (Choice & { ssn?: string })[];
  layouts?: Choice[];
  layoutId?: string;
  agencies?: Choice[];
  vendors?: Choice[];
  jobs?: (Choice & { number?: string })[];
  positions?: Choice[];
  assignments?: Choice[];
  locations?: Choice[];
  policies?: (Choice & { startDateMs?: number; endDateMs?: number })[];
  states?: Choice[];
  earningsAndDeductions?: Choice[];
  orgUnits?: UnitChoice[];
  hoursColumns?: Choice[];
  earningsColumns?: Choice[];
  otherItemsColumns?: Choice[];
  reimbursementsColumns?: Choice[];
  employeeDeductionsColumns?: Choice[];
  /**
   * Options that the user may not see, from `loadUnseenOptions`. The page adds them, not the
   * service.
   */
  unseen?: Readonly<Record<string, readonly string[]>>;
  [saved: `${string}Value`]: unknown;
}

/** The options of a run. Days are sent as midnight in the user's time zone. */
export interface ReportSubmission {
  renditionId: string;
  reportName: string;
  clients: ReportClient[];
  startDateMs?: number;
  endDateMs?: number;
  [option: string]: unknown;
}

/** The options of the report `GLAD`, which has its own request. */
export interface GladSubmission {
  companyId: string;
  companyIds: string[];
  userGuid: string;
  reportName: string;
  subtitle: string;
}

/** A view of a live report in a set. */
export interface LiveReportInSet {
  id: string;
  name?: string;
  reportType?: string;
  templateType?: string;
  isOwner?: boolean;
  liveReportInfo?: { name?: string };
}
/** A folder with the reports that the firm delivered on one day. */
export interface PackageFolder {
  id?: string;
  name?: string;
  /** `month` begins with 1. Runs don't have this field. */
  date: { year: number; month: number; date: number };
  caids: string[];
  childReports: ReportResult[];
}
/** The request for the content of a set that the firm delivers. */
export interface WantedPackage {
  packageId: string;
  ns: 'com.vandrel.reporting.dto.PackageFolderV2';
}

export interface NewSet {
  name: string;
  /**
   * The ids of the reports in the library. The results of the set also contain reports that haven't
   * run yet, without a `runDate`.
   */
  reportIds: string[];
  templateIds?: string[];
  presetIds?: string[];
}
export interface SetContents {
  reportResults?: (ReportResult | PackageFolder)[];
  liveReportTemplates?: LiveReportInSet[];
}

export interface AnalyticsGroups {
  tenantDetailsByCeidList?: { ceid: string; displayName?: string }[];
  enterpriseGroupDetailsList?: { id: string; displayName?: string; ceids?: string[] }[];
}
