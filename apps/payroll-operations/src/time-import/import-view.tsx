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
  const hours = useController(() => new ImportController(props, setDirty));
  const { rowImport: entries, saveError } = hours;
  const isReview = (entries.rows.length > 0 || entries.state === 'read') && !hours.isChoosing;
  const place = useRef<HTMLDivElement>(null);
  const shown = isReview && (hours.isFocused ? 'issues' : 'all');
  // The button that was pressed is gone, so the focus moves here.
  useEffect(() => {
    if (shown && document.activeElement === document.body)
      place.current?.focus({ preventScroll: true });
  }, [shown]);
  return (
    <>
      <div ref={place} tabIndex={-1} className="time-import-place">
        {isReview ? <Review hours={hours} /> : <Upload hours={hours} />}
      </div>
      <AnalyzingModal
        isOpen={entries.state === 'reading' || entries.state === 'failed'}
        error={entries.error}
        retryCount={entries.retries}
        onRetry={() => void entries.retry()}
        onCancel={entries.cancel}
      />
      <RetrySaveChecksDialog
        error={saveError}
        onRetry={() => void hours.completeDataReview()}
        onClose={hours.closeError}
      />
    </>
  );
});
