import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { observer } from 'mobx-react-lite';
import { editingAnalytics } from '../analytics';
import { CategoryField } from '../categories/category-field';
import { dayIn, endInstantOf, startInstantOf } from '../data/days';
import {
  type DocumentDrawerContext,
  type PersonShelf,
  updateDocument,
} from '../data/documents-service';
import { baseNameFault, fileNameOf } from '../data/name';
import type { DocumentUpdate, PersonRecord, WorkerDocumentRecord } from '../data/records';
import { DocumentEdit } from '../editing/document-edit';
import { DocumentEditDrawerFrame } from '../editing/document-edit-drawer-frame';
import { NameField } from '../parts/name-field';
import { Owner } from '../parts/owner';
import { type Expiry, expiryIn, isValidExpiry, reminderDays } from '../sharing/expiry';
import { ExpiryFields, type Visibility, VisibilityFields } from '../sharing/person-document-fields';

export interface PersonDocumentDrawerContext extends DocumentDrawerContext {
  document: WorkerDocumentRecord;
  shelf: PersonShelf;
  owner?: PersonRecord;
}

interface EditableDetails {
  name: string;
  category: string;
  visibility: Visibility;
  expiry: Expiry;
}

const editableDetailsOf = (document: WorkerDocumentRecord): EditableDetails => ({
  name: document.baseName,
  category: document.category,
  visibility: {
    isVisible: document.workerVisible === true,
    visibleFrom: dayIn(document.workerVisibleDate),
  },
  expiry: expiryIn(document),
});

function updateOf(
  newDetails: EditableDetails,
  storedDetails: EditableDetails,
  { fileExtension }: WorkerDocumentRecord,
): Omit<DocumentUpdate, 'type'> {
  const name = newDetails.name.trim();
  const { isVisible, visibleFrom } = newDetails.visibility;
  const days = reminderDays(newDetails.expiry);
  const update: Omit<DocumentUpdate, 'type'> = {};
  if (name !== storedDetails.name) update.name = fileNameOf(name, fileExtension);
  if (newDetails.category !== storedDetails.category) update.category = newDetails.category;
  if (isVisible !== storedDetails.visibility.isVisible) update.workerVisible = isVisible;
  // Without a day, the person sees the document at once.
  if (visibleFrom !== storedDetails.visibility.visibleFrom)
    update.workerVisibleDate = startInstantOf(visibleFrom);
  if (newDetails.expiry.day !== storedDetails.expiry.day)
    update.expirationDate = endInstantOf(newDetails.expiry.day);
  if (days !== reminderDays(storedDetails.expiry)) update.expirationReminderDays = days;
  return update;
}

const createDocumentEdit = () =>
  new DocumentEdit<EditableDetails, PersonDocumentDrawerContext>({
    open: ({ document }) => editableDetailsOf(document),
    update: updateOf,
    async save(update, { document, shelf }) {
      const saved = await updateDocument(shelf, document, update);
      editingAnalytics.edit(saved, Object.keys(update));
      return saved;
    },
    hasCategory: true,
    toast: 'documents.editing.saved',
  });

const autoId = 'vandrel.app.docmanagement.editPeopleDocumentDrawer';

export const EditPersonDocumentDrawer = observer(function EditPersonDocumentDrawer() {
  const documentEdit = useController(createDocumentEdit);
  const { edit, categories } = documentEdit;
  const { document, shelf, owner } = edit.context ?? {};
  // An old name that isn't valid doesn't prevent the user from changing the other fields.
  const faultOf = (name: string) => (name === document?.baseName ? undefined : baseNameFault(name));
  return (
    <DocumentEditDrawerFrame
      documentEdit={documentEdit}
      title="documents.editing.title"
      subtitle={
        <Owner owner={owner} weid={shelf?.weid} documentName={document?.fullName} autoId={autoId} />
      }
      canSave={({ name, category, expiry }) =>
        !faultOf(name) && category !== '' && isValidExpiry(expiry)
      }
      autoId={autoId}
    >
      {({ name, category }) => (
        <>
          <NameField {...edit.field('name')} fault={faultOf(name)} autoId={`${autoId}.name`} />
          <QelLoad load={categories} header="documents.categoriesFailed">
            {(all) => (
              <CategoryField
                {...edit.field('category')}
                categories={all.filter(
                  ({ id, isCategoryRestrictedByAccess }) =>
                    !isCategoryRestrictedByAccess || id === category,
                )}
                autoId={`${autoId}.categoryselector`}
              />
            )}
          </QelLoad>
          <ExpiryFields {...edit.field('expiry')} autoId={`${autoId}.expirationDate`} />
          {/* A contractor that is a company can't sign in, so it never sees its documents. */}
          {!owner?.companyContractor && (
            <VisibilityFields
              {...edit.field('visibility')}
              autoId={`${autoId}.visibilitySettings`}
            />
          )}
        </>
      )}
    </DocumentEditDrawerFrame>
  );
});
