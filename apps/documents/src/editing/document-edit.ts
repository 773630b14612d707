import { EditDrawer, type EditOptions } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import { changingReports } from '../analytics';
import { CategoryService } from '../data/categories';
import { tellChange, tellGone } from '../data/changes';
import { categoryTypeOf, type DocumentContext, documentNow, goneAmong, isGone, type Shelf } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { isCategoryGone } from '../data/storing';
import { documentIsGone } from '../messages';

export interface DocumentEditOptions<T, C extends DocumentContext> {
  /** What is edited of it. Where that has to be asked for, the answer also tells whether the document is still there. */
  open(context: C): T | Promise<T>;
  /** Sends only what is other than before, and answers the document as it is now. */
  save(value: T, before: T, context: C): Promise<DocumentRecord>;
  /** What has come between, where that ends the drawer: once it has been told. */
  isOver?(error: unknown, context: C): Promise<unknown> | undefined;
  /** It files the document. `T` has a member `category` then, and `open` reads it anew before it is saved. */
  isFiled?: boolean;
  /** For what is no document yet. */
  reports?: Pick<typeof changingReports, 'asked' | 'answered' | 'leave'>;
  toast?: EditOptions<T, C>['toast'];
}

/**
 * A drawer that changes a document, and keeps all lists right that show it. `DocumentFrame` draws it. What was entered stays until it is
 * saved, whatever has become of the service, the category or the network meanwhile; without the document there is nothing to save.
 */
export class DocumentEdit<T extends object, C extends DocumentContext = DocumentContext> {
  readonly edit: EditDrawer<T, C>;
  readonly categories = new Load((shelf: Shelf) => inject(CategoryService).of(shelf.caid, categoryTypeOf(shelf)));
  /** Somebody has deleted the document, or the category that was chosen; or the last try has failed. */
  trouble: 'gone' | 'categoryGone' | 'failed' | undefined = undefined;
  /** As it was when the drawer opened, or was last read. */
  before: T | undefined = undefined;
  /** The context, with the document as it was then. */
  private present: C | undefined = undefined;
  private isLeft = false;

  constructor(private readonly options: DocumentEditOptions<T, C>) {
    const reports = options.reports ?? changingReports;
    this.edit = new EditDrawer<T, C>({
      isQuick: true,
      toast: options.toast,
      onAsked: () => this.report(reports.asked),
      onStayed: () => this.report((document) => reports.answered(document, 'Stay')),
      onLeft: ({ cause, wasDirty }) => {
        if (cause === 'saved') return;
        if (wasDirty) this.report((document) => reports.answered(document, 'Leave'));
        this.report((document) => reports.leave(document, cause));
      },
      open: (context) => this.open(context),
      now: (context) => (options.isFiled ? this.attempt(context, () => this.now(context)) : undefined),
      save: (value, context) => this.attempt(context, () => this.save(value, this.present ?? context)),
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
  }

  private open(context: C): T | Promise<T> {
    const { document, shelf } = context;
    if (this.options.isFiled) void this.categories.run(shelf);
    const opened = this.options.open(context);
    if (opened instanceof Promise)
      return opened.then(this.begin, (error) => {
        if (!isGone(error)) throw error;
        this.miss(context);
        return {} as T;
      });
    void goneAmong(shelf, [document]).then(({ length }) => length > 0 && this.miss(context));
    return this.begin(opened);
  }
  private begin(value: T): T {
    this.before = value;
    return value;
  }
  private miss({ document, shelf }: C) {
    this.trouble = 'gone';
    tellGone(shelf.view, [document.id]);
  }

  private async now(context: C): Promise<T> {
    this.present = { ...context, document: await documentNow(context.shelf, context.document) };
    return this.begin(await this.options.open(this.present));
  }

  private async save(value: T, context: C): Promise<DocumentRecord> {
    const { document, shelf } = context;
    // A colleague may have made the same of it.
    const saved = isEqual(value, this.before) ? document : await this.options.save(value, this.before!, context);
    inject(CategoryService).forget();
    tellChange(shelf.view, { edit: [saved] }, shelf.caid);
    return saved;
  }

  private async attempt<R>(context: C, work: () => Promise<R>): Promise<R> {
    this.trouble = undefined;
    try {
      return await work();
    } catch (error) {
      const told = this.options.isOver?.(error, context);
      if (told) void told.then(this.edit.cancel);
      else if (isGone(error)) void this.end(context);
      // Whoever has left is told where they are.
      else if (this.isLeft) throw error;
      else this.stay(error);
      throw new UserCancellationError(`The document ${context.document.id} was not saved.`);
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
    await agreed(documentIsGone(nameOf(document)));
    await this.edit.cancel();
  }
}
