import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { PartyNotificationFactory, WorkertasksNotificationFactory } from '@vandrel/framework/notices';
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
import { contentsOf, isGone, ownDocuments } from '../data/documents-service';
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

/** For whoever has a tax or bank form made for somebody, to be signed or only looked at. */
export interface ESignDrawerContext extends FormKey {
  templateLanguage: FormLanguage;
  previewOnly: boolean;
  /** A form that is already there, and what it is called: none is made then. */
  docId?: string;
  documentTitle?: string;
  /** A key. */
  modalTitle: Key;
  /** One that was signed since the task is there is not signed again. */
  onboardingTask?: Pick<WorkerTask, 'id' | 'taskType'> & Partial<Pick<WorkerTask, 'createdDate'>>;
  /** For the reports: where it was opened. */
  appLocation?: string;
}

/** The people screens read a person's taxes anew when they hear this. */
const taxes = { source: 'app.party.federalTaxes', made: 'UPDATE_FROM_PAYLOAD', changed: 'UPDATE_FROM_REMOTE' };

/** The form that the opener names: in the other language a new one is made. */
function givenIn({ docId, documentTitle: name = 'document', templateLanguage }: ESignDrawerContext, language: FormLanguage) {
  return docId && language === templateLanguage ? { docId, name, templateLanguage } : undefined;
}

/** A form that is made for one person, read by them and signed. */
export class FormSigning {
  readonly drawer = new DrawerBase<ESignDrawerContext>();
  readonly viewing = new PageViewerController();
  readonly signing = new Action(() => this.sign());
  readonly downloading = new Action(() => this.download().catch(tellNotDownloaded));
  form: GeneratedForm | undefined = undefined;
  isSigned = false;
  /** What the next one is made in. */
  private language: FormLanguage = 'en';
  private leaving = new AbortController();

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    this.leaving = new AbortController();
    void this.drawer.register(this, { id, init: () => this.begin() });
    return [this.viewing.end, () => this.leaving.abort()];
  }

  get canSign(): boolean {
    return this.drawer.context?.previewOnly === false && !this.isSigned && this.viewing.state === 'open';
  }
  /** Spanish for who reads it in English, and the other way round. */
  get otherLanguage(): FormLanguage {
    return this.form?.templateLanguage === 'es' ? 'en' : 'es';
  }

  changeLanguage(): void {
    generatedFormAnalytics.language(this.drawer.context!, this.form!.templateLanguage, this.otherLanguage);
    this.language = this.otherLanguage;
    void this.viewing.show(this.make);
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
    void this.viewing.show(this.make);
  }

  private async make(): Promise<Blob> {
    const context = this.drawer.context!;
    const signed = this.form ? undefined : await this.signedForTask();
    if (signed) {
      this.finish();
      return asPdf(await contentsOf({ view: 'MY_DOCS', caid: context.caid }, signed));
    }
    const given = givenIn(context, this.language);
    if (given) {
      this.form = given;
      return formContents(context, given);
    }
    let form: GeneratedForm;
    try {
      form = await generateForm(context, this.language);
    } catch (error) {
      // The next try makes it as it was before.
      this.language = this.form?.templateLanguage ?? context.templateLanguage;
      throw error;
    }
    this.take(form);
    return formContents(context, form);
  }
  /** On another day than that the service makes a new one; and its task may have stayed open all the same. */
  private async signedForTask(): Promise<WorkerDocumentRecord | undefined> {
    const { caid, currentTemplateType, onboardingTask } = this.drawer.context!;
    if (!onboardingTask) return undefined;
    const { createdDate = '' } = onboardingTask;
    const documents = await ownDocuments(caid);
    return documents.find(({ templateType, ackDate }) => templateType === currentTemplateType && ackDate && ackDate >= createdDate);
  }
  private take(form: GeneratedForm) {
    const { weid } = this.drawer.context!;
    this.form = form;
    this.tellTask({ inProgress: true, taskCompleted: false, documentMetadata: form });
    inject(PartyNotificationFactory).emitPartyItem(taxes.source, weid, { workerInfo: { weid }, command: taxes.made, payload: form });
    if (form.ackDate) this.finish();
  }

  private async sign() {
    const { viewing, leaving } = this;
    const context = this.drawer.context!;
    generatedFormAnalytics.sign(context);
    try {
      const what = unlessSignedMeanwhile(formToSign(context, this.form!), () => this.signedForTask());
      if (!(await askForSignature({ signable: what, fullName: this.fileName, pageCount: viewing.count }, leaving.signal))) return;
    } catch (error) {
      if (isGone(error)) {
        await showMessage(documentGoneMessage(this.form!.name), { showClose: false });
        return this.drawer.close();
      }
      if (!answeredDocumentIn(error)) throw error;
      // The one that was signed stands among their documents.
      this.form = undefined;
      return void viewing.show(this.make);
    }
    const form = this.form!;
    void toast('documents.signing.done');
    this.finish();
    const { weid, caid } = context;
    inject(PartyNotificationFactory).emitPartyItem(taxes.source, weid, { workerInfo: { weid }, command: taxes.changed, caid });
    void viewing.show(() => formContents(context, form), Number.POSITIVE_INFINITY);
  }

  private finish() {
    const { caid, onboardingTask, previewOnly } = this.drawer.context!;
    if (this.isSigned) return;
    this.isSigned = true;
    this.tellTask({ inProgress: false, taskCompleted: true });
    if (onboardingTask && !previewOnly) void closeTask(caid, onboardingTask);
  }

  /** The task that it is made for hears how far it is. */
  private tellTask(item: object) {
    const { onboardingTask: task, previewOnly } = this.drawer.context!;
    if (!task || previewOnly || !isSwitchedOn(switches.formTasks)) return;
    inject(WorkertasksNotificationFactory).emitWorkertasksItem(task.id, { ...item, taskType: task.taskType });
  }
}
