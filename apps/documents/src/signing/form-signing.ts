import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import {
  PartyNotificationFactory,
  WorkertasksNotificationFactory,
} from '@vandrel/framework/notices';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { saveFile } from '@vandrel/framework/save-file';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { toast } from '@vandrel/framework/toasts';
import { PageViewerController } from '@vandrel/pdf/viewer';
import type { FormLanguage, GeneratedForm } from '@vandrel/people/forms';
import type { WorkerTask } from '@vandrel/people/records';
import { tellNotDownloaded } from '../actions/download';
import { switches } from '../data/codes';
import { isGone, loadFileContents, ownDocuments } from '../data/documents-service';
import { fileNameOf } from '../data/name';
import { answeredDocumentIn } from '../data/person-service';
import type { WorkerDocumentRecord } from '../data/records';
import { asPdf } from '../data/remote';
import { documentGoneMessage } from '../messages';
import type { Key } from '../texts/en';
import { askForSignature } from './ask-for-signature';
import { closeTask } from './close-task';
import { type FormKey, formContents, formToSign, generateForm } from './forms';
import { unlessSignedMeanwhile } from './signature-service';
import { generatedFormAnalytics } from './signing-analytics';

/**
 * What the drawer for a tax or bank form is opened with. With `previewOnly`, the form can't be
 * signed.
 */
export interface ESignDrawerContext extends FormKey {
  templateLanguage: FormLanguage;
  previewOnly: boolean;
  /** The id and the title of an existing form. If missing, a new form is generated. */
  docId?: string;
  documentTitle?: string;
  modalTitle: Key;
  /**
   * The task to which the form belongs. If the user has signed such a form since the task was
   * created, they don't sign it again.
   */
  onboardingTask?: Pick<WorkerTask, 'id' | 'taskType'> & Partial<Pick<WorkerTask, 'createdDate'>>;
  /** Where the drawer was opened, for analytics. */
  appLocation?: string;
}

/**
 * Tells the people screens that a person's taxes have changed. They use the new form, if it is
 * given, or else load the taxes again.
 */
function tellTaxesChanged(weid: string, change: { payload: GeneratedForm } | { caid: string }) {
  const command = 'payload' in change ? 'UPDATE_FROM_PAYLOAD' : 'UPDATE_FROM_REMOTE';
  inject(PartyNotificationFactory).emitPartyItem('app.party.federalTaxes', weid, {
    workerInfo: { weid },
    command,
    ...change,
  });
}

/** Returns the form that the drawer was opened with, if there is one in this language. */
function existingForm(
  { docId, documentTitle: name = 'document', templateLanguage }: ESignDrawerContext,
  language: FormLanguage,
) {
  return docId && language === templateLanguage ? { docId, name, templateLanguage } : undefined;
}

