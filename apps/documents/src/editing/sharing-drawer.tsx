import { useController } from '@vandrel/framework/controller';
import { showMessage } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import { editingAnalytics } from '../analytics';
import type { DocumentDrawerContext } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { ShareUpdate } from '../data/records';
import { share } from '../data/sharing-service';
import { nobodyNotifiedOfSharingMessage } from '../messages';
import { DocumentEdit } from './document-edit';
import { DocumentEditDrawerFrame } from './document-edit-drawer-frame';
import {
  isReadyToShare,
  loadShareSettings,
  type ShareSettings,
  shareUpdateOf,
} from './sharing-changes';
import { SharingFields } from './sharing-fields';

const createSharingEdit = () =>
  new DocumentEdit<ShareSettings, DocumentDrawerContext, ShareUpdate>({
    open: (context: DocumentDrawerContext) => loadShareSettings(context),
    update: shareUpdateOf,
    async save(update, { document, shelf }) {
      const { document: saved, isNobodyNotified } = await share(shelf.caid, document, update);
      editingAnalytics.share(saved);
      if (isNobodyNotified) void showMessage(nobodyNotifiedOfSharingMessage(), { isUnasked: true });
      return saved;
    },
    toast: 'documents.share.saved',
  });

const autoId = 'vandrel.app.docmanagement.shareDocumentDrawer';

export const SharingDrawer = observer(function SharingDrawer() {
  const documentEdit = useController(createSharingEdit);
  const { edit } = documentEdit;
  const { document } = edit.context ?? {};
  return (
    <DocumentEditDrawerFrame
      documentEdit={documentEdit}
      title="documents.share.title"
      subtitle={document && nameOf(document)}
      canSave={(next) => isReadyToShare(next, document!)}
      autoId={autoId}
    >
      {(value) => (
        <SharingFields
          document={document!}
          value={value}
          savedValue={edit.knownRecord.latest}
          autoId={autoId}
          onChange={edit.change}
        />
      )}
    </DocumentEditDrawerFrame>
  );
});
