import { type Day, earliestSelectableDay } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { dayIn, endInstantOf } from '../data/days';
import {
  type DocumentDrawerContext,
  type PersonShelf,
  updateDocument,
} from '../data/documents-service';
import { nameOf } from '../data/name';
import { throwIfAnswered } from '../data/person-service';
import type { DocumentUpdate, PersonRecord } from '../data/records';
import { DocumentEdit } from '../editing/document-edit';
import { DocumentEditDrawerFrame } from '../editing/document-edit-drawer-frame';
import { Owner } from '../parts/owner';
import { showIfRequestSettled } from './request-actions';
import { requestAnalytics, requestEditAnalytics } from './request-analytics';
import { DueField, isRequestComplete, type RequestDetails, RequestFields } from './request-fields';

export interface EditRequestDrawerContext extends DocumentDrawerContext {
  shelf: PersonShelf;
  owner?: PersonRecord;
}

interface Request extends RequestDetails {
  due?: Day;
}

/** Returns the changed members. Spaces around a text don't count. */
function updateOf(next: Request, before: Request): Omit<DocumentUpdate, 'type'> {
  const update: Omit<DocumentUpdate, 'type'> = {};
  const title = next.title.trim();
  const message = next.message.trim();
  if (title !== before.title.trim()) update.reqTitle = title;
  if (message !== before.message.trim()) update.reqMessage = message || null;
  if (next.category !== before.category) update.category = next.category;
  if (next.due !== before.due) update.reqDueDate = endInstantOf(next.due);
  return update;
}

const createRequestEdit = () =>
  new DocumentEdit<Request, EditRequestDrawerContext>({
    open: ({ document }) => ({
      title: nameOf(document),
      message: document.reqMessage ?? '',
      category: document.category,
      due: dayIn(document.reqDueDate),
    }),
    update: updateOf,
    async save(update, { document, shelf }) {
      throwIfAnswered(document);
      const saved = await updateDocument(shelf, document, { ...update, reqPending: true });
      requestAnalytics.change(document, update);
      return saved;
    },
    handleError: (error, { shelf, document }) => showIfRequestSettled(shelf, document, error),
    hasCategory: true,
    analytics: requestEditAnalytics,
    toast: 'documents.editing.saved',
  });

const autoId = 'vandrel.app.docmanagement.editRequestDrawer';

/** Edits a request that isn't answered yet. */
export const EditRequestDrawer = observer(function EditRequestDrawer() {
  const documentEdit = useController(createRequestEdit);
  const { edit, categories } = documentEdit;
  const { shelf, owner, document } = edit.context ?? {};
  return (
    <DocumentEditDrawerFrame
      documentEdit={documentEdit}
      title="documents.request.edit"
      subtitle={owner && <Owner owner={owner} weid={shelf?.weid} autoId={autoId} />}
      canSave={isRequestComplete}
      autoId={autoId}
    >
      {(value) => (
        <RequestFields value={value} categories={categories} autoId={autoId} onChange={edit.change}>
          <DueField
            {...edit.field('due')}
            min={earliestSelectableDay(dayIn(document?.reqDueDate))}
            autoId={autoId}
          />
        </RequestFields>
      )}
    </DocumentEditDrawerFrame>
  );
});
