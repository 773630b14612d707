import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { isLink } from '../actions/links';
import { editingAnalytics } from '../analytics';
import { type DocumentDrawerContext, updateDocument } from '../data/documents-service';
import { isValidPeriod } from '../sharing/distribution';
import { DetailsFields } from './details-fields';
import { type EditableDetails, editableDetailsOf, updateOf } from './document-changes';
import { DocumentEdit } from './document-edit';
import { DocumentEditDrawerFrame } from './document-edit-drawer-frame';

const createDocumentEdit = () =>
  new DocumentEdit<EditableDetails>({
    open: ({ document }: DocumentDrawerContext) => editableDetailsOf(document),
    update: updateOf,
    async save(update, { document, shelf }) {
      const saved = await updateDocument(shelf, document, update);
      editingAnalytics.edit(saved, Object.keys(update));
      return saved;
    },
    hasCategory: true,
    toast: 'documents.editing.saved',
  });

export const DocumentDrawer = observer(function DocumentDrawer() {
  const documentEdit = useController(createDocumentEdit);
  const { edit, categories } = documentEdit;
  const document = edit.context?.document;
  const isForLink = document !== undefined && isLink(document);
  const autoId = `vandrel.app.docmanagement.${isForLink ? 'editWeblinkDrawer' : 'editDocumentDrawer'}`;
  return (
    <DocumentEditDrawerFrame
      documentEdit={documentEdit}
      title={isForLink ? 'documents.editing.link' : 'documents.editing.title'}
      subtitle={document?.fullName}
      canSave={({ category, start, end }) => category !== '' && isValidPeriod(start, end)}
      autoId={autoId}
    >
      {(value) => (
        <DetailsFields
          document={document!}
          value={value}
          categories={categories}
          autoId={autoId}
          onChange={edit.change}
        />
      )}
    </DocumentEditDrawerFrame>
  );
});
