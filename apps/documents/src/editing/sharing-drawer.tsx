import { useController } from '@vandrel/framework/controller';
import { showMessage } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import { changingReports } from '../analytics';
import type { DocumentContext } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { ShareUpdate } from '../data/records';
import { share } from '../data/sharing-service';
import { nobodyToldOfSharing } from '../messages';
import { DocumentEdit } from './document-edit';
import { DocumentFrame } from './document-frame';
import { canShare, type Shared, sharedNow, shareUpdateOf } from './sharing-changes';
import { SharingFields } from './sharing-fields';

const sharingEdit = () =>
  new DocumentEdit<Shared, DocumentContext, ShareUpdate>({
    open: (context: DocumentContext) => sharedNow(context),
    update: shareUpdateOf,
    async save(update, { document, shelf }) {
      const { document: saved, isUntold } = await share(shelf.caid, document, update);
      changingReports.share(saved);
      if (isUntold) void showMessage(nobodyToldOfSharing(), { isUnasked: true });
      return saved;
    },
    toast: 'documents.share.saved',
  });

const autoId = 'vandrel.app.docmanagement.shareDocumentDrawer';

/** Whom a document is for, and on which terms. */
export const SharingDrawer = observer(function SharingDrawer() {
  const changing = useController(sharingEdit);
  const { edit } = changing;
  const { document } = edit.context ?? {};
  return (
    <DocumentFrame
      changing={changing}
      title="documents.share.title"
      subtitle={document && nameOf(document)}
      canSave={(next) => canShare(next, document!)}
      autoId={autoId}
    >
      {(value) => <SharingFields document={document!} value={value} before={edit.known.latest} autoId={autoId} onChange={edit.change} />}
    </DocumentFrame>
  );
});
