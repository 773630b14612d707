import type { Day } from '@vandrel/core/day';
import { rels } from '../shared/codes';
import type { Linked } from '../shared/records';

export type F5500FormType = 'EZ' | 'SHORT_FORM' | 'LONG_FORM';
export type FilingStatus = 'NOT_STARTED' | 'IN_PROGRESS' | 'READY_TO_SIGN' | 'FILED' | 'REJECTED';

/** The yearly return of a plan. */
export interface Filing extends Linked {
  /** The id of the return, which stays the same after corrections. */
  ffhId: number;
  filingYear: number;
  formType: F5500FormType;
  status?: FilingStatus;
  caseNumber?: string;
  planConversionDate?: Day;
  submissionDate?: string;
  /** The agency's id for the submission. */
  submissionId?: string;
  dueDate?: Day;
  /** "Y" if Form 8955-SSA can be filled in here. */
  postSsaWebInd?: 'Y' | 'N';
}

/** The links of a return. Without the links to save or submit, the user can only read it. */
export const filingRels = {
  form: rels.form5500,
  save: rels.saveForm5500,
  submit: rels.submitForm5500,
  report: rels.form5500Report,
  form8955: rels.form8955,
  saveForm8955: rels.saveForm8955,
} as const;
export const { filings: filingsRel, pooledReport: pooledReportRel } = rels;

export interface FilingRecord {
  metadata: { ffhId: number; filingYear: number; assetSchedule?: string; formType: F5500FormType };
  /** The questions before the form. Missing if they are already answered. */
  inputConfig?: PrerequisiteQuestion[];
}
export interface PrerequisiteQuestion {
  id: string;
  name: string;
  label: string;
  tooltip?: string;
  options: { label: string; required?: boolean; isCorrect?: boolean }[];
  /** The question is only shown if another question has this answer. */
  showWhen?: { name: string; label: string };
}
/** The labels of the selected options, by the name of the question. */
export type PrerequisiteAnswers = Record<string, string>;

export type SummaryType = 'NORMAL' | 'NO_EDIT' | 'NOT_APPLICABLE' | 'NOT_APPLICABLE_NO_EDIT';
export interface FormPage {
  /** Pages with an id of 0 or less are listed last. */
  pageId: number;
  displayName: string;
  /** The key of the page in `FilingAnswers.status`. */
  displayKey: string;
  sections: FormSection[];
}
/**
 * The `displayKey` of two pages that not every plan has to fill in. Schedule A is missing if the
 * plan has no insurance contracts.
 */
export const scheduleKeys = { a: 'SCHEDULE_A', c: 'SCHEDULE_C' } as const;
/**
 * The `answerKey` of questions that are answered with "Y" if something has changed since the last
 * return.
 */
export const changeKeys = ['SPONSOR_CHANGED', 'PLAN_CHANGED'] as const;
export interface FormSection {
  sectionId: number;
  displayName: string;
  componentType: 'GENERIC_SECTION' | 'BOLD_HEADER_SECTION' | 'MULTI_ROW_SECTION';
  summaryType: SummaryType;
  /**
   * What happens if the question with the key `anchor` is answered with "Y". SAME_AS_SPONSOR: the
   * data is the same as the sponsor's, and the question `target` gets the answer "SAME".
   * PLAN_TRANSFER: the groupings with the types in `targets` are shown, which are hidden otherwise.
   */
  action?: (
    | { type: 'SAME_AS_SPONSOR'; anchor: string; target: string }
    | { type: 'PLAN_TRANSFER'; anchor: string; targets: string[] }
  )[];
  /** Markdown. */
  helpText?: string;
  /** True if the section is filled in once for each insurance carrier. */
  isSchedA?: boolean;
  /** The questions before one or all rows are removed. */
  dialogOptions?: { removeOption?: RowDialog; removeAllOption?: RowDialog };
  /** The title for a row without a name, and for an empty list. */
  sectionNameFallback?: string;
  noRecipientSummary?: string;
  groupings: FormGrouping[];
}
export interface RowDialog {
  title: string;
  body?: string;
}
export interface FormGrouping {
  groupingId: number;
  displayName?: string;
  summaryDisplayName?: string;
  /** The type, which can end with the number of columns, as in "QUESTION_GROUPING_2". */
  componentType: string;
  helpText?: string;
  helpLocation?: 'learnMore' | 'bottom';
  /** True if a line is drawn below. */
  divider?: boolean;
  questions: FormQuestion[];
}
export const groupingTypes = {
  questions: 'QUESTION_GROUPING',
  checkboxes: 'CHECKBOX_GROUPING',
  phone: 'TEL_GROUPING',
  requirements: 'SATISFY_REQS_GROUPING',
  codes: 'CODE_LIST_GROUPING',
} as const;
/** The types can end with a width in columns, as in "TEXT_QUESTION_2". */
export const controlTypes = {
  text: 'TEXT_QUESTION',
  area: 'TEXTAREA_QUESTION',
  date: 'DATE_QUESTION',
  currency: 'CURRENCY_QUESTION',
  integer: 'INTEGER_QUESTION',
  checkbox: 'CHECKBOX_QUESTION',
  radio: 'RADIO_QUESTION',
  zip: 'ZIP_QUESTION',
  /** The ZIP code extension. It is always hidden, and saved with the ZIP code. */
  zipExtension: 'ZIP_EXT_QUESTION',
  phonePart: 'TEL_QUESTION',
  code: 'CODE_QUESTION',
} as const;
export interface FormQuestion {
  questionId: string;
  answerKey: string;
  controlType: string;
  displayName?: string;
  summaryDisplayName?: string;
  tooltip?: string;
  placeholder?: string;
  maxLength?: number;
  /**
   * By the name of the rule, with its value and message. If the name starts with "pattern", the
   * value is a regular expression.
   */
  validationRules?: Record<string, [value: string, message: string]>;
  /**
   * Says when the question is hidden. "true": always. "N:ANCHOR": while the answer to the question
   * ANCHOR is "N" or empty. "!OTHER:ANCHOR": while that answer isn't "OTHER". In repeated rows and
   * for insurance carriers, the answer of the same row or carrier counts.
   */
  hideExpression?: string;
  /** For example "calc:A + B - C". */
  calcExpression?: string;
  doNotPersist?: boolean;
  /** The name of the rows in an update, if the question is in repeated rows. */
  multRowKey?: string;
  /** The id of the section that has to be in edit mode, if it isn't the question's own section. */
  overrideId?: number;
  responseTextMap?: { displayText: string; value: string; falseValue?: string }[];
  /** The `answerKey` of the ZIP code extension. */
  zipExtName?: string;
}

