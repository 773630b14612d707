import type { Day } from '@vandrel/core/day';
import { rels } from '../shared/codes';
import type { Linked } from '../shared/records';

/** What kind of return a plan files. */
export type F5500FormType = 'EZ' | 'SHORT_FORM' | 'LONG_FORM';
export type FilingStatus = 'NOT_STARTED' | 'IN_PROGRESS' | 'READY_TO_SIGN' | 'FILED' | 'REJECTED';

/** A yearly return. */
export interface Filing extends Linked {
  /** Of its history. */
  ffhId: number;
  filingYear: number;
  formType: F5500FormType;
  status?: FilingStatus;
  caseNumber?: string;
  planConversionDate?: Day;
  submissionDate?: string;
  /** By which the agency knows it. */
  submissionId?: string;
  dueDate?: Day;
  /** "Y": its Form 8955-SSA can be filled in here. */
  postSsaWebInd?: 'Y' | 'N';
}

/** Its links. Whoever has none to save or to sign only looks. */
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
  /** What is asked before the form itself, unless it has been answered. */
  inputConfig?: PrerequisiteQuestion[];
}
export interface PrerequisiteQuestion {
  id: string;
  name: string;
  label: string;
  tooltip?: string;
  options: { label: string; required?: boolean; isCorrect?: boolean }[];
  /** It shows only with this answer to another one. */
  showWhen?: { name: string; label: string };
}
/** The chosen labels, by the names of the questions. */
export type PrerequisiteAnswers = Record<string, string>;

