import type { Action } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { actionOf } from '../data/asked-action';
import { nameOf } from '../data/name';
import type { WorkerDocumentRecord } from '../data/records';
import { requiredActionTexts } from '../lists/cells';
import type { Key } from '../texts/en';

interface DocumentRowsProps {
  title: Key;
  documents: readonly WorkerDocumentRecord[];
  opening: Action<[WorkerDocumentRecord]>;
  isDone(document: WorkerDocumentRecord): boolean;
  /** Returns why a document can't be opened yet. */
  lockReasonOf?(document: WorkerDocumentRecord): Key | undefined;
  /** True if documents that are done can be opened again. */
  canReopen?: boolean;
}

/** Lists the documents of a new employee, with what to do and what is done. */
export const DocumentRows = observer(function DocumentRows({
  title,
  documents,
  opening,
  isDone,
  lockReasonOf,
  canReopen,
}: DocumentRowsProps) {
  const text = useText<Key>();
  return (
    <QelCard
      header={title}
      description={!canReopen && documents.every(isDone) ? 'documents.tasks.kept' : undefined}
    >
      <QelCardList>
        {documents.map((document) => {
          const action = document.isRequest ? 'UPLOAD_REQUEST' : actionOf(document);
          const lockReason = lockReasonOf?.(document);
          const actionText =
            action === 'NONE' ? 'documents.tasks.toRead' : requiredActionTexts[action];
          // Documents that only have to be read never count as done.
          const hasDone = isDone(document) && action !== 'NONE';
          const buttonText =
            action === 'UPLOAD_REQUEST' ? 'documents.request.upload' : 'documents.read';
          return (
            <QelRow key={document.id}>
              <span className="documents-waiting">
                <strong>{nameOf(document)}</strong>
                <span>{text(lockReason ?? actionText)}</span>
              </span>
              {hasDone && <QelStatusIndicator statusType="SUCCESS" text="documents.tasks.done" />}
              {!lockReason && (!hasDone || canReopen) && (
                <QelButton
                  size="small"
                  kind={hasDone ? 'tertiary' : 'secondary'}
                  loading={opening.isRunningFor(document)}
                  waiting={opening.isRunning}
                  onClick={() => void opening.run(document)}
                >
                  {text(hasDone ? 'documents.tasks.look' : buttonText)}{' '}
                  <span className="sr-only">{nameOf(document)}</span>
                </QelButton>
              )}
            </QelRow>
          );
        })}
      </QelCardList>
    </QelCard>
  );
});
