import { Action } from '@vandrel/framework/action';
import { DrawerManager } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { textBy } from '@vandrel/framework/locale';
import { agreed } from '@vandrel/framework/notifications';
import { whileHere } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import type { FormSettings, FormToPublish } from '../adding/adding';
import { tellChange, tellGone } from '../data/changes';
import { dayIn } from '../data/days';
import { companyDocuments, contentsOf, detailsOf, documentNow, isGone, type Shelf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { timed } from '../data/remote';
import { changeForm } from '../data/storing';
import { sharedNow } from '../editing/sharing-changes';
import { documentIsGone } from '../messages';
import type { DocumentsStage } from '../stage/stage';
import type { Editor, Placed } from './editor';
import { factsOfFields } from './facts';
import { formReports, publishingReports } from './reports';
import { formIn } from './source';

const textOf = textBy();

export const editorErrors = 'docmanagement-webviewer-error';

export const isShared = ({ sharedGroups = [], sharedWorkers = [] }: DocumentRecord): boolean =>
  sharedGroups.length + sharedWorkers.length > 0;

/** A new form goes to those whom its maker chooses; a changed one takes the place of the former, unless somebody has filled that in. */
export class FormSaving {
  readonly saving = new Action(() => this.save(), editorErrors);
  private readonly shelf: Shelf;
  /** What the service has may be what went out from here. */
  private isOut = false;
  /** What has been sent already goes again under the same id. */
  private sent: { placed: readonly Placed[]; uploadId: string } | undefined = undefined;
  /** Those that were called the same before one was published from here, of which nobody knows whether it is there. */
  private before: Promise<readonly DocumentRecord[] | undefined> | undefined = undefined;

  constructor(
    private readonly editor: Editor,
    private readonly stage: DocumentsStage,
    caid: string,
    private document?: DocumentRecord,
  ) {
    this.shelf = { view: 'COMPANY', caid };
  }

  private async save(): Promise<void> {
    if (this.before) await this.findPublished();
    const { editor, document, shelf } = this;
    const isHere = whileHere();
    try {
      // Also of one that is shared with nobody: it may have been, and what they have filled in is still there.
      const details = document && (await timed('Documents: Check If Form Is Filled In', () => detailsOf(shelf, document)));
      // Where the service doesn't say, somebody may have.
      const isFilledIn = document !== undefined && details?.shareInfo?.actionCount !== 0;
      if (document && !isFilledIn && !this.isOut) await this.catchUp(document);
      const file = await editor.export();
      const isReplaced = document !== undefined && !isFilledIn && isShared(document);
      const names = editor.fields.flatMap(({ name }) => name ?? []);
      if (!document || isReplaced) formReports.save(!document, names);
      if (isReplaced) return await this.replace(document, file);
      await this.publish(file, isFilledIn, isHere);
    } catch (error) {
      if (!document || !isGone(error)) {
        formReports.failed(editor.making);
        throw error;
      }
      await agreed(documentIsGone(document.baseName), { showClose: false });
      tellGone('COMPANY', [document.id]);
      editor.markSaved();
      await this.stage.leave();
    }
  }

  private factsOf(isUpdate: boolean) {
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

  private async replace(document: DocumentRecord, file: File): Promise<void> {
    const { editor, shelf } = this;
    if (this.sent?.placed !== editor.placed) this.sent = { placed: editor.placed, uploadId: Tracker.generateUUID() };
    const { uploadId } = this.sent;
    const present = await documentNow(shelf, document);
    // The whole record: what it is called by now, whom it is for, until when, and who has made it, stays.
    const { baseName, fullName: name, createdBySSOGuid } = present;
    const facts = { ...this.factsOf(true), baseName, uploadId, name, createdBySSOGuid };
    const metadata = { ...present, ...facts, mimeType: file.type, size: file.size };
    const storing = timed('Documents: Save Edited Form', () => changeForm(shelf, metadata, file));
    this.isOut = true;
    editor.waitFor(storing);
    const { document: stored } = await storing;
    tellChange('COMPANY', stored ? { [stored.id === document.id ? 'edit' : 'add']: [stored] } : {}, shelf.caid);
    void toast(textOf('documents.forms.saved'));
    await this.end();
  }

  /** What a colleague has made of the fields meanwhile stays. */
  private async catchUp(document: DocumentRecord): Promise<void> {
    const { updatedOn } = await documentNow(this.shelf, document);
    if (updatedOn === document.updatedOn) return;
    const file = new Uint8Array(await (await contentsOf(this.shelf, document)).arrayBuffer());
    if (!isEqual(file, this.editor.source.file)) this.editor.catchUp(file, await formIn(file));
  }

  private async publish(file: File, isCopy: boolean, isHere: () => boolean): Promise<void> {
    const { document, shelf } = this;
    const facts = { ...this.factsOf(Boolean(document) && !isCopy), category: document?.category };
    const settings = document && (await this.settingsOf(document, shelf));
    const before = this.namesakes().catch(logAndSwallow('It is published all the same.'));
    const { making } = this.editor;
    const reports: FormToPublish['reports'] = {
      sent: (distribution) => {
        if (!document) formReports.end('Save');
        publishingReports.choices(making, { ...settings, category: document?.category }, distribution);
      },
      stored: (distribution) => publishingReports.saved(making, distribution),
      failed: (error) => publishingReports.failed(making, error),
    };
    const onLost = () => {
      this.before = before;
      this.isOut = true;
    };
    const form = { file, facts, settings, isCopy, reports, onPublished: () => void this.end(), onLost };
    const context = { view: 'COMPANY', form } as const;
    if (isHere()) await inject(DrawerManager).openDrawer('vandrel.app.docmanagement.drawers.setAndSaveDrawer', 'appDrawer', context);
  }

  private async namesakes(): Promise<DocumentRecord[]> {
    const { name } = this.editor.source;
    const { rows } = await companyDocuments(this.shelf.caid, { offset: 0, limit: 100, sortAsc: true, search: name });
    return rows.filter(({ baseName }) => baseName === name);
  }
  /** Whoever goes back to the fields and publishes it once more changes the one that is there. */
  private async findPublished(): Promise<void> {
    const before = await this.before;
    const found = before && (await this.namesakes()).find(({ id }) => !before.some((one) => one.id === id));
    this.document = found ?? this.document;
    this.before = undefined;
  }

  private async settingsOf(document: DocumentRecord, shelf: Shelf): Promise<FormSettings> {
    const { sharing, daysUntilDue, notification } = await sharedNow({ document, shelf });
    return { sharing, daysUntilDue, notification, start: dayIn(document.startDate), end: dayIn(document.endDate) };
  }

  private async end(): Promise<void> {
    this.editor.markSaved();
    await this.stage.leave();
  }
}
