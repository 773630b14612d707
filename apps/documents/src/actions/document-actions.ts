import { Action } from '@vandrel/framework/action';
import { Batch } from '@vandrel/framework/batch';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import type { List } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { agreed, agreedTo, agreedToDelete, showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { partition } from 'es-toolkit';
import { documentsAnalytics } from '../analytics';
import { actionOf, isSignature } from '../data/asked-action';
import {
  type Category,
  CategoryService,
  isLeavingRestrictedCategory,
} from '../data/category-service';
import { tellChange, tellGone } from '../data/changes';
import {
  deleteDocument,
  isGone,
  reloadDocument,
  type Shelf,
  updateDocument,
  type ViewType,
} from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { documentsGoneMessage, notDeletedMessage, unfinishedTaskMessage } from '../messages';
import type { Key } from '../texts/en';
import { download } from './download';
import { isLink, openLink, type ReferenceType } from './links';

const textOf = translator<Key>();

/** Shows the text `one` for a single document, and otherwise `many` with their number. */
const toastForCount = (count: number, { one, many }: { one: Key; many: Key }) =>
  toast(textOf(count === 1 ? one : many, count));

const deletedTexts = { one: 'documents.deleted', many: 'documents.deletedMany' } as const;
const movedTexts = { one: 'documents.moved', many: 'documents.movedMany' } as const;

/** Only files can be downloaded: no links, and no requests without a file. */
export const canDownload = (document: DocumentRecord) =>
  !isLink(document) && !document.companyDocumentRequest && !document.reqPending;

/** Signed documents can't be deleted. */
export const canDelete = (document: DocumentRecord) =>
  document.isDeletable !== false && !(document.ackDate && isSignature(actionOf(document)));

/** Opens a document that is stored in another system or at a web address. */
export async function openLinkedDocument(
  view: ViewType,
  document: DocumentRecord,
  referenceType?: ReferenceType,
): Promise<void> {
  const isOpened = await openLink(document, { referenceType, isTrusted: view === 'LIBRARY' });
  if (isOpened) documentsAnalytics.view(view, document);
}

/** The state of an operation on several documents, or of one that failed for some of them. */
export interface BatchTask {
  kind: 'delete' | 'move';
  batch: Batch<DocumentRecord>;
  triesLeft: number;
  /** Notifies the other lists that show these documents. */
  onDone(documents: readonly DocumentRecord[]): void;
}

interface NewTask extends Pick<BatchTask, 'kind' | 'onDone'> {
  documents: readonly DocumentRecord[];
  /** Sends the request for one document. */
  send(document: DocumentRecord): Promise<unknown>;
}

/**
 * The actions on the documents of a list. Each one notifies all lists that show the same documents.
 */
export class DocumentActions {
  /** Undefined unless an operation runs or has failed. */
  task: BatchTask | undefined = undefined;
  readonly downloading = new Action((documents: readonly DocumentRecord[]) =>
    download(this.shelf, documents, { isFiltered: this.list.isFiltered }),
  );
  private isLeft = false;

  constructor(
    readonly shelf: Shelf,
    readonly list: Pick<List<any, any>, 'isFiltered' | 'tick'>,
    /** Called when several documents are deleted, before the lists are notified. */
    private readonly onDeleted: () => void = () => undefined,
  ) {
    observed(this);
  }

  connect() {
    this.isLeft = false;
    return () => {
      this.isLeft = true;
    };
  }

  get isBusy(): boolean {
    return this.task?.batch.isRunning ?? false;
  }

  async delete(documents: readonly DocumentRecord[]): Promise<void> {
    const { view } = this.shelf;
    const [first] = documents;
    if (!first) return;
    documentsAnalytics.deletion(view, documents, 'Initiate', this.list.isFiltered);
    const isOne = documents.length === 1;
    const isConfirmed = await agreedToDelete({
      header: isOne ? 'documents.delete.header' : 'documents.deleteMany.header',
      text: isOne ? 'documents.delete.text' : 'documents.deleteMany.text',
      // The names are listed because some documents may be on another page, or hidden by the
      // search.
      args: isOne
        ? first.fullName
        : [String(documents.length), documents.map(({ fullName }) => fullName).join('\n')],
    });
    documentsAnalytics.deletion(
      view,
      documents,
      isConfirmed ? 'Confirm' : 'Cancel',
      this.list.isFiltered,
    );
    if (!isConfirmed) return;
    if (isOne) {
      await this.deleteOne(first);
      return;
    }
    await this.begin({
      kind: 'delete',
      documents,
      send: (document) => deleteDocument(this.shelf, document),
      onDone: (deleted) => {
        tellChange(view, { remove: deleted.map(({ id }) => id) });
        void toastForCount(deleted.length, deletedTexts);
      },
    });
  }

  /** `all` are all categories. It is needed to see whether documents leave a restricted one. */
  async move(
    documents: readonly DocumentRecord[],
    { id: category, displayName }: Category,
    all: readonly Category[],
  ): Promise<void> {
    const { shelf } = this;
    const [alreadyThere, toMove] = partition(
      documents,
      (document) => document.category === category,
    );
    this.list.tick(alreadyThere, false);
    if (toMove.length === 0) return;
    const noLongerRestricted = toMove.filter((document) =>
      isLeavingRestrictedCategory(all, document.category, category),
    );
    if (noLongerRestricted.length > 0) {
      const names = noLongerRestricted.map(({ fullName }) => fullName);
      const isConfirmed = await agreedTo({
        header: 'documents.move.opens',
        text: 'documents.move.opensText',
        args: [displayName, names.join('\n')],
        yes: 'documents.move',
      });
      if (!isConfirmed) return;
    }
    const isMoved = async (document: DocumentRecord) => {
      const current = await reloadDocument(shelf, document);
      return current.category === category;
    };
    await this.begin({
      kind: 'move',
      documents: toMove,
      send: (document) =>
        new IdempotentRequest().send(
          () => updateDocument(shelf, document, { category }),
          () => isMoved(document),
        ),
      onDone: (moved) => {
        tellChange(shelf.view, { edit: moved.map((document) => ({ ...document, category })) });
        void toastForCount(moved.length, movedTexts);
      },
    });
    documentsAnalytics.move(
      shelf.view,
      toMove,
      'Save',
      this.list.isFiltered,
      this.task ? 'Fail' : 'Success',
    );
  }

  async retry(): Promise<void> {
    const { task } = this;
    if (!task || task.triesLeft === 0 || this.isBusy) return;
    this.task = { ...task, triesLeft: task.triesLeft - 1 };
    await this.run(this.task);
  }
  giveUp(): void {
    this.task = undefined;
  }

  private async begin({ kind, documents, send, onDone }: NewTask) {
    if (this.isBusy) return;
    this.task = { kind, batch: new Batch(documents, send), triesLeft: 3, onDone };
    await this.run(this.task);
  }
  private async run({ kind, batch, onDone }: BatchTask) {
    const doneBefore = batch.done.map(({ item }) => item);
    await batch.run();
    const done = batch.done.map(({ item }) => item).filter((item) => !doneBefore.includes(item));
    if (done.length > 0) {
      inject(CategoryService).forget();
      this.list.tick(done, false);
      if (kind === 'delete') this.onDeleted();
      onDone(done);
    }
    const gone = batch.failed.filter(({ error }) => isGone(error)).map(({ item }) => item);
    for (const document of gone) batch.leaveOut(document);
    const { failed, entries } = batch;
    if (failed.length === 0) this.giveUp();
    // The user has left the list that would show the error, so a message shows it.
    else if (this.isLeft) {
      const unfinished = unfinishedTaskMessage(kind, failed.length, entries.length);
      await showMessage(unfinished, { isUnasked: true });
    }
    if (gone.length > 0) await this.handleGone(gone);
  }

  /** A colleague has deleted these documents, so another try can't work. */
  private async handleGone(gone: readonly DocumentRecord[]) {
    const ids = gone.map(({ id }) => id);
    const names = gone.map(({ fullName }) => fullName);
    this.list.tick(gone, false);
    tellGone(this.shelf.view, ids);
    await showMessage(documentsGoneMessage(names), { isUnasked: true });
  }

  private async deleteOne(document: DocumentRecord): Promise<void> {
    const { view } = this.shelf;
    try {
      await deleteDocument(this.shelf, document);
    } catch (error) {
      Tracker.errors.log(error);
      const wantsRetry = await agreed(notDeletedMessage());
      return wantsRetry ? this.deleteOne(document) : undefined;
    }
    inject(CategoryService).forget();
    tellChange(view, { remove: [document.id] });
    await toastForCount(1, deletedTexts);
  }
}
