import { Action } from '@vandrel/framework/action';
import { type DialogHandle, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { Viewing } from '@vandrel/pdf/viewer';
import { makeAutoObservable, observableRef } from 'mobx';
import { download } from '../actions/download';
import { documentsAnalytics, viewer } from '../analytics';
import { actionOf } from '../data/asked-action';
import { tellGone } from '../data/changes';
import { contentsOf, detailsOf, isGone, type Shelf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import type { DocumentsStage, Opened } from '../stage/stage';
import { AcknowledgeDialog, type Acknowledged } from './acknowledge-dialog';

/** One document that somebody reads. Another one has another reading, so that nothing of this one is left behind. */
export class Reading {
  document: DocumentRecord;
  /** Somebody else has deleted it. */
  isGone = false;
  readonly viewing: Viewing;
  /** Who has added it. Only those who look after a company's documents are told. */
  readonly details: Load<Awaited<ReturnType<typeof detailsOf>>>;
  readonly downloading: Action<[]>;
  readonly shelf: Shelf;
  private dialog: DialogHandle<Acknowledged> | undefined = undefined;
  private isLeft = false;

  constructor(
    private readonly stage: DocumentsStage,
    private readonly opened: Opened,
    caid: string,
  ) {
    const { document, view } = opened;
    this.document = document;
    this.shelf = { view, caid };
    this.viewing = new Viewing({
      onTurn: (page, former) => documentsAnalytics.turn(view, document, page, former, this.viewing.count),
      onZoom: (zoom, former) => documentsAnalytics.zoom(view, document, zoom, former),
    });
    this.details = new Load(() => detailsOf(this.shelf, document));
    this.downloading = new Action(async () => {
      const isThere = await download(this.shelf, [this.document], viewer);
      // By then its reader may be at something else, which stays.
      if (!isThere && !this.isLeft) await stage.leave();
    });
    makeAutoObservable<this, 'stage' | 'opened' | 'dialog' | 'isLeft'>(
      this,
      {
        document: observableRef,
        viewing: false,
        details: false,
        downloading: false,
        shelf: false,
        stage: false,
        opened: false,
        dialog: false,
        isLeft: false,
      },
      { autoBind: true },
    );
  }

  connect() {
    this.isLeft = false;
    // There is nothing to read before somebody has uploaded it.
    if (!this.document.companyDocumentRequest) void this.viewing.show(this.fetch);
    if (this.shelf.view === 'COMPANY') void this.details.run();
    return [this.viewing.end, this.details.end, this.end];
  }

  /** Only one's own documents, once, and only what can be read, here or elsewhere. */
  get canAcknowledge(): boolean {
    const { document, shelf } = this;
    const isReadable = ['open', 'unsupported', 'protected'].includes(this.viewing.state);
    return shelf.view === 'MY_DOCS' && actionOf(document) === 'ACKNOWLEDGE' && !document.ackDate && isReadable;
  }

  async acknowledge(): Promise<void> {
    const { document, shelf } = this;
    const { from } = this.opened;
    documentsAnalytics.acknowledge(shelf.view, document);
    const data = { document, shelf, isTask: from !== undefined, onGone: this.lose };
    this.dialog = inject(IVandrelDialogService).open<Acknowledged>({
      view: AcknowledgeDialog,
      data,
      name: 'acknowledgeDialog',
      width: 520,
      closeByEscape: true,
    });
    const { value } = await this.dialog.closePromise;
    if (!value) return;
    this.become(value.doc);
    if (from) await this.stage.leave();
  }

  private end() {
    this.isLeft = true;
    this.dialog?.close();
  }
  private async fetch(): Promise<Blob> {
    const { document, shelf } = this;
    try {
      return await contentsOf(shelf, document);
    } catch (error) {
      if (isGone(error)) this.lose();
      throw error;
    }
  }
  private lose() {
    this.isGone = true;
    this.dialog?.close();
    tellGone(this.shelf.view, [this.document.id]);
  }
  private become(document: DocumentRecord) {
    this.document = document;
    this.stage.replace(document);
  }
}
