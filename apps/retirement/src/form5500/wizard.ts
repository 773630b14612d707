import {
  isRefusal,
  logAndSwallow,
  objection,
  UserCancellationError,
} from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { compact, uniq } from 'es-toolkit';
import { createContext, useContext } from 'react';
import type { PlanCompany } from '../shared/records';
import { ask, can, type PlanAnswer } from '../shared/remote';
import { faultIn, phoneFault, zipFault } from './faults';
import { FilingSubmissions } from './filing/submissions';
import {
  type AskedQuestion,
  editedSectionIdOf,
  isOfCarriers,
  isPhone,
  isRepeated,
  Questionnaire,
  type RepeatedRows,
} from './questionnaire';
import {
  controlTypes,
  type F5500FormType,
  type Filing,
  type FilingAnswers,
  type FilingRecord,
  type Finding,
  type FormPage,
  type FormSection,
  filingRels,
  type PageStatusType,
  scheduleKeys,
  type UpdateDocument,
} from './records';
import { completeAnswers, loadAnswers } from './shapes';
import { type AnswerPlace, AnswerSheet, fieldNameOf } from './sheet';
import { answersInEdit, isSameAsSponsor, sameAsSponsorQuestionsIn } from './shown';
import type { Key } from './texts/en';
import { buildRemovals, buildSectionUpdates } from './update';
import { valueToSave } from './values';

/** All sections of a page are in one form, with this id. */
export const form5500FormId = 'form5500';

type Mode = 'review' | 'edit' | 'submit' | 'attach';

/**
 * An open return with its answers, its findings, and the page and section that the user has open.
 */
export class Form5500 {
  mode: Mode = 'review';
  /** The id of the open page. Undefined in the review and in the last step. */
  pageId: number | undefined = undefined;
  /**
   * The id of the section that is being edited. If it is only one of its rows, a point and the id
   * of the row follow.
   */
  editId: string | undefined = undefined;
  /** The insurance carrier whose Schedule A is open. */
  carrier: string | undefined;
  readonly questionnaire: Questionnaire;
  readonly sheet: AnswerSheet;
  /** The latest error. It is cleared at the next try. */
  error: unknown = undefined;
  checkError: unknown = undefined;
  isValidationPending = false;
  /** True after the user has tried to save the section. Then all its errors are shown. */
  hasTried = false;
  private saving: Promise<unknown> | undefined = undefined;
  private answers: FilingAnswers;
  /** The codes of findings about answers that the user is changing. They are hidden. */
  private clearedCodes: readonly string[] = [];
  /** Increases with each save and check, so that older responses can be ignored. */
  private round = 0;

  constructor(
    readonly company: PlanCompany,
    readonly filing: Filing,
    readonly record: FilingRecord,
    pages: readonly FormPage[],
    answers: FilingAnswers,
  ) {
    const hasCarriers = Object.keys(answers.scheduleA).length > 0;
    const isSmallPlan = record.metadata.assetSchedule === 'I';
    const isLeftOut = (page: FormPage) => {
      if (isOfCarriers(page)) return !hasCarriers;
      return isSmallPlan && page.displayKey === scheduleKeys.c;
    };
    this.questionnaire = new Questionnaire(pages.filter((page) => !isLeftOut(page)));
    this.answers = answers;
    this.sheet = new AnswerSheet(this.questionnaire, answers);
    this.carrier = this.carriers[0];
    observed(this);
  }

  get metadata() {
    return this.record.metadata;
  }
  get formType(): F5500FormType {
    return this.metadata.formType;
  }
  get pages(): readonly FormPage[] {
    return this.questionnaire.pages;
  }
  get page(): FormPage | undefined {
    return this.questionnaire.pageOf(this.pageId);
  }
  get carriers(): string[] {
    return Object.keys(this.answers.scheduleA);
  }
  /** False if the user has no link to save, or if the return is already filed. */
  get canSave(): boolean {
    return !this.isFiled && can(this.filing, filingRels.save);
  }
  get canSubmit(): boolean {
    return !this.isFiled && can(this.filing, filingRels.submit);
  }
  /** True if the return was filed after it was opened. */
  get isFiled(): boolean {
    return inject(FilingSubmissions).submissionOf(this.company, this.filing) !== undefined;
  }

