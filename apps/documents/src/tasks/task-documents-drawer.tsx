import '../lists/lists.css';
import '../parts/drawer.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { observer } from 'mobx-react-lite';
import { DocumentRows } from './document-rows';
import { isDone, TaskDocuments, taskDocumentsMessageArea } from './task-documents';

/** Shows the company's documents for a new employee. */
export const TaskDocumentsDrawer = observer(function TaskDocumentsDrawer() {
  const { load, opening } = useController(() => new TaskDocuments());
  return (
    <DrawerFrame title="documents.tasks.company" subtitle="documents.tasks.companyText">
      <QelMessages id={taskDocumentsMessageArea} />
      <QelLoad load={load} skeleton={<QelSkeleton />} className="documents-drawer">
        {({ currentDocuments, laterDocuments }) => (
          <>
            {currentDocuments.length + laterDocuments.length === 0 && (
              <QelEmptyStateMessage
                icon="ico_document_list"
                title="documents.tasks.none"
                description="documents.tasks.noneText"
              />
            )}
            {currentDocuments.length > 0 && (
              <DocumentRows
                title="documents.tasks.now"
                documents={currentDocuments}
                opening={opening}
                isDone={isDone}
                canReopen
              />
            )}
            {laterDocuments.length > 0 && (
              <DocumentRows
                title="documents.tasks.later"
                documents={laterDocuments}
                opening={opening}
                isDone={isDone}
                canReopen
                lockReasonOf={(document) =>
                  isDone(document) ? undefined : 'documents.tasks.laterText'
                }
              />
            )}
          </>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
