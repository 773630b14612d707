import { addDays, type Day, isDay, yearOf } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { World } from '@vandrel/sandbox/world';
import { format } from 'date-fns';
import {
  type F5500FormType,
  type FilingAnswers,
  type FilingRecord,
  type FilingStatus,
  type Finding,
  type Form8955,
  type FormPage,
  type PageStatusType,
  type PrerequisiteAnswers,
  type Signatures,
  type Submission,
  scheduleKeys,
  submissionRefusals,
  type UpdateDocument,
} from '../../src/form5500/records';
import type { Employer } from '../plans';
import type { AnswerBook } from './answers';
import { Attachments, auditorsReportCode } from './attachments';
import { findingsIn } from './findings';
import { firstAnswers } from './first-answers';
import { SsaForm } from './form8955';
import { factsOf, type PlanFacts } from './plan-facts';
import { outcomeOf, prerequisiteQuestions } from './prerequisites';
import { isKept, pagesByFormType, questionsByKey } from './questionnaire';
import { signersIn } from './signers';

export interface FirstFiling {
  formType: F5500FormType;
  /** Schedule H is for large plans, which are audited. Schedule I is for small plans. */
  assetSchedule: 'H' | 'I';
  planConversionDate?: Day;
  /** True if a user has already worked on it. */
  isBegun?: true;
  filedOn?: Day;
  isRejected?: true;
}
interface Filed extends Submission {
  requestId?: string;
  signers: readonly string[];
}

const blockingSeverities = ['error', 'stop', 'unprocessable'];

const writtenDay = (day: Day) => format(`${day}T00:00`, 'MMMM d, yyyy');
/**
 * The finding for a plan year that hasn't ended. The answers are correct, but the return can't be
 * signed yet.
 */
const unfinishedYearFinding = (end: Day): Finding => ({
  errorCode: 'Y-100',
  severity: 'stop',
  message: `The plan year ends on ${writtenDay(end)}. You can sign this return from ${writtenDay(addDays(end, 1))}.`,
  isReviewError: true,
  sectionIds: [],
  pageIds: [],
  answerKeys: [],
});

interface Parts {
  facts: PlanFacts;
  answers: AnswerBook;
  ssaForm: SsaForm;
  /** True if the numbers cover the whole year. */
  isWholeYear: boolean;
}

/** The return of a plan for one year. */
export class FilingBook {
  readonly attachments = new Attachments();
  formType: F5500FormType;
  filed: Filed | undefined;
  readonly ffhId: number;
  private assetSchedule: 'H' | 'I';
  private hasInsurance = true;
  private hasPrerequisites = false;
  private isBegun: boolean;
  private isRejected: boolean;
  private readonly dismissedCodes = new Set<string>();
  private createdParts: Parts | undefined;
  /** The changes by users, in the order in which they were made. */
  private readonly changes: ((parts: Parts) => unknown)[] = [];

  constructor(
    private readonly world: World,
    readonly employer: Employer,
    readonly year: number,
    readonly firstFiling: FirstFiling,
  ) {
    const { formType, assetSchedule, isBegun = false, filedOn, isRejected = false } = firstFiling;
    this.formType = formType;
    this.assetSchedule = assetSchedule;
    this.isBegun = isBegun;
    this.isRejected = isRejected;
    this.ffhId = Number(`${employer.companyId}${year % 100}`);
    if (!filedOn) return;
    this.filed = {
      id: `${year}-${this.ffhId}-1`,
      submissionDate: `${filedOn}T15:20:00Z`,
      signers: ['Nora Okafor'],
    };
    if (assetSchedule === 'H') this.attachments.add('auditors-report.pdf', [auditorsReportCode]);
  }

  /** True if the return was accepted, so it can't be changed any more. */
  get isClosed(): boolean {
    return this.filed !== undefined && !this.isRejected;
  }
  get status(): FilingStatus {
    if (this.filed) return this.isRejected ? 'REJECTED' : 'FILED';
    if (!this.hasBlockingFinding) return 'READY_TO_SIGN';
    return this.isBegun ? 'IN_PROGRESS' : 'NOT_STARTED';
  }

  get record(): FilingRecord {
    const { ffhId, year: filingYear, formType, assetSchedule, hasPrerequisites } = this;
    return {
      metadata: { ffhId, filingYear, formType, assetSchedule },
      ...(!hasPrerequisites &&
        !this.isClosed && { inputConfig: prerequisiteQuestions(this.facts.people.withAccount) }),
    };
  }
  /** Returns false if an answer is missing. */
  answerPrerequisites(answers: PrerequisiteAnswers): boolean {
    const outcome = outcomeOf(answers);
    if (outcome) Object.assign(this, outcome, { hasPrerequisites: true });
    return outcome !== undefined;
  }

  get pages(): readonly FormPage[] {
    return pagesByFormType[this.formType].filter(
      ({ displayKey }) => this.hasInsurance || displayKey !== scheduleKeys.a,
    );
  }
  /** Small plans don't have to fill in all pages. */
  get askedPages(): readonly FormPage[] {
    return this.pages.filter(
      ({ displayKey }) => this.assetSchedule === 'H' || displayKey !== scheduleKeys.c,
    );
  }