export type SummaryType = 'NORMAL' | 'NO_EDIT' | 'NOT_APPLICABLE' | 'NOT_APPLICABLE_NO_EDIT';
export interface FormPage {
  /** 0 and below are listed after the others. */
  pageId: number;
  displayName: string;
  /** By which `FilingAnswers.status` knows it. */
  displayKey: string;
  sections: FormSection[];
}
/** The `displayKey` of two pages that not every plan fills in. Without insurance contracts there is no page for them. */
export const scheduleKeys = { a: 'SCHEDULE_A', c: 'SCHEDULE_C' } as const;
/** The `answerKey` of questions whose "Y" tells of a change since the last return. */
export const changeKeys = ['SPONSOR_CHANGED', 'PLAN_CHANGED'] as const;
export interface FormSection {
  sectionId: number;
  displayName: string;
  componentType: 'GENERIC_SECTION' | 'BOLD_HEADER_SECTION' | 'MULTI_ROW_SECTION';
  summaryType: SummaryType;
  /** "Y" to the anchor says that what follows is as with the sponsor (target: the question that takes "SAME"), or that a plan was transferred
   * (targets: the types of the groupings that show only then). */
  action?: ({ type: 'SAME_AS_SPONSOR'; anchor: string; target: string } | { type: 'PLAN_TRANSFER'; anchor: string; targets: string[] })[];
  /** Markdown. */
  helpText?: string;
  /** One for each of its carriers. */
  isSchedA?: boolean;
  /** Asked before rows of a repeat section go. */
  dialogOptions?: { removeOption?: RowDialog; removeAllOption?: RowDialog };
  /** For a row without a name, and for one without anybody in it. */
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
  /** A type, which a count of columns may follow: "QUESTION_GROUPING_2". */
  componentType: string;
  helpText?: string;
  helpLocation?: 'learnMore' | 'bottom';
  /** A line follows it. */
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
/** "TEXT_QUESTION", or with the columns that it takes "TEXT_QUESTION_2". */
export const controlTypes = {
  text: 'TEXT_QUESTION',
  area: 'TEXTAREA_QUESTION',
  date: 'DATE_QUESTION',
  currency: 'CURRENCY_QUESTION',
  integer: 'INTEGER_QUESTION',
  checkbox: 'CHECKBOX_QUESTION',
  radio: 'RADIO_QUESTION',
  zip: 'ZIP_QUESTION',
  /** Its extension: always hidden, saved with it. */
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
  /** A rule → what it compares with, and the message. Each key that begins with "pattern" holds a regular expression. */
  validationRules?: Record<string, [value: string, message: string]>;
  /** "true", or a value and the question whose answer has to be another one: "N:ANCHOR" hides it while that is "N" or empty, "!OTHER:ANCHOR"
   * while it is anything but "OTHER". In a row, or at a carrier, the anchor is that of the same one. */
  hideExpression?: string;
  /** "calc:A + B - C" */
  calcExpression?: string;
  doNotPersist?: boolean;
  /** Of a question in rows: what names those rows in an update. */
  multRowKey?: string;
  /** The section whose edit state governs it. */
  overrideId?: number;
  responseTextMap?: { displayText: string; value: string; falseValue?: string }[];
  /** The `answerKey` of a ZIP code’s extension. */
  zipExtName?: string;
}

/** By question id. Null: taken back. A day is written like "2026-12-31". */
export type Answers = Record<string, string | null>;
export interface AnswerSet {
  standard: Answers;
  /** By `multRowKey`, then by row. */
  rows: Record<string, Record<string, Answers>>;
}
export type PageStatusType = 'NOT_STARTED' | 'IN_PROGRESS' | 'ACTION_REQUIRED' | 'COMPLETE' | 'CONFIRMED';
/** Each save answers with all of them. */
export interface FilingAnswers extends AnswerSet {
  /** By the number of its carrier. */
  scheduleA: Record<string, AnswerSet>;
  status: { content: { status: Record<string, { status: PageStatusType }> } };
  /** Follow from the answers: mended, they are gone. */
  findings: Finding[];
}
/** All answers of the section in edit, and the rows that it doesn’t have any more. */
export interface UpdateDocument {
  standardUpdates: Answers;
  /** Whoever adds a row names it. */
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
  /** Where an answer stands in rows, or belongs to a carrier. */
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
export interface FilingAttachments {
  attachmentTypes: AttachmentType[];
  attachments: { id: string; fileName: string; attachmentTypeCodes: string[] }[];
  /** Why the auditor’s opinion is missing: it was filed before (1), or comes with the next return (2). */
  missingReason?: 1 | 2;
}

interface Signature {
  name: string;
  /** A signer’s at the agency. */
  id: string;
  pin: string;
}
export interface Signatures {
  /** The same once more is the same submission. */
  requestId: string;
  admin: Signature;
  sponsor?: Signature;
}
export interface Submission {
  id: string;
  submissionDate: string;
}
/** Why a submission is refused: 422 with these as `errors`. */
export const submissionRefusals = {
  credentials: 'INVALID_CREDENTIALS',
  findings: 'OPEN_FINDINGS',
  submitted: 'ALREADY_SUBMITTED',
} as const;

/** Who has left with a right to a later pension: a return of its own. PATCH takes all of it, or some members; of the people, whom it
 * doesn’t name stays, and what it doesn’t name of them. */
export interface Form8955 {
  status?: FilingStatus;
  fields: Partial<Record<Form8955Field, string>>;
  people: Form8955Person[];
}
export interface Form8955Person {
  id: string;
  name?: string;
  /** All but its last digits are hidden. */
  ssn?: string;
  /** One of `entryCodes`. */
  entryCode?: string;
  vestedAmount?: number;
}
/** A day is written like "2026-12-31", "yes" is "Y". */
export const form8955Fields = [
  ...['planYearBegin', 'planYearEnd', 'isAmended', 'extension', 'specialExtension'],
  ...['planName', 'planNumber', 'sponsorName', 'sponsorEin', 'sponsorPhone', 'sponsorStreet', 'sponsorCity', 'sponsorState', 'sponsorZip'],
  ...['isAdministratorSponsor', 'administratorName', 'administratorEin', 'administratorPhone'],
  'noticesSent',
] as const;
export type Form8955Field = (typeof form8955Fields)[number];
/** Why it is filed late: `specialExtension` says which one. */
export const filingExtensions = ['NONE', 'AUTOMATIC', 'SPECIAL'] as const;
/** Reported first, with other figures than before, taken over from another plan, or not to be paid any more. */
export const entryCodes = ['A', 'B', 'C', 'D'] as const;
