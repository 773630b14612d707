import './edit-drawer-frame.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { EditDrawer } from '../edit-drawer/edit-drawer';
import { QelButton } from './button';
import { DrawerFrame, type DrawerFrameProps } from './drawer-frame';
import { EditFields, type EditFieldsProps, SaveButton } from './edit-fields';

export interface EditDrawerFrameProps<T extends object> extends Omit<DrawerFrameProps, 'children'>, Pick<EditFieldsProps<T>, 'errorId'> {
  edit: EditDrawer<T>;
  /** What the button says that saves; null while something else is shown than the record. */
  save?: string | null;
  /** What the button says that leaves. */
  cancel?: string;
  /** Automation ids of both. */
  ids?: { save?: string; cancel?: string };
  /** False: there is nothing to save yet. */
  canSave?: boolean;
  /** The fields, once there is something to edit. */
  children(value: T): ReactNode;
}

/** A drawer that edits a record: its fields, what the service has against them, "Cancel" and "Save". `actions` stand apart from these. */
export function EditDrawerFrame<T extends object>({
  edit,
  save = 'qel.core.label.save',
  cancel = 'qel.core.label.cancel',
  ids,
  canSave = true,
  errorId,
  actions,
  children,
  ...frame
}: EditDrawerFrameProps<T>) {
  const draw = () => {
    const { value } = edit;
    const all = (save !== null || actions) && (
      <>
        {actions && (
          // While it is on its way, nothing else can be done with it.
          <div className="qel-edit-actions" onClickCapture={(event) => edit.isSending && event.stopPropagation()}>
            {actions}
          </div>
        )}
        {save !== null && (
          <>
            <QelButton kind="tertiary" text={cancel} autoId={ids?.cancel} onClick={() => void edit.cancel()} />
            <SaveButton edit={edit} text={save} autoId={ids?.save} disabled={!value || !canSave} />
          </>
        )}
      </>
    );
    return (
      <DrawerFrame {...frame} actions={all}>
        {value ? (
          <EditFields edit={edit} errorId={errorId} save={save === null ? null : undefined}>
            {children}
          </EditFields>
        ) : (
          <ZrtSkeletalLoader />
        )}
      </DrawerFrame>
    );
  };
  return <Observer>{draw}</Observer>;
}
