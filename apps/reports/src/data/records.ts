/** The records of the reports service. Of a live report’s rows, `@vandrel/reporting/records` tells. */

export interface ReportArtifact {
  id: string;
  /** Several entries may share it. With it, or else the `id`, runs are asked for. */
  reportTypeID?: string;
  artifactType: 'REPORT_TYPE' | 'SET' | 'COMPENSATION_SUMMARY' | 'VISIER';
  /** It only holds runs, which have come with it. */
  type?: 'REPORT_GROUP';
  childReports?: ReportResult[];
  name: string;
  keywords?: string | string[];
  /**
   * The forms in which it can run: users can have it run where one is among those of `options/option-forms.ts`. `RNGRPT`, `SGLDAY` and
   * `CMPRPT` there are for any report that asks for a range of days, for one day, or only for a company.
   */
  renditionIds: string[];
  /** Users can lay it out for themselves, in its `customRendition`. Where that is the only one, the company has made the whole report. */
  customizable?: boolean;
  customRendition?: string;
  /** In milliseconds, of the user’s own last download. */
  lastOpenedDate?: number;
  isFavorite?: boolean;
  /** It is looked at instead of run. */
  liveReport?: boolean;
  /** In which ways: they can be searched for. */
  livereportTemplates?: { name: string }[];
  /** Ours. What stands in it. */
  description?: string;
  /** Ours. The number of each of the asked companies that has it, as in its runs. */
  clientIds?: string[];
  /** Ours. The components whose rights somebody needs who reads it, as of a document. */
  securityGuids?: string[];
  /** Of what the people analytics open. */
  reportPath?: string;
  /** Of a set: `customSet` for one that the user has made. The firm’s own come in folders, by date. */
  typeCode?: string;
  packageId?: string;
  /** Ours. What is on its way into a set runs with these options, and a live report in these ways. */
  presetId?: string;
  selectedTemplates?: { id: string }[];
}
/** The `typeCode` of a set that a user has made. */
export const customSet = 'CUSTOM_SET';
/** The switch under which sets are made in the page, and have live reports, too. */
export const setsSwitch = 'RPTCTR_CUSTOM_SETS';
/** The switch under which the people analytics are about groups of companies, too. */
export const groupsSwitch = 'HR_ANALYTICS_BETA_TOGGLE';

export type ReportStatus = 'COMPLETE' | 'PROCESSING' | 'ERROR' | (string & {});
/** In capitals. Only PDFs can be merged. */
export type FileFormat = 'PDF' | 'XLSX' | 'XLS' | 'CSV';

/** A run of a report. */
export interface ReportResult {
  /** Of the run: `reportId` is the rendition, the same for many. */
  id: string;
  reportId?: string;
  reportName?: string;
  customInfo?: { name?: string; customReport?: boolean; reportStatus?: ReportStatus };
  /** A moment, such as "2026-03-07T09:12:00.000Z"; null where it has not run. */
  runDate?: string | null;
  /** The number of each company that it is about, as people write it: its `displayId`. */
  clientIds?: string[];
  hasFiles?: boolean;
  fileFormat?: FileFormat;
  /** Several runs that belong together are one entry, without a file of its own. */
  type?: 'REPORT_GROUP';
  childReports?: ReportResult[];
  /** With which saved options it has run: one report may be in a set twice. */
  presetId?: string;
  /** Ours, as those of its report. */
  securityGuids?: string[];
  /** Ours. Over which days it goes, each as its midnight in UTC: those of its options, or of its pay period. One day has both; an end that was left open is missing. */
  startDateMs?: number;
  endDateMs?: number;
  quickAnswers?: QuickAnswer[];
}
/** An entry of a set keeps its last file, and tells what has come of running it since. */
export interface EntryRun extends ReportResult {
  later?: ReportResult;
}

/** A key figure of a run: of `PRIM` each is a column, and `DETL` names its transactions. */
export interface QuickAnswer {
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

/** One of those that the `DETL` answer of a run is about. */
export interface ReportTransaction {
  quickAnswerFields?: (Omit<QuickAnswer, 'typeCode'> & { displayPosition?: number; displayOrder?: number })[];
}

export interface WantedFiles {
  ids: string[];
  merge: boolean;
}
export type RefusalId =
  'REPORT_NOT_READY' | 'REPORT_FAILED' | 'REPORT_HAS_NO_FILE' | 'REPORT_FILE_EXPIRED' | 'REPORT_DELETED' | 'REPORT_NOT_CUSTOM';

/** A company that a report can run for. */
export interface ReportClient {
  caid: string;
  /** As people write it. */
  companyId: string;
  companyName: string;
  displayName: string;
  id?: string;
  /** Companies in a group run together, or else those outside any. */
  accessGroupId?: string;
  relationType?: 'PARENT';
}
/** Something to choose of a company, such as a job. */
export interface Choice {
  id: string;
  displayName: string;
}
export interface UnitChoice extends Choice {
  children?: UnitChoice[];
}

/**
 * What there is to choose from, and what the user has chosen the last time, or for this entry of a set: each option under its name with
 * "Value" after it, such as `startDateMsValue`.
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
  /** The page’s own: what the user may not have told, as `loadUnseenOptions` says it. */
  unseen?: Readonly<Record<string, readonly string[]>>;
  [saved: `${string}Value`]: unknown;
}

/** The options of a run. A day travels as the moment at which it begins where its user is. */
export interface ReportSubmission {
  renditionId: string;
  reportName: string;
  clients: ReportClient[];
  startDateMs?: number;
  endDateMs?: number;
  [option: string]: unknown;
}

/** Those of the one report that has a call of its own. */
export interface GladSubmission {
  companyId: string;
  companyIds: string[];
  userGuid: string;
  reportName: string;
  subtitle: string;
}

/** A saved view of a live report, as a set has it. */
export interface LiveReportInSet {
  id: string;
  name?: string;
  reportType?: string;
  templateType?: string;
  isOwner?: boolean;
  liveReportInfo?: { name?: string };
}
/** What the firm has delivered on one day. */
export interface PackageFolder {
  id?: string;
  name?: string;
  /** `month` from 1. Runs have none. */
  date: { year: number; month: number; date: number };
  caids: string[];
  childReports: ReportResult[];
}
/** What a set that the firm delivers is asked for by. */
export interface WantedPackage {
  packageId: string;
  ns: 'com.vandrel.reporting.dto.PackageFolderV2';
}

/** A set that a user makes. */
export interface NewSet {
  name: string;
  /** The `id` of each in the library. One that has not run yet is among the results, too, without a `runDate`. */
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
