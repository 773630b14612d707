import { EditDrawer, type EditDrawerOptions } from '@vandrel/framework/edit-drawer';
import { isRefusal, UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { CategoryService, categoriesOn } from '../data/category-service';
import { tellChange } from '../data/changes';
import type { Shelf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { loadRecipients } from '../data/sharing-service';
import { isCategoryGone } from '../data/storing';
import { nobodyNotifiedOfRequestMessage } from './messages';
import { requestAnalytics } from './request-analytics';

const textOf = translator();

interface AskingOptions<T, C> {
  start: T;
  /** Sends the request. If the same `uploadId` is sent again, people aren't asked twice. */
  ask(
    value: T,
    context: C,
    uploadId: string,
  ): Promise<{ documents: readonly DocumentRecord[]; isNobodyNotified: boolean }>;
  toast: EditDrawerOptions<T, C>['toast'];
}

/**
 * Requests a document from people. If a response is lost and the user tries again, nobody is asked
 * twice.
 */
export class NewRequestController<T extends { category: string }, C extends { shelf: Shelf }> {
  readonly edit: EditDrawer<T, C>;
  readonly categories = new Load(categoriesOn);
  readonly recipients = new Load(loadRecipients);
  isCategoryGone = false;
  /**
   * True if the response was lost, so that people may have been asked. Until this is clear, the
   * request can't be changed.
   */
  isInDoubt = false;
  private readonly uploadId = Tracker.generateUUID();
  private isLeft = false;

  constructor(private readonly options: AskingOptions<T, C>) {
    this.edit = new EditDrawer<T, C>({
      skipsLeaveQuestion: true,
      onLeaveQuestion: requestAnalytics.asked,
      onLeaveAnswer: requestAnalytics.answered,
      onLeave: ({ cause }) => {
        if (cause !== 'saved') requestAnalytics.leave(cause);
      },
      open: ({ shelf }) => {
        void this.categories.clearAndLoad(shelf);
        void this.recipients.clearAndLoad(shelf.caid);
        return options.start;
      },
      save: (value, context) => this.save(value, context),
      toast: options.toast,
    });
    observed(this);
  }

  connect(place: Place) {
    this.isLeft = false;
    this.edit.connect(place);
    return [this.categories.end, this.recipients.end, this.leave];
  }

  private leave() {
    this.isLeft = true;
    if (this.isInDoubt) this.tellList();
  }
  /**
   * Notifies the list of the new requests. Without `documents` it loads again, as it is unknown
   * whether they were stored.
   */
  private tellList(documents: readonly DocumentRecord[] = []) {
    const { view, caid } = this.edit.context!.shelf;
    tellChange(view, documents.length > 0 ? { add: documents } : {}, caid);
  }

  private async save(value: T, context: C): Promise<readonly DocumentRecord[]> {
    this.isCategoryGone = false;
    try {
      const { documents, isNobodyNotified } = await this.options.ask(value, context, this.uploadId);
      inject(CategoryService).forget();
      this.tellList(documents);
      if (isNobodyNotified) void showMessage(nobodyNotifiedOfRequestMessage(), { isUnasked: true });
      return documents;
    } catch (error) {
      if (this.isLeft) {
        if (!isRefusal(error)) this.tellList();
        throw error;
      }
      const isShown = this.showInDrawer(error);
      if (!isShown) throw error;
      throw new UserCancellationError('Nobody knows of having been asked.');
    }
  }

  /** Returns true if the drawer itself shows the error. */
  private showInDrawer(error: unknown): boolean {
    if (isCategoryGone(error)) {
      this.isCategoryGone = true;
      this.isInDoubt = false;
      this.edit.change({ category: '' } as Partial<T>);
      inject(CategoryService).forget();
      void this.categories.reload();
      return true;
    }
    if (isRefusal(error)) return false;
    Tracker.errors.log(error);
    this.isInDoubt = true;
    requestAnalytics.failed(textOf('documents.request.inDoubt.text'));
    return true;
  }
}
