import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { askingAgent } from '@vandrel/quon/agent';
import { dashboard, openSetup } from '../open';
import type { Key } from './texts/en';

/** In place of the files, where the firm does without. On a page of its own it leads back, elsewhere the task leads on. */
export function NoFilesNeeded({ isPage }: { isPage: boolean }) {
  const text = useText<Key>();
  return (
    <QelCard autoId="vandrel.cso.priorPayroll.noFilesNeeded">
      <QelEmptyStateMessage icon="ico_document_list" title="setup.files.noneNeeded" description="setup.files.noneNeeded.text">
        {isPage && <QelButton text="setup.toDashboard" onClick={() => openSetup(dashboard)} />}
        <QelButton kind="tertiary" text={text('setup.files.askUs')} onClick={() => void askingAgent.run()} />
      </QelEmptyStateMessage>
    </QelCard>
  );
}
