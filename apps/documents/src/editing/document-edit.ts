import { EditDrawer, type EditDrawerOptions } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { intersection, mapValues, pickBy } from 'es-toolkit';
import { editingAnalytics } from '../analytics';
import { CategoryService, categoriesOn } from '../data/category-service';
import { tellChange, tellGone } from '../data/changes';
import {
  type DocumentDrawerContext,
  goneAmong,
  isGone,
  reloadDocument,
} from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord, DocumentUpdate } from '../data/records';
import { isCategoryGone } from '../data/storing';
import { documentGoneMessage } from '../messages';

export interface DocumentEditOptions<T, C extends DocumentDrawerContext, U extends object> {
  /**
   * Returns the value to edit. If it has to be loaded, that call also shows whether the document
   * still exists.
   */
  open(context: C): T | Promise<T>;
  /** Returns the changes compared to `before`, or undefined. */
  update(value: T, before: T, document: C['document']): U | undefined;
  save(update: U, context: C): Promise<DocumentRecord>;
  /**
   * Handles errors that end the drawer. The drawer closes when the returned promise resolves, which
   * is after the user has read the message.
   */
  handleError?(error: unknown, context: C): Promise<unknown> | undefined;
  /**
   * True if the drawer edits the category. `T` then needs a member `category`, and `open` is called
   * again before saving.
   */
  hasCategory?: boolean;
  /** Used instead of `editingAnalytics`, for requests that have no document yet. */
  analytics?: Pick<typeof editingAnalytics, 'asked' | 'answered' | 'leave'>;
  toast?: EditDrawerOptions<T, C>['toast'];
}

/** True if there is nothing to send. An update can contain empty lists, such as people to add. */
const isEmptyUpdate = (update: object): boolean =>
  Object.values(update).every((change) => Array.isArray(change) && change.length === 0);
/**
 * Returns the part of an update that still has to be sent. `differences` are the members that the
 * service still has to change.
 */
function remainingPartOf<U extends object>(update: U, differences: Partial<U> = {}): U {
  const remaining = pickBy(update, (_, name) => name in differences);
  return mapValues(remaining, (change, name) =>
    Array.isArray(change) ? intersection(change, differences[name]) : change,
  ) as U;
}

/**
 * The controller of a drawer that edits a document. It updates all lists that show the document.
 * The entered values are kept until they are saved, even if the service fails or the category was
 * deleted. If the document was deleted, they can't be saved. `DocumentEditDrawerFrame` shows the
 * drawer.
 */
export class DocumentEdit<
  T extends object,
  C extends DocumentDrawerContext = DocumentDrawerContext,
  U extends object = Omit<DocumentUpdate, 'type'>,
> {
  readonly edit: EditDrawer<T, C>;
  readonly categories = new Load(categoriesOn);
  /**
   * Why the document can't be saved: it was deleted, its category was deleted, or the last try has
   * failed.
   */
  trouble: 'gone' | 'categoryGone' | 'failed' | undefined = undefined;
  /** The context with the latest version of the document. */
  private latestContext: C | undefined = undefined;
  private isLeft = false;

  constructor(private readonly options: DocumentEditOptions<T, C, U>) {
    const reports = options.analytics ?? editingAnalytics;
    this.edit = new EditDrawer<T, C>({
      skipsLeaveQuestion: true,
      toast: options.toast,
      onLeaveQuestion: () => this.report(reports.asked),
      onLeaveAnswer: (stays) => this.report((document) => reports.answered(document, stays)),
      onLeave: ({ cause }) => {
        if (cause !== 'saved') this.report((document) => reports.leave(document, cause));
      },
      open: (context) => this.open(context),
      loadCurrent: (context) =>
        options.hasCategory ? this.attempt(context, () => this.reload(context)) : undefined,
      save: (value, context) => this.attempt(context, () => this.save(value, context)),
    });
    observed(this);
  }

  connect(place: Place) {
    this.isLeft = false;
    this.edit.connect(place);
    return [this.categories.end, this.leave];
  }

  private report(tell: (document: DocumentRecord) => void) {
    const { document } = this.edit.context ?? {};
    if (document) tell(document);
  }
  private leave() {
    this.isLeft = true;
    const { context, knownRecord } = this.edit;
    // The last save may have worked although its response was lost, so the lists load again.
    if (context && knownRecord.isInDoubt) tellChange(context.shelf.view, {}, context.shelf.caid);
  }

  private open(context: C): T | Promise<T> {
    const { document, shelf } = context;
    if (this.options.hasCategory) void this.categories.clearAndLoad(shelf);
    const value = this.options.open(context);
    if (value instanceof Promise)
      return value.catch((error) => {
        if (!isGone(error)) throw error;
        this.markGone(context);
        return {} as T;
      });
    void goneAmong(shelf, [document]).then((gone) => {
      if (gone.length > 0) this.markGone(context);
    });
    return value;
  }
  private markGone({ document, shelf }: C) {
    this.trouble = 'gone';
    tellGone(shelf.view, [document.id]);
  }

  /** Returns the value that the service has now. */
  private async reload(context: C): Promise<T> {
    const document = await reloadDocument(context.shelf, context.document);
    this.latestContext = { ...context, document };
    return this.options.open(this.latestContext);
  }

  /**
   * True if there is something to send. After a lost response, this includes values that the user
   * has changed back.
   */
  get isChanged(): boolean {
    const { value } = this.edit;
    return value !== undefined && this.trouble !== 'gone' && !isEmptyUpdate(this.updateOf(value));
  }
  private updateOf(value: T): U {
    return this.edit.knownRecord.changesBy((before) =>
      this.options.update(value, before, this.edit.context!.document),
    );
  }

  private async save(value: T, context: C): Promise<DocumentRecord> {
    let update = this.updateOf(value);
    if (this.edit.knownRecord.isInDoubt && !this.options.hasCategory) {
      // The last save may have worked, so only the remaining differences are sent.
      const stored = await this.reload(context);
      const differences = this.options.update(value, stored, context.document);
      update = remainingPartOf(update, differences);
    }
    const latestContext = this.latestContext ?? context;
    const { document, shelf } = latestContext;
    // If a colleague has made the same changes, there is nothing left to send.
    const saved = isEmptyUpdate(update) ? document : await this.options.save(update, latestContext);
    inject(CategoryService).forget();
    tellChange(shelf.view, { edit: [saved] }, shelf.caid);
    return saved;
  }

  private async attempt<R>(context: C, work: () => Promise<R>): Promise<R> {
    this.trouble = undefined;
    try {
      return await work();
    } catch (error) {
      const messageClosed = this.options.handleError?.(error, context);
      if (messageClosed) void messageClosed.then(this.edit.cancel);
      else if (isGone(error)) void this.closeWithoutDocument(context);
      // The user has left the drawer, so the error is shown on the page where they are now.
      else if (this.isLeft) throw error;
      else this.showInDrawer(error);
      throw new UserCancellationError(`The document ${context.document.id} was not saved.`, {
        cause: error,
      });
    }
  }

  private showInDrawer(error: unknown) {
    Tracker.errors.log(error);
    this.trouble = isCategoryGone(error) ? 'categoryGone' : 'failed';
    if (this.trouble === 'failed') return;
    this.edit.change({ category: '' } as unknown as Partial<T>);
    inject(CategoryService).forget();
    void this.categories.reload();
  }

  private async closeWithoutDocument({ document, shelf }: C) {
    tellGone(shelf.view, [document.id]);
    await showMessage(documentGoneMessage(nameOf(document)));
    await this.edit.cancel();
  }
}
