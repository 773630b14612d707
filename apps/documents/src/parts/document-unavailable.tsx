import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';

interface DocumentUnavailableProps {
  autoId: string;
  onContinue(): void;
}

/** Shown in place of a document that was deleted after its list was loaded. */
export const DocumentUnavailable = ({ autoId, onContinue }: DocumentUnavailableProps) => (
  <QelEmptyStateMessage
    icon="ico_document_list"
    title="documents.unavailable.title"
    description="documents.unavailable.text"
    autoId={`${autoId}.qelEmptyStateMessage`}
  >
    <QelButton
      kind="primary"
      size="small"
      text="qel.core.label.continue"
      autoId={`${autoId}.qelEmptyStateMessage.button.continue`}
      onClick={onContinue}
    />
  </QelEmptyStateMessage>
);