  get statuses() {
    return this.answers.status.content.status;
  }
  statusOf({ displayKey }: FormPage): PageStatusType {
    return this.statuses[displayKey]?.status ?? 'NOT_STARTED';
  }
  /** Without dismissed findings, and without those about answers that the user is changing. */
  get findings(): readonly Finding[] {
    return this.answers.findings.filter(
      ({ errorCode, warningCleared }) => !warningCleared && !this.clearedCodes.includes(errorCode),
    );
  }

  /**
   * The findings that a page shows. Only these prevent signing. Users couldn't find out how to
   * correct any others.
   */
  get visibleFindings(): readonly Finding[] {
    const unconfirmedPageIds = this.pages
      .filter((page) => this.statusOf(page) !== 'CONFIRMED')
      .map(({ pageId }) => pageId);
    return this.findings.filter(
      ({ isReviewError, isAttachmentsError, pageIds }) =>
        isReviewError ||
        isAttachmentsError ||
        pageIds.some((id) => unconfirmedPageIds.includes(id)),
    );
  }

  /** Returns the findings about one answer. A confirmed page shows none. */
  findingsAbout(
    { answerKey, section, repeat }: AskedQuestion,
    place: AnswerPlace,
  ): readonly Finding[] {
    if (this.page && this.statusOf(this.page) === 'CONFIRMED') return [];
    const isHere = ({ answerKeys, row, carrier }: Finding) =>
      answerKeys.includes(answerKey) &&
      (!repeat || row === undefined || row === place.row) &&
      (!section.isSchedA || carrier === undefined || carrier === place.carrier);
    return this.findings.filter(isHere);
  }

  get editedSection(): FormSection | undefined {
    return this.editId === undefined
      ? undefined
      : this.questionnaire.sectionOf(Number.parseInt(this.editId, 10));
  }
  get editedRow(): string | undefined {
    return /\.(.+)$/.exec(this.editId ?? '')?.[1];
  }
  /** Returns the carrier and the row that a section shows. */
  answerPlaceOf({ isSchedA }: FormSection, row?: string): AnswerPlace {
    return { ...(isSchedA && { carrier: this.carrier }), ...(row && { row }) };
  }
  isSectionDisabled(sectionId: number, row?: string): boolean {
    return (
      this.editId !== `${sectionId}` && (row === undefined || this.editId !== `${sectionId}.${row}`)
    );
  }
  get isSavePending(): boolean {
    return this.saving !== undefined;
  }
  /** A property instead of a method, as the form needs the same function each time. */
  readonly isDirty = () => this.sheet.isDirty;
  readonly pendingSave = () => this.saving;

  // The next methods ask about unsaved answers first. If the user decides to stay, they do nothing.

  async openReview(): Promise<void> {
    if (await this.go({ mode: 'review' })) await this.validate();
  }
  async openPage(pageId = this.pageId): Promise<void> {
    if (pageId === undefined) throw new Error('Page mode requires page id');
    await this.go({ mode: 'edit', pageId });
  }
  async openSubmitStep(): Promise<void> {
    await this.go({ mode: 'submit' });
  }
  async openAttachStep(pageId = this.pageId): Promise<void> {
    if (pageId === undefined) throw new Error('Attachment mode requires page id');
    await this.go({ mode: 'attach', pageId });
  }
  /**
   * Starts editing a section of the open page. Only one can be edited at a time. Otherwise, unsaved
   * answers could be lost without a question.
   */
  openSection(editId: string, then?: () => void): void {
    if (this.pageId === undefined) throw new Error('Section mode requires page id');
    if (!this.canSave || this.refuseSecondEdit()) return;
    this.set({ mode: 'edit', editId, hasTried: false, error: undefined });
    then?.();
  }
  /** Returns true if a section is already being edited, and tells the user. */
  refuseSecondEdit(): boolean {
    if (this.editId !== undefined) void toast('form5500.editInProgress');
    return this.editId !== undefined;
  }
  async openCarrier(carrier: string): Promise<void> {
    await this.go({ mode: this.mode, pageId: this.pageId, carrier });
  }

