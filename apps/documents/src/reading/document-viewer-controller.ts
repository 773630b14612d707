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
  contentsOf,
  detailsOf,
  findDocumentDoneMeanwhile,
  isGone,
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
  readonly viewing: PageViewerController;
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
    this.viewing = new PageViewerController({
      onTurn: (page, former) =>
        documentsAnalytics.turn(view, document, page, former, this.viewing.count),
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
      void timed('Documents: Load Preview', () => this.viewing.show(this.fetch), figures);
    }
    const { view, caid } = this.shelf;
    return [
      this.viewing.end,
      view === 'COMPANY' && this.details.start(),
      this.end,
      onDocumentChange(view, this.follow, caid),
    ];
  }

  /**
   * True if the user can acknowledge the document. It has to be their own, and they must be able to
   * read it here or in another program.
   */
  get canAcknowledge(): boolean {
    const { document, shelf } = this;
    const isReadable = ['open', 'unsupported', 'protected'].includes(this.viewing.state);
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
      this.viewing.state === 'open' &&
      signerOf(this.document) !== undefined
    );
  }

  async acknowledge(): Promise<void> {
    const { document, shelf } = this;
    const { from } = this.opened;
    documentsAnalytics.acknowledge(shelf.view, document, documentStatusOf(document).day);
    const data = { document, shelf, isTask: from !== undefined, onGone: this.lose };
    this.dialog = inject(IVandrelDialogService).open<AcknowledgeResult>({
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

  private async sign(): Promise<void> {
    const { document, shelf, viewing, leaving } = this;
    const { caid, view } = shelf;
    const { from } = this.opened;
    const signer = signerOf(document);
    if (!signer) return;
    documentsAnalytics.sign(view, document, documentStatusOf(document).day);
    const find = async () => {
      if (signer.order === 1) return findDocumentDoneMeanwhile(shelf, document);
      const now = await reloadDocument(shelf, document);
      return now.isNeedsAttn ? undefined : now;
    };
    const what = unlessSignedMeanwhile(documentToSign(caid, document, signer), find);
    try {
      throwConflictIfFound(await find());
      const signed = await askForSignature(
        { signable: what, fullName: document.fullName, pageCount: viewing.count },
        leaving.signal,
      );
      if (!signed) return;
      const said =
        document.classification === 'PEO_ONBOARDING'
          ? 'documents.acknowledge.complete'
          : 'documents.signing.done';
      void toast(said);
      this.become({ ...signed.document!, isNeedsAttn: false }, true);
      if (!from) {
        void viewing.show(() => signedContents(caid, signer, signed), Number.POSITIVE_INFINITY);
        return;
      }
    } catch (error) {
      const other = answeredDocumentIn(error);
      if (other) return this.findSigned(other);
      if (!isGone(error)) throw error;
      await showMessage(documentGoneMessage(document.baseName), { showClose: false });
      return this.lose();
    }
    if (!this.isLeft) await this.stage.leave();
  }

  /** Called if the document was already signed, for example in another window. */
  private async findSigned(signed: DocumentRecord): Promise<void> {
    const { document, shelf } = this;
    const found = { ...signed, isNeedsAttn: false };
    tellChange('NEEDS_ATTENTION', { remove: [document.id] }, shelf.caid);
    tellChange('MY_DOCS', { add: [found] }, shelf.caid);
    await showMessage(signedMeanwhileMessage(document.baseName), { showClose: false });
    if (this.isLeft) return;
    this.become(found);
    void this.viewing.show(this.fetch, Number.POSITIVE_INFINITY);
  }

  /** Applies changes that a colleague, or the user in a drawer, makes to the open document. */
  private follow({ edit = [], remove = [] }: DocumentChange) {
    if (this.shelf.view === 'COMPANY' && remove.includes(this.document.id)) this.isGone = true;
    const changed = edit.find(({ id }) => id === this.document.id);
    if (!changed) return;
    this.become(changed);
    void this.details.again();
  }
  private end() {
    this.isLeft = true;
    this.dialog?.close();
    this.leaving.abort();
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
  private become(document: DocumentRecord, isSignedHere = this.isSignedHere) {
    this.document = document;
    this.isSignedHere = isSignedHere;
    this.stage.replace(document);
  }
}
