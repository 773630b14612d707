import { useController } from '@vandrel/framework/controller';
import { LazyloadContext } from '@vandrel/quon/view/lazyload-boundary';
import { observer } from 'mobx-react-lite';
import { useContext, useEffect, useRef } from 'react';
import { AnalyzingModal } from './analyzing-modal';
import { ImportController, type ImportProps } from './import-controller';
import { RetrySaveChecksDialog } from './retry-save-checks-dialog';
import { Review } from './review';
import { Upload } from './upload';

export const ImportView = observer(function ImportView(props: ImportProps) {
  const { setDirty } = useContext(LazyloadContext);
  const controller = useController(() => new ImportController(props, setDirty));
  const { rowImport, saveError } = controller;
  const hasRead = rowImport.rows.length > 0 || rowImport.state === 'read';
  const isReview = hasRead && !controller.isChoosingFile;
  const place = useRef<HTMLDivElement>(null);
  const shownView = isReview && (controller.showsOnlyIssues ? 'issues' : 'all');
  // The button that was pressed is gone, so the focus moves here.
  useEffect(() => {
    if (shownView && document.activeElement === document.body)
      place.current?.focus({ preventScroll: true });
  }, [shownView]);
  return (
    <>
      <div ref={place} tabIndex={-1} className="time-import-place">
        {isReview ? <Review controller={controller} /> : <Upload controller={controller} />}
      </div>
      <AnalyzingModal
        isOpen={rowImport.state === 'reading' || rowImport.state === 'failed'}
        error={rowImport.error}
        retryCount={rowImport.retries}
        onRetry={() => void rowImport.retry()}
        onCancel={rowImport.cancel}
      />
      <RetrySaveChecksDialog
        error={saveError}
        onRetry={() => void controller.completeDataReview()}
        onClose={controller.closeError}
      />
    </>
  );
});
