import { Action } from '@vandrel/framework/action';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { showMessage } from '@vandrel/framework/notifications';
import { stillHereCheck } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { differenceBy, isEqual, memoize } from 'es-toolkit';
import type { FormSettings, FormToPublish } from '../adding/adding-controller';
import { tellChange, tellGone } from '../data/changes';
import { dayIn } from '../data/days';
import {
  companyDocuments,
  detailsOf,
  isGone,
  loadFileContents,
  reloadDocument,
  type Shelf,
} from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { timed } from '../data/remote';
import { changeForm } from '../data/storing';
import { loadShareSettings } from '../editing/sharing-changes';
import { documentGoneMessage } from '../messages';
import type { DocumentsStage } from '../stage/stage';
import type { Editor, EditorField } from './editor';
import { factsOfFields } from './facts';
import { formAnalytics, publishingAnalytics } from './form-analytics';
import { formIn } from './form-source';

export const formEditorMessageArea = 'docmanagement-webviewer-error';

export const isShared = ({ sharedGroups = [], sharedWorkers = [] }: DocumentRecord): boolean =>
  sharedGroups.length + sharedWorkers.length > 0;

/**
 * Saves the form of the editor. For a new form, the user first chooses its readers. An edited form
 * replaces the old version, unless readers have already filled that in.
 */
export class FormSaving {
  readonly saving = new Action(() => this.save(), formEditorMessageArea);
  private readonly shelf: Shelf;
  /**
   * Returns the same id for the same fields, so that the service recognizes a form that is sent
   * again.
   */
  private readonly uploadIdOf = memoize((_: readonly EditorField[]) => Tracker.generateUUID());
  /**
   * Set when a save was sent whose result may be unknown. The next save first calls this to find
   * the stored form, and updates it.
   */
  private findSent: (() => Promise<DocumentRecord | undefined>) | undefined = undefined;

  constructor(
    private readonly editor: Editor,
    private readonly stage: DocumentsStage,
    caid: string,
    /** The form to edit. Missing for a new one. */
    private document?: DocumentRecord,
  ) {
    this.shelf = { view: 'COMPANY', caid };
  }

  private async save(): Promise<void> {
    if (this.findSent) this.document = await this.findSent();
    const { editor, document, shelf } = this;
    const isHere = stillHereCheck();
    try {
      // This is also checked for forms without readers. The form may have had some, and their
      // answers still exist.
      const details =
        document &&
        (await timed('Documents: Check If Form Is Filled In', () => detailsOf(shelf, document)));
      // If the response has no count, the form is treated as filled in.
      const isFilledIn = document !== undefined && details?.shareInfo?.actionCount !== 0;
      const documentToReplace = isFilledIn ? undefined : document;
      if (documentToReplace) await this.mergeColleaguesChanges(documentToReplace);
      if (documentToReplace && isShared(documentToReplace)) await this.replace(documentToReplace);
      else await this.publish({ isCopy: isFilledIn, isHere });
    } catch (error) {
      if (!document || !isGone(error)) {
        formAnalytics.failed(editor.formToTrack);
        throw error;
      }
      await showMessage(documentGoneMessage(document.baseName), { showClose: false });
      tellGone('COMPANY', [document.id]);
      await this.end();
    }
  }

  /**
   * Merges changes that a colleague has saved meanwhile. After a first try to save, the changes may
   * be the user's own, so nothing is merged.
   */
  private async mergeColleaguesChanges(document: DocumentRecord): Promise<void> {
    const { editor, shelf } = this;
    if (this.findSent) return;
    const current = await reloadDocument(shelf, document);
    if (current.updatedOn === document.updatedOn) return;
    const contents = await loadFileContents(shelf, document);
    const file = new Uint8Array(await contents.arrayBuffer());
    if (!isEqual(file, editor.source.file)) editor.mergeStoredFile(file, await formIn(file));
  }

