import type { ReactNode } from 'react';
import type { EditBase } from '../edit-form/edit-form';
import { QelButton } from './button';
import { DialogFrame, type DialogFrameProps } from './dialog-frame';
import { EditFields, SaveButton } from './edit-fields';

export interface EditDialogProps<T extends object> extends Omit<DialogFrameProps, 'children'> {
  edit: EditBase<T>;
  /** What the button says that saves. */
  save?: string;
  /** False: there is nothing to save yet. */
  canSave?: boolean;
  /** Automation ids of both buttons. Left out, they follow that of the dialog. */
  ids?: { save: string; cancel: string };
  /** Where it shows what the service has against it. */
  errorId?: string;
  /** It can be left also while something is on its way: what comes of that is told elsewhere. */
  onCancel(): void;
  children(value: T): ReactNode;
}

/**
 * The view of a dialog that edits something: its fields, what the service has against them, "Cancel" and "Save". `actions` stand
 * before these.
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
  const all = (
    <>
      {actions}
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => onCancel()} autoId={ids?.cancel} />
      <SaveButton edit={edit} text={save} disabled={!canSave} autoId={ids?.save} />
    </>
  );
  return (
    <DialogFrame {...frame} actions={all} autoId={autoId}>
      <EditFields edit={edit} errorId={errorId}>
        {children}
      </EditFields>
    </DialogFrame>
  );
}
