import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { tellChange } from '../data/changes';
import { isGone, loadAckDate, type Shelf, updateDocument } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import type { Key } from '../texts/en';

/**
 * The result of an acknowledgement. A shared document becomes the reader's own copy with a new id.
 */
export interface AcknowledgeResult {
  doc: DocumentRecord;
  originalDocId: string;
}

interface AcknowledgeData {
  document: DocumentRecord;
  shelf: Shelf;
  /** True if the document belongs to a task. Acknowledging it completes the task. */
  isTask: boolean;
  onGone(): void;
}

const acknowledgement = (
  { document, shelf, isTask, onGone }: AcknowledgeData,
  hide: (value: AcknowledgeResult) => void,
) => {
  const request = new IdempotentRequest({ isShared: true });
  return new EditForm({
    start: { isAgreed: false },
    async save() {
      const ackDate = new Date().toISOString();
      let doc = document;
      try {
        await request.send(
          async () => {
            doc = await updateDocument(shelf, document, { ackDate });
          },
          // The document may have been acknowledged before, in another window or by a try whose
          // response was lost. That first date counts.
          async () => {
            const firstDate = await loadAckDate(shelf, document.id);
            doc = { ...document, ackDate: firstDate };
            return Boolean(firstDate);
          },
        );
      } catch (error) {
        if (!isGone(error)) throw error;
        onGone();
        throw new UserCancellationError('There is nothing left to acknowledge.');
      }
      const acknowledged = {
        doc: { ...doc, ackDate: doc.ackDate ?? ackDate, isNeedsAttn: false },
        originalDocId: document.id,
      };
      // The user may have returned to the list already, so the lists are notified, too.
      tellChange('NEEDS_ATTENTION', { remove: [acknowledged.originalDocId] });
      tellChange('MY_DOCS', { add: [acknowledged.doc] });
      hide(acknowledged);
    },
    toast: isTask ? 'documents.acknowledge.complete' : 'documents.acknowledge.done',
  });
};

/**
 * The reader agrees to the document's statement. The dialog can't be closed while this is being
 * saved.
 */
export const AcknowledgeDialog = observer(function AcknowledgeDialog(
  props: DialogProps<AcknowledgeData, AcknowledgeResult>,
) {
  const { data, hide, cancel, hold } = props;
  const text = useText<Key>();
  const edit = useController(() => acknowledgement(data, hide));
  const { isSending } = edit;
  const box = edit.field('isAgreed');
  useLayoutEffect(() => hold(isSending), [hold, isSending]);
  const idOf = (part: string) => `docmanagement.acknowledgeDialog.${part}`;
  return (
    <DialogFrame
      title="documents.acknowledge.title"
      autoId={idOf('title')}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            disabled={isSending}
            autoId={idOf('cancelButton')}
            onClick={() => cancel()}
          />
          <SaveButton
            edit={edit}
            text="qel.core.label.submit"
            disabled={!box.value}
            autoId={idOf('submitButton')}
          />
        </>
      }
    >
      <EditFields edit={edit}>
        {() => (
          <>
            <p className="documents-agreement" data-vndlautoid={idOf('message')}>
              {data.document.ackMessage ||
                text('documents.acknowledge.text', data.document.baseName)}
            </p>
            <label className="documents-agree">
              <input
                type="checkbox"
                name={box.name}
                checked={box.value}
                data-vndlautoid={idOf('checkbox')}
                onChange={({ target }) => box.onChange(target.checked)}
              />
              {text('documents.acknowledge.agree')}
            </label>
          </>
        )}
      </EditFields>
    </DialogFrame>
  );
});
