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
import type { DocumentRecord, NewDocument, NewForm, WorkerDocumentRecord } from '../data/records';
import { isCategoryGone, type StoreResult, storeDocument } from '../data/storing';
import { nobodyNotifiedMessage, notAddedMessage } from '../messages';
import type { Distribution } from '../sharing/distribution';
import type { NotificationChoice } from '../sharing/notification';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

/**
 * For the forms in these drawers. They don't ask about unsaved changes themselves, as the guard of
 * `AddingController` does.
 */
export const neverDirty = () => false;

export interface AddingDrawerContext {
  view: 'COMPANY' | 'LIBRARY';
  /** A form that the user has created. It takes the place of files that they pick. */
  form?: FormToPublish;
}
export interface FormSettings extends Pick<Distribution, 'sharing' | 'start' | 'end'> {
  daysUntilDue: string;
  notification: NotificationChoice;
}
export interface FormToPublish {
  file: File;
  /** What the form asks of its readers. `docId` is set if the form exists already. */
  facts: Omit<NewForm, keyof NewDocument> & Partial<Pick<NewForm, 'category'>>;
  /** The settings of the form from which this one was made. */
  settings?: FormSettings;
  /** True if this form is stored as a copy, because readers have already filled in the original. */
  isCopy: boolean;
  /** Called when the form is sent, and with the result. */
  analytics: {
    sent(distribution: Distribution): void;
    stored(distribution: Distribution): void;
    failed(error: unknown): void;
  };
  /** Called when the form is stored and the drawer is closed. */
  onPublished(): void;
  /** Called when the drawer is closed, but it is unknown whether the form was stored. */
  onLost(): void;
}
export interface PersonAddingDrawerContext {
  shelf: PersonShelf;
  /** The name of the person who owns the documents. Missing for the user's own documents. */
  name?: string;
  /** The request that the user answers. It is sent with the first file. */
  request?: WorkerDocumentRecord;
  /** True for a contractor that is a company. It can't sign in, so it never sees its documents. */
  isCompany?: boolean;
}

/**
 * A new file or link. The service recognizes it by its `uploadId` and stores it only once, even if
 * it is sent again.
 */
export interface ItemToAdd {
  readonly uploadId: string;
  readonly name: string;
}

/** The metadata of a document in a list of the company or of the library. */
type ListDocumentMetadata = Omit<NewDocument, 'type' | 'uploadId'>;

export interface Upload<M = ListDocumentMetadata> {
  metadata: M;
  file?: File;
}

export interface AddingOptions<E extends ItemToAdd, M, S> {
  uploadOf(item: E): Upload<M>;
  /** Stores an item. If missing, it is stored in a list of the company or of the library. */
  store?(shelf: S, metadata: M & { uploadId: string }, file?: File): Promise<StoreResult>;
  isBlank?(item: E): boolean;
  /** True if the close button leaves the drawer without a question about unsaved files. */
  closesWithoutQuestion?: boolean;
  /** Returns a save in progress. Closing the drawer waits for it. */
  saving?(): Promise<unknown> | undefined;
  /** Used instead of `addingAnalytics`. */
  analytics?: Pick<typeof addingAnalytics, 'asked' | 'answered' | 'leave'>;
  /** Called when the drawer knows to which list it adds. */
  onBegin?(shelf: S): void;
  onEmpty?(): void;
  /** The text for one added item, and for several. */
  doneTexts: { one: Key; many: Key };
}

/** Thrown if some of the chosen companies have refused the document. */
export class NotStoredEverywhereError extends ValidationError {
  constructor(readonly failedCaids: readonly string[]) {
    super('Some companies have not taken the document.');
  }
}

let count = 0;

/**
 * Stores new documents, each in a request of its own. The drawers that add files or links share
 * this class. If a response is lost, the same data is sent again with the same id. A user who
 * leaves early finds the stored documents in the list, and gets a message about the failed ones.
 */
export class AddingController<
  E extends ItemToAdd,
  M extends object = ListDocumentMetadata,
  S extends Shelf = Shelf,
