import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import { isLink } from '../actions/links';
import { changingReports } from '../analytics';
import { type DocumentContext, updateDocument } from '../data/documents-service';
import { isPeriod } from '../sharing/distribution';
import { DetailsFields } from './details-fields';
import { type Details, detailsIn, updateOf } from './document-changes';
import { DocumentEdit } from './document-edit';
import { DocumentFrame } from './document-frame';

const documentEdit = () =>
  new DocumentEdit<Details>({
    open: ({ document }: DocumentContext) => detailsIn(document),
    update: updateOf,
    async save(update, { document, shelf }) {
      const saved = await updateDocument(shelf, document, update);
      changingReports.edit(saved, Object.keys(update));
      return saved;
    },
    isFiled: true,
    toast: 'documents.editing.saved',
  });

/** For a document, and for a link. */
export const DocumentDrawer = observer(function DocumentDrawer() {
  const changing = useController(documentEdit);
  const { edit, categories } = changing;
  const document = edit.context?.document;
  const isForLink = document !== undefined && isLink(document);
  const autoId = `vandrel.app.docmanagement.${isForLink ? 'editWeblinkDrawer' : 'editDocumentDrawer'}`;
  return (
    <DocumentFrame
      changing={changing}
      title={isForLink ? 'documents.editing.link' : 'documents.editing.title'}
      subtitle={document?.fullName}
      canSave={({ category, start, end }) => category !== '' && isPeriod(start, end)}
      autoId={autoId}
    >
      {(value) => <DetailsFields document={document!} value={value} categories={categories} autoId={autoId} onChange={edit.change} />}
    </DocumentFrame>
  );
});
