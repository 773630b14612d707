import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { WorkertasksNotificationFactory } from '@vandrel/framework/notices';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { partition, sortBy } from 'es-toolkit';
import { openLinkedDocument } from '../actions/document-actions';
import { isLink } from '../actions/links';
import { actionOf } from '../data/asked-action';
import { onDocumentChange } from '../data/changes';
import { nameOf } from '../data/name';
import type { WorkerDocumentRecord } from '../data/records';
import { closeTask } from '../signing/close-task';
import { taskAnalytics } from '../signing/signing-analytics';
import {
  assignDocument,
  documentsOfTask,
  isPartlyEntered,
  type Newcomer,
} from './onboarding-service';
import { openTaskDocument } from './open-task-document';

export interface TaskDocumentsDrawerContext {
  taskId: string;
  taskStatus: string;
  weid: string;
  caid?: string;
  ssoCaid?: string;
}

const drawerId = 'vandrel.app.docmanagement.drawers.onboardingDocumentsDrawer';
export const taskDocumentsMessageArea = 'docmanagement-ONBOARDING-assign-document-error';

/**
 * True if the request isn't answered yet. Some versions of the service don't send `reqPending`. A
 * request without a file is open then.
 */
const isOpen = ({ reqPending, fileExtension, mimeType }: WorkerDocumentRecord) =>
  reqPending ?? !(fileExtension || mimeType);

/** True if the reader has nothing left to do. */
export function isDone(document: WorkerDocumentRecord): boolean {
  if (document.isRequest) return !isOpen(document);
  return Boolean(document.ackDate) || actionOf(document) === 'NONE';
}

interface LoadedDocuments {
  currentDocuments: WorkerDocumentRecord[];
  /** Forms that the employee can only fill in after the company has entered all of their data. */
  laterDocuments: WorkerDocumentRecord[];
}

/**
 * The documents that a new employee has to read, sign or send for one task. The task is completed
 * when all of them are done.
 */
export class TaskDocuments {
  readonly drawer = new DrawerBase<TaskDocumentsDrawerContext>();
  readonly load = new Load(() => this.loadDocuments());
  readonly opening = new Action(
    (document: WorkerDocumentRecord) => this.open(document),
    taskDocumentsMessageArea,
  );
  private isLeft = false;

  connect({ id, company }: Place) {
    this.isLeft = false;
    void this.drawer.register(this, { id, init: () => void this.load.clearAndLoad() });
    // The drawer that sends a requested file opens on top of this one.
    const end = () => {
      this.isLeft = true;
    };
    return [
      this.load.end,
      onDocumentChange('MY_DOCS', () => void this.load.reload(), company?.caid),
      end,
    ];
  }

  private get newcomer(): Newcomer {
    const { caid, ssoCaid, weid } = this.drawer.context!;
    return { caid: (caid ?? ssoCaid)!, weid };
  }

  private async loadDocuments(): Promise<LoadedDocuments> {
    const { newcomer } = this;
    const { taskId, taskStatus } = this.drawer.context!;
    const unsorted = await documentsOfTask(newcomer, taskId);
    const documents = sortBy(unsorted, [nameOf]);
    if (taskStatus !== 'COMPLETED' && documents.every(isDone))
      await this.finish(taskId, documents.length);
    const isForLater = ({ workerEditableCustomFieldIndicator }: WorkerDocumentRecord) =>
      workerEditableCustomFieldIndicator === true;
    const hasOpenForm = documents.some((document) => isForLater(document) && !isDone(document));
    const mustWait = hasOpenForm && (await isPartlyEntered(newcomer));
    if (!mustWait) return { currentDocuments: documents, laterDocuments: [] };
    const [laterDocuments, currentDocuments] = partition(documents, isForLater);
    return { currentDocuments, laterDocuments };
  }

  private async finish(taskId: string, count: number) {
    await closeTask(this.newcomer.caid, { id: taskId });
    inject(WorkertasksNotificationFactory).emitWorkertasksItem(`${drawerId}.taskComplete`);
    if (count === 0) return;
    taskAnalytics.done(count);
    void toast('documents.tasks.allDone');
  }

  private async open(document: WorkerDocumentRecord) {
    const { newcomer } = this;
    // The document belongs to the company until the employee opens it. They get their own copy
    // then.
    const ownCopy = document.parentId ? document : await assignDocument(newcomer, document.id);
    if (this.isLeft) return;
    if (ownCopy.isRequest && isOpen(ownCopy)) {
      await this.drawer.open('vandrel.app.docmanagement.drawers.add.requestedDocument', {
        shelf: { view: 'MY_DOCS', ...newcomer },
        request: ownCopy,
      });
    } else if (isLink(ownCopy)) await openLinkedDocument('MY_DOCS', ownCopy);
    else await openTaskDocument(newcomer, ownCopy, 'ONBOARDING_DOCUMENTS');
  }
}
