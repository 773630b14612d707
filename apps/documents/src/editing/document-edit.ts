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
import { type DocumentDrawerContext, documentNow, goneAmong, isGone } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord, DocumentUpdate } from '../data/records';
import { isCategoryGone } from '../data/storing';
import { documentGoneMessage } from '../messages';

export interface DocumentEditOptions<T, C extends DocumentDrawerContext, U extends object> {
  /** What is edited of it. Where that has to be asked for, the answer also tells whether the document is still there. */
  open(context: C): T | Promise<T>;
  /** What there is to send where it was like `before`: nothing but what differs. */
  update(value: T, before: T, document: C['document']): U | undefined;
  /** Answers the document as it is now. */
  save(update: U, context: C): Promise<DocumentRecord>;
  /** What has come between, where that ends the drawer: once it has been told. */
  handleError?(error: unknown, context: C): Promise<unknown> | undefined;
  /** It files the document. `T` has a member `category` then, and `open` reads it anew before it is saved. */
  hasCategory?: boolean;
  /** For what is no document yet. */
  analytics?: Pick<typeof editingAnalytics, 'asked' | 'answered' | 'leave'>;
  toast?: EditDrawerOptions<T, C>['toast'];
}

/** Lists in it, such as of whom to add, may be empty. */
const isNothing = (update: object): boolean => Object.values(update).every((change) => Array.isArray(change) && change.length === 0);
/** What is still to be done of an update. */
const within = <U extends object>(update: U, left: Partial<U> = {}): U =>
  mapValues(
    pickBy(update, (_, name) => name in left),
    (change, name) => (Array.isArray(change) ? intersection(change, left[name]) : change),
  ) as U;

/**
 * A drawer that changes a document, and keeps all lists right that show it. `DocumentEditDrawerFrame` draws it. What was entered stays
 * until it is saved, whatever has become of the service, the category or the network meanwhile; without the document there is nothing to save.
 */
export class DocumentEdit<
  T extends object,
  C extends DocumentDrawerContext = DocumentDrawerContext,
  U extends object = Omit<DocumentUpdate, 'type'>,
> {
  readonly edit: EditDrawer<T, C>;
  readonly categories = new Load(categoriesOn);
  /** Somebody has deleted the document, or the category that was chosen; or the last try has failed. */
  trouble: 'gone' | 'categoryGone' | 'failed' | undefined = undefined;
  /** The context, with the document as it was last read. */
  private present: C | undefined = undefined;
  private isLeft = false;

  constructor(private readonly options: DocumentEditOptions<T, C, U>) {
    const reports = options.analytics ?? editingAnalytics;
    this.edit = new EditDrawer<T, C>({
      isQuick: true,
      toast: options.toast,
      onAsked: () => this.report(reports.asked),
      onAnswered: (stays) => this.report((document) => reports.answered(document, stays)),
      onLeft: ({ cause }) => cause !== 'saved' && this.report((document) => reports.leave(document, cause)),
      open: (context) => this.open(context),
      now: (context) => (options.hasCategory ? this.attempt(context, () => this.now(context)) : undefined),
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
    const { context, known } = this.edit;
    // What was given up may have arrived: the lists ask.
    if (context && known.isInDoubt) tellChange(context.shelf.view, {}, context.shelf.caid);
  }

  private open(context: C): T | Promise<T> {
    const { document, shelf } = context;
    if (this.options.hasCategory) void this.categories.run(shelf);
    const opened = this.options.open(context);
    if (opened instanceof Promise)
      return opened.catch((error) => {
        if (!isGone(error)) throw error;
        this.miss(context);
        return {} as T;
      });
    void goneAmong(shelf, [document]).then(({ length }) => length > 0 && this.miss(context));
    return opened;
  }
  private miss({ document, shelf }: C) {
    this.trouble = 'gone';
    tellGone(shelf.view, [document.id]);
  }

  private async now(context: C): Promise<T> {
    this.present = { ...context, document: await documentNow(context.shelf, context.document) };
    return this.options.open(this.present);
  }

  /** There is something to send: also what was changed back after a lost answer. */
  get isChanged(): boolean {
    const { value } = this.edit;
    return value !== undefined && this.trouble !== 'gone' && !isNothing(this.updateIn(value));
  }
  private updateIn(value: T): U {
    return this.edit.known.changesBy((before) => this.options.update(value, before, this.edit.context!.document));
  }

  private async save(value: T, context: C): Promise<DocumentRecord> {
    let update = this.updateIn(value);
    if (this.edit.known.isInDoubt && !this.options.hasCategory) {
      // Nobody gets twice what has arrived.
      update = within(update, this.options.update(value, await this.now(context), context.document));
    }
    const present = this.present ?? context;
    const { document, shelf } = present;
    // A colleague may have made the same of it.
    const saved = isNothing(update) ? document : await this.options.save(update, present);
    inject(CategoryService).forget();
    tellChange(shelf.view, { edit: [saved] }, shelf.caid);
    return saved;
  }

  private async attempt<R>(context: C, work: () => Promise<R>): Promise<R> {
    this.trouble = undefined;
    try {
      return await work();
    } catch (error) {
      const told = this.options.handleError?.(error, context);
      if (told) void told.then(this.edit.cancel);
      else if (isGone(error)) void this.end(context);
      // Whoever has left is told where they are.
      else if (this.isLeft) throw error;
      else this.stay(error);
      throw new UserCancellationError(`The document ${context.document.id} was not saved.`, { cause: error });
    }
  }

  private stay(error: unknown) {
    Tracker.errors.log(error);
    this.trouble = isCategoryGone(error) ? 'categoryGone' : 'failed';
    if (this.trouble === 'failed') return;
    this.edit.change({ category: '' } as unknown as Partial<T>);
    inject(CategoryService).forget();
    void this.categories.again();
  }

  private async end({ document, shelf }: C) {
    tellGone(shelf.view, [document.id]);
    await showMessage(documentGoneMessage(nameOf(document)));
    await this.edit.cancel();
  }
}
