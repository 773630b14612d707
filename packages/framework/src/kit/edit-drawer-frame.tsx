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
  /** The text of the save button. Use null while the drawer shows something other than the record. */
  save?: string | null;
  cancel?: string;
  ids?: { save?: string; cancel?: string };
  canSave?: boolean;
  /** Renders the fields once the record is loaded. */
  children(value: T): ReactNode;
}

/**
 * A drawer with the fields of a record, the service's error messages, and the buttons "Cancel" and "Save". `actions` are placed apart from
 * these buttons.
 */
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
          // The other actions don't work while a save is being sent.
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
