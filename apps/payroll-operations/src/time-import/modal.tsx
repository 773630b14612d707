import type { RemoteOperationError } from '@vandrel/framework/errors';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { messageTextOf } from '@vandrel/framework/messages';
import { ZrtDialog } from '@vandrel/zarnet/react/dialog';
import type { ReactNode } from 'react';

export const ids = 'vandrel.app.intelligenttimetracking';

interface ModalProps {
  title: ReactNode;
  testId: string;
  actions: ReactNode;
  /**
   * Called when the user wants to close the dialog. The dialog stays open until the parent
   * component removes it.
   */
  onClose(): void;
  children: ReactNode;
}

export function Modal({ title, testId, actions, onClose, children }: ModalProps) {
  const close = (event: Event) => {
    // Popups within the dialog send the same event when they close.
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    onClose();
  };
  return (
    <ZrtDialog open modal className="qel-dialog" onZrtEventDialogClose={close}>
      <div className="qel-dialog-view">
        <DialogFrame title={title} actions={actions} testId={testId}>
          {children}
        </DialogFrame>
      </div>
    </ZrtDialog>
  );
}

export function FailureReason({ error }: { error: unknown }) {
  const text = useText();
  const [message] = (error as RemoteOperationError | undefined)?.messageGroup?.messages ?? [];
  return message && text(messageTextOf(message));
}
