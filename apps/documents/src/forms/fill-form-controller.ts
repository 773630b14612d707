import { newFile } from '@vandrel/core/browser-file';
import { Action } from '@vandrel/framework/action';
import { DataError, objection } from '@vandrel/framework/errors';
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
import {
  findDocumentDoneMeanwhile,
  isGone,
  loadFileContents,
  type Shelf,
} from '../data/documents-service';
import { answeredDocumentIn, storeFilledForm, throwConflictIfFound } from '../data/person-service';
import type { WorkerDocumentRecord } from '../data/records';
import { timed } from '../data/remote';
import {
  documentGoneMessage,
  filledMeanwhileMessage,
  message,
  signedMeanwhileMessage,
} from '../messages';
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

/** True if the portal fills in the field, either with personal data or with a custom field. */
export const isPrefilled = ({ places: [place] }: FormField): boolean =>
  place?.data.isSmartField === 'true' || place?.data.isCustomField === 'true';
const isTyped = (field: FormField) =>
  !field.isReadOnly &&
  !isPrefilled(field) &&
  field.kind !== fieldKinds.signature &&
  field.kind !== 'other';
export const nameOfField = ({ places: [place], label, name }: FormField): string =>
  place?.data.name || label || name;

/**
 * True if a required field is empty. This is never the case for check boxes, as an empty one means
 * "no".
 */
export const isBlank = ({ kind, isRequired }: FormField, value: string): boolean =>
  isRequired && kind !== 'Btn' && value.trim() === '';

let count = 0;

/**
 * The controller of a form that the user fills in, and signs if required. The service keeps one
 * copy, even if the form is sent several times.
 */
export class FillFormController {
  document: WorkerDocumentRecord;
  /** The entered values by the name of the field. */
  readonly values = observable.map<string, string>();
  /** The name of the field that has the focus. */
  currentFieldName = '';
  /** The name of a field that the company has added since the form was opened. */
  addedFieldName: string | undefined = undefined;
  readonly guard = `documents-form-${++count}`;
  readonly load = new Load(() => timed('Documents: Load Form to Fill Out', this.loadForm));
  readonly sending = new Action(() => this.send(), fillFormMessageArea);
  readonly shelf: Shelf;
  private page = 1;
  private isLeft = false;
  private isSaved = false;
  /** The values that the service has in the user's copy. */
  private knownValues = new KnownRecord<Record<string, string>>({});
  private storing: Promise<WorkerDocumentRecord> | undefined = undefined;
  private leaving = new AbortController();

  constructor(
    private readonly stage: DocumentsStage,
    caid: string,
  ) {
    this.document = stage.openedDocument!.document as WorkerDocumentRecord;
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
    const guard = {
      isDirty: () => !this.isSaved && this.values.size > 0,
      saving: () => this.storing,
    };
    return [this.load.start(), inject(FormManager).registerGuard(this.guard, guard), end];
  }

