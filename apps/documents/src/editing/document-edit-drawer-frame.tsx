import '../parts/drawer.css';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import type { DrawerFrameProps } from '@vandrel/framework/kit/drawer-frame';
import {
  EditDrawerFrame,
  type EditDrawerFrameProps,
} from '@vandrel/framework/kit/edit-drawer-frame';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CategoryGone } from '../categories/category-field';
import { buttonIds } from '../parts/button-ids';
import { DocumentUnavailable } from '../parts/document-unavailable';
import { drawerHeadProps } from '../parts/drawer-head';
import type { DocumentEdit } from './document-edit';

interface DocumentEditDrawerFrameProps<T extends object>
  extends Pick<DrawerFrameProps, 'title' | 'subtitle'> {
  documentEdit: DocumentEdit<T, any, any>;
  /** Returns whether the value can be saved. Only called if something has changed. */
  canSave(value: T): boolean;
  autoId: string;
  /** The automation ids of the buttons, if they differ from the usual ones. */
  ids?: EditDrawerFrameProps<T>['ids'];
  children(value: T): ReactNode;
}

/** The layout of a drawer that edits a document. It also shows what prevents saving. */
export const DocumentEditDrawerFrame = observer(function DocumentEditDrawerFrame<T extends object>(
  props: DocumentEditDrawerFrameProps<T>,
) {
  const { documentEdit, canSave, autoId, children, ids = buttonIds(autoId), ...frame } = props;
  const { edit, trouble } = documentEdit;
  const isGone = trouble === 'gone';
  return (
    <EditDrawerFrame
      {...drawerHeadProps(autoId, frame)}
      edit={edit}
      ids={ids}
      save={isGone ? null : undefined}
      canSave={documentEdit.isChanged && canSave(edit.value!)}
    >
      {(value) =>
        isGone ? (
          <DocumentUnavailable
            autoId={`${autoId}.documentUnavailableNotice`}
            onContinue={() => void edit.cancel()}
          />
        ) : (
          <div className="documents-drawer">
            {trouble === 'categoryGone' && (
              <CategoryGone autoId={`${autoId}.nonExistingCategoryAlert`} />
            )}
            {trouble === 'failed' && (
              <SaveError isDisabled={edit.isSending} onRetry={() => void edit.save()} />
            )}
            {children(value)}
          </div>
        )
      }
    </EditDrawerFrame>
  );
});

const errorId = 'vandrel.app.docmanagement.save.failure.alert';

interface SaveErrorProps {
  isDisabled?: boolean;
  onRetry(): void;
}

/** Says that saving has failed, and offers another try. The entered values are kept. */
const SaveError = ({ isDisabled, onRetry }: SaveErrorProps) => (
  <QelAlert
    status="ERROR"
    header="documents.notSaved.title"
    text="documents.notSaved.text"
    autoId={errorId}
  >
    <QelButton
      size="small"
      text="qel.core.label.retry"
      disabled={isDisabled}
      autoId={`${errorId}.button`}
      onClick={onRetry}
    />
  </QelAlert>
);
