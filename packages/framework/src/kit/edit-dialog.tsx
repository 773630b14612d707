import type { ReactNode } from 'react';
import type { EditBase } from '../edit-form/edit-form';
import { QelButton } from './button';
import { DialogFrame, type DialogFrameProps } from './dialog-frame';
import { EditFields, SaveButton } from './edit-fields';

export interface EditDialogProps<T extends object> extends Omit<DialogFrameProps, 'children'> {
  edit: EditBase<T>;
  /** The text of the save button. */
  save?: string;
  canSave?: boolean;
  /** The automation ids of both buttons. By default, they are derived from the id of the dialog. */
  ids?: { save: string; cancel: string };
  /** The automation id of the service's error messages. */
  errorId?: string;
  /**
   * Called when the user cancels. This is possible even while a save is being sent. Its result is
   * then reported outside the dialog.
   */
  onCancel(): void;
  children(value: T): ReactNode;
}

/**
 * A dialog with the fields of a record, the service's error messages, and the buttons "Cancel" and
 * "Save". `actions` are placed before these buttons.
 */
export function EditDialog<T extends object>({
  edit,
  save = 'qel.core.label.save',
  canSave = true,
  onCancel,
  actions,
  autoId,
  ids = autoId ? { save: `${autoId}.primary`, cancel: `${autoId}.secondary` } : undefined,
  errorId,
  children,
  ...frame
}: EditDialogProps<T>) {
  const buttons = (
    <>
      {actions}
      <QelButton
        kind="tertiary"
        text="qel.core.label.cancel"
        onClick={() => onCancel()}
        autoId={ids?.cancel}
      />
      <SaveButton edit={edit} text={save} disabled={!canSave} autoId={ids?.save} />
    </>
  );
  return (
    <DialogFrame {...frame} actions={buttons} autoId={autoId}>
      <EditFields edit={edit} errorId={errorId}>
        {children}
      </EditFields>
    </DialogFrame>
  );
}