  answer(question: AskedQuestion, place: AnswerPlace, value: string): void {
    if (!this.canSave || this.isSectionDisabled(editedSectionIdOf(question), place.row)) return;
    const { anchor, target } = sameAsSponsorQuestionsIn(this, question.section) ?? {};
    const isNoLongerSame =
      question === anchor && value !== 'Y' && isSameAsSponsor(this, question.section);
    this.sheet.enter(question, place, value);
    this.clearFindings(question, place);
    if (isNoLongerSame) this.sheet.enter(target!, place, '');
    else if (question === anchor) this.followSponsor(question.section, place);
  }
  /** If the data is the same as the sponsor's, clears all other answers of the section. */
  private followSponsor(section: FormSection, place: AnswerPlace) {
    const { anchor, target } = sameAsSponsorQuestionsIn(this, section) ?? {};
    if (!anchor || !target || !isSameAsSponsor(this, section)) return;
    if (this.sheet.answerOf(target, place) === 'SAME') return;
    for (const question of this.questionnaire.questionsIn(section)) {
      if (question === anchor || question.repeat) continue;
      this.sheet.enter(question, place, question === target ? 'SAME' : '');
    }
  }

  /** Saves the edited section. After an error, all answers stay as the user entered them. */
  async save(): Promise<boolean> {
    const { editedSection: section, sheet, questionnaire } = this;
    if (!section || this.isSavePending) return false;
    if (this.firstFault !== undefined) {
      this.hasTried = true;
      return false;
    }
    const place = this.answerPlaceOf(section, this.editedRow);
    const isDone = await this.send(async () => {
      await this.loadChangesOfColleagues(section, place);
      this.followSponsor(section, place);
      if (!isRepeated(section))
        for (const repeat of questionnaire.repeatsIn(section)) sheet.removeEmptyRows(repeat, place);
      return buildSectionUpdates(sheet, questionnaire, section, place);
    });
    if (isDone && !sheet.isDirty) this.set({ editId: undefined, hasTried: false });
    return isDone;
  }
  /** The name of the first field with an error. It prevents saving. */
  get firstFault(): string | undefined {
    for (const { question, place } of answersInEdit(this))
      if (this.faultOf(question, place)) return fieldNameOf(question, place);
    return undefined;
  }
  /**
   * Returns the error in an answer, as a text key or a text. The parts of a phone number or ZIP
   * code are checked together.
   */
  faultOf(question: AskedQuestion, place: AnswerPlace): string | undefined {
    const { sheet, questionnaire } = this;
    const extension = questionnaire.find(question.zipExtName ?? '');
    const parts = isPhone(question.grouping)
      ? questionnaire.questionsOf(question.grouping)
      : compact([question, extension]);
    // Saved answers aren't checked again, as users should be able to save other changes. The
    // agency's check reports their errors.
    if (question.type === controlTypes.zipExtension || sheet.isAsSaved(parts, place))
      return undefined;
    const digitsOf = (part: AskedQuestion) => valueToSave(part.type, sheet.answerOf(part, place));
    if (isPhone(question.grouping))
      return phoneFault(parts.map(digitsOf).join(''), { isRequired: place.row === undefined });
    if (question.type === controlTypes.zip)
      return zipFault(question, digitsOf(question), extension ? digitsOf(extension) : '');
    return faultIn(question, sheet.answerOf(question, place));
  }
  /** Ends editing and restores the saved answers. */
  async cancel(): Promise<void> {
    const hasFailed = this.error !== undefined;
    this.sheet.cancel();
    inject(FormManager).setPristine(form5500FormId);
    this.set({ editId: undefined, hasTried: false, error: undefined, clearedCodes: [] });
    if (hasFailed) await this.readAgain();
  }
  /** Removes rows while no section is being edited. If that fails, the rows appear again. */
  async removeRows(
    section: FormSection,
    repeat: RepeatedRows,
    rows: readonly string[],
  ): Promise<boolean> {
    if (!this.canSave || this.isSavePending || this.refuseSecondEdit()) return false;
    const place = this.answerPlaceOf(section);
    this.sheet.removeRows(repeat, place, rows);
    const isDone = await this.send(async () => buildRemovals(this.sheet, [repeat], place));
    if (!isDone) {
      this.sheet.cancel();
      await this.readAgain();
    }
    return isDone;
  }

