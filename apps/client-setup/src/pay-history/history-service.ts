import { optionalCall } from '@vandrel/company/optional-call';
import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import {
  done,
  idsAsStrings,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';

/** Sent when a client's earlier payrolls or their files change. Screens that show them reload. */
export const PAY_HISTORY_CHANGED = 'vandrel.app.clientSetup.payHistory.changed';
const change = { changesClient: true, tells: PAY_HISTORY_CHANGED };

/**
 * How the firm starts in the current year: it continues from what the client has already paid,
 * nothing was paid yet, or it only starts next year.
 */
export const payHistoryOptions = {
  PAY_WILL_USE_CURRENT: 'USE_CURRENT_YEAR',
  PAY_HAS_NOT_PAID: 'NOTHING_PAID',
  PAY_WILL_NOT_USE: 'BEGIN_NEXT_YEAR',
} as const;
export type PayHistoryOption = OneOf<typeof payHistoryOptions>;

export interface PayHistory {
  option: PayHistoryOption;
  /**
   * The first day of the quarter in which the firm takes over payroll. `quarter` is the number of
   * that quarter.
   */
  quarterStartDate?: Day;
  quarter?: 1 | 2 | 3 | 4;
  /** The year that the other two options are about. */
  year?: number;
  /** Missing in requests. */
  status?: string;
}
/** What the firm still needs from the client. */
export interface PayHistoryStatus {
  isComplete?: boolean;
  isUnderReview?: boolean;
  /** True if the previous payroll provider hands over the files. */
  isExtraction?: boolean;
  hasOptionalProducts?: boolean;
  isOptionalProductSelected?: boolean;
  hasPaidPeople?: boolean;
}

/** The `categoryType`s that clients are asked for, by `fileRowName`. */
export const knownCategoryTypes = {
  payrolls: ['PAYROLL_REGISTERS', 'YEAR_TO_DATE_WAGES'],
  taxes: ['QUARTERLY_RETURNS', 'TAX_LIABILITY'],
  benefits: ['DEDUCTIONS', 'TIME_OFF_BALANCES', 'WORKERS_COMPENSATION'],
} as const;
/**
 * True for insurance policies, which have an end date. Some services use the shorter code
 * "WORKERS_COMP".
 */
export const isPolicy = (categoryType: string): boolean => categoryType.startsWith('WORKERS_COMP');
/**
 * A group of files that the client is asked for. Its texts are in the portal, by `fileRowName` and
 * `categoryType`.
 */
export interface FileGroup {
  fileRowName?: string;
  headerIcon?: string;
  categories: FileCategory[];
}
export interface FileCategory {
  index: number;
  categoryType: string;
  exampleFiles?: { fileType: 'EXAMPLE' | 'TEMPLATE'; fileKey?: string }[];
}
export interface UploadedFile {
  fileId: string;
  name: string;
  size?: number;
  uploadedOn?: string;
  /** The `categoryType`s of the data in the file. */
  categories?: string[];
  /** The last day of the insurance policy in the file. */
  policyEndDate?: Day;
}
export interface FileComment {
  /** The name of the file. If it contains `genericCommentsName`, the comment is about all files. */
  item: { name: string };
  trackingData: { createdOn: string };
  message: string;
  createdByUserDetails?: { firstName?: string; lastName?: string };
}
export const genericCommentsName = 'GENERIC_COMMENTS';

/** The maximum size of all files that are sent together, in bytes. */
export const maxUploadBytes = 20 * 1024 * 1024;
export const longestName = 100;
export const allowedExtensions = [
  'pdf',
  'xls',
  'xlsx',
  'csv',
  'doc',
  'docx',
  'txt',
  'zip',
] as const;

const company = '/company/:caid';

/** The service for a new client's earlier payrolls and the files about them. */
export const historyService = restService(
  ['quon.priorpayroll.remote.url', '/prior-payroll-rem'],
  {
    options: optionalRecord(get<PayHistory>()(`${company}/payhistoryoptions`)),
    /** Returns the new `status`, as `changeOptions` does. */
    addOptions: record(put<string, PayHistory>()(`${company}/payhistoryoptions`, change), 'status'),
    changeOptions: record(
      patch<string, PayHistory>()(`${company}/payhistoryoptions`, change),
      'status',
    ),
    status: record(get<PayHistoryStatus>()(`${company}/status`)),
    groups: rows(get<FileGroup>()(`${company}/categories`)),
    files: rows(get<UploadedFile>()(`${company}/files`)),
    /**
     * Uploads one file. The form contains the `file`, a `categoryType` for each of its categories,
     * and the `policyEndDate` if there is one. If the service refuses the file, it returns status
     * 422 with messages.
     */
    upload: done(post<unknown, FormData>()(`${company}/files`, change)),
    removeFile: done(del()(`${company}/files/:fileId`, change)),
    comments: optionalCall(rows(get<FileComment>()(`${company}/comments`)), []),
    exampleFileLink: record(get<string>()(`${company}/examples/:fileKey`), 'downloadLink'),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
