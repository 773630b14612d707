import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { QuonError } from '@vandrel/quon/react/error';
import { ZrtAiStars } from '@vandrel/zarnet/react/ai-stars';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { FailureReason, ids, Modal } from './modal';
import type { Key } from './texts/en';

const mostRetries = 3;

interface AnalyzingModalProps {
  isOpen: boolean;
  onCancel(): void;
  error?: unknown;
  onRetry(): void;
  retryCount?: number;
}

/** Shown while a file is read, and if that fails. */
export function AnalyzingModal({
  isOpen,
  onCancel,
  error,
  onRetry,
  retryCount = 0,
}: AnalyzingModalProps) {
  const text = useText<Key>();
  if (!isOpen) return null;
  const isExhausted = retryCount >= mostRetries;
  const caption = [
    text('timeImport.analyzingModal.errorCaption'),
    isExhausted && text('timeImport.analyzingModal.tryAgainLater'),
  ];
  return (
    <Modal
      title={
        <span className="time-import-ai">
          <ZrtAiStars /> {text('timeImport.analyzingModal.header')}
        </span>
      }
      testId={`${ids}.analyzingModal`}
      onClose={onCancel}
      actions={
        <>
          <QelButton text="timeImport.analyzingModal.cancelButton" onClick={onCancel} />
          {error !== undefined && (
            <QelButton
              kind="primary"
              text="timeImport.analyzingModal.retryButton"
              disabled={isExhausted}
              onClick={onRetry}
            />
          )}
        </>
      }
    >
      <div className="time-import-analyzing">
        <QuonError error={error} data-variant="minimal">
          <div slot="caption">{caption.filter(Boolean).join(' ')}</div>
          <div slot="unavailable">
            <FailureReason error={error} />
          </div>
          <QelIcon name="quon-i-document-doclistpen-01" />
          <ZrtBusyIndicator busy>
            <span slot="busy">{text('timeImport.analyzingModal.busy')}</span>
            <span slot="done">{text('timeImport.analyzingModal.done')}</span>
          </ZrtBusyIndicator>
          <p>{text('timeImport.analyzingModal.caption')}</p>
        </QuonError>
      </div>
    </Modal>
  );
}