> {
  shelf: S | undefined = undefined;
  category = '';
  /** True if the chosen category was deleted, so the user has to choose another one. */
  isCategoryGone = false;
  readonly guard = `documents-adding-${++count}`;
  readonly drawer = new DrawerBase<AddingDrawerContext | PersonAddingDrawerContext>({
    forms: this.guard,
    onLeaveQuestion: () => this.analytics.asked(this.shelf!.view),
    onLeaveAnswer: (stays) => this.analytics.answered(this.shelf!.view, stays),
    onLeave: ({ cause }) => {
      if (cause && cause !== 'saved') this.analytics.leave(this.shelf!.view, this.category, cause);
    },
  });
  readonly batch = new Batch<E, StoreResult>(
    [],
    (entry) => this.store(entry),
    (_, { document }) => this.tellLists(document),
  );
  readonly categories = new Load(categoriesOn);
  /** What was sent for each item, as long as it is unknown whether it was stored. */
  private readonly uploads = new Map<E, Upload<M>>();
  /** True if the user leaves and doesn't need the unsent items any more. */
  private isDropped = false;
  /**
   * True while another drawer lies on top. Its close button closes this drawer, too. The user
   * doesn't see then what would be lost, so they are asked.
   */
  private isCovered = false;
  isLeft = false;
  /**
   * What has happened since the last call of `finish`. `doneBefore` is the number of items that were
   * already stored by then.
   */
  private results = { isNobodyNotified: false, isCategoryGone: false, doneBefore: 0 };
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
        // The last document may have been stored while another drawer was on top.
        void this.finish();
      },
      closeRequested: ({ payload }) => {
        const isCrossed = payload.requestedBy === 'closeButton';
        this.isDropped =
          isCrossed && !this.isCovered && this.options.closesWithoutQuestion === true;
      },
      unload: () => {
        this.isLeft = true;
        // It is unknown whether some items were stored, so the lists load again.
        if (this.batch.failed.some(({ item }) => this.uploads.has(item))) tellAdded(this.shelf!);
      },
    });
    const removeGuard = inject(FormManager).registerGuard(this.guard, {
      isDirty: () => !this.isDropped && this.hasUnsent,
      saving: this.options.saving,
    });
    return [removeGuard, this.categories.end];
  }

  private get analytics() {
    return this.options.analytics ?? addingAnalytics;
  }
  get personContext(): PersonAddingDrawerContext | undefined {
    const { context } = this.drawer;
    return context && 'shelf' in context ? context : undefined;
  }
  get entries(): readonly BatchEntry<E, StoreResult>[] {
    return this.batch.entries;
  }
  /** Items that can be sent, including those that only need another category. */
  get waitingItems(): readonly E[] {
    return this.entries.filter(isWaiting).map(({ item }) => item);
  }
  get failedEntries(): readonly BatchEntry<E, StoreResult>[] {
    return this.batch.failed.filter((entry) => !isWaiting(entry));
  }
  /** True as soon as an item was sent. The settings can't change from then on. */
  get hasBegun(): boolean {
    return !this.entries.every(isWaiting);
  }

  chooseCategory(category: string): void {
    this.category = category;
    this.isCategoryGone = false;
  }

  /** Sends all waiting items, or only the given ones. */
  async send(items: readonly E[] = this.waitingItems): Promise<void> {
    await inject(FormManager).keepPageFor(this.batch.run(items));
    await this.finish();
  }
  async leaveOut(item: E): Promise<void> {
    this.batch.leaveOut(item);
    this.uploads.delete(item);
    if (this.entries.length === 0) this.options.onEmpty?.();
    else await this.finish();
  }

  /** Closes the drawer without a question. Running requests continue. */
  async cancel(): Promise<void> {
    this.isDropped = true;
    await this.drawer
      .goBack(undefined, 'cancel')
      .catch(logAndSwallow('The drawer had gone already.'));
  }

  /** True if the item can be renamed. It can't while it may be stored under its current name. */
  canRename(item: E): boolean {
    const { state } = this.entries.find((entry) => entry.item === item) ?? {};
    return (state === 'waiting' || state === 'refused') && !this.uploads.has(item);
  }

  private get hasUnsent(): boolean {
    const { isBlank } = this.options;
    return this.entries.some(
      ({ item, state }) => state !== 'sending' && state !== 'done' && !isBlank?.(item),
    );
  }

  private begin(caid: string) {
    const context = this.drawer.context ?? { view: 'COMPANY' };
    const shelf = ('shelf' in context ? context.shelf : { ...context, caid }) as S;
    this.shelf = shelf;
    this.options.onBegin?.(shelf);
    return this.categories.clearAndLoad(shelf);
  }

  private async store(item: E): Promise<StoreResult> {
    const formerUpload = this.uploads.get(item);
    const { metadata, file } = formerUpload ?? this.options.uploadOf(item);
    this.uploads.set(item, { metadata, file });
    try {
      const store = (this.options.store ?? storeDocument) as NonNullable<
        AddingOptions<E, M, S>['store']
      >;
      const stored = await store(this.shelf!, { ...metadata, uploadId: item.uploadId }, file);
      this.results.isNobodyNotified ||= stored.isNobodyNotified;
      if (stored.failedCaids.length === 0) return stored;
      this.tellLists(stored.document);
      this.uploads.set(item, { metadata: { ...metadata, caIds: [...stored.failedCaids] }, file });
      throw new NotStoredEverywhereError(stored.failedCaids);
    } catch (error) {
      const isGone = isCategoryGone(error);
      this.results.isCategoryGone ||= isGone;
      // If an earlier try had no response, it may have stored the item, even if this try was
      // refused.
      const isRefusedByAll = isRefusal(error) && !(error instanceof NotStoredEverywhereError);
      const isNotStored = isRefusedByAll && !formerUpload;
      if (isGone || isNotStored) this.uploads.delete(item);
      throw error;
    }
  }

  private tellLists(document: DocumentRecord | undefined) {
    inject(CategoryService).forget();
    tellAdded(this.shelf!, document);
  }

  /** Handles the results when no request is running any more. */
  private async finish(): Promise<void> {
    const { batch, shelf } = this;
    if (batch.isRunning || !shelf) return;
    const { isNobodyNotified, isCategoryGone, doneBefore } = this.results;
    const doneCount = batch.done.length;
    this.results = { isNobodyNotified: false, isCategoryGone: false, doneBefore: doneCount };
    if (isNobodyNotified) void showMessage(nobodyNotifiedMessage(), { isUnasked: true });
    if (isCategoryGone) {
      this.chooseCategory('');
      this.isCategoryGone = true;
      inject(CategoryService).forget();
      if (!this.isLeft) void this.categories.reload();
    }
    if (doneCount > 0 && doneCount === batch.entries.length)
      await this.end(doneCount - doneBefore || doneCount);
    else if (this.isLeft && batch.failed.length > 0) await this.tellFailed();
  }

  private async end(storedCount: number) {
    const { one, many } = this.options.doneTexts;
    if (!this.hasEnded) void toast(textOf(storedCount === 1 ? one : many, storedCount));
    this.hasEnded = true;
    await this.drawer
      .goBack(undefined, 'saved')
      .catch(logAndSwallow('The drawer had gone already.'));
  }

  /** Tells a user who has already left which items failed, and offers another try. */
  private async tellFailed() {
    const names = this.batch.failed.map(({ item }) => item.name);
    const wantsRetry = await agreed(notAddedMessage(names), { isUnasked: true });
    if (wantsRetry) await this.send(this.batch.failed.map(({ item }) => item));
  }
}

/** True if the item wasn't sent yet, or was only refused because its category was deleted. */
const isWaiting = ({ state, error }: BatchEntry<ItemToAdd, StoreResult>) =>
  state === 'waiting' || (state === 'refused' && isCategoryGone(error));
