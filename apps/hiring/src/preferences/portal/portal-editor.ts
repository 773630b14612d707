import { Action } from '@vandrel/framework/action';
import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import type { ValidationError } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { DirtyPromptMessage, messageTextOf } from '@vandrel/framework/messages';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { runInAction } from 'mobx';
import type { PreferenceDrawerContext } from '../cards';
import { preferencesService } from '../client';
import type { JobPortal } from '../records';
import { changePicture, type ImageType, imageIn } from './picture';
import { type PortalField, portalAnalytics } from './portal-analytics';
import { draftOf, formOf, type PortalForm } from './portal-form';
import type { Key } from './texts/en';

const textOf = translator();

const fields: readonly PortalField[] = ['companyName', 'description', 'urlName', 'color'];
const unsaved: Key = 'portal.unsaved';

/**
 * Controls the drawer that edits the job portal. Images are saved at once, and not together with
 * the form.
 */
export class PortalEditor {
  readonly edit = new EditDrawer<PortalForm, PreferenceDrawerContext>({
    open: async ({ caid }) => {
      const portal = await preferencesService.portal({ caid });
      this.setPortal(portal);
      this.storedForm = formOf(portal);
      this.reportedForm = this.storedForm;
      return this.storedForm;
    },
    loadCurrent: async ({ caid }) => {
      const portal = await preferencesService.portal({ caid });
      this.storedForm = formOf(portal);
      return this.storedForm;
    },
    save: (form) => this.save(form),
    toast: 'portal.saved',
    message: new DirtyPromptMessage(unsaved),
    onLeaveQuestion: ({ cause }) => portalAnalytics.ask(cause, textOf(unsaved)),
    onLeaveAnswer: (stays) => portalAnalytics.answer(stays, textOf(unsaved)),
    onLeave: ({ cause }) => cause !== 'saved' && portalAnalytics.cancel(cause, this.visiblePortal),
  });
  /** The saved portal, as applicants see it now. */
  portal: JobPortal | undefined = undefined;
  readonly removing = new Action((type: ImageType) => this.remove(type), this.edit.formId);
  private storedForm!: PortalForm;
  /** The values that were already reported to analytics. */
  private reportedForm: PortalForm | undefined = undefined;

  constructor() {
    observed(this);
  }
  readonly connect = this.edit.connect;

  /** True if the portal gets a new address. Links to the old one will stop working. */
  get isUrlChanged(): boolean {
    return this.edit.value?.urlName.trim() !== this.portal?.urlName;
  }
  private get visiblePortal(): Partial<JobPortal> {
    return { ...this.portal, color: this.edit.value?.color };
  }

  /** Called when the user leaves a field. */
  trackField(field: PortalField): void {
    const value = this.edit.value![field];
    if (!this.reportedForm || value === this.reportedForm[field]) return;
    this.reportedForm = { ...this.reportedForm, [field]: value };
    portalAnalytics.edit(field, value);
    if (field === 'urlName' && this.isUrlChanged)
      portalAnalytics.showWarning(textOf('portal.moved'));
  }

  upload(type: ImageType): void {
    const former = imageIn(this.portal!, type);
    portalAnalytics.openImage(type, former !== undefined);
    const { caid } = this.edit.context!;
    void this.edit.openDrawer('vandrel.app.candidatemanagement.drawers.jobPortalImage', {
      caid,
      type,
      formerAddress: former,
      onUploaded: this.setPortal,
    });
  }

  private setPortal(portal: JobPortal) {
    this.portal = portal;
  }

  private async remove(type: ImageType) {
    const header = `portal.image.${type}.removeHeader` satisfies Key;
    const yes = `portal.image.${type}.remove` satisfies Key;
    const isConfirmed = await agreedTo({
      header,
      text: 'portal.image.removeText',
      yes,
      isDestructive: true,
    });
    if (!isConfirmed) return;
    const { caid } = this.edit.context!;
    const picture = { caid, type, formerAddress: imageIn(this.portal!, type) };
    const portal = await changePicture(picture, () =>
      preferencesService.removeImage({ caid, imageType: type }),
    );
    runInAction(() => this.setPortal(portal));
    portalAnalytics.removeImage(type);
  }

  private async save(form: PortalForm) {
    const changed = fields.filter((name) => form[name] !== this.storedForm[name]);
    const { caid } = this.edit.context!;
    const report = (isDone: boolean) => portalAnalytics.save(isDone, this.visiblePortal, changed);
    try {
      await trackOutcome(preferencesService.savePortal({ caid }, draftOf(form)), report);
    } catch (error) {
      const messages = (error as ValidationError).messageGroup?.messages ?? [];
      for (const message of messages) portalAnalytics.showError(textOf(messageTextOf(message)));
      throw error;
    }
  }
}