/** By question id. Null deletes an answer. The format of a date is "2026-12-31". */
export type Answers = Record<string, string | null>;
export interface AnswerSet {
  standard: Answers;
  /** By `multRowKey`, then by row. */
  rows: Record<string, Record<string, Answers>>;
}
export type PageStatusType =
  'NOT_STARTED' | 'IN_PROGRESS' | 'ACTION_REQUIRED' | 'COMPLETE' | 'CONFIRMED';
/** All answers of a return. Each save returns them. */
export interface FilingAnswers extends AnswerSet {
  /** By the number of the insurance carrier. */
  scheduleA: Record<string, AnswerSet>;
  status: { content: { status: Record<string, { status: PageStatusType }> } };
  /** The problems in the answers. A finding disappears when the answer is corrected. */
  findings: Finding[];
}
/** All answers of the edited section, and the rows that were removed. */
export interface UpdateDocument {
  standardUpdates: Answers;
  /** The id of a new row is created by the page. */
  multRowUpdates: Record<string, Record<string, Answers>>;
  multRowDeletes: Record<string, string[]>;
  schedANumber?: string;
}

export interface Finding {
  errorCode: string;
  message?: string;
  fallbackMessage?: string;
  /** "error", "stop", "unprocessable" or "warning". */
  severity: string;
  sectionIds: number[];
  pageIds: number[];
  answerKeys: string[];
  /** Set if the answer is in repeated rows or belongs to an insurance carrier. */
  row?: string;
  carrier?: string;
  isAttachmentsError?: boolean;
  isReviewError?: boolean;
  warningCleared?: boolean;
}

export interface AttachmentType {
  attachmentId: number;
  attachmentDescription: string;
  attachmentTypeCode: string;
}
/**
 * Why the auditor's report is missing: it was already filed, or will be filed with the next return.
 */
export const missingReasons = { alreadyFiled: 1, withNextReturn: 2 } as const;
export type MissingReason = (typeof missingReasons)[keyof typeof missingReasons];
export interface FilingAttachments {
  attachmentTypes: AttachmentType[];
  attachments: { id: string; fileName: string; attachmentTypeCodes: string[] }[];
  missingReason?: MissingReason;
}

interface Signature {
  name: string;
  /** The signer's id at the agency. */
  id: string;
  pin: string;
}
export interface Signatures {
  /** A retry has the same id, so the return is only submitted once. */
  requestId: string;
  admin: Signature;
  sponsor?: Signature;
}
export interface Submission {
  id: string;
  submissionDate: string;
}
/**
 * The reasons why a submission is refused. The response has the status 422 and these codes in
 * `errors`.
 */
export const submissionRefusals = {
  credentials: 'INVALID_CREDENTIALS',
  findings: 'OPEN_FINDINGS',
  submitted: 'ALREADY_SUBMITTED',
} as const;

/**
 * The yearly form about employees who left with a right to a later pension. A PATCH request can
 * have only some fields, some people, or some data of a person. Everything else stays unchanged.
 */
export interface Form8955 {
  status?: FilingStatus;
  fields: Partial<Record<Form8955Field, string>>;
  people: Form8955Person[];
}
export interface Form8955Person {
  id: string;
  name?: string;
  /** Only the last digits are visible. */
  ssn?: string;
  /** One of `entryCodes`. */
  entryCode?: string;
  vestedAmount?: number;
}
/** The format of a date is "2026-12-31", and "Y" means yes. */
export const form8955Fields = [
  ...['planYearBegin', 'planYearEnd', 'isAmended', 'extension', 'specialExtension'],
  ...[
    'planName',
    'planNumber',
    'sponsorName',
    'sponsorEin',
    'sponsorPhone',
    'sponsorStreet',
    'sponsorCity',
    'sponsorState',
    'sponsorZip',
  ],
  ...['isAdministratorSponsor', 'administratorName', 'administratorEin', 'administratorPhone'],
  'noticesSent',
] as const;
export type Form8955Field = (typeof form8955Fields)[number];
/** The reason for a later deadline. For a special extension, `specialExtension` has the details. */
export const filingExtensions = ['NONE', 'AUTOMATIC', 'SPECIAL'] as const;
/**
 * A: reported for the first time. B: reported with changed data. C: transferred from another plan.
 * D: no longer entitled to a benefit.
 */
export const entryCodes = ['A', 'B', 'C', 'D'] as const;
