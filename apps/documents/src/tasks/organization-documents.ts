import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { WorkertasksNotificationFactory } from '@vandrel/framework/notices';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import type { WorkerTask } from '@vandrel/people/records';
import { minTemplateCount } from '../data/codes';
import type { WorkerDocumentRecord } from '../data/records';
import { timed } from '../data/remote';
import { closeTask } from '../signing/close-task';
import { createFromTemplate, type Newcomer, templatesFor } from './onboarding-service';
import { openTaskDocument } from './open-task-document';

export interface OrganizationDocumentsDrawerContext {
  clientId: string;
  weid: string;
  task: Pick<WorkerTask, 'id' | 'workerTaskStatus'> & Partial<Pick<WorkerTask, 'createdDate'>>;
  ssoCaid: string;
  /** Called when the documents are loaded, to end a measurement that the caller has started. */
  stopMarkCallback?(): void;
}

export const organizationDocumentsMessageArea =
  'vandrel.app.docmanagement.drawers.peoDocumentsDrawer.createFromTemplate.errorId';

interface LoadedDocuments {
  documents: readonly WorkerDocumentRecord[];
  /** True if no document is missing. Otherwise it is unknown whether everything is signed. */
  isWhole: boolean;
}

/** The documents of the employer organization that a new employee has to sign, in a fixed order. */
export class OrganizationDocuments {
  readonly drawer = new DrawerBase<OrganizationDocumentsDrawerContext>();
  readonly load = new Load(() => this.loadDocuments());
  readonly opening = new Action(
    (document: WorkerDocumentRecord) => this.open(document),
    organizationDocumentsMessageArea,
  );
  private isLeft = false;

  connect({ id }: Place) {
    this.isLeft = false;
    void this.drawer.register(this, { id, init: () => void this.load.clearAndLoad() });
    return () => {
      this.isLeft = true;
      this.load.end();
    };
  }

  /** True if the document can't be signed yet. The contract has to be signed before the notice. */
  isLocked({ templateType, ackDate }: WorkerDocumentRecord): boolean {
    if (templateType !== 'PEO_MPNOTICE' || ackDate) return false;
    const contract = this.load.value?.documents.find((one) => one.templateType === 'PEO_CONTRACT');
    return contract !== undefined && !contract.ackDate;
  }

  private get newcomer(): Newcomer {
    const { ssoCaid: caid, weid } = this.drawer.context!;
    return { caid, weid };
  }

  private async loadDocuments(): Promise<LoadedDocuments> {
    const { task, ssoCaid, stopMarkCallback } = this.drawer.context!;
    const documents = await templatesFor(this.newcomer, task.createdDate).finally(stopMarkCallback);
    const isWhole = documents.length >= minTemplateCount;
    const isTaskOpen = Boolean(task.id) && task.workerTaskStatus !== 'COMPLETED';
    if (!isWhole) {
      const counts = `expected ${minTemplateCount}, received:${documents.length}`;
      Tracker.errors.log(new ValidationError(`Unexpected # of documents: ${counts}`));
    } else if (isTaskOpen && documents.every(({ ackDate }) => ackDate)) {
      const closed = await closeTask(ssoCaid, task);
      const notifications = inject(WorkertasksNotificationFactory);
      if (closed) notifications.emitWorkertasksItem('peoDocumentsWorkerTask', closed);
    }
    return { documents, isWhole };
  }

  private open({ id }: WorkerDocumentRecord) {
    return timed('PEO Onboarding: Complete a Document', async () => {
      const own = await createFromTemplate(this.newcomer, id);
      if (!this.isLeft) await openTaskDocument(this.newcomer, own, 'PEO_DOCUMENTS');
    });
  }
}
