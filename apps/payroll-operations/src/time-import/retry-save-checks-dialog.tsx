import { useText } from '@vandrel/framework/locale';
import { QuonError } from '@vandrel/quon/react/error';
import { QuonRetryBehavior } from '@vandrel/quon/react/retry-behavior';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { FailureReason, ids, Modal } from './modal';
import type { Key } from './texts/en';

const testId = `${ids}.datareview.retrysavechecksdialog`;

interface RetrySaveChecksDialogProps {
  error: unknown;
  onRetry(): void;
  /** Called when the dialog closes. It opens again with the next error. */
  onClose(): void;
}

export function RetrySaveChecksDialog({ error, onRetry, onClose }: RetrySaveChecksDialogProps) {
  const text = useText<Key>();
  if (!error) return null;
  const close = (
    <ZrtButton data-variant="secondary" data-testid={`${testId}.button.close`} onClick={onClose}>
      {text('timeImport.retrySaveChecksDialog.closeButton')}
    </ZrtButton>
  );
  return (
    <Modal
      title={text('timeImport.retrySaveChecksDialog.title')}
      testId={testId}
      actions={close}
      onClose={onClose}
    >
      <p>{text('timeImport.retrySaveChecksDialog.text')}</p>
      <QuonError error={error} data-variant="minimal">
        <div slot="caption">
          <FailureReason error={error} />
        </div>
        <ZrtButton
          slot="retry"
          data-variant="primary"
          data-autofocus
          data-testid={`${testId}.button.retry`}
        >
          <QuonRetryBehavior onQuonEventRetry={onRetry}>
            {text('timeImport.retrySaveChecksDialog.retryButton')}
          </QuonRetryBehavior>
        </ZrtButton>
      </QuonError>
    </Modal>
  );
}
