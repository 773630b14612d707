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

const say = (one: Key, many: Key, count: number) => toast(textOf(count === 1 ? one : many, count));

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
  wanted?: ReferenceType,
): Promise<void> {
  if (await openLink(document, wanted, view === 'LIBRARY')) documentsAnalytics.view(view, document);
}

/** The state of an operation on several documents, or of one that failed for some of them. */
export interface BatchTask {
  kind: 'delete' | 'move';
  batch: Batch<DocumentRecord>;
  triesLeft: number;
  /** Notifies the other lists that show these documents. */
  finish(documents: readonly DocumentRecord[]): void;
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
    const isMeant = await agreedToDelete({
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
      isMeant ? 'Confirm' : 'Cancel',
      this.list.isFiltered,
    );
    if (!isMeant) return;
    if (isOne) await this.deleteOne(first);
    else {
      await this.begin(
        'delete',
        documents,
        (document) => deleteDocument(this.shelf, document),
        (deleted) => {
          tellChange(view, { remove: deleted.map(({ id }) => id) });
          void say('documents.deleted', 'documents.deletedMany', deleted.length);
        },
      );
    }
  }

  /** `all` are all categories. It is needed to see whether documents leave a restricted one. */
  async move(
    documents: readonly DocumentRecord[],
    { id: category, displayName }: Category,
    all: readonly Category[],
  ): Promise<void> {
    const { shelf } = this;
    const [there, others] = partition(documents, (document) => document.category === category);
    this.list.tick(there, false);
    if (others.length === 0) return;
    const opened = others.filter((document) =>
      isLeavingRestrictedCategory(all, document.category, category),
    );
    const question = {
      header: 'documents.move.opens',
      text: 'documents.move.opensText',
      args: [displayName, opened.map(({ fullName }) => fullName).join('\n')],
      yes: 'documents.move',
    };
    if (opened.length > 0 && !(await agreedTo(question))) return;
    await this.begin(
      'move',
      others,
      (document) =>
        new IdempotentRequest().send(
          () => updateDocument(shelf, document, { category }),
          async () => (await reloadDocument(shelf, document)).category === category,
        ),
      (moved) => {
        tellChange(shelf.view, { edit: moved.map((document) => ({ ...document, category })) });
        void say('documents.moved', 'documents.movedMany', moved.length);
      },
    );
    documentsAnalytics.move(
      shelf.view,
      others,
      'Save',
      this.list.isFiltered,
      this.task ? 'Fail' : 'Success',
    );
  }

  async retry(): Promise<void> {
    const { task } = this;
    if (!task || task.triesLeft === 0 || this.isBusy) return;
    this.task = { ...task, triesLeft: task.triesLeft - 1 };
    await this.work(this.task);
  }
  giveUp(): void {
    this.task = undefined;
  }

  private async begin(
    kind: BatchTask['kind'],
    documents: readonly DocumentRecord[],
    work: (document: DocumentRecord) => Promise<unknown>,
    finish: BatchTask['finish'],
  ) {
    if (this.isBusy) return;
    this.task = { kind, batch: new Batch(documents, work), triesLeft: 3, finish };
    await this.work(this.task);
  }
  private async work({ kind, batch, finish }: BatchTask) {
    const before = batch.done;
    await batch.run();
    const done = batch.done
      .filter(({ item }) => !before.some((one) => one.item === item))
      .map(({ item }) => item);
    if (done.length > 0) {
      inject(CategoryService).forget();
      this.list.tick(done, false);
      if (kind === 'delete') this.onDeleted();
      finish(done);
    }
    const gone = batch.failed.filter(({ error }) => isGone(error)).map(({ item }) => item);
    for (const one of gone) batch.leaveOut(one);
    const { failed, entries } = batch;
    if (failed.length === 0) this.giveUp();
    // The user has left the list that would show the error, so a message shows it.
    else if (this.isLeft)
      await showMessage(unfinishedTaskMessage(kind, failed.length, entries.length), {
        isUnasked: true,
      });
    if (gone.length > 0) await this.miss(gone);
  }

  /** A colleague has deleted these documents, so another try can't work. */
  private async miss(gone: readonly DocumentRecord[]) {
    this.list.tick(gone, false);
    tellGone(
      this.shelf.view,
      gone.map(({ id }) => id),
    );
    await showMessage(documentsGoneMessage(gone.map(({ fullName }) => fullName)), {
      isUnasked: true,
    });
  }

  private async deleteOne(document: DocumentRecord): Promise<void> {
    const { view } = this.shelf;
    try {
      await deleteDocument(this.shelf, document);
    } catch (error) {
      Tracker.errors.log(error);
      return (await agreed(notDeletedMessage())) ? this.deleteOne(document) : undefined;
    }
    inject(CategoryService).forget();
    tellChange(view, { remove: [document.id] });
    await say('documents.deleted', 'documents.deletedMany', 1);
  }
}