/** The controller of a form that is generated for one person, who reads and signs it. */
export class FormSigning {
  readonly drawer = new DrawerBase<ESignDrawerContext>();
  readonly pageViewer = new PageViewerController();
  readonly signing = new Action(() => this.sign());
  readonly downloading = new Action(() => this.download().catch(tellNotDownloaded));
  form: GeneratedForm | undefined = undefined;
  isSigned = false;
  private language: FormLanguage = 'en';
  private leaving = new AbortController();

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    this.leaving = new AbortController();
    void this.drawer.register(this, { id, init: () => this.begin() });
    return [this.pageViewer.end, () => this.leaving.abort()];
  }

  get canSign(): boolean {
    return (
      this.drawer.context?.previewOnly === false &&
      !this.isSigned &&
      this.pageViewer.state === 'open'
    );
  }
  get otherLanguage(): FormLanguage {
    return this.form?.templateLanguage === 'es' ? 'en' : 'es';
  }

  changeLanguage(): void {
    generatedFormAnalytics.language(
      this.drawer.context!,
      this.form!.templateLanguage,
      this.otherLanguage,
    );
    this.language = this.otherLanguage;
    void this.pageViewer.show(this.loadForm);
  }
  leave(): void {
    if (!this.isSigned) generatedFormAnalytics.cancel(this.drawer.context!);
    void this.drawer.close('cancel');
  }

  private async download() {
    await saveFile(this.fileName, await formContents(this.drawer.context!, this.form!));
  }
  private get fileName(): string {
    return fileNameOf(this.form!.name, 'pdf');
  }

  private begin() {
    this.form = undefined;
    this.isSigned = false;
    this.language = this.drawer.context!.templateLanguage;
    void this.pageViewer.show(this.loadForm);
  }

  /**
   * Returns the file to show: the form that is already signed, the existing one, or else a new one.
   */
  private async loadForm(): Promise<Blob> {
    const context = this.drawer.context!;
    const signed = this.form ? undefined : await this.signedForTask();
    if (signed) {
      this.finish();
      return asPdf(await loadFileContents({ view: 'MY_DOCS', caid: context.caid }, signed));
    }
    const existing = existingForm(context, this.language);
    if (existing) {
      this.form = existing;
      return formContents(context, existing);
    }
    const generated = await this.generate();
    this.useGenerated(generated);
    return formContents(context, generated);
  }
  private async generate(): Promise<GeneratedForm> {
    const context = this.drawer.context!;
    try {
      return await generateForm(context, this.language);
    } catch (error) {
      // The next try uses the previous language again.
      this.language = this.form?.templateLanguage ?? context.templateLanguage;
      throw error;
    }
  }
  private useGenerated(form: GeneratedForm) {
    this.form = form;
    this.tellTask({ inProgress: true, taskCompleted: false, documentMetadata: form });
    tellTaxesChanged(this.drawer.context!.weid, { payload: form });
    // The service returns a signed form if the person has already signed one for today.
    if (form.ackDate) this.finish();
  }
  /**
   * Returns the form that was already signed for this task. On a later day, the service would
   * generate a new one. The task may still be open, because completing it can fail.
   */
  private async signedForTask(): Promise<WorkerDocumentRecord | undefined> {
    const { caid, currentTemplateType, onboardingTask } = this.drawer.context!;
    if (!onboardingTask) return undefined;
    const { createdDate = '' } = onboardingTask;
    const documents = await ownDocuments(caid);
    return documents.find(
      ({ templateType, ackDate }) =>
        templateType === currentTemplateType && ackDate && ackDate >= createdDate,
    );
  }

  private async sign() {
    const { pageViewer, leaving } = this;
    const context = this.drawer.context!;
    generatedFormAnalytics.sign(context);
    try {
      const signable = unlessSignedMeanwhile(formToSign(context, this.form!), () =>
        this.signedForTask(),
      );
      const signature = await askForSignature(
        { signable, fullName: this.fileName, pageCount: pageViewer.count },
        leaving.signal,
      );
      if (!signature) return;
    } catch (error) {
      if (isGone(error)) {
        await showMessage(documentGoneMessage(this.form!.name), { showClose: false });
        await this.drawer.close();
        return;
      }
      if (!answeredDocumentIn(error)) throw error;
      // The signed form is found among the person's documents, so it is loaded from there.
      this.form = undefined;
      void pageViewer.show(this.loadForm);
      return;
    }
    const form = this.form!;
    void toast('documents.signing.done');
    this.finish();
    tellTaxesChanged(context.weid, { caid: context.caid });
    const lastPage = Number.POSITIVE_INFINITY;
    void pageViewer.show(() => formContents(context, form), lastPage);
  }

  private finish() {
    const { caid, onboardingTask, previewOnly } = this.drawer.context!;
    if (this.isSigned) return;
    this.isSigned = true;
    this.tellTask({ inProgress: false, taskCompleted: true });
    if (onboardingTask && !previewOnly) void closeTask(caid, onboardingTask);
  }

  private tellTask(item: object) {
    const { onboardingTask: task, previewOnly } = this.drawer.context!;
    if (!task || previewOnly || !isSwitchedOn(switches.formTasks)) return;
    inject(WorkertasksNotificationFactory).emitWorkertasksItem(task.id, {
      ...item,
      taskType: task.taskType,
    });
  }
}
