import { newFile } from '@vandrel/core/browser-file';
import { Action } from '@vandrel/framework/action';
import { DataError, logAndSwallow, objection } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { KnownRecord } from '@vandrel/framework/known-record';
import { Load } from '@vandrel/framework/load';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { fieldKinds, signatureFieldNames } from '@vandrel/pdf/fields';
import type { FormField, PdfForm } from '@vandrel/pdf/write';
import { observable } from 'mobx';
import { actionOf } from '../data/asked-action';
import { tellChange, tellGone } from '../data/changes';
import { contentsOf, findDocumentDoneMeanwhile, isGone, type Shelf } from '../data/documents-service';
import { answeredDocumentIn, storeFilledForm, throwConflictIfFound } from '../data/person-service';
import type { WorkerDocumentRecord } from '../data/records';
import { timed } from '../data/remote';
import { documentGoneMessage, filledMeanwhileMessage, message, signedMeanwhileMessage } from '../messages';
import { askForSignature } from '../signing/ask-for-signature';
import { documentToSign } from '../signing/documents';
import type { Signable } from '../signing/signature-service';
import type { DocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { factsOf } from './facts';
import { formAnalytics } from './form-analytics';

export const fillFormMessageArea = 'docmanagement-webviewer-error-save';

interface Opened {
  file: Uint8Array;
  form: PdfForm;
}

/** Filled in by the portal: somebody's name, or what their company keeps of them. */
export const isPrefilled = ({ places: [place] }: FormField): boolean =>
  place?.data.isSmartField === 'true' || place?.data.isCustomField === 'true';
const isTyped = (field: FormField) =>
  !field.isReadOnly && !isPrefilled(field) && field.kind !== fieldKinds.signature && field.kind !== 'other';
export const nameOfField = ({ places: [place], label, name }: FormField): string => place?.data.name || label || name;

/** A check box is never blank: "no" is an answer, too. */
export const isBlank = ({ kind, isRequired }: FormField, value: string): boolean => isRequired && kind !== 'Btn' && value.trim() === '';

let count = 0;

/** Somebody fills in a form, and signs it where that is asked for. What they send stays one copy, however often it goes. */
export class FillFormController {
  document: WorkerDocumentRecord;
  /** What they have entered, by the names of the fields. */
  readonly values = observable.map<string, string>();
  /** The field that they are at. */
  currentFieldName = '';
  /** One that their company has added since they opened the form. */
  addedFieldName: string | undefined = undefined;
  readonly guard = `documents-form-${++count}`;
  readonly load = new Load(() => timed('Documents: Load Form to Fill Out', this.read));
  readonly sending = new Action(() => this.send(), fillFormMessageArea);
  readonly shelf: Shelf;
  private page = 1;
  private isLeft = false;
  private isSaved = false;
  /** What stands in their copy. */
  private known = new KnownRecord<Record<string, string>>({});
  private storing: Promise<WorkerDocumentRecord> | undefined = undefined;
  private leaving = new AbortController();

  constructor(
    private readonly stage: DocumentsStage,
    caid: string,
  ) {
    this.document = stage.opened!.document as WorkerDocumentRecord;
    this.shelf = { view: 'MY_DOCS', caid };
    observed(this);
  }

  connect() {
    this.isLeft = false;
    this.leaving = new AbortController();
    const end = () => {
      this.isLeft = true;
      this.leaving.abort();
    };
    const guard = { isDirty: () => !this.isSaved && this.values.size > 0, saving: () => this.storing };
    return [this.load.start(), inject(FormManager).registerGuard(this.guard, guard), end];
  }

  private get all(): readonly FormField[] {
    return this.load.value?.form.fields ?? [];
  }
  get fields(): readonly FormField[] {
    return this.all.filter(isTyped);
  }
  get prefilledFields(): readonly FormField[] {
    return this.all.filter(isPrefilled);
  }
  get asksSignature(): boolean {
    return actionOf(this.document) === 'FILLABLE_ESIGN';
  }
  /** Somebody else signs after them. */
  get hasSecondSigner(): boolean {
    return this.all.some(({ name }) => name === signatureFieldNames[1]);
  }
  valueIn(field: FormField): string {
    return this.values.get(field.name) ?? field.value;
  }
  get missingFields(): readonly FormField[] {
    return this.fields.filter((field) => isBlank(field, this.valueIn(field)));
  }

  enter({ name, value: before }: FormField, value: string): void {
    if (value === before) this.values.delete(name);
    else this.values.set(name, value);
  }
  goTo(name: string): void {
    this.currentFieldName = name;
  }
  lookAt(page: number): void {
    if (page !== this.page) formAnalytics.turn(page, this.page, this.load.value!.form.pages.length);
    this.page = page;
  }

  private async read(): Promise<Opened> {
    const [blob, { formEngine }] = await Promise.all([contentsOf(this.shelf, this.document), import('@vandrel/pdf/write')]);
    const file = new Uint8Array(await blob.arrayBuffer());
    return { file, form: await formEngine.read(file) };
  }

  /** Their company may have added a field meanwhile: they go there before anything is sent. */
  private async findAdded(): Promise<boolean> {
    const now = await this.read().catch(logAndSwallow('It goes as its reader has it open.'));
    const known = this.all.map(({ name }) => name);
    const added = now?.form.fields.filter(({ name }) => !known.includes(name)) ?? [];
    if (added.length > 0) this.load.value = now;
    this.addedFieldName = added.find(isTyped)?.name;
    return this.addedFieldName !== undefined;
  }

  private async send(): Promise<void> {
    await this.checkLetters();
    if (await this.findAdded()) return;
    try {
      if (this.asksSignature) await this.sign();
      else {
        this.storing = this.store();
        await this.finish(await this.storing, 'documents.forms.saved');
      }
    } catch (error) {
      // Or whoever wants to leave would be kept by it.
      this.storing = undefined;
      formAnalytics.filled(this.document, this.all, this.load.value!.form.pages.length, false);
      const other = answeredDocumentIn(error) as WorkerDocumentRecord | undefined;
      if (other && this.known.isInDoubt && !this.asksSignature) return this.finish(other, 'documents.forms.saved');
      if (other) return this.findDone(other);
      if (!isGone(error)) {
        formAnalytics.failed();
        throw error;
      }
      await showMessage(documentGoneMessage(this.document.baseName), { showClose: false });
      tellGone('MY_DOCS', [this.document.id]);
      // Nobody can save it any more.
      this.isSaved = true;
      await this.leave();
    }
  }

  /** They would be missing on the page. */
  private async checkLetters(): Promise<void> {
    const { missingLetters } = await import('@vandrel/pdf/write');
    const letters = await missingLetters([...this.values.values()]);
    if (!letters) return;
    const told = message('ERROR', 'documents.forms.letters.header', 'documents.forms.letters.text', [], [[...letters].join(' ')]);
    throw objection(told);
  }

  private async store(): Promise<WorkerDocumentRecord> {
    const { shelf, document, load } = this;
    throwConflictIfFound(await findDocumentDoneMeanwhile(shelf, document));
    const { file, form } = load.value!;
    const { formEngine } = await import('@vandrel/pdf/write');
    const values = Object.fromEntries(this.values);
    const filled = await formEngine.fill(file, values, { isFinal: true });
    const { baseName, id: docId, category, classification, weId: weid } = document;
    const content = newFile([filled], `${baseName}.pdf`, { type: 'application/pdf' });
    const metadata = {
      ...factsOf(form.fields, { baseName, docId, classification }),
      docId,
      category,
      name: content.name,
      mimeType: content.type,
      size: content.size,
      isFillingIn: true,
      isUpdate: false,
      // Those of the form hold for its copies.
      ackDaysUntilDue: null,
      startDate: null,
      endDate: null,
    };
    // If there is a copy by the next try, it is from this one.
    if (!this.known.isInDoubt) this.known = new KnownRecord(values);
    const store = () => storeFilledForm({ view: 'MY_DOCS', caid: shelf.caid, weid }, metadata, content);
    const { document: stored } = await this.known.send(values, store);
    // What is signed has to be what has just been entered.
    if (!stored && this.asksSignature) throw new DataError('The documents service has not answered with the form.');
    const copy = (stored ?? document) as WorkerDocumentRecord;
    // From now on it is a document of its own.
    if (copy.id !== docId) tellChange('NEEDS_ATTENTION', { remove: [docId], add: copy.isNeedsAttn ? [copy] : [] }, shelf.caid);
    this.document = copy;
    return copy;
  }

  /** What they have entered goes first: it is signed as it stands on the page. */
  private async sign(): Promise<void> {
    const { shelf, document, load, leaving } = this;
    const signerOf = (copy: WorkerDocumentRecord) => documentToSign(shelf.caid, copy, { weid: copy.weId, order: 1 });
    const what: Signable = {
      caid: shelf.caid,
      id: document.id,
      apply: async (image) => signerOf(await this.store()).apply(image),
      confirm: (applied, signature) => signerOf(this.document).confirm(applied, signature),
    };
    const signed = await askForSignature(
      { signable: what, fullName: document.fullName, pageCount: load.value!.form.pages.length },
      leaving.signal,
    );
    if (signed) await this.finish(signed.document!, 'documents.signing.done');
  }

  private async finish(done: WorkerDocumentRecord, said: Key): Promise<void> {
    const { shelf, document } = this;
    this.isSaved = true;
    formAnalytics.filled(document, this.all, this.load.value!.form.pages.length, true);
    tellChange('NEEDS_ATTENTION', { remove: [document.id] }, shelf.caid);
    tellChange('MY_DOCS', { add: [{ ...done, isNeedsAttn: false }] }, shelf.caid);
    if (this.known.has(Object.fromEntries(this.values))) void toast(this.stage.opened?.from ? 'documents.forms.complete' : said);
    else await showMessage(filledMeanwhileMessage(document.baseName), { showClose: false });
    await this.leave();
  }

  /** In another window, say. */
  private async findDone(other: WorkerDocumentRecord): Promise<void> {
    this.isSaved = true;
    tellChange('NEEDS_ATTENTION', { remove: [this.document.id] }, this.shelf.caid);
    tellChange('MY_DOCS', { add: [{ ...other, isNeedsAttn: false }] }, this.shelf.caid);
    const told = this.asksSignature ? signedMeanwhileMessage : filledMeanwhileMessage;
    await showMessage(told(this.document.baseName), { showClose: false });
    await this.leave();
  }

  private async leave(): Promise<void> {
    if (!this.isLeft) await this.stage.leave();
  }
}