  /** Checks the whole return by the agency's rules. */
  async validate(): Promise<void> {
    if (!this.canSave) return;
    const round = ++this.round;
    const isLatest = () => round === this.round;
    this.set({ isValidationPending: true, checkError: undefined });
    try {
      const { answers, refusal } = await this.post('/validation');
      if (isLatest()) this.receive(answers);
      if (refusal) throw refusal;
    } catch (error) {
      Tracker.errors.log(error);
      if (!isLatest()) return;
      const isFiled = await this.endIfFiled().catch(
        logAndSwallow('It is not known whether the return has been filed.'),
      );
      if (!isFiled) this.checkError = error;
    } finally {
      if (isLatest()) this.isValidationPending = false;
    }
  }
  /**
   * Call this before signing. If a colleague has changed answers since the review, it opens the
   * review again with a message. Users must not sign answers that they haven't seen.
   */
  async confirmReviewed(): Promise<void> {
    const answers = await loadAnswers(this.filing);
    if (this.sheet.isUpToDate(answers)) return;
    const error = objection('form5500.changedMeanwhile');
    this.receive(answers);
    this.set({ mode: 'review', error });
    void this.validate();
    throw error;
  }
  /** Dismisses warnings. If the service can't save that, they appear again. */
  async dismissWarnings(warnings: readonly Finding[]): Promise<void> {
    if (!this.canSave) return;
    const errorCodes = warnings.map(({ errorCode }) => errorCode);
    try {
      if (await this.endIfFiled()) return;
      this.markWarnings(errorCodes, { warningCleared: true });
      this.error = undefined;
      const { errors } = await ask.withErrors(this.filing, filingRels.save, {
        suffix: '/warnings',
        method: 'POST',
        body: { errorCodes },
      });
      const refusal = refusalIn(errors);
      if (refusal) throw refusal;
    } catch (error) {
      this.markWarnings(errorCodes, { warningCleared: false });
      if (!isRefusal(error)) await this.readAgain();
      const isStillThere = this.findings.some(({ errorCode }) => errorCodes.includes(errorCode));
      if (isStillThere) this.fail(error);
    }
  }
  clearFindings(question: AskedQuestion, place: AnswerPlace): void {
    this.clearErrorCodes(this.findingsAbout(question, place).map(({ errorCode }) => errorCode));
  }
  /**
   * Hides findings about answers that are being changed. Canceling shows them again, and saving
   * returns new ones.
   */
  clearErrorCodes(errorCodes: readonly string[]): void {
    if (errorCodes.length > 0) this.clearedCodes = [...this.clearedCodes, ...errorCodes];
  }

  /** Returns false if the user decides to stay. */
  private async go(to: { mode: Mode; pageId?: number; carrier?: string }): Promise<boolean> {
    const isConfirmed = await confirmLeaveUnsavedChanges();
    if (!isConfirmed) return false;
    if (this.editId !== undefined) void this.cancel();
    this.set({ pageId: undefined, error: undefined, ...to });
    return true;
  }

  /**
   * Loads the answers of colleagues before saving. A save sends the whole section, so it would
   * otherwise overwrite their changes.
   */
  private async loadChangesOfColleagues(section: FormSection, { carrier, row }: AnswerPlace) {
    const answers = await loadAnswers(this.filing);
    const { rows = {} } = (carrier ? answers.scheduleA[carrier] : answers) ?? {};
    // A row that is new, or that a colleague has removed, is sent with the answers on this page.
    const lists = this.questionnaire.repeatOf(section)?.lists ?? [];
    if (row === undefined || lists.some((list) => rows[list]?.[row]))
      this.sheet.readKeepingChanges(answers);
  }

