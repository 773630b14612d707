import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { useDrawer } from '@vandrel/framework/drawers';
import type { Load } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import type { Category } from '../data/category-service';
import { dayIn, endInstantOf, startInstantOf } from '../data/days';
import { loadWholeRequest, type Shelf, updateDocument } from '../data/documents-service';
import { nameOf } from '../data/name';
import { askCompany } from '../data/person-service';
import type { DocumentRecord, DocumentUpdate } from '../data/records';
import { DocumentEdit } from '../editing/document-edit';
import { DocumentEditDrawerFrame } from '../editing/document-edit-drawer-frame';
import { canReachEverybody } from '../sharing/companies';
import { PeriodFields } from '../sharing/period-fields';
import { RecipientsSetting } from '../sharing/recipients-setting';
import { type Sharing, sharedWithNobody, targetsOf } from '../sharing/sharing';
import { NewRequestController } from './new-request-controller';
import { NewRequestDrawerFrame } from './new-request-drawer-frame';
import { isRequestComplete, type RequestDetails, RequestFields } from './request-fields';

export interface CompanyRequestDrawerContext {
  shelf: Shelf;
  /** The request to edit. Missing for a new one. */
  document?: DocumentRecord;
}

interface Request extends RequestDetails {
  start?: Day;
  end?: Day;
}

/** The last day has to be after the first one. */
const isLongEnough = ({ start, end }: Request): boolean => !start || !end || start < end;
const canSave = (request: Request): boolean => isRequestComplete(request) && isLongEnough(request);

const autoId = 'vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer';

/** Requests a document from many people at once, or edits such a request. */
export const CompanyRequestDrawer = observer(function CompanyRequestDrawer() {
  const context: CompanyRequestDrawerContext | undefined = useDrawer()!.context;
  return context?.document ? <EditRequest /> : <NewRequest />;
});

const createRequest = () =>
  new NewRequestController<Request & { sharing: Sharing }, CompanyRequestDrawerContext>({
    start: { title: '', message: '', category: '', sharing: sharedWithNobody },
    ask: ({ title, message, category, start, end, sharing }, { shelf }, uploadId) =>
      askCompany(shelf.caid, {
        uploadId,
        category,
        reqTitle: title.trim(),
        reqMessage: message.trim() || null,
        startDate: startInstantOf(start),
        endDate: endInstantOf(end),
        sharedGroups: targetsOf(sharing).sharedGroups,
      }),
    toast: 'documents.request.created',
  });

const NewRequest = observer(function NewRequest() {
  const controller = useController(createRequest);
  const { edit, categories, recipients } = controller;
  const { shelf } = edit.context ?? {};
  return (
    <NewRequestDrawerFrame
      asking={controller}
      title="documents.person.ask"
      canAsk={canSave}
      autoId={autoId}
    >
      {(value) => (
        <>
          <Fields value={value} categories={categories} onChange={edit.change} />
          <RecipientsSetting
            {...edit.field('sharing')}
            hidesPeople
            recipients={recipients}
            canReachEverybody={shelf !== undefined && canReachEverybody(shelf.caid)}
            autoId={autoId}
          />
        </>
      )}
    </NewRequestDrawerFrame>
  );
});

function updateOf(next: Request, before: Request): Omit<DocumentUpdate, 'type'> {
  const update: Omit<DocumentUpdate, 'type'> = {};
  const title = next.title.trim();
  const message = next.message.trim();
  if (title !== before.title) update.reqTitle = title;
  if (message !== before.message) update.reqMessage = message || null;
  if (next.category !== before.category) update.category = next.category;
  if (next.start !== before.start) update.startDate = startInstantOf(next.start);
  if (next.end !== before.end) update.endDate = endInstantOf(next.end);
  return update;
}

const requestIn = (document: DocumentRecord): Request => ({
  title: nameOf(document),
  message: document.reqMessage ?? '',
  category: document.category,
  start: dayIn(document.startDate),
  end: dayIn(document.endDate),
});

const createRequestEdit = () =>
  new DocumentEdit<Request>({
    open: ({ document, shelf }) =>
      document.reqTitle ? requestIn(document) : loadWholeRequest(shelf, document).then(requestIn),
    update: updateOf,
    save: (update, { document, shelf }) => updateDocument(shelf, document, update),
    hasCategory: true,
    toast: 'documents.editing.saved',
  });

const EditRequest = observer(function EditRequest() {
  const documentEdit = useController(createRequestEdit);
  const { edit, categories } = documentEdit;
  return (
    <DocumentEditDrawerFrame
      documentEdit={documentEdit}
      title="documents.request.edit"
      canSave={canSave}
      autoId={autoId}
    >
      {(value) => <Fields value={value} categories={categories} onChange={edit.change} />}
    </DocumentEditDrawerFrame>
  );
});

interface FieldsProps {
  value: Request;
  categories: Load<readonly Category[], any>;
  onChange(request: Partial<Request>): void;
}

const Fields = ({ value, categories, onChange }: FieldsProps) => (
  <RequestFields
    isForMany
    value={value}
    categories={categories}
    autoId={autoId}
    onChange={onChange}
  >
    <PeriodFields
      start={value.start}
      end={value.end}
      error={isLongEnough(value) ? undefined : 'documents.request.tooShort'}
      autoId={autoId}
      onChange={onChange}
    />
  </RequestFields>
);
