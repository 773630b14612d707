import '../lists/lists.css';
import '../parts/drawer.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { observer } from 'mobx-react-lite';
import { DocumentRows } from './document-rows';
import { OrganizationDocuments, organizationDocumentsMessageArea } from './organization-documents';

/** Shows the documents of the employer organization that a new employee has to sign. */
export const OrganizationDocumentsDrawer = observer(function OrganizationDocumentsDrawer() {
  const organization = useController(() => new OrganizationDocuments());
  const { load, opening } = organization;
  return (
    <DrawerFrame title="documents.tasks.organization" subtitle="documents.tasks.organizationText">
      <QelMessages id={organizationDocumentsMessageArea} />
      <QelLoad load={load} skeleton={<QelSkeleton rows={2} />} className="documents-drawer">
        {({ documents, isWhole }) => (
          <>
            {!isWhole && (
              <QelAlert
                status="ERROR"
                header="documents.tasks.incomplete"
                text="documents.tasks.incompleteText"
              />
            )}
            {documents.length > 0 && (
              <DocumentRows
                title="documents.tasks.now"
                documents={documents}
                opening={opening}
                isDone={({ ackDate }) => Boolean(ackDate)}
                lockReasonOf={(document) =>
                  organization.isLocked(document) ? 'documents.tasks.locked' : undefined
                }
              />
            )}
          </>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