  private async send(makeUpdate: () => Promise<UpdateDocument>): Promise<boolean> {
    if (!this.canSave || this.isSavePending) return false;
    this.round += 1;
    const sendUpdate = async () => {
      if (await this.endIfFiled()) throw this.error;
      const update = await makeUpdate();
      const finishSaving = this.sheet.startSaving();
      const response = await this.post('/answers', update);
      return { ...response, finishSaving };
    };
    const saving = sendUpdate();
    this.set({ saving, error: undefined, isValidationPending: false });
    try {
      const { answers, refusal, finishSaving } = await saving;
      // Answers that the service refused stay as the user entered them.
      if (refusal) this.sheet.readKeepingChanges(answers);
      else finishSaving(answers);
      this.set({ answers, clearedCodes: [] });
      if (refusal) throw refusal;
      return true;
    } catch (error) {
      const isSaved =
        !isRefusal(error) &&
        (await this.checkSaved().catch(
          logAndSwallow('It is not known whether the answers have arrived.'),
        ));
      if (isSaved) return true;
      this.fail(error);
      return false;
    } finally {
      this.saving = undefined;
    }
  }
  /** Returns true if all answers were saved, and only the response was lost. */
  private async checkSaved(): Promise<boolean> {
    const answers = await loadAnswers(this.filing);
    this.sheet.readKeepingChanges(answers);
    if (this.sheet.isDirty) return false;
    this.sheet.cancel();
    this.set({ answers, clearedCodes: [] });
    return true;
  }
  /**
   * Stops editing if a colleague has filed the return. Returns true in that case. Rejects if that
   * can't be checked.
   */
  async endIfFiled(): Promise<boolean> {
    const isFiled = await inject(FilingSubmissions).isFiledByNow(this.company, this.filing);
    if (!isFiled) return false;
    this.sheet.cancel();
    inject(FormManager).setPristine(form5500FormId);
    this.set({ editId: undefined, hasTried: false, error: objection('form5500.filedMeanwhile') });
    return true;
  }
  private async post(suffix: string, body?: UpdateDocument) {
    const { content, errors } = await ask.withErrors<FilingAnswers>(this.filing, filingRels.save, {
      suffix,
      method: 'POST',
      body,
    });
    return {
      answers: content ? completeAnswers(content) : await loadAnswers(this.filing),
      refusal: refusalIn(errors),
    };
  }

  /** Loads the answers after an error, as a change may have been saved anyway. */
  private async readAgain() {
    const { round } = this;
    try {
      const answers = await loadAnswers(this.filing);
      if (round === this.round) this.receive(answers);
    } catch (error) {
      Tracker.errors.log(error);
    }
  }
  private receive(answers: FilingAnswers) {
    this.answers = answers;
    // While a section is being edited, its answers aren't replaced.
    if (this.editId === undefined) this.sheet.read(answers);
  }
  private markWarnings(
    errorCodes: readonly string[],
    { warningCleared }: { warningCleared: boolean },
  ) {
    const findings = this.answers.findings.map((finding) =>
      errorCodes.includes(finding.errorCode) ? { ...finding, warningCleared } : finding,
    );
    this.answers = { ...this.answers, findings };
  }
  private fail(error: unknown) {
    Tracker.errors.log(error);
    this.error = error;
  }
  private set(values: object) {
    Object.assign(this, values);
  }
}

/**
 * Returns the error if the service has saved only a part. Its response then has both the answers
 * and the errors.
 */
function refusalIn(errors: PlanAnswer<unknown>['errors']): unknown {
  if (errors.length === 0) return undefined;
  const reasons = errors.map(
    ({ description }) => description || ('form5500.refusedInPart' satisfies Key),
  );
  return objection(uniq(reasons));
}

class UnsavedAnswers extends DirtyPromptMessage {
  override messageId = 'unsaved-changes-dialog';
  override header = 'retirement.compliance.5500.dialogs.unsavedChanges.title' satisfies Key;
  override text = 'retirement.compliance.5500.dialogs.unsavedChanges.body' satisfies Key;
  override actions = [
    {
      actionId: DirtyPromptMessage.LEAVE,
      actionName: 'retirement.compliance.5500.dialogs.unsavedChanges.leaveButton',
      isDefault: false,
    },
    {
      actionId: DirtyPromptMessage.STAY,
      actionName: 'retirement.compliance.5500.dialogs.unsavedChanges.stayButton',
      isDefault: true,
    },
  ];
}

/**
 * Asks the user whether to leave unsaved answers. Returns true if they want to leave, or if the
 * question can't be shown.
 */
async function confirmLeaveUnsavedChanges(): Promise<boolean> {
  try {
    await inject(FormManager).dirtyPrompt(form5500FormId, new UnsavedAnswers());
    return true;
  } catch (reason) {
    return !(reason instanceof UserCancellationError);
  }
}

export const Form5500Context = createContext<Form5500 | undefined>(undefined);
export const useForm5500 = (): Form5500 => useContext(Form5500Context)!;
