import { Batch, type BatchEntry } from '@vandrel/framework/batch';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { isRefusal, logAndSwallow, ValidationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { agreed, showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { addingAnalytics } from '../analytics';
import { CategoryService, categoriesOn } from '../data/category-service';
import { tellAdded } from '../data/changes';
import type { PersonShelf, Shelf } from '../data/documents-service';
import type { NewDocument, NewForm, WorkerDocumentRecord } from '../data/records';
import { isCategoryGone, type StoreResult, storeDocument } from '../data/storing';
import { nobodyToldMessage, notAddedMessage } from '../messages';
import type { Distribution } from '../sharing/distribution';
import type { NotificationChoice } from '../sharing/notification';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

/** For the forms here: what is still to be sent asks for itself before somebody leaves. */
export const neverDirty = () => false;

/** What a drawer is opened with that adds something to a list. */
export interface AddingDrawerContext {
  view: 'COMPANY' | 'LIBRARY';
  /** A form that somebody has made, in place of files that they pick. */
  form?: FormToPublish;
}
/** Whom a form is for, when, and how they hear of it. */
export interface FormSettings extends Pick<Distribution, 'sharing' | 'start' | 'end'> {
  daysUntilDue: string;
  notification: NotificationChoice;
}
export interface FormToPublish {
  file: File;
  /** What it asks for. One that is there already is named by `docId`. */
  facts: Omit<NewForm, keyof NewDocument> & Partial<Pick<NewForm, 'category'>>;
  /** Of the one that it was made of. */
  settings?: FormSettings;
  /** Somebody has filled in the one that it was made of: that stays. */
  isCopy: boolean;
  /** What it is sent with, and what has come of that. */
  analytics: { sent(distribution: Distribution): void; stored(distribution: Distribution): void; failed(error: unknown): void };
  /** It has been stored, and the drawer has gone. */
  onPublished(): void;
  /** The drawer has gone, and nobody knows whether it has been stored. */
  onLost(): void;
}
/** The same for documents of one person. */
export interface PersonAddingDrawerContext {
  shelf: PersonShelf;
  /** Whose documents they are; one's own need no name. */
  name?: string;
  /** What they have been asked for, and send with the first file. */
  request?: WorkerDocumentRecord;
  /** A contractor that is a company signs in nowhere: it sees none of its documents. */
  isCompany?: boolean;
}

/** Something new. By its id the service knows it when it comes again, and stores it once. */
export interface ItemToAdd {
  readonly uploadId: string;
  readonly name: string;
}

/** For a list of the company's or the firm's. */
type InList = Omit<NewDocument, 'type' | 'uploadId'>;

export interface Upload<M = InList> {
  metadata: M;
  file?: File;
}

export interface AddingOptions<E extends ItemToAdd, M, S> {
  uploadOf(entry: E): Upload<M>;
  /** Left out, it goes into a list of the company's or the firm's. */
  store?(shelf: S, metadata: M & { uploadId: string }, file?: File): Promise<StoreResult>;
  /** Nothing has been entered for it yet. */
  isBlank?(entry: E): boolean;
  /** The cross leaves at once, without a question. */
  isLeftByCross?: boolean;
  /** Whoever leaves waits for it. */
  saving?(): Promise<unknown> | undefined;
  /** Where something else is told of it than that documents are added. */
  analytics?: Pick<typeof addingAnalytics, 'asked' | 'answered' | 'leave'>;
  /** The drawer knows which list it adds to. */
  onBegin?(shelf: S): void;
  /** The list is empty again. */
  onEmpty?(): void;
  doneTexts: readonly [one: Key, many: Key];
}

/** Some of the chosen companies have not taken it. */
export class NotStoredEverywhereError extends ValidationError {
  constructor(readonly failedCaids: readonly string[]) {
    super('Some companies have not taken the document.');
  }
}

let count = 0;

/**
 * New documents on their way into a list, each in a request of its own: what both drawers that add some have in common. Where an answer is
 * lost, the same order goes again under the same id. Whoever leaves meanwhile finds in the list what has arrived, and hears of what hasn't.
 */
export class AddingController<E extends ItemToAdd, M extends object = InList, S extends Shelf = Shelf> {
  shelf: S | undefined = undefined;
  category = '';
  /** Somebody has deleted the one that was chosen: another one has to be. */
  isCategoryGone = false;
  readonly guard = `documents-adding-${++count}`;
  readonly drawer = new DrawerBase<AddingDrawerContext | PersonAddingDrawerContext>({
    forms: this.guard,
    onAsked: () => this.analytics.asked(this.shelf!.view),
    onAnswered: (stays) => this.analytics.answered(this.shelf!.view, stays),
    onLeft: ({ cause }) => cause && cause !== 'saved' && this.analytics.leave(this.shelf!.view, this.category, cause),
  });
  readonly batch = new Batch<E, StoreResult>(
    [],
    (entry) => this.store(entry),
    (_, { document }) => this.tell({ document }),
  );
  readonly categories = new Load(categoriesOn);
  /** As they were sent, for as long as nobody knows whether they have arrived. */
  private readonly uploads = new Map<E, Upload<M>>();
  /** Whoever leaves needs none of it. */
  private isDropped = false;
  /** By another drawer, whose cross closes this one, too: who presses that has not seen what is lost here. */
  private isCovered = false;
  isLeft = false;
  /** Since the last time that all of them had come to an end. */
  private met = { untold: false, categoryGone: false, done: 0 };
  private hasEnded = false;

  constructor(private readonly options: AddingOptions<E, M, S>) {
    observed(this);
  }

  connect({ id, company }: PlaceInCompany) {
    void this.drawer.register(this, {
      id,
      init: () => this.begin(company.caid),
      pause: () => {
        this.isCovered = true;
      },
      resume: () => {
        this.isCovered = false;
        // The last document was stored meanwhile.
        void this.finish();
      },
      closeRequested: ({ payload }) => {
        const isCrossed = payload.requestedBy === 'closeButton';
        this.isDropped = isCrossed && !this.isCovered && this.options.isLeftByCross === true;
      },
      unload: () => {
        this.isLeft = true;
        // What nobody knows of may be there: the lists ask.
        if (this.batch.failed.some(({ item }) => this.uploads.has(item))) tellAdded(this.shelf!);
      },
    });
    const guard = { isDirty: () => !this.isDropped && this.hasUnsent, saving: this.options.saving };
    return [inject(FormManager).registerGuard(this.guard, guard), this.categories.end];
  }

  private get analytics() {
    return this.options.analytics ?? addingAnalytics;
  }
  /** What there is to know where it is for one person. */
  get personContext(): PersonAddingDrawerContext | undefined {
    const { context } = this.drawer;
    return context && 'shelf' in context ? context : undefined;
  }
  get entries(): readonly BatchEntry<E, StoreResult>[] {
    return this.batch.entries;
  }
  /** They can go, or go again, with another category. */
  get waiting(): readonly E[] {
    return this.entries.filter(isWaiting).map(({ item }) => item);
  }
  get failed(): readonly BatchEntry<E, StoreResult>[] {
    return this.batch.failed.filter((entry) => !isWaiting(entry));
  }
  /** From then on the settings are what some have been sent with. */
  get hasBegun(): boolean {
    return !this.entries.every(isWaiting);
  }

  chooseCategory(category: string): void {
    this.category = category;
    this.isCategoryGone = false;
  }

  /** Those that wait, or only these. */
  async send(entries: readonly E[] = this.waiting): Promise<void> {
    await inject(FormManager).keepPageFor(this.batch.run(entries));
    await this.finish();
  }
  async leaveOut(entry: E): Promise<void> {
    this.batch.leaveOut(entry);
    this.uploads.delete(entry);
    if (this.entries.length === 0) this.options.onEmpty?.();
    else await this.finish();
  }

  /** Without a question. What is on its way arrives all the same. */
  async cancel(): Promise<void> {
    this.isDropped = true;
    await this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The drawer had gone already.'));
  }

  /** Whether it can be called something else: not while it may be there under this name. */
  canRename(entry: E): boolean {
    const { state } = this.entries.find(({ item }) => item === entry) ?? {};
    return (state === 'waiting' || state === 'refused') && !this.uploads.has(entry);
  }

  private get hasUnsent(): boolean {
    const { isBlank } = this.options;
    return this.entries.some(({ item, state }) => state !== 'sending' && state !== 'done' && !isBlank?.(item));
  }

  private begin(caid: string) {
    const context = this.drawer.context ?? { view: 'COMPANY' };
    const shelf = ('shelf' in context ? context.shelf : { ...context, caid }) as S;
    this.shelf = shelf;
    this.options.onBegin?.(shelf);
    return this.categories.run(shelf);
  }

  private async store(entry: E): Promise<StoreResult> {
    const former = this.uploads.get(entry);
    const { metadata, file } = former ?? this.options.uploadOf(entry);
    this.uploads.set(entry, { metadata, file });
    try {
      const store = (this.options.store ?? storeDocument) as NonNullable<AddingOptions<E, M, S>['store']>;
      const stored = await store(this.shelf!, { ...metadata, uploadId: entry.uploadId }, file);
      this.met.untold ||= stored.isUntold;
      if (stored.failedCaids.length === 0) return stored;
      this.tell(stored);
      this.uploads.set(entry, { metadata: { ...metadata, caIds: [...stored.failedCaids] }, file });
      throw new NotStoredEverywhereError(stored.failedCaids);
    } catch (error) {
      const isGone = isCategoryGone(error);
      this.met.categoryGone ||= isGone;
      // An earlier one may have arrived, whatever speaks against this one.
      const isNothing = isRefusal(error) && !former && !(error instanceof NotStoredEverywhereError);
      if (isGone || isNothing) this.uploads.delete(entry);
      throw error;
    }
  }

  private tell({ document }: Pick<StoreResult, 'document'>) {
    const { shelf } = this;
    inject(CategoryService).forget();
    tellAdded(shelf!, document);
  }

  /** Once all that was on its way has come to an end. */
  private async finish(): Promise<void> {
    const { batch, shelf, met } = this;
    if (batch.isRunning || !shelf) return;
    const { length: done } = batch.done;
    this.met = { untold: false, categoryGone: false, done };
    if (met.untold) void showMessage(nobodyToldMessage(), { isUnasked: true });
    if (met.categoryGone) {
      this.chooseCategory('');
      this.isCategoryGone = true;
      inject(CategoryService).forget();
      if (!this.isLeft) void this.categories.again();
    }
    if (done > 0 && done === batch.entries.length) await this.end(done - met.done || done);
    else if (this.isLeft && batch.failed.length > 0) await this.tellFailed();
  }

  private async end(stored: number) {
    const [one, many] = this.options.doneTexts;
    if (!this.hasEnded) void toast(textOf(stored === 1 ? one : many, stored));
    this.hasEnded = true;
    await this.drawer.goBack(undefined, 'saved').catch(logAndSwallow('The drawer had gone already.'));
  }

  /** To whoever has left before. */
  private async tellFailed() {
    const names = this.batch.failed.map(({ item }) => item.name);
    if (await agreed(notAddedMessage(names), { isUnasked: true })) await this.send(this.batch.failed.map(({ item }) => item));
  }
}

/** Not sent yet, or as good as that. */
const isWaiting = ({ state, error }: BatchEntry<ItemToAdd, StoreResult>) =>
  state === 'waiting' || (state === 'refused' && isCategoryGone(error));
