import { type Day, earliest } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { dayIn, lastDay } from '../data/days';
import { type DocumentContext, type PersonShelf, updateDocument } from '../data/documents-service';
import { nameOf } from '../data/name';
import { mustBeOpen } from '../data/person-service';
import type { DocumentUpdate, PersonRecord } from '../data/records';
import { DocumentEdit } from '../editing/document-edit';
import { DocumentFrame } from '../editing/document-frame';
import { Owner } from '../parts/owner';
import { settled } from './open-requests';
import { requestEditReports, requestReports } from './reports';
import { DueField, isAsked, RequestFields, type RequestText } from './request-fields';

export interface EditRequestContext extends DocumentContext {
  shelf: PersonShelf;
  owner?: PersonRecord;
}

interface Request extends RequestText {
  due?: Day;
}

/** Only what differs; spaces around a text make no difference. */
const updateOf = (next: Request, before: Request): Omit<DocumentUpdate, 'type'> => ({
  ...(next.title.trim() !== before.title.trim() && { reqTitle: next.title.trim() }),
  ...(next.message.trim() !== before.message.trim() && { reqMessage: next.message.trim() || null }),
  ...(next.category !== before.category && { category: next.category }),
  ...(next.due !== before.due && { reqDueDate: lastDay(next.due) }),
});

const requestEdit = () =>
  new DocumentEdit<Request, EditRequestContext>({
    open: ({ document }) => ({
      title: nameOf(document),
      message: document.reqMessage ?? '',
      category: document.category,
      due: dayIn(document.reqDueDate),
    }),
    update: updateOf,
    async save(update, { document, shelf }) {
      mustBeOpen(document);
      const saved = await updateDocument(shelf, document, { ...update, reqPending: true });
      requestReports.change(document, update);
      return saved;
    },
    isOver: (error, { shelf, document }) => settled(shelf, document, error),
    isFiled: true,
    reports: requestEditReports,
    toast: 'documents.editing.saved',
  });

const autoId = 'vandrel.app.docmanagement.editRequestDrawer';

/** Changes what somebody is asked for, as long as nothing has come. */
export const EditRequestDrawer = observer(function EditRequestDrawer() {
  const changing = useController(requestEdit);
  const { edit, categories } = changing;
  const { shelf, owner, document } = edit.context ?? {};
  return (
    <DocumentFrame
      changing={changing}
      title="documents.request.edit"
      subtitle={owner && <Owner owner={owner} weid={shelf?.weid} autoId={autoId} />}
      canSave={(request) => isAsked(request)}
      autoId={autoId}
    >
      {(value) => (
        <RequestFields value={value} categories={categories} autoId={autoId} onChange={edit.change}>
          <DueField {...edit.field('due')} min={earliest(dayIn(document?.reqDueDate))} autoId={autoId} />
        </RequestFields>
      )}
    </DocumentFrame>
  );
});
