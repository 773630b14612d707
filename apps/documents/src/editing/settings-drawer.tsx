import { dayOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import type { DocumentDrawerContext } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { DetailsFields } from './details-fields';
import { type EditableDetails, editableDetailsOf } from './document-changes';
import { DocumentEdit } from './document-edit';
import { DocumentEditDrawerFrame } from './document-edit-drawer-frame';
import { loadShareSettings, type ShareSettings } from './sharing-changes';
import { SharingFields } from './sharing-fields';

const doNothing = () => undefined;

/** Without a start date, the document has been visible since it was added. */
const visibleDetailsOf = (document: DocumentRecord): EditableDetails => {
  const details = editableDetailsOf(document);
  return { ...details, start: details.start ?? dayOf(document.createdOn) };
};

const createSettingsView = () =>
  new DocumentEdit<{ details: EditableDetails; shared: ShareSettings }>({
    open: async (context: DocumentDrawerContext) => ({
      details: visibleDetailsOf(context.document),
      shared: await loadShareSettings(context),
    }),
    update: () => ({}),
    save: async (_, { document }) => document,
    hasCategory: true,
    // The drawer is read-only, so there are no changes to report.
    analytics: { asked: doNothing, answered: doNothing, leave: doNothing },
  });

const autoId = 'vandrel.app.docmanagement.drawers.settingsDrawer';

/** Shows the settings of a document to users who may not change them. */
export const SettingsDrawer = observer(function SettingsDrawer() {
  const documentEdit = useController(createSettingsView);
  const { edit, categories } = documentEdit;
  const { document } = edit.context ?? {};
  return (
    <DocumentEditDrawerFrame
      documentEdit={documentEdit}
      title="documents.settings.title"
      subtitle={document && nameOf(document)}
      canSave={() => false}
      autoId={autoId}
      ids={{ save: `${autoId}.button.save`, cancel: `${autoId}.button.cancel` }}
    >
      {({ details, shared }) => (
        <>
          <DetailsFields
            isReadOnly
            document={document!}
            value={details}
            categories={categories}
            autoId={`${autoId}.details`}
            onChange={doNothing}
          />
          <SharingFields
            isReadOnly
            document={document!}
            value={shared}
            savedValue={shared}
            autoId={autoId}
            onChange={doNothing}
          />
        </>
      )}
    </DocumentEditDrawerFrame>
  );
});
