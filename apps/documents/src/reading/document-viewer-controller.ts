import { Action } from '@vandrel/framework/action';
import { type DialogHandle, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { isMissing } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { PageViewerController } from '@vandrel/pdf/viewer';
import { download } from '../actions/download';
import { documentsAnalytics, viewerPlaceName } from '../analytics';
import { actionOf } from '../data/asked-action';
import { type DocumentChange, onDocumentChange, tellChange, tellGone } from '../data/changes';
import {
  detailsOf,
  findDocumentDoneMeanwhile,
  isGone,
  loadFileContents,
  reloadDocument,
  type Shelf,
} from '../data/documents-service';
import { answeredDocumentIn, throwConflictIfFound } from '../data/person-service';
import type { DocumentRecord } from '../data/records';
import { timed } from '../data/remote';
import { documentStatusOf } from '../data/status';
import { documentGoneMessage, signedMeanwhileMessage } from '../messages';
import { askForSignature } from '../signing/ask-for-signature';
import { documentToSign, signedContents, signerOf } from '../signing/documents';
import { unlessSignedMeanwhile } from '../signing/signature-service';
import type { DocumentsStage, OpenedDocument } from '../stage/stage';
import { AcknowledgeDialog, type AcknowledgeResult } from './acknowledge-dialog';

export const signingMessageArea = 'documents-signing';

/** The signature is at the end of a signed document. */
const lastPage = Number.POSITIVE_INFINITY;

/**
 * The controller for one document in the viewer. Each document gets a new one, so that no state of
 * another document remains.
 */
export class DocumentViewerController {
  document: DocumentRecord;
  isGone = false;
  /**
   * True if the user has just signed the document. Until it is opened again, only the data of the
   * signature's response is available.
   */
  isSignedHere = false;
  readonly pageViewer: PageViewerController;
  /** Who has added the document. Only loaded for users who manage the company's documents. */
  readonly details: Load<Awaited<ReturnType<typeof detailsOf>>>;
  readonly downloading = new Action(async () => {
    const isThere = await download(this.shelf, [this.document], { place: viewerPlaceName });
    // If the user has already left the viewer, they stay where they are.
    if (!isThere && !this.isLeft) await this.stage.leave();
  });
  readonly signing = new Action(() => this.sign(), signingMessageArea);
  readonly shelf: Shelf;
  private dialog: DialogHandle<AcknowledgeResult> | undefined = undefined;
  private isLeft = false;
  private leaving = new AbortController();

  constructor(
    private readonly stage: DocumentsStage,
    private readonly opened: OpenedDocument,
    caid: string,
  ) {
    const { document, view } = opened;
    this.document = document;
    this.shelf = { view, caid };
    this.pageViewer = new PageViewerController({
      onTurn: (page, former) =>
        documentsAnalytics.turn(view, document, page, former, this.pageViewer.count),
      onZoom: (zoom, former) => documentsAnalytics.zoom(view, document, zoom, former),
    });
    this.details = new Load(() =>
      // The service may not have these details. If the document was deleted, loading its content
      // shows that.
      detailsOf(this.shelf, document).catch((error) => {
        if (isMissing(error)) return {};
        throw error;
      }),
    );
    observed(this);
  }

  connect() {
    this.isLeft = false;
    this.leaving = new AbortController();
    // A request has no content yet.
    if (!this.document.companyDocumentRequest) {
      const figures = () => ({
        dimension32: viewerPlaceName,
        dimension80: this.document.id,
        dimension140: this.shelf.caid,
      });
      void timed('Documents: Load Preview', () => this.pageViewer.show(this.loadContent), figures);
    }
    const { view, caid } = this.shelf;
    return [
      this.pageViewer.end,
      view === 'COMPANY' && this.details.start(),
      this.end,
      onDocumentChange(view, this.applyChange, caid),
    ];
  }

  /**
   * True if the user can acknowledge the document. It has to be their own, and they must be able to
   * read it here or in another program.
   */
  get canAcknowledge(): boolean {
    const { document, shelf } = this;
    const isReadable = ['open', 'unsupported', 'protected'].includes(this.pageViewer.state);
    return (
      shelf.view === 'MY_DOCS' &&
      actionOf(document) === 'ACKNOWLEDGE' &&
      !document.ackDate &&
      isReadable
    );
  }

  /** True if the user can sign the document. Its pages have to be displayed for that. */
  get canSign(): boolean {
    return (
      this.shelf.view === 'MY_DOCS' &&
      this.pageViewer.state === 'open' &&
      signerOf(this.document) !== undefined
    );
  }

  async acknowledge(): Promise<void> {
    const { document, shelf } = this;
    const { from } = this.opened;
    documentsAnalytics.acknowledge(shelf.view, document, documentStatusOf(document).day);
    const data = { document, shelf, isTask: from !== undefined, onGone: this.markGone };
    this.dialog = inject(IVandrelDialogService).open<AcknowledgeResult>({
      view: AcknowledgeDialog,
      data,
      name: 'acknowledgeDialog',
      width: 520,
      closeByEscape: true,
    });
    const { value } = await this.dialog.closePromise;
    if (!value) return;
    this.setDocument(value.doc);
    if (from) await this.stage.leave();
  }

  private async sign(): Promise<void> {
    const { document, shelf, pageViewer, leaving } = this;
    const { caid, view } = shelf;
    const { from } = this.opened;
    const signer = signerOf(document);
    if (!signer) return;
    documentsAnalytics.sign(view, document, documentStatusOf(document).day);
    const findSigned = async () => {
      if (signer.order === 1) return findDocumentDoneMeanwhile(shelf, document);
      const current = await reloadDocument(shelf, document);
      return current.isNeedsAttn ? undefined : current;
    };
    const signable = unlessSignedMeanwhile(documentToSign(caid, document, signer), findSigned);
    try {
      throwConflictIfFound(await findSigned());
      const signed = await askForSignature(
        { signable, fullName: document.fullName, pageCount: pageViewer.count },
        leaving.signal,
      );
      if (!signed) return;
      const isTask = document.classification === 'PEO_ONBOARDING';
      void toast(isTask ? 'documents.acknowledge.complete' : 'documents.signing.done');
      this.setSignedDocument({ ...signed.document!, isNeedsAttn: false });
      if (!from) {
        void pageViewer.show(() => signedContents(caid, signer, signed), lastPage);
        return;
      }
    } catch (error) {
      const signedMeanwhile = answeredDocumentIn(error);
      if (signedMeanwhile) return this.showSignedMeanwhile(signedMeanwhile);
      if (!isGone(error)) throw error;
      await showMessage(documentGoneMessage(document.baseName), { showClose: false });
      return this.markGone();
    }
    if (!this.isLeft) await this.stage.leave();
  }

  /** Called if the document was already signed, for example in another window. */
  private async showSignedMeanwhile(signed: DocumentRecord): Promise<void> {
    const { document, shelf } = this;
    const current = { ...signed, isNeedsAttn: false };
    tellChange('NEEDS_ATTENTION', { remove: [document.id] }, shelf.caid);
    tellChange('MY_DOCS', { add: [current] }, shelf.caid);
    await showMessage(signedMeanwhileMessage(document.baseName), { showClose: false });
    if (this.isLeft) return;
    this.setDocument(current);
    void this.pageViewer.show(this.loadContent, lastPage);
  }

  /** Applies changes that a colleague, or the user in a drawer, makes to the open document. */
  private applyChange({ edit = [], remove = [] }: DocumentChange) {
    if (this.shelf.view === 'COMPANY' && remove.includes(this.document.id)) this.isGone = true;
    const changed = edit.find(({ id }) => id === this.document.id);
    if (!changed) return;
    this.setDocument(changed);
    void this.details.reload();
  }
  private end() {
    this.isLeft = true;
    this.dialog?.close();
    this.leaving.abort();
  }
  private async loadContent(): Promise<Blob> {
    const { document, shelf } = this;
    try {
      return await loadFileContents(shelf, document);
    } catch (error) {
      if (isGone(error)) this.markGone();
      throw error;
    }
  }
  private markGone() {
    this.isGone = true;
    this.dialog?.close();
    tellGone(this.shelf.view, [this.document.id]);
  }
  private setDocument(document: DocumentRecord) {
    this.document = document;
    this.stage.replace(document);
  }
  private setSignedDocument(document: DocumentRecord) {
    this.isSignedHere = true;
    this.setDocument(document);
  }
}
