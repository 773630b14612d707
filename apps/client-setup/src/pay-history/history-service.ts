import { optionalCall } from '@vandrel/company/optional-call';
import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { done, idsAsStrings, inLanguage, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';

/** Whoever shows what has come of a client’s earlier payrolls follows this. */
export const PAY_HISTORY_CHANGED = 'vandrel.app.clientSetup.payHistory.changed';
const change = { changesClient: true, tells: PAY_HISTORY_CHANGED };

/** What becomes of what the client has paid this year: the firm goes on from it, there is nothing yet, or the firm begins next year. */
export const payHistoryOptions = {
  PAY_WILL_USE_CURRENT: 'USE_CURRENT_YEAR',
  PAY_HAS_NOT_PAID: 'NOTHING_PAID',
  PAY_WILL_NOT_USE: 'BEGIN_NEXT_YEAR',
} as const;
export type PayHistoryOption = OneOf<typeof payHistoryOptions>;

export interface PayHistory {
  option: PayHistoryOption;
  /** The first day of the quarter in which the firm takes over, with its number. */
  quarterStartDate?: Day;
  quarter?: 1 | 2 | 3 | 4;
  /** Of which anything else was said. */
  year?: number;
  /** Left out of what is sent. */
  status?: string;
}
/** Where the files stand. */
export interface PayHistoryStatus {
  isComplete?: boolean;
  isUnderReview?: boolean;
  /** The last provider hands them over itself. */
  isExtraction?: boolean;
  hasOptionalProducts?: boolean;
  isOptionalProductSelected?: boolean;
  hasPaidPeople?: boolean;
}

/** The `categoryType`s that clients are asked for, by the `fileRowName` under which they stand. */
export const knownCategoryTypes = {
  payrolls: ['PAYROLL_REGISTERS', 'YEAR_TO_DATE_WAGES'],
  taxes: ['QUARTERLY_RETURNS', 'TAX_LIABILITY'],
  benefits: ['DEDUCTIONS', 'TIME_OFF_BALANCES', 'WORKERS_COMPENSATION'],
} as const;
/** A policy, which ends some day. Services call it “WORKERS_COMP”, too. */
export const isPolicy = (categoryType: string): boolean => categoryType.startsWith('WORKERS_COMP');
/** What the client is asked for. The texts stand in the page, by `fileRowName` and `categoryType`. */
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
  /** The `categoryType`s that it has. */
  categories?: string[];
  /** The last day of the policy that it is about. */
  policyEndDate?: Day;
}
export interface FileComment {
  /** The file’s name, or one with `genericCommentsName` in it for all of them. */
  item: { name: string };
  trackingData: { createdOn: string };
  message: string;
  createdByUserDetails?: { firstName?: string; lastName?: string };
}
export const genericCommentsName = 'GENERIC_COMMENTS';

/** In bytes, of all files that are sent together. */
export const maxUploadBytes = 20 * 1024 * 1024;
export const longestName = 100;
export const allowedExtensions = ['pdf', 'xls', 'xlsx', 'csv', 'doc', 'docx', 'txt', 'zip'] as const;

const company = '/company/:caid';

/** What a new client has paid before, and the files that tell. */
export const historyService = restService(
  ['quon.priorpayroll.remote.url', '/prior-payroll-rem'],
  {
    options: optionalRecord(get<PayHistory>()(`${company}/payhistoryoptions`)),
    /** Answers the `status` that it has then, as the next one does. */
    addOptions: record(put<string, PayHistory>()(`${company}/payhistoryoptions`, change), 'status'),
    changeOptions: record(patch<string, PayHistory>()(`${company}/payhistoryoptions`, change), 'status'),
    status: record(get<PayHistoryStatus>()(`${company}/status`)),
    groups: rows(get<FileGroup>()(`${company}/categories`)),
    files: rows(get<UploadedFile>()(`${company}/files`)),
    /** `file`, with a `categoryType` for each of its categories and the `policyEndDate`, if it has one, one file at a time. One that is refused comes as a 422 with messages. */
    upload: done(post<unknown, FormData>()(`${company}/files`, change)),
    removeFile: done(del()(`${company}/files/:fileId`, change)),
    comments: optionalCall(rows(get<FileComment>()(`${company}/comments`)), []),
    exampleFileLink: record(get<string>()(`${company}/examples/:fileKey`), 'downloadLink'),
  },
  { ...inLanguage, ...idsAsStrings },
);
