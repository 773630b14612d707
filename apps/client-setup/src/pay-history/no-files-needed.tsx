import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { agentChatAction } from '@vandrel/quon/agent';
import { dashboardAppId } from '../open';

/**
 * Shown instead of the upload if the firm needs no files. `isPage` adds a button to the dashboard.
 * Within a task, the task has its own button.
 */
export function NoFilesNeeded({ isPage }: { isPage: boolean }) {
  return (
    <QelCard autoId="vandrel.cso.priorPayroll.noFilesNeeded">
      <QelEmptyStateMessage
        icon="ico_document_list"
        title="setup.files.noneNeeded"
        description="setup.files.noneNeeded.text"
      >
        {isPage && <QelButton text="setup.toDashboard" onClick={() => openApp(dashboardAppId)} />}
        <QelButton
          kind="tertiary"
          text="setup.files.askUs"
          onClick={() => void agentChatAction.run()}
        />
      </QelEmptyStateMessage>
    </QelCard>
  );
}
