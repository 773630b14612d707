import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { Load } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { canDelete, canDownload, type DocumentActions } from '../actions/document-actions';
import { documentsAnalytics } from '../analytics';
import { categoryTypeOf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { categoriesOrNone } from './category-names';

interface BatchActionsProps {
  actions: DocumentActions;
  selectedDocuments: readonly DocumentRecord[];
  mayMove?: boolean;
  mayDelete?: boolean;
}

export const BatchActions = observer(function BatchActions({
  actions,
  selectedDocuments,
  mayMove,
  mayDelete,
}: BatchActionsProps) {
  const files = selectedDocuments.filter(canDownload);
  const { downloading, isBusy, task } = actions;
  return (
    <>
      {/* A phone keeps one file at a time. */}
      {files.length > 0 && !DeviceProfile.isNative && (
        <QelButton
          size="small"
          icon="disk-downloading"
          text="documents.download"
          loading={downloading.isRunning}
          waiting={isBusy}
          onClick={() => void downloading.run(files)}
        />
      )}
      {mayMove && <Move actions={actions} selectedDocuments={selectedDocuments} />}
      {mayDelete && selectedDocuments.every(canDelete) && (
        <QelButton
          size="small"
          destructive
          text="qel.core.label.delete"
          loading={isBusy && task?.kind === 'delete'}
          waiting={isBusy}
          onClick={() => void actions.delete(selectedDocuments)}
        />
      )}
    </>
  );
});

const moveMessageArea = 'documents-move-categories';

const Move = observer(function Move({ actions, selectedDocuments }: BatchActionsProps) {
  const { caid, view } = actions.shelf;
  const categories = useController(
    () =>
      new Load(() =>
        categoriesOrNone(caid, categoryTypeOf(actions.shelf), moveMessageArea, { isNeeded: true }),
      ),
  );
  // Leaves out categories whose documents the user can't see. They would never find the moved
  // document again.
  const options = (categories.value ?? []).filter(
    ({ isCategoryRestrictedByAccess }) => !isCategoryRestrictedByAccess,
  );
  return (
    <QelOptionSelector
      header="documents.move.header"
      launcher={
        <QelButton
          size="small"
          text="documents.move"
          loading={actions.isBusy && actions.task?.kind === 'move'}
          waiting={actions.isBusy}
        />
      }
      options={options.map(({ id, displayName }) => ({ id, displayName }))}
      value={[]}
      loading={categories.state === 'loading'}
      errorDisplayId={moveMessageArea}
      onOpen={() => {
        documentsAnalytics.move(view, selectedDocuments, 'Initiate', actions.list.isFiltered);
        void categories.clearAndLoad();
      }}
      onCancel={() =>
        documentsAnalytics.move(view, selectedDocuments, 'Cancel', actions.list.isFiltered)
      }
      onApply={([choice]) => {
        const category = options.find(({ id }) => id === choice?.id);
        if (category) void actions.move(selectedDocuments, category, options);
      }}
    />
  );
});

/** Shows for how many documents an operation has failed, and offers another try. */
export const UnfinishedTask = observer(function UnfinishedTask({
  actions,
}: {
  actions: DocumentActions;
}) {
  const { task, isBusy } = actions;
  if (!task || isBusy) return null;
  const { failed, entries } = task.batch;
  return (
    <QelAlert
      status="ERROR"
      header={`documents.unfinished.${task.kind}`}
      text={task.triesLeft > 0 ? 'documents.unfinished.text' : 'qel.core.error.later'}
      args={[failed.length, entries.length]}
      onDismiss={actions.giveUp}
    >
      {task.triesLeft > 0 && (
        <QelButton size="small" text="qel.core.label.retry" onClick={() => void actions.retry()} />
      )}
    </QelAlert>
  );
});