  private get allFields(): readonly FormField[] {
    return this.load.value?.form.fields ?? [];
  }
  get fields(): readonly FormField[] {
    return this.allFields.filter(isTyped);
  }
  get prefilledFields(): readonly FormField[] {
    return this.allFields.filter(isPrefilled);
  }
  get asksSignature(): boolean {
    return actionOf(this.document) === 'FILLABLE_ESIGN';
  }
  /** True if another person signs after the user. */
  get hasSecondSigner(): boolean {
    return this.allFields.some(({ name }) => name === signatureFieldNames[1]);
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

  private async loadForm(): Promise<Opened> {
    const [blob, { formEngine }] = await Promise.all([
      loadFileContents(this.shelf, this.document),
      import('@vandrel/pdf/write'),
    ]);
    const file = new Uint8Array(await blob.arrayBuffer());
    return { file, form: await formEngine.read(file) };
  }

  /** Throws if the form was already filled in or signed, for example in another window. */
  private async throwIfDone(): Promise<void> {
    const done = await findDocumentDoneMeanwhile(this.shelf, this.document);
    throwConflictIfFound(done);
  }

  /**
   * Looks for fields that the company has added since the form was opened. If there is one, the
   * form isn't sent, and the user can fill in the new field.
   */
  private async hasAddedField(): Promise<boolean> {
    const current = await this.loadForm();
    const knownNames = this.allFields.map(({ name }) => name);
    const added = current.form.fields.filter(({ name }) => !knownNames.includes(name));
    if (added.length > 0) this.load.value = current;
    this.addedFieldName = added.find(isTyped)?.name;
    return this.addedFieldName !== undefined;
  }

  private async send(): Promise<void> {
    await this.checkLetters();
    try {
      await this.throwIfDone();
      const mustFillInMore = await this.hasAddedField();
      if (mustFillInMore) return;
      if (this.asksSignature) await this.sign();
      else {
        this.storing = this.store();
        const stored = await this.storing;
        await this.finish(stored, 'documents.forms.saved');
      }
    } catch (error) {
      // Without this, a user who wants to leave would wait for the failed save.
      this.storing = undefined;
      this.reportSave({ isSuccess: false });
      const doneMeanwhile = answeredDocumentIn(error) as WorkerDocumentRecord | undefined;
      if (doneMeanwhile && this.knownValues.isInDoubt && !this.asksSignature)
        return this.finish(doneMeanwhile, 'documents.forms.saved');
      if (doneMeanwhile) return this.showDoneMeanwhile(doneMeanwhile);
      if (!isGone(error)) {
        formAnalytics.failed();
        throw error;
      }
      await showMessage(documentGoneMessage(this.document.baseName), { showClose: false });
      tellGone('MY_DOCS', [this.document.id]);
      // The form was deleted, so the user isn't asked about unsaved changes.
      this.isSaved = true;
      await this.leave();
    }
  }

  /**
   * Throws if the file's font lacks some of the entered characters, as they would be missing on the
   * page.
   */
  private async checkLetters(): Promise<void> {
    const { missingLetters } = await import('@vandrel/pdf/write');
    const letters = await missingLetters([...this.values.values()]);
    if (!letters) return;
    const unsupportedLetters = message(
      'ERROR',
      'documents.forms.letters.header',
      'documents.forms.letters.text',
      { actions: [], args: [[...letters].join(' ')] },
    );
    throw objection(unsupportedLetters);
  }

  private async store(): Promise<WorkerDocumentRecord> {
    const { shelf, document, load } = this;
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
      // The form's own dates also apply to the copies.
      ackDaysUntilDue: null,
      startDate: null,
      endDate: null,
    };
    // If the response is lost, the next try may find a copy with these values.
    if (!this.knownValues.isInDoubt) this.knownValues = new KnownRecord(values);
    const store = () =>
      storeFilledForm({ view: 'MY_DOCS', caid: shelf.caid, weid }, metadata, content);
    const { document: stored } = await this.knownValues.send(values, store);
    // The user signs the stored copy, so it must have the values that they have just entered.
    if (!stored && this.asksSignature)
      throw new DataError('The documents service has not answered with the form.');
    const copy = (stored ?? document) as WorkerDocumentRecord;
    // The service has created a copy with its own id. It takes the form's place in the list.
    if (copy.id !== docId)
      tellChange(
        'NEEDS_ATTENTION',
        { remove: [docId], add: copy.isNeedsAttn ? [copy] : [] },
        shelf.caid,
      );
    this.document = copy;
    return copy;
  }

  /**
   * Signs the form. The entered values are stored first, so that the signature applies to what the
   * user sees.
   */
  private async sign(): Promise<void> {
    const { shelf, document, load, leaving } = this;
    const signableCopy = (copy: WorkerDocumentRecord) =>
      documentToSign(shelf.caid, copy, { weid: copy.weId, order: 1 });
    const signable: Signable = {
      caid: shelf.caid,
      id: document.id,
      apply: async (image) => {
        await this.throwIfDone();
        const copy = await this.store();
        return signableCopy(copy).apply(image);
      },
      confirm: (applied, signature) => signableCopy(this.document).confirm(applied, signature),
    };
    const signed = await askForSignature(
      { signable, fullName: document.fullName, pageCount: load.value!.form.pages.length },
      leaving.signal,
    );
    if (signed) await this.finish(signed.document!, 'documents.signing.done');
  }

  private reportSave({ isSuccess }: { isSuccess: boolean }) {
    const pageCount = this.load.value!.form.pages.length;
    formAnalytics.filled(this.document, this.allFields, { pageCount, isSuccess });
  }

  private async finish(done: WorkerDocumentRecord, doneText: Key): Promise<void> {
    const { shelf, document } = this;
    this.isSaved = true;
    this.reportSave({ isSuccess: true });
    tellChange('NEEDS_ATTENTION', { remove: [document.id] }, shelf.caid);
    tellChange('MY_DOCS', { add: [{ ...done, isNeedsAttn: false }] }, shelf.caid);
    const areValuesSaved = this.knownValues.has(Object.fromEntries(this.values));
    if (areValuesSaved)
      void toast(this.stage.openedDocument?.from ? 'documents.forms.complete' : doneText);
    else await showMessage(filledMeanwhileMessage(document.baseName), { showClose: false });
    await this.leave();
  }

  /** Called if the form was already filled in or signed, for example in another window. */
  private async showDoneMeanwhile(done: WorkerDocumentRecord): Promise<void> {
    this.isSaved = true;
    tellChange('NEEDS_ATTENTION', { remove: [this.document.id] }, this.shelf.caid);
    tellChange('MY_DOCS', { add: [{ ...done, isNeedsAttn: false }] }, this.shelf.caid);
    const messageFor = this.asksSignature ? signedMeanwhileMessage : filledMeanwhileMessage;
    await showMessage(messageFor(this.document.baseName), { showClose: false });
    await this.leave();
  }

  private async leave(): Promise<void> {
    if (!this.isLeft) await this.stage.leave();
  }
}
