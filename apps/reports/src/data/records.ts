/** The records of the reports service. Of a live report’s rows, `@vandrel/reporting/records` tells. */

/**
 * GET /reporting-rem/reports?caid=:caids? answers all that the user may open of these companies.
 *
 * PUT and DELETE /reporting-rem/favorites/:id?isSet=:isSet mark one for the user, whatever the company, and take the mark away. The id
 * is the `reportTypeID`, or else the `id`.
 */
export interface ReportArtifact {
  id: string;
  /** Several entries may share it. With it, runs are asked for. */
  reportTypeID?: string;
  artifactType: 'REPORT_TYPE' | 'SET' | 'COMPENSATION_SUMMARY' | 'VISIER';
  name: string;
  keywords?: string | string[];
  /** The forms in which it can run. */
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
  /** Ours. What it is about, in the user’s language. */
  reportTopics?: string[];
  /** Ours. What stands in it. */
  description?: string;
  /** Ours. The number of each of the asked companies that has it, as in its runs. */
  clientIds?: string[];
  /** Of what the people analytics open. */
  reportPath?: string;
}

export type ReportStatus = 'COMPLETE' | 'PROCESSING' | 'ERROR';
/** In capitals. Only PDFs can be merged. */
export type FileFormat = 'PDF' | 'XLSX' | 'CSV';

/**
 * GET /reporting-rem/reports/:reportTypeID/results?caid=:caids? answers the runs of a report, the latest first.
 *
 * DELETE /reporting-rem/results?id=:ids? deletes some, all of them or none: only those of custom reports can be deleted. One that is gone
 * already does no harm.
 */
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
  quickAnswers?: QuickAnswer[];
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

/** GET /reporting-rem/results/:id/transactions answers one for each that the `DETL` answer of a run is about. */
export interface ReportTransaction {
  quickAnswerFields?: (Omit<QuickAnswer, 'typeCode'> & { displayPosition?: number; displayOrder?: number })[];
}

/**
 * POST /reporting-rem/results/files answers a file, whose name its header says: that of one run, or a ZIP of several. With `merge` their
 * PDFs become one; what is no PDF lies beside it in the ZIP. Where one of them cannot be had, it answers none, and says why: see `Refusal`.
 * A phone opens an address: GET /reporting-rem/results/files?id=:ids?&merge=:merge? answers the same.
 */
export interface WantedFiles {
  ids: string[];
  merge: boolean;
}
export interface Refusal {
  messages: { messageId: RefusalId; messageText: string; status: 'ERROR' }[];
}
export type RefusalId =
  'REPORT_NOT_READY' | 'REPORT_FAILED' | 'REPORT_HAS_NO_FILE' | 'REPORT_FILE_EXPIRED' | 'REPORT_DELETED' | 'REPORT_NOT_CUSTOM';
