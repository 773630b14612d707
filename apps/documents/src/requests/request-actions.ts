import { Action } from '@vandrel/framework/action';
import { openDrawer } from '@vandrel/framework/drawers';
import { isRefusal } from '@vandrel/framework/errors';
import { agreed, showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { observable } from 'mobx';
import { tellAdded, tellGone } from '../data/changes';
import {
  deleteDocument,
  isGone,
  type PersonShelf,
  reloadDocument,
} from '../data/documents-service';
import { nameOf, nameOfOwner } from '../data/name';
import {
  answeredDocumentIn,
  hasAccount,
  isAnsweredMeanwhile,
  remindOfRequest,
  throwIfAnswered,
} from '../data/person-service';
import type { DocumentRecord, PersonRecord, WorkerDocumentRecord } from '../data/records';
import type { Key } from '../texts/en';
import {
  cancelRequestMessage,
  dismissRequestMessage,
  noAccountMessage,
  notCancelledMessage,
  notRemindedOfRequestMessage,
  requestAnsweredMessage,
  requestCancelledMessage,
} from './messages';
import { requestAnalytics } from './request-analytics';

/**
 * Tells the user if the request was answered or cancelled since its list was loaded, and updates
 * the lists. Returns undefined for all other errors.
 */
export function showIfRequestSettled(
  shelf: PersonShelf,
  request: DocumentRecord,
  error: unknown,
): Promise<void> | undefined {
  const name = nameOf(request);
  const removeFromLists = () => tellGone(shelf.view, [request.id]);
  if (isGone(error)) return showMessage(requestCancelledMessage(name)).then(removeFromLists);
  if (!isAnsweredMeanwhile(error)) return undefined;
  const answer = answeredDocumentIn(error);
  return showMessage(requestAnsweredMessage(answer?.fullName ?? name)).then(() => {
    if (answer) tellAdded(shelf, answer);
    else removeFromLists();
  });
}

export class RequestActions {
  readonly reminding = new Action((request: WorkerDocumentRecord) => this.remind(request));
  readonly ending = new Action((request: WorkerDocumentRecord) => this.end(request));
  /**
   * The ids of the requests for which a reminder was sent since the list was opened. Each can be
   * sent once.
   */
  private readonly remindedIds = observable.set<string>();

  constructor(
    private readonly shelf: Pick<PersonShelf, 'view' | 'caid'>,
    /** The person who was asked. Missing if it is the user, or if the person couldn't be loaded. */
    private readonly owner?: PersonRecord,
  ) {}

  answer(request: WorkerDocumentRecord): void {
    requestAnalytics.answer(this.shelf.view, request);
    openDrawer('vandrel.app.docmanagement.drawers.add.requestedDocument', {
      shelf: this.shelfOf(request),
      name: this.owner && nameOfOwner(this.owner),
      request,
    });
  }
  edit(request: WorkerDocumentRecord): void {
    requestAnalytics.edit(request);
    const { owner } = this;
    openDrawer('vandrel.app.docmanagement.drawers.edit.request.peopleDocument', {
      shelf: this.shelfOf(request),
      document: request,
      owner,
    });
  }
  isReminded({ id }: DocumentRecord): boolean {
    return this.remindedIds.has(id);
  }

  private shelfOf({ weId: weid }: WorkerDocumentRecord): PersonShelf {
    return { ...this.shelf, weid };
  }

  private async remind(request: WorkerDocumentRecord): Promise<void> {
    if (this.isReminded(request)) return;
    if (!hasAccount(this.owner)) {
      const isConfirmed = await agreed(noAccountMessage());
      requestAnalytics.noAccount(request, isConfirmed ? 'OK' : 'X');
      return;
    }
    try {
      await remindOfRequest(this.shelf.caid, request.id);
    } catch (error) {
      requestAnalytics.remind(request, 'Fail');
      const messageClosed = showIfRequestSettled(this.shelfOf(request), request, error);
      if (messageClosed) return messageClosed;
      Tracker.errors.log(error);
      const notReminded = notRemindedOfRequestMessage(!isRefusal(error));
      await showMessage(notReminded, { isUnasked: true });
      return;
    }
    requestAnalytics.remind(request, 'Success');
    this.remindedIds.add(request.id);
    await toast('documents.activity.reminded');
  }

  /**
   * Cancels a request. If it was created because a document expires, the person who was asked can
   * dismiss it, too.
   */
  private async end(request: WorkerDocumentRecord) {
    const isForExpiring = Boolean(request.reqParent);
    const question = isForExpiring ? dismissRequestMessage : cancelRequestMessage;
    requestAnalytics.cancel(this.shelf.view, request);
    const isConfirmed = await agreed(question(nameOf(request)));
    if (!isConfirmed) return;
    await this.delete(
      request,
      isForExpiring ? 'documents.request.dismissed' : 'documents.request.cancelled',
    );
  }
  private async delete(request: WorkerDocumentRecord, doneText: Key): Promise<void> {
    const shelf = this.shelfOf(request);
    try {
      throwIfAnswered(await reloadDocument(shelf, request));
      await deleteDocument(shelf, request);
    } catch (error) {
      const messageClosed = showIfRequestSettled(shelf, request, error);
      if (messageClosed) return messageClosed;
      Tracker.errors.log(error);
      const notCancelled = notCancelledMessage(nameOf(request));
      const wantsRetry = await agreed(notCancelled, { isUnasked: true });
      return wantsRetry ? this.delete(request, doneText) : undefined;
    }
    tellGone(this.shelf.view, [request.id]);
    await toast(doneText);
  }
}
