import { Action } from '@vandrel/framework/action';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { agreed } from '@vandrel/framework/notifications';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { tellChange, tellGone } from '../data/changes';
import { detailsOf, isGone, type Shelf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { changeForm } from '../data/storing';
import { documentIsGone } from '../messages';
import type { DocumentsStage } from '../stage/stage';
import type { Editor, Placed } from './editor';
import { factsOfFields } from './facts';
import { formReports } from './reports';

export const editorErrors = 'docmanagement-webviewer-error';

const timed = { category: 'Critical Transaction' };

/** A new form goes to those whom its maker chooses; a changed one takes the place of the former, unless somebody has filled that in. */
export class FormSaving {
  readonly saving = new Action(() => this.save(), editorErrors);
  private readonly shelf: Shelf;
  /** What has been sent already goes again under the same id. */
  private sent: { placed: readonly Placed[]; uploadId: string } | undefined = undefined;

  constructor(
    private readonly editor: Editor,
    private readonly stage: DocumentsStage,
    caid: string,
    private readonly document?: DocumentRecord,
  ) {
    this.shelf = { view: 'COMPANY', caid };
  }

  private async save(): Promise<void> {
    const { editor, document, shelf } = this;
    try {
      const isShared = Boolean(document?.sharedGroups?.length || document?.sharedWorkers?.length);
      const details =
        document && isShared ? await measured('Documents: Check If Form Is Filled In', timed, () => detailsOf(shelf, document)) : undefined;
      const hasReaders = (details?.shareInfo.actionCount ?? 0) > 0;
      const file = await editor.export();
      formReports.save(
        !document,
        editor.fields.flatMap(({ name }) => name ?? []),
      );
      if (document && isShared && !hasReaders) return await this.replace(document, file);
      await this.publish(file, hasReaders);
    } catch (error) {
      if (!document || !isGone(error)) throw error;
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
    const { category, fullName: name } = document;
    const metadata = { ...this.factsOf(true), uploadId: this.sent.uploadId, category, name, mimeType: file.type, size: file.size };
    const { document: stored } = await measured('Documents: Save Edited Form', timed, () => changeForm(shelf, metadata, file));
    tellChange('COMPANY', stored!.id === document.id ? { edit: [stored!] } : { add: [stored!] }, shelf.caid);
    void inject(ToastFactory).showSimpleToast(inject(LocaleService).text('documents.forms.saved'));
    await this.end();
  }

  private async publish(file: File, isCopy: boolean): Promise<void> {
    const facts = { ...this.factsOf(Boolean(this.document) && !isCopy), category: this.document?.category };
    const context = { view: 'COMPANY', form: { file, facts, isCopy, onPublished: () => void this.end() } } as const;
    await inject(DrawerManager).openDrawer('vandrel.app.docmanagement.drawers.setAndSaveDrawer', 'appDrawer', context);
  }

  private async end(): Promise<void> {
    this.editor.markSaved();
    await this.stage.leave();
  }
}