  get answers(): AnswerBook {
    return this.parts.answers;
  }
  get ssaForm(): SsaForm {
    return this.parts.ssaForm;
  }
  get facts(): PlanFacts {
    return this.parts.facts;
  }
  /**
   * The data of the return. If it was created before the end of the year, it is created again with
   * the final numbers, and the user's changes are applied again.
   */
  private get parts(): Parts {
    const { world, employer, year, createdParts } = this;
    const isWholeYear = employer.parent.today > `${year}-12-31`;
    if (createdParts && (createdParts.isWholeYear || !isWholeYear)) return createdParts;
    const facts = factsOf(world, employer, year);
    const answers = firstAnswers(facts, {
      year,
      isAudited: this.firstFiling.assetSchedule === 'H',
      isDone: this.isClosed,
    });
    answers.set('FILING_YEAR', `${year}`);
    const parts = { facts, answers, ssaForm: new SsaForm(facts, year), isWholeYear };
    for (const change of this.changes) change(parts);
    this.createdParts = parts;
    return parts;
  }

  /** Saves the answers. If any is invalid, returns the error and changes nothing. */
  update(sent: Partial<UpdateDocument>): string | undefined {
    const fault = this.answers.update(sent);
    if (fault) return fault;
    this.changes.push(({ answers }) => answers.update(sent));
    this.isBegun = true;
    return undefined;
  }
  /** Saves the form. If there are errors, returns them and changes nothing. */
  changeSsaForm(sent: Partial<Form8955>): string[] {
    const codes = this.ssaForm.change(sent);
    if (codes.length === 0) this.changes.push(({ ssaForm }) => ssaForm.change(sent));
    return codes;
  }
  dismiss(errorCodes: readonly string[]): void {
    for (const { errorCode, severity } of this.findings)
      if (severity === 'warning' && errorCodes.includes(errorCode))
        this.dismissedCodes.add(errorCode);
  }

  get findings(): Finding[] {
    // An accepted return has no findings.
    if (this.isClosed) return [];
    const { hasAuditorsReport } = this.attachments;
    const found = findingsIn(this.answers, this.askedPages, {
      filingYear: this.year,
      hasAuditorsReport,
    });
    const end = this.answers.text('PLAN_YEAR_END');
    if (isDay(end) && end >= this.employer.parent.today) found.push(unfinishedYearFinding(end));
    return found.map((one) =>
      this.dismissedCodes.has(one.errorCode) ? { ...one, warningCleared: true } : one,
    );
  }
  private get hasBlockingFinding(): boolean {
    return this.findings.some(({ severity }) => blockingSeverities.includes(severity));
  }
  get allAnswers(): FilingAnswers {
    const findings = this.findings;
    const status = Object.fromEntries(
      this.askedPages.map((page) => [page.displayKey, { status: this.statusOf(page, findings) }]),
    );
    return { ...this.answers.all, status: { content: { status } }, findings };
  }
  private statusOf(page: FormPage, findings: readonly Finding[]): PageStatusType {
    if (this.isClosed) return 'CONFIRMED';
    const { answers } = this;
    const hasAnswer = Object.values(questionsByKey)
      .filter((placed) => placed.page === page && isKept(placed))
      .some((placed) =>
        answers
          .placesOf(placed)
          .some((place) => answers.text(placed.question.answerKey, place) !== ''),
      );
    if (!hasAnswer) return 'NOT_STARTED';
    const open = findings.filter(
      ({ pageIds, warningCleared }) => pageIds.includes(page.pageId) && !warningCleared,
    );
    if (open.some(({ severity }) => blockingSeverities.includes(severity)))
      return 'ACTION_REQUIRED';
    return open.length > 0 ? 'IN_PROGRESS' : 'COMPLETE';
  }

  /**
   * Submits the return, or returns the reason why that isn't possible. A retry with the same
   * `requestId` returns the first submission.
   */
  submit({
    requestId,
    ...signatures
  }: Partial<Signatures>): Submission | OneOf<typeof submissionRefusals> {
    const { filed, ffhId, year } = this;
    if (filed && requestId && filed.requestId === requestId) return filed;
    if (this.hasBlockingFinding) return submissionRefusals.findings;
    const signers = signersIn(signatures);
    if (!signers) return submissionRefusals.credentials;
    const submissionDate = this.world.now().toISOString();
    this.filed = { id: `${year}-${ffhId}-${filed ? 2 : 1}`, submissionDate, requestId, signers };
    this.isRejected = false;
    return this.filed;
  }
}

/** The day (month and day) on which the return of the previous year is filed. */
const filingDay = '07-21';
/**
 * How the returns of each company start. Employers in a pooled plan have no return of their own.
 */
const firstFilings: Readonly<Record<string, FirstFiling>> = {
  A10071: { formType: 'LONG_FORM', assetSchedule: 'H', isBegun: true },
  A10088: { formType: 'LONG_FORM', assetSchedule: 'I' },
  A10120: { formType: 'EZ', assetSchedule: 'I' },
};
/** For the company that only the plan knows. Its last return was rejected. */
const firstFilingOfOutsider: FirstFiling = { formType: 'SHORT_FORM', assetSchedule: 'I' };
/** The company whose plan came from another provider in spring. */
const convertedCaid = 'A10088';

export const filingsOf = (world: World, employer: Employer): FilingBook[] =>
  world.sharedBook(`retirement.filings.${employer.companyId}`, () => {
    const { company, parent } = employer;
    const first = company ? firstFilings[company.caid] : firstFilingOfOutsider;
    if (!first) return [];
    const { today } = parent;
    const year = yearOf(today) - (today.slice(5) > filingDay ? 0 : 1);
    const { isBegun: _isBegun, ...former } = first;
    return [
      new FilingBook(world, employer, year, {
        ...first,
        ...(company?.caid === convertedCaid && { planConversionDate: `${year}-04-01` }),
      }),
      new FilingBook(world, employer, year - 1, {
        ...former,
        filedOn: `${year}-${filingDay}`,
        ...(!company && { isRejected: true }),
      }),
    ];
  });
