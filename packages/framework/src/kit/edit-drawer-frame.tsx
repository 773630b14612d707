import './edit-drawer-frame.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import type { MouseEvent, ReactNode } from 'react';
import type { EditDrawer } from '../edit-drawer/edit-drawer';
import { QelButton } from './button';
import { DrawerFrame, type DrawerFrameProps } from './drawer-frame';
import { EditFields, type EditFieldsProps, SaveButton } from './edit-fields';

export interface EditDrawerFrameProps<T extends object>
  extends Omit<DrawerFrameProps, 'children'>,
    Pick<EditFieldsProps<T>, 'errorId'> {
  edit: EditDrawer<T>;
  /**
   * The text of the save button. Use null while the drawer shows something other than the record.
   */
  save?: string | null;
  cancel?: string;
  ids?: { save?: string; cancel?: string };
  canSave?: boolean;
  /** Renders the fields once the record is loaded. */
  children(value: T): ReactNode;
}

/**
 * A drawer with the fields of a record, the service's error messages, and the buttons "Cancel" and
 * "Save". `actions` are placed apart from these buttons.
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
  const renderDrawer = () => {
    const { value } = edit;
    const blockWhileSending = (event: MouseEvent) => {
      if (edit.isSending) event.stopPropagation();
    };
    const buttons = (save !== null || actions) && (
      <>
        {actions && (
          <div className="qel-edit-actions" onClickCapture={blockWhileSending}>
            {actions}
          </div>
        )}
        {save !== null && (
          <>
            <QelButton
              kind="tertiary"
              text={cancel}
              autoId={ids?.cancel}
              onClick={() => void edit.cancel()}
            />
            <SaveButton edit={edit} text={save} autoId={ids?.save} disabled={!value || !canSave} />
          </>
        )}
      </>
    );
    return (
      <DrawerFrame {...frame} actions={buttons}>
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
  return <Observer>{renderDrawer}</Observer>;
}
