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
import { ExpiryFields, type Visibility, VisibilityFields } from '../sharing/paper-fields';

export interface PaperDrawerContext extends DocumentDrawerContext {
  document: WorkerDocumentRecord;
  shelf: PersonShelf;
  owner?: PersonRecord;
}

interface Paper {
  name: string;
  category: string;
  visibility: Visibility;
  expiry: Expiry;
}

const paperIn = (document: WorkerDocumentRecord): Paper => ({
  name: document.baseName,
  category: document.category,
  visibility: {
    isVisible: document.workerVisible === true,
    visibleFrom: dayIn(document.workerVisibleDate),
  },
  expiry: expiryIn(document),
});

function updateOf(
  next: Paper,
  before: Paper,
  { fileExtension }: WorkerDocumentRecord,
): Omit<DocumentUpdate, 'type'> {
  const name = next.name.trim();
  const { isVisible, visibleFrom } = next.visibility;
  const days = reminderDays(next.expiry);
  return {
    ...(name !== before.name && { name: fileNameOf(name, fileExtension) }),
    ...(next.category !== before.category && { category: next.category }),
    ...(isVisible !== before.visibility.isVisible && { workerVisible: isVisible }),
    ...(visibleFrom !== before.visibility.visibleFrom && {
      // Without a day, the person sees the document at once.
      workerVisibleDate: startInstantOf(visibleFrom),
    }),
    ...(next.expiry.day !== before.expiry.day && { expirationDate: endInstantOf(next.expiry.day) }),
    ...(days !== reminderDays(before.expiry) && { expirationReminderDays: days }),
  };
}

const paperEdit = () =>
  new DocumentEdit<Paper, PaperDrawerContext>({
    open: ({ document }) => paperIn(document),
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

export const EditPaperDrawer = observer(function EditPaperDrawer() {
  const changing = useController(paperEdit);
  const { edit, categories } = changing;
  const { document, shelf, owner } = edit.context ?? {};
  // An old name that isn't valid doesn't prevent the user from changing the other fields.
  const faultOf = (name: string) => (name === document?.baseName ? undefined : baseNameFault(name));
  return (
    <DocumentEditDrawerFrame
      documentEdit={changing}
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
          {/* A company that works for the other one signs in nowhere. */}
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