  private factsFor({ isUpdate }: { isUpdate: boolean }) {
    const { editor, document } = this;
    return {
      ...factsOfFields(editor.fields),
      caId: this.shelf.caid,
      baseName: editor.source.name,
      classification: document?.classification,
      docId: document?.id,
      isFillingIn: false,
      isUpdate,
    } as const;
  }

  /**
   * Saves the edited form in place of the old one. Its current name, readers, dates and creator
   * stay the same.
   */
  private async replace(document: DocumentRecord): Promise<void> {
    const { editor, shelf } = this;
    const uploadId = this.uploadIdOf(editor.placedFields);
    const file = await editor.export();
    formAnalytics.save(editor.fields, { isNew: false });
    const current = await reloadDocument(shelf, document);
    const { baseName, fullName: name, createdBySSOGuid } = current;
    const facts = this.factsFor({ isUpdate: true });
    const metadata = {
      ...current,
      ...facts,
      baseName,
      uploadId,
      name,
      createdBySSOGuid,
      mimeType: file.type,
      size: file.size,
    };
    const storing = timed('Documents: Save Edited Form', () => changeForm(shelf, metadata, file));
    this.findSent = async () => this.document;
    editor.waitFor(storing);
    const { document: stored } = await storing;
    const changeKind = stored?.id === document.id ? 'edit' : 'add';
    // Without the stored form, the list loads again.
    tellChange('COMPANY', stored ? { [changeKind]: [stored] } : {}, shelf.caid);
    void toast('documents.forms.saved');
    await this.end();
  }

  /** `isHere` returns whether the user is still on the page where they have started to save. */
  private async publish({ isCopy, isHere }: { isCopy: boolean; isHere(): boolean }): Promise<void> {
    const { document, editor } = this;
    const file = await editor.export();
    if (!document) formAnalytics.save(editor.fields, { isNew: true });
    const isUpdate = document !== undefined && !isCopy;
    const facts = { ...this.factsFor({ isUpdate }), category: document?.category };
    const settings = document && (await this.settingsOf(document));
    const sameNameBefore = await this.documentsWithSameName();
    const { formToTrack } = editor;
    const analytics: FormToPublish['analytics'] = {
      sent: (distribution) => {
        if (!document) formAnalytics.end('Save');
        publishingAnalytics.choices(
          formToTrack,
          { ...settings, category: document?.category },
          distribution,
        );
      },
      stored: (distribution) => publishingAnalytics.saved(formToTrack, distribution),
      failed: (error) => publishingAnalytics.failed(formToTrack, error),
    };
    const onLost = () => {
      this.findSent = async () => {
        const sameName = await this.documentsWithSameName();
        const [added] = differenceBy(sameName, sameNameBefore, ({ id }) => id);
        return added ?? document;
      };
    };
    const form = {
      file,
      facts,
      settings,
      isCopy,
      analytics,
      onPublished: () => void this.end(),
      onLost,
    };
    const context = { view: 'COMPANY', form } as const;
    if (isHere())
      await inject(DrawerManager).openDrawer(
        'vandrel.app.docmanagement.drawers.setAndSaveDrawer',
        'appDrawer',
        context,
      );
  }

  /** Returns the documents with the same name as this form. */
  private async documentsWithSameName(): Promise<DocumentRecord[]> {
    const { name } = this.editor.source;
    const { rows } = await companyDocuments(this.shelf.caid, {
      offset: 0,
      limit: 100,
      sortAsc: true,
      search: name,
    });
    return rows.filter(({ baseName }) => baseName === name);
  }

  private async settingsOf(document: DocumentRecord): Promise<FormSettings> {
    const { sharing, daysUntilDue, notification } = await loadShareSettings({
      document,
      shelf: this.shelf,
    });
    return {
      sharing,
      daysUntilDue,
      notification,
      start: dayIn(document.startDate),
      end: dayIn(document.endDate),
    };
  }

  private async end(): Promise<void> {
    this.editor.markSaved();
    await this.stage.leave();
  }
}
